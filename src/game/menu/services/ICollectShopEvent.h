#pragma once
#include "base/Base.h"

class AbstractPopupController;

// An event with a shop of its own, as the home screen's steps see it.  Each call launches its popup if that is due, and
// remembers that it was shown.
class ICollectShopEvent : public Tracked {
public:
    virtual Ref<AbstractPopupController> CheckIfShouldShowIntroPopup() = 0;
    virtual Ref<AbstractPopupController> TryShowDoubleCurrencyPopup() = 0;  // the currency collected so far, for an ad
};
