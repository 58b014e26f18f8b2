#pragma once
#include "PastExclusiveRecipeSettingsModel.h"
#include "Recipe.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// Exclusive dishes whose time is over, and that can still be bought.
class PurchaseHistoricRecipeController : public Tracked {
public:
    explicit PurchaseHistoricRecipeController(GlobalRemoteSettingsProvider& provider) : settings(provider) {
        UpdateSettings();
        provider.OnRemoteSettingsUpdated.Add(this, &PurchaseHistoricRecipeController::UpdateSettings);
    }
    void UpdateSettings() { model = settings.GetDataModelCopy<PastExclusiveRecipeSettingsModel>(); }

    // Null where there are none: the price then follows the stars that the player has for the dish.
    const PurchasableRecipe* GetPurchaseDetailsForRecipe(const Recipe& recipe) const {
        auto found = std::ranges::find(model.PurchasableRecipes, recipe.recipeNumber, &PurchasableRecipe::recipeId);
        return found == model.PurchasableRecipes.end() ? nullptr : &*found;
    }
    int IntervalBetweenRecipe() const { return model.PurchasableRecipeInterval; }
    int FirstPosition() const { return model.FirstPurchasableRecipePosition; }

private:
    const GlobalRemoteSettingsProvider& settings;
    PastExclusiveRecipeSettingsModel model;
};
