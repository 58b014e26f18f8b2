/*
 * Opens the update popup when the scene starts. Without a window it then quits with 1, whether or
 * not the popup was found.
 */
#include "ForceUpdateSceneController.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

void ForceUpdateSceneController::Started() {
    if (auto popup = LoadObject("Prefabs/UI/Popups/ForceUpdatePopup")->Get<AbstractPopupController>())
        CurrentScene().PopupManager->Open(popup);
    if (!Engine::Current().hasWindow) Engine::Current().Quit(1);  // nobody could press anything
}
