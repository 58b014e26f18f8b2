// Ratings in the store.
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/RateUs/RateUsService.h"

// Takes DebugRows, so that the debug popup and the page below can share one button.
static void AddResetRatingButton(DebugRows& rows) {
    rows.AddButton("Reset Rate Us Timer", [] {
        // Looked up at the press, so the button changes the model of whoever is the player then.
        Ref<PlayerBehaviour> behaviour = Project().Player->Model<PlayerBehaviour>();
        // The three are cleared together, so that no trace of an earlier rating is left beside a
        // timer of zero.
        behaviour->RatingCooldown = 0;
        behaviour->RatingType = LastRatingType::None;
        behaviour->ShouldShowRating = false;
    });
}

DEBUG_SECTION(ResetRateUsTimer) { AddResetRatingButton(popup); }

class RateUsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<RateUsService> ratings = Project().ReviewService;
        AddButton("Ask for a review", [=] { ratings->ShowInAppReviewPopup(); });
        // The same call as above, but with force set.
        AddButton("Ask past the limit", [=] { ratings->ShowInAppReviewPopup(/*force=*/true); });
        AddButton("Open the store's page", [=] { ratings->OpenStorePage(); });
        AddResetRatingButton(*this);
    }
};
DEBUG_PAGE(RateUsDebugPage);
