#include "WelcomeBackGiftFlow.h"

#include "WelcomeBackGiftPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/steps/StepWaits.h"

// The popup is made with the payment.  If home is left before it can show, it lets the counters show the gift.
Routine WelcomeBackGiftFlow::Run() {
    if (gifts.TryGetGift()) co_await UntilLoginHasEnded();
    const std::optional<WelcomeBackGiftModel> gift = gifts.TryGetGift();
    if (!gift || !gifts.ClaimGift(*gift, WelcomeBackGiftPopup::analyticsContext)) co_return;
    SceneObject& place = CurrentScene().PopupManager->Object();
    auto popup = LoadScreen<WelcomeBackGiftPopup>(WelcomeBackGiftPopup::PopupPath, &place);
    popup->Setup(*gift);
    popup->Object().SetActive(false);
    co_await Announce([popup] { return popup; });
}
