#pragma once
#include "engine/Animator.h"

// Stage curtains that close over the screen and open again, so that the scene can change behind them.
class CurtainsController : public Component {
public:
    Event<> OnCurtainsFinishedClosing, OnCurtainsBeginOpening, OnCurtainsFinishedOpening;

    void CloseCurtains(const std::string& audioEvent = "");  // empty: the default sound
    void OpenCurtain();
    bool IsMoving() const { return IsActive() && curtainsSkeleton->Object().IsActiveSelf(); }  // or closed

    void Describe(Fields& fields) override;

protected:
    void Hide();

private:
    Routine HoldAndOpen();
    Routine FinishOpening();

    Ref<Animator> curtainsSkeleton;
    float curtainsClosedMaxTime = 2.5f;   // from the start of closing to the start of opening
    float curtainsOpeningMaxTime = 1.2f;  // until they count as open
    std::string curtainsClosedAudioEventName;
};
