// Which other games are promoted, their popup, and their page.
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/HomeServices.h"
#include "game/platform/promotions/CrossPromoController.h"
#include "game/platform/promotions/CrossPromoPopupPage.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/DebugTexts.h"

// The upper rows open promotions as popups above the scene, and the lower part shows one promotion
// at a time on a screen inside the page itself.
class CrossPromosDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto* games = dynamic_cast<CrossPromoController*>(HomeServices::Current().promotedGames.Get());
        AddLiveLabel([=] {
            const std::size_t count = games->GetCrossPromoSequence().size();
            // The offset from UTC is added to show local time: with an offset of 3600 seconds, a
            // load at 10:00 UTC reads 11:00.
            const Duration offset = std::chrono::seconds(TimeUtils::GetLocalOffsetToUtc());
            const std::optional<DateTime> lastLoad = games->Promotions().LastLoad();
            return fmt::format("{} X-Promos Available\nLast load: {}", count == 0 ? "No" : std::to_string(count),
                               lastLoad ? DebugTexts::Time(*lastLoad + offset) : "none in this run");
        });
        // Shared by all popup buttons. The menu closes even if no popup could be made, and then
        // nothing opens.
        const auto open = [](Ref<AbstractPopupController> popup) {
            CloseDebugMenu();
            if (popup) CurrentScene().PopupManager->OpenAbove(popup);
        };
        AddButton("Popup of the next", [=] { open(games->CreatePopup("debugUI")); });
        for (const CrossPromo& promo : games->Promotions().GetCrossPromoSequence()) {
            AddButton("Popup of " + promo.Id,
                      [=] { open(games->CreatePopup(IPromotedGames::Game{promo.Id}, "debugUI")); });
            AddLabel(fmt::format("{}\n{}\n{}", promo.TitleKey, promo.ContentPath, promo.ButtonTitleKey));
        }
        AddHeading("The page of one game");
        auto page = AddScreen<CrossPromoPopupPage>(CrossPromoPopupPage::path);
        // The page is filled first and told that its promotion was shown afterwards. Both the
        // first filling and the button go through here, so each promotion is reported in the same
        // way.
        auto showNext = [=] {
            games->ShowNextOn(*page, "debugUI");
            page->CrossPromoShown();
        };
        // Without this call the screen would have no promotion until the first press of the
        // button.
        showNext();
        AddButton("Next game", showNext);
    }
};
DEBUG_PAGE(CrossPromosDebugPage);
