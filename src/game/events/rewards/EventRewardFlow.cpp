#include "EventRewardFlow.h"

#include "game/menu/steps/StepWaits.h"

Routine EventRewardFlow::Run() {
    if (!event || !prize.isClaimable()) co_return;
    co_await Announce([this]() -> Ref<AbstractPopupController> {
        if (!event || !prize.isClaimable()) return nullptr;
        auto popup = LoadScreen<BaseEventRewardHamperPopup>(popupPath);
        popup->Setup(event, prize, look);
        return popup;
    });
}
