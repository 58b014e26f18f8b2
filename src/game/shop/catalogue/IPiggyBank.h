#pragma once
#include "game/records/ShopItem.h"

ENUM(PiggyBankPopupMode, eRegular, eFull, eIntro, eLastChance, eUpgrade);

// The piggy bank, which fills with won levels and is bought to be smashed.  It moves on to its next tier when
// IAPManager::OnItemRedeemed names its item.
class IPiggyBank {
public:
    virtual ~IPiggyBank() = default;
    Event<> OnPiggyBankEventStartCallback;  // one can be bought, or has become the next one
    Event<> OnPiggyBankEventEndCallback;
    virtual bool HasActivePiggyBankEvent() const = 0;                    // one that can be bought now
    virtual std::optional<ShopItem> GetPiggyBankAsShopItem() const = 0;  // also while it cannot be bought
    virtual int GetCurrentCoins() const = 0;
    virtual int GetMaxCapacity() const = 0;
    virtual std::optional<Duration> GetTimeRemainingInEvent() const = 0;  // negative at its end; none: it is always on
    bool IsPiggyBankFull() const { return GetMaxCapacity() > 0 && GetCurrentCoins() >= GetMaxCapacity(); }

    // ---- What its purchase popup reports ----
    virtual void OnPopupShown(PiggyBankPopupMode) {}
    virtual void OnLastChancePopupClosed() {}
};
