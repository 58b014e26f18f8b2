#pragma once
#include "CurrencyView.h"

// The player's coins.  At home its plus leads to the shop.
class CoinView : public CurrencyView {
public:
    void Initialise() override { PopulateView(); }
    void OnPlusPressed();
    void Describe(Fields& fields) override;
};
