#pragma once
#include "engine/Widgets.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/RewardView.h"
#include "game/shop/catalogue/OfferModel.h"

// The root of an offer's screen, which comes with the offer's pack.  It has one view for each payout of its product.
class OfferContent : public Component {
public:
    Event<> ButtonPressed;
    bool Setup(const OfferModel& offer);  // false: the screen is not made for this product
    void EnablePurchaseButton(bool isEnabled) { BuyButton->interactable = isEnabled; }
    void Describe(Fields& fields) override;

private:
    void OnButtonPressed() { ButtonPressed.Raise(); }
    Ref<Label> OfferTitle, BuyButtonLabel, ExtraText;
    std::vector<Ref<RewardView>> Payouts;
    Ref<Button> BuyButton;
    Ref<SceneObject> TimerObject, ExtraObject;
    Ref<AnimatedTimerLabel> TimerLabel;
};
