#pragma once
#include "game/menu/services/ISeasonalKitchen.h"
#include "game/shop/firstpurchase/IBonusKitchen.h"

class KitchenCustomizationController;

// How other features lead the player into the kitchen.  The index is that of a page of the menu.
bool TryOpenKitchenCustomization(const std::string& context, int navigationIndex);  // false: something is in the way
// Shows that look in the drawer of its slot.  Waiting popups stay back until the player has left the kitchen; then
// `onLeft` is called, at once if something is in the way.
void OpenKitchenAt(const std::string& optionId, const std::string& context, std::function<void()> onLeft = [] {});
void OpenKitchenSetsHub(const std::string& themeId = "");  // or a popup that says how the sets are unlocked

// The kitchen as the first-purchase bonus and the seasons see it.
class BonusKitchen : public IBonusKitchen {
public:
    explicit BonusKitchen(KitchenCustomizationController& kitchen) : kitchen(kitchen) {}
    std::string NameOf(const std::string& option) const override;
    bool IsLocked(const std::string& option) const override;
    void UnlockOption(const std::string& option) override;
    void OpenAt(const std::string& option) override;

private:
    KitchenCustomizationController& kitchen;
};

class SeasonalKitchen : public ISeasonalKitchen {
public:
    explicit SeasonalKitchen(KitchenCustomizationController& kitchen) : kitchen(kitchen) {}
    int SeasonalOptionsUnlockLevel() const override;
    bool IsLocked(const std::string& optionId) const override;
    Task<> GiveSeasonalOptions(std::vector<std::string> optionIds) override;

private:
    KitchenCustomizationController& kitchen;
};
