#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

class Label;

// Counts something that the player owns: coins, boosts.  Rewards of its kind fly there, and it climbs as they land.
class CurrencyView : public AnimatedGameComponent {
public:
    Event<> OnPressed;
    const std::string& CurrencyType() const { return currencyType; }
    Vec2 VfxTarget() const { return vfxTarget ? vfxTarget->Position() : Object().Position(); }  // on the canvas
    bool ActiveInHierarchy() const { return Object().IsActive(); }
    virtual void SetActive(bool isActive) { Object().SetActive(isActive); }
    void ShowHighlighted(bool isHighlighted);  // above the popups
    void InvokeOnPressed() { OnPressed.Raise(); }

    virtual void Initialise() {}  // by its top menu; one that is only a place to fly to follows nothing
    virtual void PopulateView();  // follows the inventory from now on
    virtual void Shutdown();      // and no longer
    virtual void SetCurrency(int total);

    void Started() override;
    void Describe(Fields& fields) override;

private:
    void UpdateViewFromInventory(const std::string& item);
    std::string currencyType = "Coin";
    bool populatesItself = false;  // outside of a top menu
    Ref<Label> totalCurrencyLabel;
    Ref<SceneObject> vfxTarget;
};

using ICurrencyVfxTargetButton = CurrencyView;  // the name under which flying rewards know it
