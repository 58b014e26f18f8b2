// Ratings in the store.
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/RateUs/RateUsService.h"

class RateUsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<RateUsService> ratings = Project().ReviewService;
        AddButton("Ask for a review", [=] { ratings->ShowInAppReviewPopup(); });
        AddButton("Ask past the limit", [=] { ratings->ShowInAppReviewPopup(/*force=*/true); });
        AddButton("Open the store's page", [=] { ratings->OpenStorePage(); });
    }
};
DEBUG_PAGE(RateUsDebugPage);
