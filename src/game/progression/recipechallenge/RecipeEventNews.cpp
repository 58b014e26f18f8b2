/*
 * Opens the popup when the home screen is idle and a dish is ready or has changed, and keeps
 * isAdDue set meanwhile, so the break for an advert comes once nothing more is due.
 */
#include "RecipeEventNews.h"

#include "RecipeEventPopup.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

void RecipeEventNews::OnHomeIdle() {
    if (!event.IsActive()) return;
    isAdDue |= IsDue();
    if (!isAdDue || isTutorialDue()) return;  // the lesson about a won recipe comes before the next dish
    if (IsDue()) {
        const bool isWon = event.IsReady(event.DishToCook());
        // A ready dish sets the flag, and the next popup for an unfinished dish reads and clears
        // it.
        const bool followsCeremony = std::exchange(isCeremonyDue, isWon) && !isWon;
        return RecipeEventPopup::Open(followsCeremony ? "AutoOpenedAfterStarVFXCompletion" : "AutoOpenOnDishChanged");
    }
    isAdDue = isCeremonyDue = false;
    HomeServices::Current().screen->OnPositiveBreak(InterstitialBreaks::CompleteRecipe);
}

bool RecipeEventNews::IsDue() const {
    const std::string dish = event.DishToCook();
    return event.IsReady(dish) || (!event.GetLastDishId().empty() && event.HasDishChanged() && !event.IsWon(dish));
}
