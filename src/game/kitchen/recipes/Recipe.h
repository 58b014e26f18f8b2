#pragma once
#include "game/save/models/player/PlayerBehaviour.h"

// The records of data/MetaGameConfigs/Recipes.json.  All that a player reads is a key of the text tables.

struct IngredientElement {  // a part of the dish, with the lines of what goes into it
    int ingredientElementNumber = 0;
    std::string ingredientElementKey;  // its heading; empty: none
    std::vector<std::string> ingredientKeyConcatenate;

    void Describe(Fields& fields) {
        fields("ingredientElementNumber", ingredientElementNumber);
        fields("ingredientElementKey", ingredientElementKey);
        fields("ingredientKeyConcatenate", ingredientKeyConcatenate);
    }
};

struct Ingredient {  // the whole list in one system of units
    IngredientUnit unit = IngredientUnit::Imperial;
    std::vector<IngredientElement> ingredientsElements;

    void Describe(Fields& fields) {
        fields("unit", unit);
        fields("ingredientsElements", ingredientsElements);
    }
};

struct StepUnit {  // what stands for the placeholders of a step: a text for each
    IngredientUnit unit = IngredientUnit::Imperial;
    std::vector<std::string> keys, values;

    void Describe(Fields& fields) {
        fields("unit", unit);
        fields("keys", keys);
        fields("values", values);
    }
};

struct MethodStep {
    std::string stepNumber;  // "1", or the key of a text
    std::string method;
    std::vector<StepUnit> units;  // empty: the step names no quantities

    void Describe(Fields& fields) {
        fields("stepNumber", stepNumber);
        fields("method", method);
        fields("units", units);
    }
};

struct Method {  // a group of steps
    int methodNumber = 0;
    std::string methodElement;  // its heading; empty: none
    std::vector<MethodStep> steps;

    void Describe(Fields& fields) {
        fields("methodNumber", methodNumber);
        fields("methodElement", methodElement);
        fields("steps", steps);
    }
};

struct Recipe {
    std::string dishID;             // by which other features name it
    std::string dishPrefabName;     // the screen of the dish on its plate
    int recipeNumber = 0;           // by which saves and settings name it
    std::string recipeNameKey;      // "Heading[Recipe_Pizza]"
    std::string outputKey;          // how many it serves; empty: it does not say
    std::string imagePath;          // the picture of the dish
    std::string medallionIconPath;  // and for a medallion
    std::vector<Ingredient> ingredients;
    std::vector<Method> method;

    std::string ShortenedRecipeNameKey() const;  // "Heading[Recipe_Pizza_Shortened]"
    std::string PictureOfDish() const;           // the covered one while the dish's pack is on its way
    static constexpr auto CoveredDish = "recipe-mystery";

    void Describe(Fields& fields) {
        fields("dishID", dishID);
        fields("dishPrefabName", dishPrefabName);
        fields("recipeNumber", recipeNumber);
        fields("recipeNameKey", recipeNameKey);
        fields("outputKey", outputKey);
        fields("imagePath", imagePath);
        fields("medallionIconPath", medallionIconPath);
        fields("ingredients", ingredients);
        fields("method", method);
    }
};

// What is wrong with one recipe of the file goes to `complain`, and costs only that one.
std::vector<Recipe> ParseRecipes(const std::string& json, const std::function<void(const std::string&)>& complain);
