#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

class Label;

// A counter of something that the player owns, such as coins or boosts.  Collected rewards of its kind fly to it, and
// it counts up as they land.
class CurrencyView : public AnimatedGameComponent {
public:
    Event<> OnPressed;
    const std::string& CurrencyType() const { return currencyType; }
    Ref<SceneObject> VfxTargetObject() const { return vfxTarget ? vfxTarget : Ref(&Object()); }
    Vec2 VfxTarget() const { return VfxTargetObject()->Position(); }  // on the canvas
    bool ActiveInHierarchy() const { return Object().IsActive(); }
    virtual void SetActive(bool isActive) { Object().SetActive(isActive); }
    void ShowHighlighted(bool isHighlighted);  // above the popups
    void InvokeOnPressed() { OnPressed.Raise(); }

    virtual void Initialise() {}  // called by its top menu; a mere flight target does nothing
    virtual void PopulateView();  // starts following the inventory
    virtual void Shutdown();      // stops following it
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
