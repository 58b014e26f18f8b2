/*
 * Shows a moving camera by scaling and shifting the object itself the opposite way. Pans, zooms,
 * glides and animations all end in Put, which holds the position to the hard bounds and then
 * writes the object's transform. Each frame either records the last movement as velocity or, with
 * ApplyVelocity on, spends that velocity and pulls the view back towards the soft bounds. An
 * animation switches gliding and Translate off until it arrives.
 */
#include "CameraController.h"

#include "engine/Engine.h"

void CameraController::Created() {
    size = Object().Parent()->Size().y / 2;
    // A hard width of 0 means that no bounds were set, so the initial view becomes both.
    if (hardScreenBounds.width == 0) softScreenBounds = hardScreenBounds = Bounds();
    Put(position, size);
}

Vec2 CameraController::View() const {
    Vec2 screen = Object().Parent()->Size();
    return {size * screen.x / screen.y, size};
}

Rect CameraController::Bounds() const { return Rect::Between(position - View(), position + View()); }

void CameraController::SetMovementBounds(const Rect& soft, const Rect& hard) {
    softScreenBounds = soft;
    hardScreenBounds = hard;
    Put(position, size);
}

// The nearest place from which nothing beyond the bounds is seen; their middle where they are smaller than the view.
Vec2 CameraController::Inside(const Rect& bounds, Vec2 place) const {
    // With bounds from 0 to 1000 and half a view of 300, room is 200 and the place stays within
    // 300 to 700. Negative room counts as 0, which leaves just the middle.
    Vec2 room = bounds.Size() * 0.5f - View(), middle = bounds.Center();
    auto nearest = [](float place, float middle, float room) {
        return std::clamp(place, middle - std::max(room, 0.0f), middle + std::max(room, 0.0f));
    };
    return {nearest(place.x, middle.x, room.x), nearest(place.y, middle.y, room.y)};
}

void CameraController::Put(Vec2 newPosition, float newSize) {
    // The size comes first because Inside measures the view with it.
    size = newSize;
    position = Inside(hardScreenBounds, newPosition);
    Object().scale = Object().Parent()->Size().y / (2 * size);
    Object().x = -position.x * Object().scale;
    Object().y = -position.y * Object().scale;
}

void CameraController::Translate(Vec2 offset) {
    if (!LockCamera) Put(position + offset, size);
}

void CameraController::ZoomTowardsPoint(float newSize, Vec2 onScreen) {
    zoomVelocity = newSize - size;
    lastZoomPoint = onScreen;
    Zoom(newSize, onScreen);
}

void CameraController::Zoom(float newSize, Vec2 onScreen) {
    // The spot of the object under the screen point is kept in before; once the size has changed,
    // the second Put shifts the camera until that spot is back there, as far as the hard bounds
    // allow.
    Vec2 point = Engine::Current().ToCanvas(onScreen), before = Object().ToScreen().Inverse() * point;
    Put(position, std::clamp(newSize, zoomHardBounds.x, zoomHardBounds.y));
    Put(position + before - Object().ToScreen().Inverse() * point, size);
}

void CameraController::Update(float) {
    if (ApplyVelocity) {
        GlideOn();
        SpringBack();
    } else
        positionVelocity = position - lastPosition;
    lastPosition = position;
}

void CameraController::GlideOn() {
    Translate(positionVelocity + correctionVelocity);
    positionVelocity = positionVelocity * velocityReductionRate;
    correctionVelocity = correctionVelocity * velocityReductionRate;
    if (size <= zoomSoftBounds.x || size >= zoomSoftBounds.y) zoomVelocity = 0;
    if (zoomVelocity != 0)
        Zoom(size + std::clamp(zoomVelocity, zoomVelocityConstraints.x, zoomVelocityConstraints.y), lastZoomPoint);
    zoomVelocity *= zoomVelocityReductionRate;
}

void CameraController::SpringBack() {
    const Vec2 back = Inside(softScreenBounds, position) - position;
    if (back == Vec2()) return;
    const float farthest = ((hardScreenBounds.Size() - softScreenBounds.Size()) * 0.5f).Length();
    // By default 20 outside counts as 40; with farthest at 200 that makes a part of 0.2. The floor
    // of 1 avoids a division by zero where both bounds are equally large.
    const float part = std::max(back.Length(), positionCorrectionMinimumVelocity) / std::max(farthest, 1.0f);
    correctionVelocity =
        back * (correctionRate * EasingUtil::tweenTo(std::min(part, 1.0f), positionCorrectionEasingMode));
    if (back.x != 0) positionVelocity.x = 0;
    if (back.y != 0) positionVelocity.y = 0;
}

void CameraController::AnimateToPosition(Vec2 target, float targetSize, std::function<void()> onComplete) {
    ApplyVelocity = false;
    LockCamera = true;
    StartRoutine(Go(target, targetSize, std::move(onComplete)));
}

Routine CameraController::Go(Vec2 target, float targetSize, std::function<void()> onComplete) {
    Vec2 start = position;
    float startSize = size, duration = timePerUnitMove * (target - start).Length();
    for (float time = 0; time < duration; time += Engine::Current().delta) {
        float part = EasingUtil::tweenTo(time / duration, cameraAnimationEasingMode);
        Put(start + (target - start) * part, std::lerp(startSize, targetSize, part));
        co_await NextFrame();
    }
    // The loop ends before part reaches 1, and does not run at all for a target at the present
    // position, so this sets the exact end.
    Put(target, targetSize);
    ApplyVelocity = true;
    LockCamera = false;
    // Called after the flags are reset, so that a new animation started here keeps its own.
    if (onComplete) onComplete();
}

void CameraController::Describe(Fields& fields) {
    fields("zoomHardBounds", zoomHardBounds);
    fields("zoomSoftBounds", zoomSoftBounds);
    fields("zoomVelocityConstraints", zoomVelocityConstraints);
    fields("velocityReductionRate", velocityReductionRate);
    fields("zoomVelocityReductionRate", zoomVelocityReductionRate);
    fields("correctionRate", correctionRate);
    fields("positionCorrectionEasingMode", positionCorrectionEasingMode);
    fields("positionCorrectionMinimumVelocity", positionCorrectionMinimumVelocity);
    fields("timePerUnitMove", timePerUnitMove);
    fields("cameraAnimationEasingMode", cameraAnimationEasingMode);
}
