#pragma once
#include "engine/Scene.h"

class CameraController;
class ScrollView;

// Sizes and positions that the anchors of a screen cannot express.
namespace UIUtils {
constexpr Vec2 referenceResolution = {1920, 1080};

// Both keep the object's anchors.
void FitCanvasInScreen(const CameraController& camera, SceneObject& canvas);
void ScaleUIObjectToResolution(SceneObject& object, Vec2 resolution);  // by its ratio to the reference resolution

// The scroll position that aligns the item with the view's bottom (pivot 0), middle (0.5) or top (1).
float GetNormalizedVerticalPositionInScrollRect(const ScrollView& view, const SceneObject& item, float pivot);

Rect GetRectFromWorldCorners(const SceneObject& object);  // its place as fractions of the screen, from 0 to 1
void SetPivot(SceneObject& object, Vec2 pivot);           // without moving it
}

// Sizes its object to what the camera shows when it starts, or to the screen if it has no camera.
class FitCanvasInScreen : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    Ref<CameraController> camera;
};
