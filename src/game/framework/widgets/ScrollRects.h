#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"

// A scroll view that code can scroll too, until the player drags it.
class AutoScrollRect : public ScrollView {
public:
    // Scrolls to a position along a curve from 0 to 1.  Ends on arrival, or when a drag, another scroll, the token or
    // deactivation interrupts it.  `stopped` is raised only on arrival.
    Task<> ScrollToAsync(Vec2 position, float duration, Curve curve = {}, CancelToken token = {});
    Task<> VerticalScrollToAsync(float position, float duration, Curve curve = {}, CancelToken token = {});
    bool IsAutoScrolling() const { return !autoScrolling.IsEnded(); }
    void CancelAutoScrolling() { autoScrolling.Stop(); }
    void StopMovement();

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnEndDrag() { SetSpeed(Speed() * std::max(velocityMultiplier, 0.0f)); }
    Routine Scroll(Vec2 target, float duration, Curve curve, CancelToken token);
    Routine autoScrolling;
    float velocityMultiplier = 1;  // applied to the velocity at the end of a drag
};

// It also tells when the player has let go at the lower end: whoever pulls there wants news.
class LockableScrollRect : public AutoScrollRect {
public:
    Event<> OnEndDragLowerLimitEvent;
    void Created() override;

private:
    void TellLowerEnd();
};
