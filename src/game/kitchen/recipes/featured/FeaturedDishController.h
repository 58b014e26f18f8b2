#pragma once
#include "FeaturedDishConfig.h"
#include "game/kitchen/recipes/RecipeController.h"
#include "game/menu/services/IHomeListener.h"

// Knows the dish that the kitchen serves now, and follows the clock while the main menu is open.
class FeaturedDishController : public Tracked, public IHomeListener {
public:
    FeaturedDishController(FeaturedDishConfig config, RecipeController& recipes, Player& player);

    // The dish on display, also in a level that was entered from there.  Empty: there is none.
    const std::string& CurrentlyShownFeaturedDishId() const { return shownDishId; }
    const Recipe* CurrentRecipe() const;  // null without a dish
    Event<> OnFeaturedDishUpdated;

    std::optional<std::string> GetFeaturedDish(std::int64_t epoch) const;
    std::int64_t GetTimeUntilNextDish() const;  // seconds.  The first recipe waits for a fortnight of its own
    bool IsExclusiveDishId(const std::string& dishId) const { return config.IsExclusiveDishId(dishId); }
    std::vector<std::string> ImagesOfCurrentAndNextDish() const;  // of the schedule, whatever the player has

    void OnMenuStarted() override { UpdateInMenu(); }
    void UpdateInMenu() override;

private:
    bool HasRecipe() const { return recipes.AllUnlockedRecipesCount() > 0; }

    const FeaturedDishConfig config;
    RecipeController& recipes;
    Player& player;
    std::string shownDishId;
};
