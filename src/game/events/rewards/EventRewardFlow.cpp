/*
 * Brings a claimable prize to its popup, or claims it without one if there is nothing to show. Run
 * waits for its turn, while ShowNext opens the popup directly.
 */
#include "EventRewardFlow.h"

#include "EventRewards.h"
#include "game/menu/steps/StepWaits.h"

Ref<AbstractPopupController> EventRewardFlow::MakePopup() const {
    if (!event || !prize.isClaimable()) return nullptr;
    if (!prize.HasSomethingToShow()) return prize.Claim(event, look.type), nullptr;
    auto popup = LoadScreen<BaseEventRewardHamperPopup>(popupPath);
    popup->Setup(event, prize, look);
    return popup;
}

Routine EventRewardFlow::Run() {
    if (!event || !prize.isClaimable()) co_return;
    // The prize may be claimed during this wait, so MakePopup checks it again.
    co_await UntilLoginHasEnded();
    co_await Announce([this] { return MakePopup(); });
}

Routine EventRewardFlow::ShowNext() { co_await OpenAndWait(MakePopup()); }
