#pragma once
#include "CurrencyView.h"

// Shows the player's coins while a popup sells something, if the settings want that: at home by lifting the top menu's
// counter above the popup, elsewhere by the popup's own counter from Frames/CoinBalance.
class PopupCoinBalance : public Tracked {
public:
    Event<> OnPressed;
    void Show();  // whenever the popup is shown
    void Release();
    void Describe(Fields& fields) { fields("coinBalance", ownCounter).Required(); }

private:
    void OnCounterPressed() { OnPressed.Raise(); }
    Ref<CurrencyView> ownCounter, shownCounter;
};

bool IsOnHomeScreen();
