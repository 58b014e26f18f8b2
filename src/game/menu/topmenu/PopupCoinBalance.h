#pragma once
#include "CurrencyView.h"

class AbstractPopupController;

// Shows the player's coins while a popup sells something, if the settings want that: at home by lifting the top menu's
// counter above the popup, elsewhere by the popup's own counter from Frames/CoinBalance.
class PopupCoinBalance : public Tracked {
public:
    Event<> OnPressed;
    void ShowIn(AbstractPopupController& popup);  // until it closes, but not while another covers it
    void End();
    void Describe(Fields& fields) { fields("coinBalance", ownCounter).Required(); }

private:
    void OnPopupLaunched();
    void Show();
    void Release();
    void OnCounterPressed() { OnPressed.Raise(); }
    Ref<AbstractPopupController> popup;
    Ref<CurrencyView> ownCounter, shownCounter;
};

bool IsOnHomeScreen();
