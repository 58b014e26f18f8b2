/*
 * Turns its object by the step it has made since the last position that counted.
 */
#include "RotateToFaceDirectionOfMovement.h"

#include <numbers>

void RotateToFaceDirectionOfMovement::Update(float) {
    Vec2 position = Object().Position(), back = lastPosition - position;
    // Keeps lastPosition, so that tiny steps add up until they count.
    if (back.x * back.x + back.y * back.y < 1e-10f) return;
    // A step to the right gives atan2(1, 0), so 90 degrees.
    Object().rotation = std::atan2(-back.x, back.y) * 180 / std::numbers::pi_v<float>;
    lastPosition = position;
}
