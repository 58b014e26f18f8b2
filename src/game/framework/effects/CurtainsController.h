#pragma once
#include "engine/Animator.h"

// Stage curtains that close over the screen and open again.  What they hide may change in between.
class CurtainsController : public Component {
public:
    Event<> OnCurtainsFinishedClosing, OnCurtainsFinishedOpening;

    void CloseCurtains(const std::string& audioEvent = "");  // with its own sound, or the usual one
    void OpenCurtain();

    void Describe(Fields& fields) override;

private:
    Routine HoldAndOpen();
    Routine FinishOpening();

    Ref<Animator> curtainsSkeleton;
    float curtainsClosedMaxTime = 2.5f;   // from the beginning of the closing to that of the opening
    float curtainsOpeningMaxTime = 1.2f;  // until they count as open
    std::string curtainsClosedAudioEventName;
};
