#include "EventRewardFlow.h"

#include "game/framework/popups/PopupManager.h"

Routine EventRewardFlow::Run() {
    if (!event || !prize.isClaimable()) co_return;
    auto popup = LoadScreen<BaseEventRewardHamperPopup>(popupPath);
    popup->Setup(event, prize, look);
    CurrentScene().PopupManager->LaunchPopup(popup);
    co_await popup->WhenClosed();
}
