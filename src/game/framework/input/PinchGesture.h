#pragma once
#include "GestureService.h"

// Two fingers that spread, close or turn.  It pauses while only one of them is down.
class PinchGesture : public Gesture {
public:
    struct PinchInfo {
        Vec2 position;                             // between the fingers
        float scale = 0;                           // of their distance, since they began
        float initialAngle = 0, currentAngle = 0;  // of the line from one to the other, in radians
    };
    Event<PinchGesture&, const PinchInfo&> OnPinchBeganEvent, OnPinchMovedEvent, OnPinchEndedEvent;

    float MinDisplacementSquared = EighthOfAnInchSquared();

    void OnTouchBegan(int touch, double time, Vec2 position) override;
    void OnTouchMoved(int touch, double time, Vec2 position) override;
    void OnTouchEnded(int touch, double time, Vec2 position) override;
    void Cancel() override;
    bool SeesWheel() const override { return true; }

private:
    struct TouchInfo {
        int touchIndex;
        Vec2 initialPosition, currentPosition;
        bool isDrag = false;
    };
    void Measure();
    std::vector<TouchInfo> pendingTouches;  // at most two
    PinchInfo currentPinchInfo;
    float initialDistance = 0;
    bool isPaused = false;
};
