#include "EventRewards.h"

#include "game/economy/rewards/ItemCurrencyId.h"

static constexpr auto adReward = "AdReward";

std::vector<RewardPayout> PayoutsOf(const std::vector<RewardCredit>& credits) {
    std::vector<RewardPayout> payouts;
    for (const RewardCredit& credit : credits)
        if (credit.currency != adReward)
            payouts.push_back({.name = credit.currency,
                               .quantity = credit.quantity,
                               .isGift = credit.currency == ItemCurrencyId::Heart,
                               .giftName = credit.creditType});
    return payouts;
}
