#pragma once
#include "GestureService.h"

// One or several taps at about the same place.
class TapGesture : public Gesture {
public:
    Event<TapGesture&, Vec2> OnTappedEvent;  // where the first one began

    int RequiredTaps = 1;
    double MaxTapTime = 0.5, MaxIntertapTime = 0.5;
    float MaxDisplacementSquared = EighthOfAnInchSquared();

    void OnTouchBegan(int touch, double time, Vec2 position) override;
    void OnTouchEnded(int touch, double time, Vec2 position) override;
    void Cancel() override;

private:
    int numTaps = 0, touchIndex = -1;
    Vec2 startPosition;
    double tapStartTime = 0, tapEndTime = 0;
};

// One finger that is held still.
class HoldGesture : public Gesture {
public:
    // Updated each frame until the hold is complete.  Cancelled is raised whenever the touch ends, even after
    // completion.
    Event<HoldGesture&> OnHoldStartedEvent, OnHoldUpdatedEvent, OnHoldCompletedEvent, OnHoldCancelledEvent;

    double HoldStartedTimeThreshold = 0.25, HoldCompletedTimeThreshold = 0.75;
    float MaxDisplacementSquared = EighthOfAnInchSquared();

    Vec2 BeginPosition() const { return beginPosition; }

    void BeginHold(int touch, double time, Vec2 position);  // as if that touch began
    void Reset();                                           // drops the hold without raising an event

    void Update(double time) override;
    void OnTouchBegan(int touch, double time, Vec2 position) override;
    void OnTouchMoved(int touch, double time, Vec2 position) override;
    void OnTouchEnded(int touch, double time, Vec2 position) override;
    void Cancel() override;

private:
    int numTouches = 0;
    double holdBeginTime = 0;
    Vec2 beginPosition;
    bool holdBegan = false, holdStarted = false, holdComplete = false;
};

// One finger that is dragged.
class DragGesture : public Gesture {
public:
    struct DragInfo {
        Vec2 startPosition, displacementFromStart, delta;
    };
    Event<DragGesture&, const DragInfo&> OnDragBeganEvent, OnDragMovedEvent;
    Event<DragGesture&, const DragInfo&> OnDragEndedEvent;  // also of a touch that never became a drag

    float MinDisplacementSquared = EighthOfAnInchSquared();

    void OnTouchBegan(int touch, double time, Vec2 position) override;
    void OnTouchMoved(int touch, double time, Vec2 position) override;
    void OnTouchEnded(int touch, double time, Vec2 position) override;
    void Cancel() override;

private:
    DragInfo MoveTo(Vec2 position);
    int numTouches = 0, touchIndex = -1;
    Vec2 startPosition, currentPosition;
};

// One finger that is lifted during a quick movement.
class SwipeGesture : public Gesture {
public:
    struct SwipeInfo {
        Vec2 position, displacementFromStart, velocity;  // from where; pixels, and pixels a millisecond
    };
    Event<SwipeGesture&, const SwipeInfo&> OnSwipeEvent;

    void OnTouchBegan(int touch, double time, Vec2 position) override;
    void OnTouchEnded(int touch, double time, Vec2 position) override;
    void Cancel() override;

private:
    int numTouches = 0, touchIndex = -1;
    Vec2 startPosition;
    double startTime = 0;
};
