#pragma once
// Where things lie on the screen, beyond what screens say by themselves.
#include "engine/Layout.h"

class ScrollView;
class Slider;

ENUM(UILayers, Default, TutorialFinger, TutorialDialogues);

// Lifts its object above everything but the covers between scenes.
class CanvasLayerApplicator : public Component {
public:
    void Created() override;
    void Describe(Fields& fields) override { fields("layer", layer); }

private:
    UILayers layer = UILayers::Default;
};

// Keeps its object clear of notches and round corners.  What it stands in must fill the screen.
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
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    HorizontalResizingMode HorizontalMode = HorizontalResizingMode::None;
    VerticalResizingMode VerticalMode = VerticalResizingMode::None;
};

// A row that becomes tighter, or its children smaller, the more there are.  The last entry serves all larger numbers.
class ExtendedHorizontalLayoutGroup : public Row {
public:
    std::optional<Vec2> PreferredSize(float width) override;
    void Arrange() override;
    void Describe(Fields& fields) override;

private:
    void Adapt();
    std::vector<float> SpacingPerNumOfChildren, ScalingPerNumOfChildren;
};

// Keeps its object level with the value of a slider, as a mark above its bar.
class ClampToSlider : public Component {
public:
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    Ref<Slider> slider;
    Vec2 offset;
};

namespace UIUtils {
// Where to scroll to, so that the item lies level with the view: at its bottom (pivot 0), middle or top (1).
float GetNormalizedVerticalPositionInScrollRect(const ScrollView& view, const SceneObject& item, float pivot);

Rect GetRectFromWorldCorners(const SceneObject& object);  // its place in parts of the screen, from 0 to 1
void SetPivot(SceneObject& object, Vec2 pivot);           // without moving it
}
