#pragma once
#include "Recipe.h"

// What a recipe says in the player's language and in one system of units.  The book and the printed card show the same.
struct RecipeTexts {
    struct Line {
        std::string label;  // the number of a step; empty for an ingredient
        std::string text;
    };
    struct Group {
        std::string heading;  // may be empty
        std::vector<Line> lines;
    };
    std::string name, yield;  // the latter may be empty
    std::vector<Group> ingredients, method;

    RecipeTexts(const Recipe& recipe, IngredientUnit unit);
};
