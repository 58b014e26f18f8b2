/*
 * Chooses the featured dish from the config's schedule and remembers the id of the one on display.
 * UpdateInMenu compares the two and raises OnFeaturedDishUpdated only when the id changes, so
 * listeners then read CurrentRecipe. Whether the player has unlocked a recipe steers both the
 * choice of dish and the countdown to the next one.
 */
#include "FeaturedDishController.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/events/RecipeEventProgressModel.h"

static constexpr std::int64_t timeForFirstRecipe = 14 * TimeUtils::kDayInSeconds;

FeaturedDishController::FeaturedDishController(FeaturedDishConfig config, RecipeController& recipes, Player& player)
    : config(std::move(config)),
      recipes(recipes),
      player(player) {
    // The first recipe may have been won on another device.
    player.Models.OnNewDataModelsSet.Add(this, [this] {
        // An empty id means that no dish has been put on display yet, so there is nothing to
        // refresh.
        if (!shownDishId.empty()) UpdateInMenu();
    });
}

std::optional<std::string> FeaturedDishController::GetFeaturedDish(std::int64_t epoch) const {
    return config.GetFeaturedDish(epoch, HasRecipe());
}

const Recipe* FeaturedDishController::CurrentRecipe() const {
    return shownDishId.empty() ? nullptr : recipes.GetRecipeForDishId(shownDishId);
}

// The first dish stays until it is won, so its time never ends: the next fortnight begins.
std::int64_t FeaturedDishController::GetTimeUntilNextDish() const {
    const std::int64_t now = TimeUtils::GetUtcNow();
    if (!HasRecipe()) {
        auto challenge = player.Model<RecipeEventProgressModel>();
        // A timer that has run out is renewed here, so asking for the time can write to the
        // player's model.
        if (challenge->TutorialTimer() <= now) challenge->SetTutorialTimer(now + timeForFirstRecipe);
        return challenge->TutorialTimer() - now;
    }
    if (now < config.Start) return config.Start - now;
    // With a RepeatTime of 100 and 250 seconds since Start, 250 % 100 = 50, so 50 seconds are
    // left. Exactly on a boundary a full period is left; 0 means that the schedule does not
    // repeat.
    return config.RepeatTime > 0 ? config.RepeatTime - (now - config.Start) % config.RepeatTime : 0;
}

std::vector<std::string> FeaturedDishController::ImagesOfCurrentAndNextDish() const {
    const std::int64_t now = TimeUtils::GetUtcNow();
    std::vector<std::string> images;
    for (const auto& dishId : {config.GetFeaturedDish(now, true), config.GetNextFeaturedDish(now, true)})
        for (const Recipe& recipe : recipes.RecipeList())
            if (recipe.dishID == dishId) images.push_back(recipe.imagePath);
    return images;
}

void FeaturedDishController::UpdateInMenu() {
    std::string dishId = GetFeaturedDish(TimeUtils::GetUtcNow()).value_or("");
    // While the recipe list is empty, shownDishId stays as it was, so a later call still sees the
    // change and raises the event.
    if (dishId == shownDishId || recipes.RecipeList().empty()) return;
    shownDishId = std::move(dishId);
    if (!CurrentRecipe()) Log(LogLevel::Warn, "No dish found");
    OnFeaturedDishUpdated.Raise();
}
