#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

class Label;

// A text that can change in the middle of its clip "change".
class AnimatedText : public AnimatedGameComponent {
public:
    void SetString(std::string value);
    void SetStringWithAnimation(std::string value);

    void Started() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> text;
    float pulsePerSecond = 0;  // the clip's speed is one by that; 0 leaves it as it is
};
