#pragma once
#include "engine/Animator.h"

// A dark overlay that fades in and out with two clips of its animator.  Showing it while it is shown does nothing, nor
// does hiding it while it is hidden.
class DarkenLayerController : public Component {
public:
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    void Describe(Fields& fields) override;

private:
    void SetShown(bool shown);
    bool isShown = false;
    Ref<Animator> animator;
    std::string appearTrigger = "Appear", disappearTrigger = "Disappear";
};
