// Which other games are promoted, their popup, and their page.
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/HomeServices.h"
#include "game/platform/promotions/CrossPromoController.h"
#include "game/platform/promotions/CrossPromoPopupPage.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class CrossPromosDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto* games = dynamic_cast<CrossPromoController*>(HomeServices::Current().promotedGames.Get());
        const std::vector<IPromotedGames::Game> all = games->GetCrossPromoSequence();
        AddLabel(all.empty() ? "No other game has its pictures yet." : fmt::format("{} other games", all.size()));
        for (const IPromotedGames::Game& game : all)
            AddButton("Popup of " + game.id, [=] {
                CloseDebugMenu();
                if (auto popup = games->CreatePopup(game, "debugUI")) CurrentScene().PopupManager->OpenAbove(popup);
            });
        AddHeading("The page of one game");
        auto page = AddScreen<CrossPromoPopupPage>(CrossPromoPopupPage::path);
        auto showNext = [=] {
            games->ShowNextOn(*page, "debugUI");
            page->CrossPromoShown();
        };
        showNext();
        AddButton("Next game", showNext);
    }
};
DEBUG_PAGE(CrossPromosDebugPage);
