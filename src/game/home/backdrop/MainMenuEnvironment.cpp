/*
 * Spreads the listed objects to both sides as the window gets wider, and passes the kitchen's
 * buttons on to the furnishing mode.
 */
#include "MainMenuEnvironment.h"

#include "engine/Engine.h"
#include "game/menu/services/IFurnishingMode.h"

void MainMenuEnvironment::RegisterButtons(IFurnishingMode& furnishing) {
    furnishing.RegisterButtons(kitchenCustomizationButtons);
}

void MainMenuEnvironment::FitToWindow() {
    constexpr float phoneRatio = 9 / 16.0f, pixelsPerRatio = 2000;
    Vec2 screen = Engine::Current().input.screen;
    // A window of 3:4 has the ratio 0.75, which is 0.1875 above a phone's, so the objects move by
    // 375. Narrower windows count as 0.
    float wanted = std::max(screen.x / screen.y - phoneRatio, 0.0f) * pixelsPerRatio;
    if (wanted == shift) return;
    // Only the difference from the last shift is added, so repeated calls don't pile up and a
    // narrower window brings the objects back. The sign of x decides the side, and 0 counts as
    // right.
    for (auto& object : objectsToAdjustPosition) object->x += (object->x < 0 ? -1.0f : 1.0f) * (wanted - shift);
    shift = wanted;
}

void MainMenuEnvironment::Describe(Fields& fields) {
    fields("objectsToAdjustPosition", objectsToAdjustPosition);
    fields("kitchenCustomizationButtons", kitchenCustomizationButtons);
}
