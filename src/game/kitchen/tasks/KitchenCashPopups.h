#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Says how kitchen cash is earned.
class CustomizationEarnCurrencyPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenCustomization_EarnCurrencyPopup";
    void InitWithSpoofData() override {}
};
