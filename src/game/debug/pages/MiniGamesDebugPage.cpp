// The mini-games: where the player stands with each.
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/home/MainMenuSceneController.h"
#include "game/level/LevelServices.h"
#include "game/retention/minigames/MiniGamesController.h"
#include "game/save/Player.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Lists the mini-games with the player's progress, and lets each be offered or reset. The list
// comes from the MiniGamesController, the progress from the player's save, and the offer goes
// through the main menu's scene controller. The labels look the progress up by LevelId each time,
// so a reset shows without rebuilding the page.
class MiniGamesDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto miniGames = LevelServices::Current().miniGames.As<MiniGamesController>();
        AddToggle("Minigames feature active", miniGames->IsActive(),
                  [=](bool isOn) { miniGames->DebugSetFeatureActive(isOn); });
        for (const MiniGameData& miniGame : miniGames->MiniGames()) {
            AddLiveLabel([=] { return Describe(miniGame); });
            // The handlers capture by value, so each row has its own copy of the mini-game and
            // does not depend on the loop.
            AddButton("Offer it now", [=] {
                // Outside the main menu there is no scene controller to make the offer, so the
                // press does nothing and the menu stays open.
                if (!MainMenu().MainMenuSceneController) return;
                CloseDebugMenu();
                MainMenu().MainMenuSceneController->OfferMiniGame(miniGame);
            });
            AddButton("Reset", [=] { Reset(*miniGames, miniGame.LevelId); });
        }
        if (miniGames->MiniGames().empty()) AddLabel("There are no mini-games.");
    }

    static std::string Describe(const MiniGameData& miniGame) {
        // The result is null for a mini-game without an entry in the save, which is shown as "No
        // save data".
        const MiniGameProgressModel* progress =
            Project().Player->Model<MiniGamesProgressModel>()->TryGet(miniGame.LevelId);
        return fmt::format("Name: {}\nLevelId: {}\nRequired level: {}\nStatus: {}",
                           LocalisationUtils::GetLocalisedTextFromKey(miniGame.MinigameTitleLocalizationKey),
                           miniGame.LevelId, miniGame.RequiredLevel,
                           progress ? fmt::format("{}", progress->CompletionStatus) : "No save data");
    }

    // Its prize can be paid again, too.
    static void Reset(MiniGamesController& miniGames, const std::string& levelId) {
        miniGames.DebugResetMinigame(levelId);
        // The receipt is kept in the inventory, apart from the progress, so resetting the progress
        // alone would not clear it.
        Project().Player->Inventory.ForgetReceipts("mini-game:" + levelId);
    }
};
DEBUG_PAGE(MiniGamesDebugPage);
