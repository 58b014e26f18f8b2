// What the player has agreed to, for testers.
#include "game/account/age/AgeGateService.h"
#include "game/account/consent/GdprService.h"
#include "game/debug/popup/DebugSections.h"
#include "packages/ConsentManagement/ConsentManagementService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/gamemanager/GameManagerService.h"

using ConsentChanged = std::function<void(bool isGiven)>;

// Waits for the answer, then sets the toggle up a second time with the real state and the real
// handler. The parameters are taken by value because the coroutine goes on after its caller has
// returned, and references to the caller's variables would dangle by then.
static Task<> SwitchOnceKnown(Ref<ToggleItem> toggle, std::string label, Task<bool> current, ConsentChanged onChanged) {
    const bool isGiven = co_await current;
    // The toggle may be gone by the time the answer comes, and then there is nothing left to set
    // up.
    if (toggle) toggle->Initialise(label, isGiven, std::move(onChanged));
}

// It is off, and switches nothing, until the server has answered.
static void AddAwaitedToggle(DebugRows& rows, const std::string& label, Task<bool> current, ConsentChanged onChanged) {
    (void)SwitchOnceKnown(rows.AddToggle(label, false, nullptr), label, std::move(current), std::move(onChanged));
}

// Takes any DebugRows, so the popup section and the page below share the same toggles.
static void AddConsentToggles(DebugRows& rows) {
    static constexpr std::pair<const char*, const char*> toggles[] = {
        {"TARGETED ADS", ConsentCategory::TARGETED_ADS},
        {"TARGETED SALES", ConsentCategory::TARGETED_SALES},
        {"PUSH NOTIFICATIONS", ConsentCategory::PUSH_NOTIFICATIONS},
    };
    // Each category is asked for on its own, so the toggles may come alive at different times. A
    // switch writes back to the category it was read from.
    for (const auto& [label, category] : toggles)
        AddAwaitedToggle(rows, label, Project().GdprService->GetConsent(category),
                         [=](bool isOn) { Project().GdprService->SetConsent(category, isOn); });
}

// Builds the whole text anew at each call, so that a live label can follow it. Consent counts as
// granted only if every vendor has it: with two vendors, one of them declined, the summary says
// Declined and the list below tells which. With no vendors at all it says Granted, as all_of is
// true for an empty range.
static std::string StatusOf(ConsentManagementService& partners) {
    const auto hasConsent = [&](const VendorMapping& vendor) { return partners.IsConsentGiven(vendor.humanReadable); };
    std::string status = fmt::format(
        "Consent Management Service Status:\nIs Ready: {}\nHas Consent: {}\nUser Id: {}\nConsent Required: {}",
        TrueOrFalse(partners.IsReady()),
        std::ranges::all_of(partners.settings.vendorMap, hasConsent) ? "Granted" : "Declined",
        ServiceManager::Get<GameManagerService>()->Id(), partners.ConsentRequired() ? "Required" : "NotRequired");
    for (const VendorMapping& vendor : partners.settings.vendorMap)
        status += fmt::format("\n- {}: {}", vendor.humanReadable, TrueOrFalse(hasConsent(vendor)));
    return status;
}

DEBUG_SECTION(Consents) { AddConsentToggles(popup); }

class ConsentManagementPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto partners = ServiceManager::Get<ConsentManagementService>();
        AddLiveLabel([=] { return StatusOf(*partners); });
        AddLiveLabel([=] {
            return fmt::format("Partners: {}", partners->ShouldConsentBeCollected() ? "to be asked" : "asked");
        });
        // The notice and the preferences are offered only where the scene has a popup manager.
        // Both close the debug menu before they are asked for.
        if (CurrentScene().PopupManager) {
            AddButton("Show the notice", [=] {
                CloseDebugMenu();
                (void)partners->ShowNoticeIfNeededAsync();
            });
            AddButton("Show the preferences", [=] {
                CloseDebugMenu();
                (void)partners->ShowPreferences();
            });
        }
        // No refresh is needed for the labels above, which are live. The consent toggles below
        // keep what they show until the page is built again.
        AddButton("Forget the choices", [=] { partners->Reset(); });
        AddConsentToggles(*this);
        AddLiveLabel([] { return "Age: " + Project().AgeGateService->GetAnalyticsSegment(); });
        // The editor starts with the age known when the page opens. Its range is 1 to 65, and the
        // handler lifts anything lower to 1, so a 0 would be stored as 1.
        AddIntValueEditor("User Age", Project().AgeGateService->GetAge(), 1, 65,
                          [](int age) { Project().AgeGateService->SetAge(std::max(age, 1)); });
        AddButton("Forget the age", [] { Project().AgeGateService->DebugReset(); });
        auto game = ServiceManager::Get<GameManagerService>();
        // Of the secret, only whether there is one is shown, never its text.
        AddLiveLabel([=] {
            return fmt::format("Terms: {}\nThis player's: {}\nSecret: {}", game->ConsentUrlService.Data(),
                               Project().GdprService->GetTosUrl(),
                               game->SecretService.Data().empty() ? "none" : "known");
        });
    }
};
DEBUG_PAGE(ConsentManagementPage);
