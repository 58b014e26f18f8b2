#include "ForceUpdateSceneController.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"

void ForceUpdateSceneController::Started() {
    Ref<SceneObject> popup = LoadObject("Prefabs/UI/Popups/ForceUpdatePopup");
    CurrentScene().PopupManager->LaunchPopup(popup->Get<AbstractPopupController>());
    if (!Engine::Current().hasWindow) Engine::Current().Quit(1);  // nobody could press anything
}
