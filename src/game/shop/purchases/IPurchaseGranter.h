#pragma once
#include "base/Base.h"

class AbstractPopupController;

// A feature that sells products which the shop does not list.  It grants them whether or not it has a screen open: a
// purchase may arrive at any time, also during the start-up.
class IPurchaseGranter : public Tracked {
public:
    virtual bool Sells(const std::string& purchaseId) const = 0;
    // Pays under this receipt, and sets the feature's marks, which are saved with the purchase.  False: nothing was
    // granted, and the store delivers it again.
    virtual bool Grant(const std::string& purchaseId, const std::string& receipt) = 0;
    // Shows what was granted, set up but not launched.  None: there is nothing to show.
    virtual Ref<AbstractPopupController> CreatePopup(const std::string& /*purchaseId*/) { return {}; }
};
