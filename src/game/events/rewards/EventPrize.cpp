/*
 * Binds a reward to its event as a prize and claims it. RewardOf looks the reward up and makes the
 * check and the mark, which Claim uses around the payment; how that went stays on the event in
 * HasFailedToPay.
 */
#include "EventPrize.h"

#include "EventRewards.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"

EventPrize EventPrize::RewardOf(Ref<SharedEvent> event, const std::string& rewardId) {
    const EventReward* reward = event ? event->Progress.TryGetReward(rewardId) : nullptr;
    // Both functions are set even here, because callers run isClaimable without testing it, and
    // calling an empty std::function throws.
    if (!reward) return {.isClaimable = [] { return false; }, .mark = [] {}};
    return {.what = rewardId,
            .credits = reward->credits,
            .isClaimable = [=] { return event && event->Progress.IsClaimable(rewardId); },
            .mark =
                [=] {
                    if (event) event->Progress.Claim(rewardId);
                }};
}

std::vector<RewardPayout> EventPrize::ShownPayouts() const {
    return RewardServices::Current().payouts->PayableOf(PayoutsOf(credits));
}

bool EventPrize::HasSomethingToShow() const {
    return !credits.empty() && RewardServices::Current().payouts->CanPayAnyOf(PayoutsOf(credits));
}

bool EventPrize::Claim(const Ref<SharedEvent>& event, RewardType type) const {
    if (!event) return false;
    // The check comes first, so a prize that is no longer claimable is not paid. After that only
    // Refused counts as a failure.
    event->HasFailedToPay = !isClaimable() || event->Pay(what, PayoutsOf(credits), type, mark) == GrantResult::Refused;
    return !event->HasFailedToPay;
}
