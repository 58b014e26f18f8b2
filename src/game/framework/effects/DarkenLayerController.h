#pragma once
#include "engine/Animator.h"

// A dark overlay that fades in and out with two clips of its animator.
class DarkenLayerController : public Component {
public:
    void Show() { Change(appearTrigger, disappearTrigger); }
    void Hide() { Change(disappearTrigger, appearTrigger); }
    void Describe(Fields& fields) override;

private:
    void Change(const std::string& trigger, const std::string& other);
    Ref<Animator> animator;
    std::string appearTrigger = "Appear", disappearTrigger = "Disappear";
};
