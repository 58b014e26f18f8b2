#pragma once
#include "base/Base.h"

enum class EventPurchase { Done, OutOfStock, TooFewCoins, Closed };

// An event with a shop for what it is played with: for coins, out of a stock that fills up with time, and some for an
// advert.  EventShopPopup shows it.
class IEventShop {
public:
    struct Offer {
        int quantity = 0, price = 0;  // in coins
    };
    virtual ~IEventShop() = default;
    virtual bool IsShopOpen() const = 0;
    virtual std::vector<Offer> ShopOffers() const = 0;
    virtual int Owned() const = 0;                 // by the player, of what it sells
    virtual std::optional<int> Stock() const = 0;  // none: it never runs out
    virtual void RestockShop() = 0;                // if that is due
    virtual DateTime NextShopRestock() const = 0;
    virtual EventPurchase Buy(const Offer& offer) = 0;

    virtual std::string ShopAdPlacement() const = 0;
    virtual int QuantityForAd() const = 0;  // what an advert brings now; 0: there is none
    virtual bool PayForAd() = 0;            // that was watched

    bool IsInStock(const Offer& offer) const { return !Stock() || *Stock() >= offer.quantity; }
};
