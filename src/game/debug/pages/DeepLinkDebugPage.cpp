// The last link into the game, and samples to follow.
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/platform/links/DeepLinkingService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class DeepLinkDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<DeepLinkingService> links = Project().DeepLinkingService;
        if (const auto& link = links->GetCurrentDeepLink()) {
            AddLabel(link->RawString);
            for (auto& [name, value] : link->Parameters) AddLabel(name + " = " + value);
            AddLiveLabel([=] { return links->IsCurrentDeepLinkUnprocessed() ? "It is still waiting" : "It is done"; });
            AddButton("Mark processed", [=] { links->MarkDeepLinkProcessed(); });
        } else {
            AddLabel("No link has opened the game.");
        }
        AddHeading("Follow a link, once this menu is closed");
        for (const char* id : {"sale", "season", "placement", "recipe", "event&eventtype=BingoEvent", "unknown"})
            AddButton(id, [=, this] {
                Engine::Current().device.ActivateLink(std::string("brevlin://?deeplinkId=") + id);
                Refresh();
            });
    }
};
DEBUG_PAGE(DeepLinkDebugPage);
