#include "WelcomeBackGiftFlow.h"

#include "WelcomeBackGiftPopup.h"
#include "game/menu/steps/StepWaits.h"

// Paid and shown in one frame: a gift that waits for its popup would be held back from the counters for good if home is
// left before.
Routine WelcomeBackGiftFlow::Run() {
    if (!gifts.TryGetGift()) co_return;
    co_await Announce([&]() -> Ref<AbstractPopupController> {
        const std::optional<WelcomeBackGiftModel> gift = gifts.TryGetGift();
        if (!gift || !gifts.ClaimGift(*gift, WelcomeBackGiftPopup::analyticsContext)) return nullptr;
        auto popup = LoadScreen<WelcomeBackGiftPopup>(WelcomeBackGiftPopup::PopupPath);
        popup->Setup(*gift);
        return popup;
    });
}
