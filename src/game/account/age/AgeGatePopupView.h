#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// Asks for the player's age.  There is no way past it but an answer.
class AgeGatePopupView : public AbstractPopupController {
public:
    static constexpr auto k_popupPath = "Prefabs/UI/Popups/AgeGatePopup";
    Event<int> AgeGiven;  // once, as it begins to close

    void OnAwake() override;
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    int Age() const { return int(slider->value); }
    void OnSliderValueChanged(float value);
    void OnSetAge();

    Ref<Slider> slider;
    Ref<Label> sliderText;
    Ref<SceneObject> confirmActive, confirmInactive;
    Ref<class Animator> sliderCallToAction, burger;
};
