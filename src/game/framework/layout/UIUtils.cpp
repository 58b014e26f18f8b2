/*
 * Computes sizes and places of interface objects from the screen, a camera's view or a scroll
 * view. The component only picks the source, the camera if it has one and else the root, and has
 * its object resized once at the start. Places are compared after a conversion to common
 * coordinates, since the objects can have different parents and scales.
 */
#include "UIUtils.h"

#include "CameraController.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"

// An object's width and height are added to the size that its anchors span.
static void SetSizeKeepingAnchors(SceneObject& object, Vec2 size) {
    // Only the difference is added, since the present size already contains what the anchors span.
    Rect before = object.LocalRect();
    object.width += size.x - before.width;
    object.height += size.y - before.height;
}

void UIUtils::FitCanvasInScreen(const CameraController& camera, SceneObject& canvas) {
    SetSizeKeepingAnchors(canvas, {camera.Bounds().width, camera.Bounds().height});
}

void UIUtils::ScaleUIObjectToResolution(SceneObject& object, Vec2 resolution) {
    // A resolution of 960 by 540 halves the present size, so a second call would halve it again.
    Rect rect = object.LocalRect();
    SetSizeKeepingAnchors(object, {rect.width * resolution.x / referenceResolution.x,
                                   rect.height * resolution.y / referenceResolution.y});
}

void FitCanvasInScreen::Started() {
    if (camera) return UIUtils::FitCanvasInScreen(*camera, Object());
    Rect screen = Engine::Current().Root().LocalRect();
    SetSizeKeepingAnchors(Object(), {screen.width, screen.height});
}

void FitCanvasInScreen::Describe(Fields& fields) { fields("camera", camera); }

Rect UIUtils::GetRectFromWorldCorners(const SceneObject& object) {
    Rect screen = Engine::Current().Root().Bounds(), place = object.Bounds();
    Vec2 part = {1 / screen.width, 1 / screen.height};
    return Rect::Between((place.Min() - screen.Min()) * part, (place.Max() - screen.Min()) * part);
}

float UIUtils::GetNormalizedVerticalPositionInScrollRect(const ScrollView& view, const SceneObject& item, float pivot) {
    // Without a range there is nothing to scroll, and the division below would have no meaning.
    if (view.Range().y <= 0) return 0;
    pivot = std::clamp(pivot, 0.0f, 1.0f);
    Rect window = view.Object().LocalRect();
    Rect place = (view.Object().ToScreen().Inverse() * item.ToScreen()).Bounds(item.LocalRect());
    float above = place.y + pivot * place.height - (window.y + pivot * window.height);
    return std::clamp(view.Position().y + above / view.Range().y, 0.0f, 1.0f);
}

void UIUtils::SetPivot(SceneObject& object, Vec2 pivot) {
    Vec2 before = object.ToParent() * object.LocalRect().Min();
    object.pivot = pivot;
    // The new pivot shifts the object by this much; subtracting it puts the corner back where it
    // was.
    Vec2 moved = object.ToParent() * object.LocalRect().Min() - before;
    object.x -= moved.x;
    object.y -= moved.y;
}
