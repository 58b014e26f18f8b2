#pragma once
#include "base/Base.h"

// An amount of one item that a reward pays.
struct RewardPayout {
    std::string name;     // of the item: "Coin"
    int quantity = 0;     // of a time-limited item: seconds
    bool isGift = false;  // it goes to the inbox, and not straight to the inventory
    std::string giftName = {};
    std::string avatarId = {};  // of the avatar that it unlocks

    bool operator==(const RewardPayout&) const = default;
    std::string ToString() const;  // for logs
    void Describe(Fields& fields) {
        fields("name", name);
        fields("quantity", quantity);
        fields("isGift", isGift);
        fields("giftName", giftName);
        fields("avatarId", avatarId);
    }
};
