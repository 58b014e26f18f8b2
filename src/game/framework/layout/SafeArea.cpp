/*
 * Applies the safe area, given in fractions of the screen, to anchors every frame: one component
 * fills the area itself, the other the strip beside it. An axis whose mode is None is left alone.
 */
#include "SafeArea.h"

#include "engine/Engine.h"

void ScreenSafeAreaHandler::Refresh() {
    Rect safe = Engine::Current().input.safeArea;
    Object().anchor = {safe.Min(), safe.Max()};
}

void ResizeToGapNotchPadding::LateUpdate(float) {
    Rect safe = Engine::Current().input.safeArea;
    Anchor& anchor = Object().anchor;
    if (HorizontalMode != HorizontalResizingMode::None) {
        bool isLeft = HorizontalMode == HorizontalResizingMode::Left;
        // With a safe area from 0.05 to 0.95, Left spans 0 to 0.05 and Right 0.95 to 1.
        anchor.min.x = isLeft ? 0 : safe.Max().x;
        anchor.max.x = isLeft ? safe.x : 1;
        Object().x = Object().width = 0;
    }
    if (VerticalMode != VerticalResizingMode::None) {
        bool isBottom = VerticalMode == VerticalResizingMode::Bottom;
        anchor.min.y = isBottom ? 0 : safe.Max().y;
        anchor.max.y = isBottom ? safe.y : 1;
        Object().y = Object().height = 0;
    }
}

void ResizeToGapNotchPadding::Describe(Fields& fields) {
    fields("HorizontalMode", HorizontalMode);
    fields("VerticalMode", VerticalMode);
}
