/*
 * Zooms and shakes the scenery frame by frame. Started records where each layer rests, and each
 * zoom is computed from that record, so Started must have run first. Zoom does the work in both
 * directions: zooming in stays where it ends, zooming out goes back to the rest. The shake moves
 * envContainer instead, but also puts the layers' pivots back when it ends.
 */
#include "KitchenEnvironmentController.h"

#include "base/RandomNumberProvider.h"
#include "engine/Engine.h"
#include "game/framework/layout/UIUtils.h"

void KitchenEnvironmentController::Started() {
    for (EnvironmentObject& layer : objects) {
        layer.object = Object().Find(layer.Transform);
        layer.OriginalPosition = layer.PosBeforeZoom = {layer.object->x, layer.object->y};
        layer.OriginalScale = {layer.object->scaleX, layer.object->scaleY};
        layer.OriginalPivot = layer.object->pivot;
    }
}

// ---- One layer ----

void KitchenEnvironmentController::EnvironmentObject::Rest() {
    object->pivot = OriginalPivot;
    std::tie(object->x, object->y) = std::tie(OriginalPosition.x, OriginalPosition.y);
    std::tie(object->scaleX, object->scaleY) = std::tie(OriginalScale.x, OriginalScale.y);
}

// From its rest, and about the point at the screen's left edge.
void KitchenEnvironmentController::EnvironmentObject::BeginZoom() {
    Rest();
    Rect place = UIUtils::GetRectFromWorldCorners(*object);
    // A layer that begins 100 to the left of the edge and is 400 wide gets the pivot 100 / 400 =
    // 0.25.
    UIUtils::SetPivot(*object, {-place.x / place.width, OriginalPivot.y});
    // Read only now, because the position that goes with the new pivot can differ from
    // OriginalPosition.
    PosBeforeZoom = {object->x, object->y};
}

// Works from the recorded values, not the current ones, so that frames do not add up: with
// ZoomScale 1.5 and part 0.5 the scale is 1.25 times the original.
void KitchenEnvironmentController::EnvironmentObject::ZoomTo(float part) {
    object->x = PosBeforeZoom.x + part * PositionOffset.x;
    object->y = PosBeforeZoom.y + part * PositionOffset.y;
    object->scaleX = OriginalScale.x * std::lerp(1.0f, ZoomScale, part);
    object->scaleY = OriginalScale.y * std::lerp(1.0f, ZoomScale, part);
}

// ---- All of them ----

Routine KitchenEnvironmentController::ZoomIn(float durationSeconds) {
    co_await Zoom(durationSeconds, zoomInCurve, /*isIn=*/true);
    RestorePivots();
}

Routine KitchenEnvironmentController::ZoomOut(float durationSeconds) {
    co_await Zoom(durationSeconds, zoomOutCurve, /*isIn=*/false);
    // The last frame may fall short of the end, so this sets the exact place, scale and pivot.
    for (EnvironmentObject& layer : objects) layer.Rest();
}

Routine KitchenEnvironmentController::Zoom(float durationSeconds, Curve curve, bool isIn) {
    for (EnvironmentObject& layer : objects) layer.BeginZoom();
    for (float time = 0; time <= durationSeconds; time += Engine::Current().delta) {
        // Replaces the curve when the duration is 0 and cannot be divided by; the loop still runs
        // once then, for time 0.
        float last = curve.keys.empty() ? 1 : curve.keys.back().value;
        float progress = std::clamp(durationSeconds > 0 ? curve.At(time / durationSeconds, 0) : last, 0.0f, 1.0f);
        for (EnvironmentObject& layer : objects) layer.ZoomTo(isIn ? progress : 1 - progress);
        co_await NextFrame();
    }
}

Routine KitchenEnvironmentController::PlayScreenShake(float magnitude, float durationSeconds) {
    RandomNumberProvider random;
    const Vec2 rest = {envContainer->x, envContainer->y};
    for (float time = 0; time <= durationSeconds; time += Engine::Current().delta) {
        float angle = random.NextSingle() * 2 * std::numbers::pi_v<float>;
        // The root spreads the jumps evenly over the disc; without it they would crowd around its
        // middle.
        float distance = magnitude * std::sqrt(random.NextSingle());
        envContainer->x += distance * std::cos(angle);  // the jumps add up
        envContainer->y += distance * std::sin(angle);
        co_await NextFrame();
    }
    std::tie(envContainer->x, envContainer->y) = std::tie(rest.x, rest.y);
    RestorePivots();
}

void KitchenEnvironmentController::RestorePivots() {
    for (EnvironmentObject& layer : objects) UIUtils::SetPivot(*layer.object, layer.OriginalPivot);
}

void KitchenEnvironmentController::EnvironmentObject::Describe(Fields& fields) {
    fields("Transform", Transform).Required();
    fields("PositionOffset", PositionOffset);
    fields("ZoomScale", ZoomScale);
}

void KitchenEnvironmentController::Describe(Fields& fields) {
    fields("envContainer", envContainer).Required();
    fields("objects", objects);
    fields("zoomInCurve", zoomInCurve);
    fields("zoomOutCurve", zoomOutCurve);
}
