#include "WelcomeBackGiftFlow.h"

#include "WelcomeBackGiftPopup.h"
#include "game/menu/steps/StepWaits.h"

Routine WelcomeBackGiftFlow::Run() {
    if (gifts.TryGetGift()) co_await UntilLoginHasEnded();
    const std::optional<WelcomeBackGiftModel> gift = gifts.TryGetGift();
    if (!gift || !gifts.ClaimGift(*gift, WelcomeBackGiftPopup::analyticsContext)) co_return;
    co_await Announce([&] {
        auto popup = LoadScreen<WelcomeBackGiftPopup>(WelcomeBackGiftPopup::PopupPath);
        popup->Setup(*gift);
        return popup;
    });
}
