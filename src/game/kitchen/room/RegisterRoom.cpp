/*
 * Enters the components of the kitchen room in a Types registry, each under a fixed text name.
 */
#include "RegisterRoom.h"

#include "CustomizationModeButton.h"
#include "CustomizeCategoryButton.h"
#include "CustomizeOptionAnimation.h"
#include "KitchenEnvironmentController.h"
#include "OptionWipe.h"
#include "SparkleParticleGenerator.h"
#include "game/framework/Refs.h"

void RegisterKitchenRoom(Types& types) {
    // The names are plain strings, so renaming a class does not change them; whatever looks a
    // component up by name depends on the exact spelling.
    types.Add<CustomizationModeButton>("Vantrel.Kitchen.CustomizationModeButton");
    types.Add<CustomizeCategoryButton>("Vantrel.Kitchen.CustomizeCategoryButton");
    types.Add<CustomizeOptionAnimation>("Vantrel.Kitchen.CustomizeOptionAnimation");
    types.Add<KitchenCustomizationItem>("Vantrel.Kitchen.KitchenCustomizationItem");
    types.Add<KitchenEnvironmentController>("Vantrel.Kitchen.KitchenEnvironmentController");
    // The template's second argument binds this injector to one member of MainMenuRefs, so another
    // member would need an entry of its own.
    types.Add<SceneRefInjector<KitchenEnvironmentController, &MainMenuRefs::KitchenEnvironmentController>>(
        "Vantrel.Kitchen.KitchenEnvironmentControllerSceneRefInjector");
    types.Add<OptionWipe>("Vantrel.Kitchen.OptionWipe");
    types.Add<SparkleAnimation>("Vantrel.Kitchen.SparkleAnimation");
    types.Add<SparkleParticleGenerator>("Vantrel.Kitchen.SparkleParticleGenerator");
}
