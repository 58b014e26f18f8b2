#include "RecipeEventNews.h"

#include "RecipeEventPopup.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

void RecipeEventNews::OnHomeIdle() {
    if (!event.IsActive()) return;
    isAdDue |= IsDue();
    if (!isAdDue || isTutorialDue()) return;  // the lesson about a won recipe comes before the next dish
    if (IsDue()) return RecipeEventPopup::Open("AutoOpenOnDishChanged");
    isAdDue = false;
    HomeServices::Current().screen->OnPositiveBreak(InterstitialBreaks::CompleteRecipe);
}

bool RecipeEventNews::IsDue() const {
    return event.IsReady(event.DishToCook()) || (!event.GetLastDishId().empty() && event.HasDishChanged());
}
