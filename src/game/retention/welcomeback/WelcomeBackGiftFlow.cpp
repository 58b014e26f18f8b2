#include "WelcomeBackGiftFlow.h"

#include "WelcomeBackGiftPopup.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/menu/steps/StepWaits.h"

// The counters wait for the popup to show the gift.  If home is left before it comes, they show it at once.
struct HeldBackGift {
    explicit HeldBackGift(const WelcomeBackGiftModel& gift) : items(gift.Payouts) {}
    ~HeldBackGift() {
        if (!isShown && payouts) payouts->ReleasePayouts(items);
    }
    Ref<RewardPayoutCollectionHelper> payouts = RewardServices::Current().payouts;
    std::vector<RewardPayout> items;
    bool isShown = false;
};

Routine WelcomeBackGiftFlow::Run() {
    if (gifts.TryGetGift()) co_await UntilLoginHasEnded();
    const std::optional<WelcomeBackGiftModel> gift = gifts.TryGetGift();
    if (!gift || !gifts.ClaimGift(*gift, WelcomeBackGiftPopup::analyticsContext)) co_return;
    HeldBackGift held(*gift);
    co_await Announce([&] {
        held.isShown = true;
        auto popup = LoadScreen<WelcomeBackGiftPopup>(WelcomeBackGiftPopup::PopupPath);
        popup->Setup(*gift);
        return popup;
    });
}
