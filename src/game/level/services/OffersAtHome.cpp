/*
 * Decides whether an offer may open at home, from the last level's outcome and a marker component
 * on the home page. OnOpened must follow an offer, or MayInterrupt will allow another; without a
 * home screen only the outcome counts.
 */
#include "OffersAtHome.h"

#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

namespace {
struct OpenedOffer : Component {};  // lies on the home page, and goes with the visit
}

bool OffersAtHome::IsWelcome() {
    const LevelOutcome last = LevelServices::Current().levels.LastPlayedLevel.Outcome;
    return last != LevelOutcome::Lost && last != LevelOutcome::Quit;
}

bool OffersAtHome::MayInterrupt() {
    const Ref<IHomeScreenContext> home = HomeServices::Current().screen;
    return IsWelcome() && !(home && home->Page().Get<OpenedOffer>());
}

void OffersAtHome::OnOpened() {
    if (const Ref<IHomeScreenContext> home = HomeServices::Current().screen) home->Page().Add<OpenedOffer>();
}
