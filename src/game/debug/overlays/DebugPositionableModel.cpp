/*
 * Places a panel at an edge of its parent, first at once and after a drag by gliding. Places are
 * offsets from the parent's middle, with y upwards.
 */
#include "DebugPositionableModel.h"

#include "engine/Engine.h"

void DebugPositionableModel::Started() {
    Vec2 topLeft = Object().Parent()->Size() * Vec2{-0.5f, 0.5f};
    MoveTo(NearestEdge(Place() == Vec2() ? topLeft : Place()));
}

void DebugPositionableModel::TouchMoved(Vec2 point) {
    // A glide still under way would pull the panel from the finger.
    StopAllRoutines();
    Object().SetPosition(Object().ToScreen() * point);
}

void DebugPositionableModel::MoveTo(Vec2 place) {
    Object().x = place.x;
    Object().y = place.y;
}

Vec2 DebugPositionableModel::NearestEdge(Vec2 from) const {
    Vec2 half = Object().Parent()->Size() * 0.5f, limit = half - Object().Size() * 0.5f;
    if (limit.x < 0 || limit.y < 0) return Place();
    // In a parent of 400 by 800, a panel of 100 by 100 at (120, 90) is 80 from the side and 310
    // from the top, so it goes to (150, 90).
    if (half.x - std::abs(from.x) < half.y - std::abs(from.y))
        return {std::copysign(limit.x, from.x), std::clamp(from.y, -limit.y, limit.y)};
    return {std::clamp(from.x, -limit.x, limit.x), std::copysign(limit.y, from.y)};
}

Routine DebugPositionableModel::GlideTo(Vec2 target) {
    Vec2 start = Place();
    for (float progress = 0; progress < 1;) {
        co_await NextFrame();
        progress = std::min(1.0f, progress + movementSpeed * Engine::Current().realDelta);
        MoveTo(start + (target - start) * progress);
    }
}
