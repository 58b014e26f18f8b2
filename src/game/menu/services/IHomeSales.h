#pragma once
#include "game/settings/records/SaleItem.h"

// The sales, as the step that opens their popups sees them.
class IHomeSales {
public:
    virtual ~IHomeSales() = default;
    virtual std::vector<SaleItem> ActiveSalesWithKnownPrice() const = 0;
    virtual bool WasOfferShownToday(const std::string& saleID) const = 0;
    virtual bool IsFirstDayOfferActivated(int duration) const = 0;
    virtual bool IsOfferAutomaticPopupInCoolDown(const std::string& saleID) const = 0;
    virtual bool LastChanceSeen(const std::string& saleID) const = 0;
    virtual void OnOfferPopupShown(const std::string& saleID) = 0;
    virtual Task<> ShowSalePopup(SaleItem sale, std::string context) = 0;  // until it and its follow-ups have ended
};
