/*
 * Registers the components of the kitchen's sets under fixed strings. Renaming a class leaves its
 * string as it is, while changing a string breaks the match with whatever still uses the old one.
 */
#include "RegisterSets.h"

#include "KitchenSetCompletePopup.h"
#include "KitchenSetsHubButton.h"
#include "KitchenSetsHubPopup.h"

void RegisterKitchenSets(Types& types) {
    types.Add<KitchenSetCompletePopup>("Vantrel.Kitchen.KitchenSetCompletePopup");
    types.Add<KitchenSetHubItemView>("Vantrel.Kitchen.KitchenSetHubItemView");
    types.Add<KitchenPicture>("Vantrel.Kitchen.KitchenPicture");
    types.Add<KitchenSetsHubButton>("Vantrel.Kitchen.KitchenSetsHubButton");
    types.Add<KitchenSetsHubPopup>("Vantrel.Kitchen.KitchenSetsHubPopup");
    types.Add<KitchenSetsHubScrollView>("Vantrel.Kitchen.KitchenSetsHubScrollView");
}
