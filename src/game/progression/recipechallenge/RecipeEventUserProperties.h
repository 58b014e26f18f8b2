/*
 * Reports the dish, its stars and its goal while the challenge is active and the dish is not yet
 * won; otherwise the object is empty, without zeros. The controller is held by reference and must
 * outlive this provider.
 */
#pragma once
#include "RecipeEventController.h"
#include "game/framework/signals/IUserPropertyProvider.h"

// What analytics know of the recipe challenge.
struct RecipeEventUserProperties : IUserPropertyProvider {
    explicit RecipeEventUserProperties(const RecipeEventController& event) : event(event) {}
    Json GetUserProperties() const override {
        const std::string dish = event.DishToCook();
        if (!event.IsActive() || dish.empty() || event.IsWon(dish)) return Json::object();
        return {{"recipe_event_active", dish},
                {"recipe_event_progress", event.GetStarsForDish(dish)},
                {"recipe_event_goal", event.GetStarsMaxCountForDish(dish)}};
    }
    const RecipeEventController& event;
};
