/*
 * Enters the components of the kitchen mode and its settings model into the type registry, each
 * under a fixed string. The strings are separate from the C++ names, so renaming a class does not
 * change its entry.
 */
#include "RegisterMode.h"

#include "CarouselHorizontalSnap.h"
#include "KitchenCustomizationModeController.h"
#include "game/framework/Refs.h"
#include "game/kitchen/customization/KitchenCustomizationSettingsModel.h"
#include "game/settings/SettingsModels.h"

void RegisterKitchenMode(Types& types) {
    types.Add<CarouselHorizontalSnap>("Vantrel.Kitchen.CarouselHorizontalSnap");
    types.Add<CustomizationOptionItem>("Vantrel.Kitchen.CustomizationOptionItem");
    types.Add<KitchenCustomizationModeController>("Vantrel.Kitchen.KitchenCustomizationModeController");
    // Bound to one member of MainMenuRefs by its template arguments, and registered apart from the
    // controller itself.
    types.Add<SceneRefInjector<KitchenCustomizationModeController, &MainMenuRefs::KitchenCustomizationModeController>>(
        "Vantrel.Kitchen.KitchenCustomizationModeControllerSceneRefInjector");
    types.Add<OptionDrawer>("Vantrel.Kitchen.OptionDrawer");

    AddSettingsModel<KitchenCustomizationSettingsModel>("Vantrel.KitchenCustomizationSettingsModel");
}
