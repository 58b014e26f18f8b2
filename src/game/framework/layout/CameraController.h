#pragma once
#include "base/Easing.h"
#include "engine/Scene.h"

// Shows a part of its object, which is larger than what it stands in: moves it, zooms, glides on and springs back.
// Places are those of the object's own space; the size is half the height that is seen.
class CameraController : public Component {
public:
    bool ApplyVelocity = false;  // glides and springs back; else it only learns how it is moved
    bool LockCamera = false;     // Translate does nothing

    Vec2 Position() const { return position; }
    float Size() const { return size; }
    Rect Bounds() const;                                         // what is seen
    void SetMovementBounds(const Rect& soft, const Rect& hard);  // all that is seen stays in the hard one
    void SetZoomBounds(Vec2 bounds) { zoomHardBounds = bounds; }

    void Translate(Vec2 offset);
    void TranslateFromScreenDisplacement(Vec2 pixels);
    void ZoomTowardsPoint(float newSize, Vec2 onScreen);  // what lies there stays there
    void ResetVelocityValues() { positionVelocity = {}; }
    void AnimateToPosition(Vec2 target, float targetSize, std::function<void()> onComplete = nullptr);

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    Vec2 View() const;  // half of what is seen
    Vec2 Inside(const Rect& bounds, Vec2 place) const;
    void Put(Vec2 newPosition, float newSize);
    Routine Go(Vec2 target, float targetSize, std::function<void()> onComplete);

    Vec2 position, lastPosition, positionVelocity;  // a frame
    float size = 960;
    Rect softScreenBounds, hardScreenBounds;  // empty: what is seen at first
    Vec2 zoomHardBounds = {240, 960};
    float velocityReductionRate = 0.9f, correctionRate = 0.15f;
    float timePerUnitMove = 0.001f;
    TweenType cameraAnimationEasingMode = TweenType::Quad_EaseInOut;
};
