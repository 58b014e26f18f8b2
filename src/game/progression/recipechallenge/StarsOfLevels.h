#pragma once
#include "RecipeEventController.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/level/services/IRecipeEvent.h"

// The recipe challenge as levels see it, which give it their stars.
struct StarsOfLevels : IRecipeEvent {
    StarsOfLevels(RecipeEventController& event, const FeaturedDishController& featured)
        : event(event),
          featured(featured) {}
    bool IsActive() const override { return event.IsActive(); }
    std::string GetLastDishId() const override { return event.DishToCook(); }  // also before its popup was seen
    std::string FeaturedDishIdShownOnMainMenu() const override { return featured.CurrentlyShownFeaturedDishId(); }
    void GiveStars(const std::string& dishId, int stars) override {
        if (event.IsServedNow(dishId)) event.MarkDishAsSeen();
        event.GiveStars(dishId, stars);
    }
    RecipeEventController& event;
    const FeaturedDishController& featured;
};
