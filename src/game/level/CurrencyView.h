#pragma once
#include "game/framework/AnimatedGameComponent.h"

class Label;

// Counts something that the player owns: coins, boosts.  Rewards of its kind fly there.
class CurrencyView : public AnimatedGameComponent {
public:
    Event<> OnPressed;
    const std::string& CurrencyType() const { return currencyType; }
    Vec2 VfxTarget() const { return vfxTarget ? vfxTarget->Position() : Object().Position(); }  // on the canvas
    void SetCurrency(int total);

    void Started() override;
    void Describe(Fields& fields) override;

private:
    void OnItemChanged(const std::string& item);
    std::string currencyType = "Coin";
    Ref<Label> totalCurrencyLabel;
    Ref<SceneObject> vfxTarget;
};
