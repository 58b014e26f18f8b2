#pragma once
#include "base/Base.h"

class AbstractPopupController;

// What the player has to spend on the kitchen.
class IKitchenCash {
public:
    virtual ~IKitchenCash() = default;
    Event<int> OnCashUpdated;  // the total
    virtual int GetCurrentCash() const = 0;
    virtual int GetCollectedQuantityPreviousLevel() const = 0;  // the part of it that has yet to fly to the counter
    virtual Ref<AbstractPopupController> CreateEarnCurrencyPopup() = 0;
};
