/*
 * The shared controls come first and rebuild the page through the callback. Below them, each
 * sample is sent to the device as if a link had been opened.
 */
#include "engine/Engine.h"
#include "game/debug/cheats/DeepLinkCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// The last link into the game, and samples to follow.
class DeepLinkDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddDeepLinkControls(*this, [this] { Refresh(); });
        AddHeading("Follow a link");
        // An id is appended as it stands, so the event sample brings a second parameter,
        // eventtype, along with it.
        for (const char* id : {"sale", "season", "placement", "recipe", "event&eventtype=BingoEvent", "unknown"})
            AddButton(id, [=] {
                Engine::Current().device.ActivateLink(std::string("brevlin://?deeplinkId=") + id);
                CloseDebugMenu();
            });
    }
};
DEBUG_PAGE(DeepLinkDebugPage);
