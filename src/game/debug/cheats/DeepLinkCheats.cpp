/*
 * Shows the deep link that the service holds, with its parameters and whether it still waits to be
 * processed, and offers sample links to send. The labels are plain text made when the rows are
 * built, so every button here ends in `refresh` to show what has changed.
 */
#include "DeepLinkCheats.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/platform/links/DeepLinkingService.h"
#include "packages/DebugMenuSystem/DebugRows.h"

// The first is a web link of an advert, which carries the other kind in a parameter.
static constexpr const char* mockLinks[] = {
    "https://links.brevlin.test/tracker?deep_link=brevlin%3A%2F%2F%3Flinked_id%3DABC-123&fallback=https%3A%2F%2Fa.test",
    "brevlin://?linked_id=DEF_456", "brevlin://?param1=10&param2=ABCDEF_123456&param3=param%20with%20spaces"};

static void AddCurrentLink(DebugRows& rows, DeepLinkingService& links, std::function<void()> refresh) {
    const std::optional<DeepLinkData>& link = links.GetCurrentDeepLink();
    if (!link) return void(rows.AddLabel("No deeplinks opened this app"));
    rows.AddLabel("Deeplink opened app");
    rows.AddLabel(
        fmt::format("Deeplink still needs processing: {}", TrueOrFalse(links.IsCurrentDeepLinkUnprocessed())));
    rows.AddLabel(link->RawString);
    rows.AddLabel(fmt::format("Parameters ({}):", link->Parameters.size()));
    for (const auto& [name, value] : link->Parameters) rows.AddLabel(name + " = " + value);
    // `links` is captured by reference, so the service must outlive this button.
    rows.AddButton("Mark processed", [=, &links] {
        links.MarkDeepLinkProcessed();
        refresh();
    });
}

void AddDeepLinkControls(DebugRows& rows, std::function<void()> refresh) {
    Ref<DeepLinkingService> links = Project().DeepLinkingService;
    if (!links) return void(rows.AddLabel("There are no links."));
    AddCurrentLink(rows, *links, refresh);
    rows.AddButton("Refresh Page", refresh);
    rows.BeginGrid();
    // The number is raised while the caption is made, so the buttons count from 1. The callback
    // keeps only the pointer to the link, which is a literal and stays valid.
    for (int number = 1; const char* link : mockLinks)
        rows.AddButton(fmt::format("Inject Mock deeplink {}", number++), [=] {
            // The link goes in through the device, not straight to the service, so the path behind
            // the device is tried as well.
            Engine::Current().device.ActivateLink(link);
            refresh();
        });
}
