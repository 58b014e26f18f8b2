#pragma once
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/menu/pages/TabBarIconPresenter.h"

// The badge of the kitchen's page: "!" until the player has seen each set there that has been unlocked.
class KitchenTabBarIconPresenter : public TabBarIconPresenter {
public:
    explicit KitchenTabBarIconPresenter(KitchenCustomizationController& kitchen) : kitchen(kitchen) {
        kitchen.OnRefreshKitchenTab.Add(this, &KitchenTabBarIconPresenter::UpdateValueText);
        kitchen.OnNewSetSeen.Add(this, &KitchenTabBarIconPresenter::UpdateValueText);
    }

private:
    TabBadge Badge() const override { return {.isExclamation = kitchen.HasNewSet()}; }
    KitchenCustomizationController& kitchen;
};
