#pragma once
#include "Recipe.h"
#include "RecipePairModel.h"
#include "game/kitchen/recipes/featured/FeaturedDishConfig.h"

struct RecipeContent {
    std::vector<Recipe> recipes;
    std::vector<RecipePair> pairs;
    FeaturedDishConfig schedule;
    std::function<std::optional<std::string>(const std::string& key)> findText;  // in English
};

// What would go wrong with the recipe book and the dish of the kitchen.
std::vector<std::string> CheckRecipes(const RecipeContent& content, std::int64_t now);
