/*
 * Leaves it to the popup manager to open the popup with its text.
 */
#include "NoConnectionPopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

void NoConnectionPopup::Open(const std::string& textKey) {
    CurrentScene().PopupManager->OpenAbove<NoConnectionPopup>(textKey);
}
