/*
 * Puts the address into the label before the popup opens, and does nothing where there is no popup
 * manager.
 */
#include "WebAddressPopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

void WebAddressPopup::Open(const std::string& address) {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    if (!popups) return;
    auto popup = LoadScreen<WebAddressPopup>(PopupPath);
    popup->webAddress->text = address;
    popups->OpenAbove(popup);
}
