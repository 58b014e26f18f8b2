/*
 * Makes the kitchen's recipe and product placement types known under fixed text names. Views,
 * popups and controllers go into the registry handed in by the caller; settings and save models go
 * through functions of their own, which take no registry. It runs straight through without
 * conditions, so a call registers the whole set.
 */
#include "RegisterRecipes.h"

#include "PastExclusiveRecipeSettingsModel.h"
#include "RecipeModel.h"
#include "RecipePairModel.h"
#include "game/kitchen/recipes/book/RecipeBook.h"
#include "game/kitchen/recipes/book/RecipeSettingsModel.h"
#include "game/kitchen/recipes/popups/RecipePopups.h"
#include "game/kitchen/recipes/popups/RecipeSharingPopup.h"
#include "game/kitchen/sponsor/ProductPlacementManager.h"
#include "game/kitchen/sponsor/ProductPlacementPopup.h"
#include "game/kitchen/sponsor/ProductPlacementSettingsModel.h"
#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"

void RegisterRecipes(Types& types) {
    // Each name is written out beside its type and does not follow from it: renaming a class
    // leaves the string as it was, and a new type needs a line of its own.
    types.Add<ProductPlacementCounterTopObject>("Vantrel.Kitchen.ProductPlacementCounterTopObject");
    types.Add<ProductPlacementPopup>("Vantrel.Kitchen.ProductPlacementPopup");
    types.Add<RecipeBook>("Vantrel.Kitchen.RecipeBook");
    types.Add<RecipeBookPairController>("Vantrel.Kitchen.RecipeBookPairController");
    types.Add<RecipeContextTransformations>("Vantrel.Kitchen.RecipeContextTransformations");
    types.Add<RecipeEventInactivePopup>("Vantrel.Kitchen.RecipeEventInactivePopup");
    types.Add<RecipeEventUnlockPopup>("Vantrel.Kitchen.RecipeEventUnlockPopup");
    types.Add<RecipeInfoPopup>("Vantrel.Kitchen.RecipeInfoPopup");
    types.Add<RecipeMethodViewController>("Vantrel.Kitchen.RecipeMethodViewController");
    types.Add<RecipePanelController>("Vantrel.Kitchen.RecipePanelController");
    types.Add<RecipePanelProductPlacementController>("Vantrel.Kitchen.RecipePanelProductPlacementController");
    types.Add<RecipeShareErrorPopup>("Vantrel.Kitchen.RecipeShareErrorPopup");
    types.Add<RecipeSharingPopup>("Vantrel.Kitchen.RecipeSharingPopup");
    types.Add<RecipeStepView>("Vantrel.Kitchen.RecipeStepView");

    AddSettingsModel<PastExclusiveRecipeSettingsModel>("Vantrel.PastExclusiveRecipeSettingsModel");
    AddSettingsModel<ProductPlacementSettingsModel>("Vantrel.ProductPlacementSettingsModel");
    // RecipeController::RecipePairs asks the settings for a copy of this model.
    AddSettingsModel<RecipePairModel>("Vantrel.RecipePairModel");
    AddSettingsModel<RecipeSettingsModel>("Vantrel.RecipeSettingsModel");
    // The one model here that belongs to the player's progress and not to the settings;
    // RecipeController reaches it through the player.
    AddSaveModel<RecipeModel>("Vantrel.RecipeModel", 1);
}
