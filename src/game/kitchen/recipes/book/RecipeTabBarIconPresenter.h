#pragma once
#include "game/kitchen/recipes/RecipeController.h"
#include "game/menu/pages/TabBarIconPresenter.h"

// The badge of the recipe book: how many of its recipes the player has not read yet.
class RecipeTabBarIconPresenter : public TabBarIconPresenter {
public:
    explicit RecipeTabBarIconPresenter(RecipeController& recipes) : recipes(recipes) {
        recipes.OnRecipeSeen.Add(this, &RecipeTabBarIconPresenter::UpdateValueText);
        recipes.OnRecipesLoaded.Add(this, &RecipeTabBarIconPresenter::UpdateValueText);
        recipes.OnRecipeUnlocked.Add(this, [this](const Recipe&, int) { UpdateValueText(); });
    }

private:
    TabBadge Badge() const override { return {.number = recipes.GetNumberOfNewRecipes()}; }
    RecipeController& recipes;
};
