#pragma once
#include "ShopView.h"
#include "game/menu/pages/Tab.h"

// The shop as a page of the main menu, for a home that has "Store" among its `tabTypes`.
class ShopTab : public Tab {
public:
    void Created() override;
    void Disable() override;
    void Focused(FocusState state) override;
    bool LockTabMenuScrolling() const override;
    void Describe(Fields& fields) override;

private:
    void OnItemPurchased() { purchaseMade = true; }
    Ref<ShopView> shopView;
    bool purchaseMade = false, hasBeenDisabled = false;
};
