#include "RegisterRoom.h"

#include "KitchenEnvironmentController.h"
#include "game/framework/Refs.h"

void RegisterKitchenRoom(Types& types) {
    types.Add<KitchenEnvironmentController>("Vantrel.Kitchen.KitchenEnvironmentController");
    types.Add<SceneRefInjector<KitchenEnvironmentController, &MainMenuRefs::KitchenEnvironmentController>>(
        "Vantrel.Kitchen.KitchenEnvironmentControllerSceneRefInjector");
}
