/*
 * Shows the rewards of a gift and sends them to their counters. Setup creates one hidden view for
 * each payout, in the same order, so that rewards[i] belongs to gift.Payouts[i]. After the intro
 * EnterRewards brings the views in one by one, and a press on collect may cut this short. The
 * payouts are held back until OnCollectPressed flies them or, if nobody collected, Destroyed
 * releases them; isCollected decides which of the two happens.
 */
#include "WelcomeBackGiftPopup.h"

#include "engine/Widgets.h"
#include "game/economy/hampers/CollectionTargets.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"

void WelcomeBackGiftPopup::Setup(WelcomeBackGiftModel paidGift) {
    gift = std::move(paidGift);
    titleLabel->text = gift.TitleLocalisationKey;
    descriptionText->text = gift.DescriptionLocalisationKey;
    // Needs the gift set above. It appends to rewards and never clears it, so Setup may run only
    // once for a popup.
    FillRows();
    OnIntroFinished.Add(this, [this] { StartRoutine(EnterRewards()); });
}

void WelcomeBackGiftPopup::FillRows() {
    const std::vector<int> shares =
        RewardContainerUtils::CalculateRewardContainer(int(gift.Payouts.size()), int(rewardRows.size()));
    for (std::size_t row = 0; row < rewardRows.size(); ++row) {
        // Rows beyond the shares get 0 and are hidden. With shares of 3 and 2, the first row takes
        // payouts 0 to 2 and the second 3 and 4.
        const int share = row < shares.size() ? shares[row] : 0;
        rewardRows[row]->SetActive(share > 0);
        for (int place = 0; place < share; ++place) {
            // Each pass adds one view, so the number of views so far is the index of the next
            // payout, across all rows. The shares must not add up to more than the payouts.
            const RewardPayout& payout = gift.Payouts[rewards.size()];
            Ref<RewardView> view = rewardTemplate.Create(*rewardRows[row])->GetInChildren<RewardView>();
            view->Show(payout.name, payout.quantity);
            if (auto avatars = RewardServices::Current().avatars; avatars && payout.name == ItemCurrencyId::Avatar)
                view->icon->picture = avatars->PictureOfAvatar(payout.avatarId);
            view->Object().SetActive(false);
            rewards.push_back(view);
        }
    }
}

Routine WelcomeBackGiftPopup::EnterRewards() {
    for (const Ref<RewardView>& view : rewards) {
        // OnCollectPressed has already shown the remaining views, so there is nothing left to
        // bring in.
        if (isCollected) co_return;
        view->Object().SetActive(true);  // its clip brings it in
        // At a spacing of 0.05 s, the last of five rewards comes in about 0.2 s after the first.
        co_await Seconds(rewardsEntryTimeSpacing);
    }
}

void WelcomeBackGiftPopup::OnCollectPressed() {
    // A press while the popup is closing must not set isCollected, or Destroyed would not release
    // the payouts. A second press would fly them twice.
    if (IsClosing() || std::exchange(isCollected, true)) return;
    Fire(WelcomeBackGiftPopupShownSignal{gift.Id, analyticsContext, "popup_closed"});
    if (Animator) Animator->Play("Claim");
    HomeTabCollectionTargetProvider counters;
    std::vector<PayoutFlight> flights;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const RewardPayout& payout = gift.Payouts[i];
        Ref<RewardView> view = rewards[i];
        // The player may collect before EnterRewards has reached this view, and the flight starts
        // from it.
        view->Object().SetActive(true);
        flights.push_back({.payout = payout,
                           .start = {.object = view->CollectionStart()},
                           .end = counters.GetTargetForPayoutType(payout.name),
                           .onStarted =
                               [view] {
                                   // The flight may start after the view has been destroyed.
                                   if (view) view->SetTrigger("Collect");
                               },
                           .picture = payout.name == ItemCurrencyId::Avatar ? view->icon->picture : "",
                           .spacing = rewardCollectionTimeSpacing});
    }
    // The popup closes itself only when the flights are done. It may be gone by then, so the
    // callback holds a Ref that it can test.
    RewardServices::Current().payouts->Fly(flights, [self = Ref(this)] {
        if (self) self->OnCloseButtonPressed();
    });
}

void WelcomeBackGiftPopup::Destroyed() {
    // Closed without collecting: the payouts are still held back and have to be released here.
    // After a collect, Fly has taken them over.
    if (!isCollected) RewardServices::Current().payouts->ReleasePayouts(gift.Payouts);
}

void WelcomeBackGiftPopup::InitWithSpoofData() {
    Setup({.Id = "",
           .Payouts = {{"Coin", 1000},
                       {"InfiniteLives", 3600},
                       {"PreGameBoostLineBomb", 2},
                       {"InGameBoostShuffle", 1},
                       {"InfinitePreGameAreaBomb", 1800}},
           .TitleLocalisationKey = "Heading[WelcomeBack]",
           .DescriptionLocalisationKey = "Info[WelcomeBack_Days]",
           .ValidationCriteria = {}});
}

void WelcomeBackGiftPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("titleLabel", titleLabel).Required();
    fields("descriptionText", descriptionText).Required();
    fields("rewardRows", rewardRows).Required();
    fields("rewardTemplate", rewardTemplate).Required();
    fields("rewardsEntryTimeSpacing", rewardsEntryTimeSpacing);
    fields("rewardCollectionTimeSpacing", rewardCollectionTimeSpacing);
    fields.Operation("OnCollectPressed", &WelcomeBackGiftPopup::OnCollectPressed).Required();
}
