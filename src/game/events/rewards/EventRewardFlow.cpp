#include "EventRewardFlow.h"

#include "game/framework/popups/PopupManager.h"

Routine EventRewardFlow::Run() {
    if (!event || !event->Progress.IsClaimable(rewardId)) co_return;
    auto popup = LoadScreen<BaseEventRewardHamperPopup>(popupPath);
    popup->Setup(event, rewardId, look);
    CurrentScene().PopupManager->LaunchPopup(popup);
    co_await popup->WhenClosed();
}
