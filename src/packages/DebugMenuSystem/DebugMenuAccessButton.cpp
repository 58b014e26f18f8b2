/*
 * Shows a button while the remote settings enable the debug menu, and opens the menu after enough
 * presses. The service is looked up each time, so it may appear later than the button.
 */
#include "DebugMenuAccessButton.h"

#include "DebugMenuService.h"

void DebugMenuAccessButton::Update(float) {
    auto service = ServiceManager::Get<DebugMenuService>();
    button->SetActive(service && service->RemoteSettings().enabled);
}

void DebugMenuAccessButton::ShowDebugMenu() {
    auto service = ServiceManager::Get<DebugMenuService>();
    if (!service) return Log(LogLevel::Error, "[DebugMenuAccessButton] Debug Menu Service is null");
    if (!service->RemoteSettings().enabled) return;
    // With numClicksToOpen at 3, the third press opens the menu and the count restarts; a debug
    // player needs one press.
    bool isEnough = ++numClicks >= service->RemoteSettings().numClicksToOpen;
    if (isEnough) numClicks = 0;
    if (isEnough || DebugMenuStorage::IsDebugPlayer()) service->OnShowDebugMenu();
}

void DebugMenuAccessButton::Describe(Fields& fields) {
    fields("button", button).Required();
    fields.Operation("ShowDebugMenu", &DebugMenuAccessButton::ShowDebugMenu).Required();
}
