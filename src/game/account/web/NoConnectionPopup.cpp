#include "NoConnectionPopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

void NoConnectionPopup::Show(const std::string& textKey) {
    auto popup = LoadScreen<NoConnectionPopup>(PopupPath);
    popup->Setup(textKey);
    CurrentScene().PopupManager->LaunchPopup(popup, /*launchInstantly=*/true);
}
