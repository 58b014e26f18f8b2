/*
 * Lists the picture paths for a kind of recipe, asking the controllers anew at each call and
 * keeping no list itself. A kind without a branch here gives an empty list.
 */
#pragma once
#include "RecipeController.h"
#include "game/content/needs/VirtualDependencyGenerators.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"

// The pictures of recipes that are loaded.
struct PicturesOfRecipes : IRecipeImages {
    PicturesOfRecipes(const RecipeController& recipes, const FeaturedDishController& featured)
        : recipes(recipes),
          featured(featured) {}
    std::vector<std::string> ImagesOf(RecipeKind kind) const override {
        if (kind == RecipeKind::FeaturedDish) return featured.ImagesOfCurrentAndNextDish();
        std::vector<std::string> images;
        if (kind == RecipeKind::DailyEvents)
            for (int number : numbersOfDays())
                if (const Recipe* recipe = recipes.GetDishByRecipeNumber(number)) images.push_back(recipe->imagePath);
        if (kind == RecipeKind::RecipeBook)
            for (const Recipe& recipe : recipes.RecipeList()) images.push_back(recipe.imagePath);
        return images;
    }
    // Gives no days until it is replaced from outside. It must stay callable, as an empty
    // std::function throws when called.
    std::function<std::vector<int>()> numbersOfDays = [] { return std::vector<int>(); };  // the dishes of the days
    // Both controllers are only referred to, so they must outlive this object.
    const RecipeController& recipes;
    const FeaturedDishController& featured;
};
