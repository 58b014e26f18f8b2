#pragma once
#include "game/records/ItemQuantity.h"

// PaidElsewhere: on another of the player's devices, and all that lies in the save has come from there.
ENUM(GrantResult, Granted, AlreadyPaid, PaidElsewhere, Refused);

// What the player owns.  A reward is owned at once, but may be blocked: its counter shows it when its picture lands.
// The quantity of a time-limited item is the second at which it ends, so its callers add the difference.
class IPlayerInventory : public Tracked {
public:
    Event<std::string> OnItemChanged;     // "Coin"; also by the server, or when only the blocked amount has changed
    Event<std::string, int> OnItemSpent;  // on this device

    virtual int GetQuantity(const std::string& item) const = 0;  // with the blocked amount
    virtual int GetBlockedQuantity(const std::string& item) const = 0;
    int GetShownQuantity(const std::string& item) const {
        return std::max(GetQuantity(item) - GetBlockedQuantity(item), 0);
    }

    // One transaction, which is on the disk when this returns.  A receipt ("reward:12"; empty for none) is paid only
    // once: the caller pays first and then sets its mark in the save, unless the result is Refused.  What would pass an
    // item's maximum is left out, and only what was really added is blocked.
    virtual GrantResult Grant(const std::vector<ItemQuantity>& items, const std::string& receipt,
                              bool addToCurrencyBlock) = 0;

    // All of it or nothing.  False: refused, and nothing has changed.
    virtual bool TryExchange(const std::vector<ItemQuantity>& takes, const std::vector<ItemQuantity>& gives) = 0;
    bool TryTake(const std::string& item, int quantity) { return TryExchange({{item, quantity}}, {}); }
    bool Add(const std::string& item, int quantity, bool addToCurrencyBlock = false) {
        return Grant({{item, quantity}}, "", addToCurrencyBlock) == GrantResult::Granted;
    }

    // For a player who begins anew or goes back: what lies ahead of him again is paid again.  What lies behind him is
    // marked in the save, and what the server's save knows to be paid counts once that is merged.
    virtual void ForgetReceipts(const std::string& start = "") = 0;

    virtual void AddItemToInventoryBlock(const std::string& item, int quantity) = 0;
    virtual void SubtractItemFromInventoryBlock(const std::string& item, int quantity) = 0;  // not below 0
};
