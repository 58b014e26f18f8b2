/*
 * Fits a tab between the two bars and into the safe area, by measuring how the safe area lies in
 * the canvas and passing on the differences. Enabling it starts that measurement after a short
 * delay and rearms the flag by which the next LateUpdate calls OnScreenShown.
 */
#include "AbstractTabPopupController.h"

#include "engine/Engine.h"
#include "game/framework/layout/SafeArea.h"

void AbstractTabPopupController::Enabled() {
    enteredToStage = false;
    Resize();
}

void AbstractTabPopupController::LateUpdate(float) {
    if (!std::exchange(enteredToStage, true)) OnScreenShown();
}

void AbstractTabPopupController::Resize() { StartRoutine(ResizeSoon()); }

Routine AbstractTabPopupController::ResizeSoon() {
    co_await Seconds(0.05);
    ResizeInternal();
}

void AbstractTabPopupController::ResizeInternal() {
    Rect canvas = Engine::Current().Root().Bounds();
    auto safeArea = Object().GetInParents<ScreenSafeAreaHandler>();
    Rect safe = safeArea ? safeArea->Object().Bounds() : canvas;
    Vec2 shift = safe.Center() - canvas.Center(), loss = canvas.Size() - safe.Size();

    unsafeArea->x = -shift.x, unsafeArea->y = -shift.y;
    unsafeArea->width = loss.x, unsafeArea->height = loss.y;
    tab->Object().x = tab->Object().y = 0;

    // The bottom bar grows by the strip below the safe area, so that what it shows stays above that.
    if (!bottomUIHeight) bottomUIHeight = bottomUIRoot->height;
    // Adds to the remembered height, not to the current one, so that repeated calls do not pile
    // up: 100 with a strip of 40 gives 140 each time.
    bottomUIRoot->height = *bottomUIHeight + safe.y - canvas.y;

    // Takes the bar without its strip, which loss.y already contains.
    float bottom = *bottomUIHeight, top = topUIRoot->height;
    tab->Resize({shift.x, shift.y + (bottom - top) / 2}, {-loss.x, -loss.y - bottom - top});
}

void AbstractTabPopupController::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("tab", tab).Required();
    fields("unsafeArea", unsafeArea).Required();
    fields("topUIRoot", topUIRoot).Required();
    fields("bottomUIRoot", bottomUIRoot).Required();
}
