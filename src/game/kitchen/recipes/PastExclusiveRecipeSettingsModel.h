/*
 * Holds the settings for buying dishes of past events as plain data, which
 * PurchaseHistoricRecipeController copies and searches. By default the list is empty, so no dish
 * has purchase details.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// One dish on offer. Its recipeId is compared with Recipe::recipeNumber, and if two entries share
// a number, the first is used.
struct PurchasableRecipe {
    int recipeId = 0;
    int recipeCoinCostOverride = -1;  // -1: the recipe's own price
    std::string dishPurchasePopupDescription;
    int ordering = 0;

    void Describe(Fields& fields) {
        fields("recipeId", recipeId);
        fields("recipeCoinCostOverride", recipeCoinCostOverride);
        fields("dishPurchasePopupDescription", dishPurchasePopupDescription);
        fields("ordering", ordering);
    }
};

// Recipes of past events that can be bought, and their places in the book.
struct PastExclusiveRecipeSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.past-exclusive-recipe-settings-model.v1";
    int FirstPurchasableRecipePosition = 0, PurchasableRecipeInterval = 0;
    std::vector<PurchasableRecipe> PurchasableRecipes;

    void Describe(Fields& fields) override {
        fields("FirstPurchasableRecipePosition", FirstPurchasableRecipePosition);
        fields("PurchasableRecipeInterval", PurchasableRecipeInterval);
        fields("PurchasableRecipes", PurchasableRecipes);
    }
};
