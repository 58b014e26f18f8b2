/*
 * Sums gift payouts and lists inbox lives under combined keys.
 */
#include "GiftSignals.h"

void GiftClaimedSignal::AddPayout(const std::string& item, int quantity) {
    if (item == "Coin") CoinsAdded += quantity;
    BoostsAdded[item] += quantity;
}

void GetInboxSignal::AddLife(int giftId, const std::string& senderId) {
    // Gift 7 from "abc" becomes "7abc"; repeating the pair overwrites its entry.
    Gifts[std::to_string(giftId) + (senderId.empty() ? "placeholder" : senderId)] = "eExtraLives";
}
