#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Says how kitchen cash is earned, and leads to the next level.
class CustomizationEarnCurrencyPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenCustomization_EarnCurrencyPopup";
    Event<> OnCurrencyPopupDismissed;  // the player did not want to play

    void InitWithSpoofData() override {}
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    void PressedPlay();
};

// A task costs more than there is.
class CustomizationNotEnoughCurrencyPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenCustomization_NotEnoughCurrencyPopup";

    void InitWithSpoofData() override {}
    void OnAwake() override;
    void OnCloseButtonPressed() override;  // back to the tasks
    void Describe(Fields& fields) override;

private:
    void PressedPlay();
    Ref<SceneObject> footerText;  // in the league no cash is earned
};

// Says that a slot or the sets are still locked.
class CustomizationLockedCategoryPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenCustomization_LockedSlotPopup";
    void InitWithSpoofData() override {}
};

// Announces what a season has brought, and leads to the kitchen.
class CustomizationNewSeasonalOptionsPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenCustomization_SeasonalKitchensPopup";
    bool HasPressedLetsGo() const { return hasPressedLetsGo; }

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void OnPressedLetsGo();
    bool hasPressedLetsGo = false;
};
