/*
 * Translates an event's credits into payouts. PayoutsOf skips the AdReward credits, and
 * AdPayoutsOf answers just these, with one random entry of the settings for each.
 */
#include "EventRewards.h"

#include "base/RandomNumberProvider.h"
#include "game/economy/rewards/ItemCurrencyId.h"

static RewardPayout PayoutOf(const std::string& item, int quantity, const std::string& giftName) {
    return {.name = item, .quantity = quantity, .isGift = item == ItemCurrencyId::Heart, .giftName = giftName};
}

std::vector<RewardPayout> PayoutsOf(const std::vector<RewardCredit>& credits) {
    std::vector<RewardPayout> payouts;
    for (const RewardCredit& credit : credits)
        if (credit.currency != ItemCurrencyId::AdReward)
            payouts.push_back(PayoutOf(credit.currency, credit.quantity, credit.creditType));
    return payouts;
}

std::vector<RewardPayout> AdPayoutsOf(const std::vector<RewardCredit>& credits,
                                      const GMEventAdRewardSettingsModel& settings) {
    std::vector<RewardPayout> payouts;
    RandomNumberProvider random;
    for (const RewardCredit& credit : credits) {
        // Without entries an AdReward credit brings nothing, and the draw below has no valid index
        // to give.
        if (credit.currency != ItemCurrencyId::AdReward || settings.remoteRewards.empty()) continue;
        // The drawn entry decides both item and quantity; the credit's own quantity plays no part.
        const auto& drawn = settings.remoteRewards[random.Next(0, int(settings.remoteRewards.size()))];
        payouts.push_back(PayoutOf(drawn.Currency, drawn.Quantity, drawn.Currency));
    }
    return payouts;
}
