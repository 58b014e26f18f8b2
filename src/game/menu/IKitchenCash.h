#pragma once
#include "base/Base.h"

class AbstractPopupController;

class IKitchenCash : public Tracked {
public:
    Event<int> OnCashUpdated;  // the total
    virtual int GetCurrentCash() const = 0;
    virtual int GetCollectedQuantityPreviousLevel() const = 0;  // the part of it that has yet to fly to the counter
    virtual Ref<AbstractPopupController> CreateEarnCurrencyPopup() = 0;
};
