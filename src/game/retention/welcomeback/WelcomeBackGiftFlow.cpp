/*
 * Waits until the login has ended, then claims the due gift and opens its popup.
 */
#include "WelcomeBackGiftFlow.h"

#include "WelcomeBackGiftPopup.h"
#include "game/menu/steps/StepWaits.h"

Routine WelcomeBackGiftFlow::Run() {
    if (!gifts.TryGetGift()) co_return;
    co_await UntilLoginHasEnded();
    co_await Announce([this]() -> Ref<AbstractPopupController> {
        // Asked again because the gift may no longer be due after the wait. Without a successful
        // claim no popup is made.
        const std::optional<WelcomeBackGiftModel> gift = gifts.TryGetGift();
        if (!gift || !gifts.ClaimGift(*gift, WelcomeBackGiftPopup::analyticsContext)) return nullptr;
        auto popup = LoadScreen<WelcomeBackGiftPopup>(WelcomeBackGiftPopup::PopupPath);
        popup->Setup(*gift);
        return popup;
    });
}
