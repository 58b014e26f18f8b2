#pragma once
// An event with a shop of its own, as the home screen's steps see it.  The first two launch a popup if that is due,
// which may lead to others.
class ICollectShopEvent {
public:
    virtual ~ICollectShopEvent() = default;
    virtual bool HasIntroToShow() const = 0;
    virtual void CheckIfShouldShowIntroPopup() = 0;
    virtual bool CanDoubleCurrency() const = 0;
    virtual void TryShowDoubleCurrencyPopup() = 0;  // the currency collected so far, for an ad
    virtual bool IsShowingPopup() const = 0;        // until the last one has gone
};
