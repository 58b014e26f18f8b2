// Mini-games and welcome-back gifts.
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/retention/minigames/MiniGamesController.h"
#include "game/retention/welcomeback/WelcomeBackGiftController.h"
#include "game/save/ItemManagerProvider.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Its prize can be paid again, too.
static void OfferAgain(MiniGamesController& miniGames, const std::string& levelId) {
    miniGames.DebugResetMinigame(levelId);
    Ref<ItemManager> items = Project().ItemManagerProvider->GetItemManager();
    // A copy: the change below counts only once SetInventoryState has put it back.
    InventoryState state = items->GetInventoryState();
    // The text must match the receipt exactly: for the level id "12" it is "mini-game:12". Other
    // receipts stay, and if there is no match nothing is removed.
    std::erase(state.Receipts, "mini-game:" + levelId);
    items->SetInventoryState(std::move(state));
}

class RetentionDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto miniGames = LevelServices::Current().miniGames.As<MiniGamesController>();
        AddHeading("Mini-games");
        AddToggle("Switched on", miniGames->IsActive(), [=](bool isOn) { miniGames->DebugSetFeatureActive(isOn); });
        for (const MiniGameData& miniGame : miniGames->MiniGames()) {
            AddLabel(fmt::format("{}, before level {}", miniGame.LevelId, miniGame.RequiredLevel));
            // The capture copies the mini-game, so the button does not depend on the controller's
            // list after the loop.
            AddButton("Play", [=] { miniGames->TryStartMiniGame(miniGame); });
            // Clears both the mini-game's own state and its receipt; the reset alone would leave
            // the receipt in the inventory.
            AddButton("Offer it again", [=] { OfferAgain(*miniGames, miniGame.LevelId); });
        }
        auto gifts = Project().MetaGameHandler->TryGetFeature<WelcomeBackGiftController>();
        AddHeading("Gifts for coming back");
        // Asked for at each call, so it follows a visit to the main menu.
        AddLiveLabel([=] { return "Last seen at home: " + gifts->GetLastTimeSeenMainMenu().ToText(); });
        AddButton("Allow another one in this run", [=] { gifts->DebugAllowAnotherGift(); });
    }
};
DEBUG_PAGE(RetentionDebugPage);
