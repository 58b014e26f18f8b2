#pragma once
#include "ZorbelAnimationController.h"

// Keeps a second figure, of which only some limbs are drawn, in step with Zorbel: so a paw can lie in front of what
// hides the rest of him.
class ZorbelMaskController : public Component {
public:
    void UpdateMaskingAnimation(Ref<ZorbelAnimationController> controller);

    void Started() override;
    void Describe(Fields& fields) override;

private:
    struct MaskControlStep : Described {
        float activationTime = 0;  // seconds into the animation
        bool state = false;        // whether the mask is shown from then on
        void Describe(Fields& fields) override;
    };
    struct MaskControlGroup : Described {
        std::string animationName;
        std::vector<MaskControlStep> controlSteps;
        void Describe(Fields& fields) override;
    };
    Routine Mask(std::vector<MaskControlStep> steps);

    Ref<ZorbelAnimationController> mask, followed;
    std::vector<std::string> slotsToKeep;  // the objects whose pictures are drawn
    std::vector<MaskControlGroup> maskControls;
};
