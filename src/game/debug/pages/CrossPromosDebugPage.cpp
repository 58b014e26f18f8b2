// Which other games are promoted, and their popup.
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/HomeServices.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class CrossPromosDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<IPromotedGames> games = HomeServices::Current().promotedGames;
        const std::vector<IPromotedGames::Game> all = games->GetCrossPromoSequence();
        AddLabel(all.empty() ? "No other game has its pictures yet." : fmt::format("{} other games", all.size()));
        for (const IPromotedGames::Game& game : all)
            AddButton(game.id, [=] {
                CloseDebugMenu();
                if (auto popup = games->CreatePopup(game, "debugUI"))
                    CurrentScene().PopupManager->LaunchPopup(popup, /*launchInstantly=*/true);
            });
    }
};
DEBUG_PAGE(CrossPromosDebugPage);
