#pragma once
// Layout components and helpers for what the anchors of a screen cannot express.
#include "engine/Layout.h"

class CameraController;
class Image;
class ScrollView;
class Slider;

ENUM(UILayers, Default, TutorialFinger, TutorialDialogues);

// Lifts its object above everything but the loading screens.
class CanvasLayerApplicator : public Component {
public:
    void Created() override;
    void Describe(Fields& fields) override { fields("layer", layer); }

private:
    UILayers layer = UILayers::Default;
};

// Keeps its object clear of notches and round corners.  Its parent must fill the screen.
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

// Sizes its object to what the camera shows when it starts, or to the screen if it has no camera.
class FitCanvasInScreen : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    Ref<CameraController> camera;
};

// Copies its object's alpha into the tint of an image that is not among its children, so that both fade together.
class CanvasGroupAlphaToMaterialTint : public Component {
public:
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    Ref<Image> material;
    float canvasGroupAlpha = -1;  // as last copied
};

namespace UIUtils {
constexpr Vec2 referenceResolution = {1920, 1080};

// Both keep the object's anchors.
void FitCanvasInScreen(const CameraController& camera, SceneObject& canvas);
void ScaleUIObjectToResolution(SceneObject& object, Vec2 resolution);  // by its ratio to the reference resolution

// Where to scroll to, so that the item lies level with the view: at its bottom (pivot 0), middle or top (1).
float GetNormalizedVerticalPositionInScrollRect(const ScrollView& view, const SceneObject& item, float pivot);

Rect GetRectFromWorldCorners(const SceneObject& object);  // its place in parts of the screen, from 0 to 1
void SetPivot(SceneObject& object, Vec2 pivot);           // without moving it
}
