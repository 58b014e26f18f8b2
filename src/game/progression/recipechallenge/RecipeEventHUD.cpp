/*
 * Keeps the medallion up to date by polling: Update compares the dish and its progress with those
 * shown last and redraws what differs. Created takes the stars of the last level into
 * starsInFlight, and Progress holds them back until AllowUpdatingBar clears the count, so the ring
 * leaves them out before that. The marks and tags are refreshed when the dish or the clock value
 * changes.
 */
#include "RecipeEventHUD.h"

#include "RecipeEventPopup.h"
#include "engine/Animator.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

void RecipeEventHUD::Created() {
    event = LevelServices::Current().metaGame->TryGetFeature<RecipeEventController>();
    if (!event || !event->IsActive()) return Object().SetActive(false);
    starsInFlight = LevelServices::Current().levels.LastPlayedLevelNumStarsWon;
    Engine::Current().pictures.changed.Add(this, &RecipeEventHUD::ShowDish);
    Update(0);
    timeLabel->SetupTimer(
        [] { return std::chrono::seconds(MainMenu().FeaturedDishController->GetTimeUntilNextDish()); },
        TimeFormatType::LongVariable, "Info[Event_Ended]");
}

bool RecipeEventHUD::ShowsWonStars() const { return Object().IsActiveSelf() && !event->IsWon(event->DishToCook()); }

void RecipeEventHUD::Update(float) {
    if (!event) return;
    const std::string dishBefore = std::exchange(dishId, event->DishToCook());
    // Progress reads dishId, so the new id must be in place before this line.
    const float progressBefore = std::exchange(shownProgress, Progress());
    if (dishId != dishBefore) {
        // Another dish sets the ring at once, while a change within the same dish moves it.
        progressBar->SetFillAmount(shownProgress);
        ShowDish();
        ShowState();
    } else if (shownProgress != progressBefore) {
        progressBar->MoveTo(shownProgress, 1);
    }
    HomeServices::Current().attention.TakeWhile(progressBar->Animating(), filling, "a ring that fills");
    // The marks depend on adverts and readiness as well as on the dish, so they are asked again
    // when the UTC value has moved on, not at each frame.
    if (const std::int64_t now = TimeUtils::GetUtcNow(); std::exchange(lastUpdate, now) != now) ShowState();
}

float RecipeEventHUD::Progress() const {
    if (event->IsWon(dishId)) return 1;
    // With 12 stars of 20 and 3 in flight the ring shows 9 / 20 = 0.45, and 12 / 20 = 0.6 once
    // they are let in. The floor of 0 covers a dish that holds fewer stars than are in flight.
    const int stars = std::max(event->GetStarsForDish(dishId) - starsInFlight, 0);
    return std::min(float(stars) / float(event->GetStarsMaxCountForDish(dishId)), 1.0f);
}

void RecipeEventHUD::ShowDish() {
    const Recipe* recipe = Project().RecipeController->GetRecipeForDishId(dishId);
    icon->picture = recipe ? recipe->PictureOfDish() : Recipe::CoveredDish;
    exclusiveTag->SetActive(MainMenu().FeaturedDishController->IsExclusiveDishId(dishId));
}

void RecipeEventHUD::ShowState() {
    const bool isWon = event->IsWon(dishId), isNew = event->HasDishChanged() && !isWon;
    wonMark->SetActive(isWon);
    timeLabel->timerLocKey = isWon ? "Info[Event_StartsIn]" : "";
    newTag->SetActive(isNew);
    adMark->SetActive(!isNew && !isWon && !event->IsReady(dishId)
                      && MenuServices::Current().IsAdAvailable(AdPlacements::RecipeEvent));
    Object().Get<Animator>()->SetBool("isReady", event->IsReady(dishId));
}

void RecipeEventHUD::OnPressed() {
    if (!event || !HomeServices::Current().TakesPresses()) return;
    auto open = [] { RecipeEventPopup::Open("MedallionTapped"); };
    event->IsWon(dishId) ? open() : event->OpenContentGate(open);
}

void RecipeEventHUD::Describe(Fields& fields) {
    fields("icon", icon).Required();
    fields("progressBar", progressBar).Required();
    fields("timeLabel", timeLabel).Required();
    fields("newTag", newTag).Required();
    fields("adMark", adMark).Required();
    fields("exclusiveTag", exclusiveTag).Required();
    fields("wonMark", wonMark).Required();
    fields.Operation("OnPressed", &RecipeEventHUD::OnPressed).Required();
}
