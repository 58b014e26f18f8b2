/*
 * Keeps an action in a popup until the connector reports the end of its login, then closes and
 * runs it.
 */
#include "AwaitingConnectionPopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

void AwaitingConnectionPopup::OpenUntilConnected(IDeferredConnector& connector, std::function<void()> action,
                                                 const std::string& titleKey) {
    auto popup = LoadScreen<AwaitingConnectionPopup>(PopupPath);
    popup->title->text = titleKey;
    popup->action = std::move(action);
    connector.OnDeferredConnectionCompleted.Add(popup.Get(), &AwaitingConnectionPopup::OnConnected);
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(popup);
}

void AwaitingConnectionPopup::OnConnected() {
    if (IsClosing()) return;
    // Has to be read before Close, which may change the current popup. Behind another popup the
    // action is dropped.
    bool isInFront = manager && manager->CurrentPopup() == this;
    auto next = std::move(action);
    Close(true);
    if (isInFront) next();
}
