#pragma once
#include "CurrencyView.h"

// What the player has to spend on the kitchen.  It is hidden while there is no kitchen.
class KitchenCashView : public CurrencyView {
public:
    void Initialise() override;
    void PopulateView() override;
    void Shutdown() override;
    void SetActive(bool isActive) override;
    void OnPlusPressed();
    void Describe(Fields& fields) override;
};
