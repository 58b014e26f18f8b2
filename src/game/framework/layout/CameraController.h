#pragma once
#include "base/Easing.h"
#include "engine/Scene.h"

// A 2D camera over an object that is larger than its parent: it pans, zooms, glides on and springs back.  Positions are
// in the object's own coordinates; the size is half the visible height.
class CameraController : public Component {
public:
    bool ApplyVelocity = false;  // glides and springs back; false: it only tracks its velocity
    bool LockCamera = false;     // Translate does nothing

    Vec2 Position() const { return position; }
    float Size() const { return size; }
    Rect Bounds() const;                                         // the visible area
    void SetMovementBounds(const Rect& soft, const Rect& hard);  // the visible area stays inside the hard bounds
    void ConstrainBoundsToCamera() { SetMovementBounds(Bounds(), Bounds()); }

    void Translate(Vec2 offset);
    void ZoomTowardsPoint(float newSize, Vec2 onScreen);  // that point of the screen stays fixed
    void ResetVelocityValues() { positionVelocity = {}, zoomVelocity = 0; }
    void AnimateToPosition(Vec2 target, float targetSize, std::function<void()> onComplete = nullptr);

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    Vec2 View() const;  // half the visible size
    Vec2 Inside(const Rect& bounds, Vec2 place) const;
    void Put(Vec2 newPosition, float newSize);
    void Zoom(float newSize, Vec2 onScreen);
    void GlideOn();
    void SpringBack();
    Routine Go(Vec2 target, float targetSize, std::function<void()> onComplete);

    Vec2 position, lastPosition, positionVelocity, correctionVelocity;  // velocities are per frame
    float size = 960, zoomVelocity = 0;
    Vec2 lastZoomPoint;
    Rect softScreenBounds, hardScreenBounds;                        // empty: the initial view
    Vec2 zoomHardBounds = {240, 960}, zoomSoftBounds = {280, 920};  // outside the soft ones a zoom does not glide on
    Vec2 zoomVelocityConstraints = {-30, 30};
    float velocityReductionRate = 0.9f, zoomVelocityReductionRate = 0.9f;
    float correctionRate = 0.15f;                                      // of the way back into the soft bounds, a frame
    TweenType positionCorrectionEasingMode = TweenType::Sine_EaseOut;  // less, the nearer they are,
    float positionCorrectionMinimumVelocity = 40;                      // but never less than from this far outside
    float timePerUnitMove = 0.001f;
    TweenType cameraAnimationEasingMode = TweenType::Quad_EaseInOut;
};

// Holds the camera on its object to what it shows at the beginning.
struct CameraBoundsConstrainer : Component {
    void Started() override { Object().Get<CameraController>()->ConstrainBoundsToCamera(); }
};
