#pragma once
#include "engine/Scene.h"

// Keeps its object clear of notches and rounded corners.  Its parent must fill the screen.
class ScreenSafeAreaHandler : public Component {
public:
    void Created() override { Refresh(); }
    void LateUpdate(float) override { Refresh(); }

private:
    void Refresh();
};

ENUM(HorizontalResizingMode, None, Left, Right);
ENUM(VerticalResizingMode, None, Bottom, Top);

// Fills the strip that a notch leaves beside the safe area.
class ResizeToGapNotchPadding : public Component {
public:
    void Enabled() override { LateUpdate(0); }  // or it would fill the whole screen for a frame
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    HorizontalResizingMode HorizontalMode = HorizontalResizingMode::None;
    VerticalResizingMode VerticalMode = VerticalResizingMode::None;
};
