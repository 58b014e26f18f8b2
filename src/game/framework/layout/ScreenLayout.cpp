/*
 * Fits interface objects to the screen, to a camera's view or to other widgets. The components
 * read their source, such as the safe area or a slider, and write the result to their own object
 * or, for the tint, to an image. Some do so once, others again in every late update or layout
 * pass. Sizing goes through one helper that leaves the anchors as they are, and the functions in
 * UIUtils hold geometry that can also be called directly.
 */
#include "ScreenLayout.h"

#include "CameraController.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"

// ---- Layers ----

void CanvasLayerApplicator::Created() {
    // Indexed by the layer, so the entries must follow the order of UILayers.
    static constexpr int orders[] = {0, 10002, 10001};
    if (layer != UILayers::Default) Object().order = orders[int(layer)];
}

// ---- Safe area ----

void ScreenSafeAreaHandler::Refresh() {
    Rect safe = Engine::Current().input.safeArea;
    Object().anchor = {safe.Min(), safe.Max()};
}

void ResizeToGapNotchPadding::LateUpdate(float) {
    Rect safe = Engine::Current().input.safeArea;
    Anchor& anchor = Object().anchor;
    if (HorizontalMode != HorizontalResizingMode::None) {
        bool isLeft = HorizontalMode == HorizontalResizingMode::Left;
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

// ---- Rows by number ----

void ExtendedHorizontalLayoutGroup::Adapt() {
    auto children = LaidOut(Object());
    // With entries for one to three children, seven children use the third. The index needs at
    // least one child and one entry, which the checks below ensure before it is called.
    auto entry = [&](const std::vector<float>& table) { return table[std::min(children.size(), table.size()) - 1]; };
    if (children.empty()) return;
    if (!SpacingPerNumOfChildren.empty()) spacing = entry(SpacingPerNumOfChildren);
    if (!ScalingPerNumOfChildren.empty())
        for (auto* child : children) child->scale = entry(ScalingPerNumOfChildren);
}

std::optional<Vec2> ExtendedHorizontalLayoutGroup::PreferredSize(float width) {
    Adapt();
    return Row::PreferredSize(width);
}

void ExtendedHorizontalLayoutGroup::Arrange() {
    Adapt();
    Row::Arrange();
}

void ExtendedHorizontalLayoutGroup::Describe(Fields& fields) {
    Row::Describe(fields);
    fields("SpacingPerNumOfChildren", SpacingPerNumOfChildren);
    fields("ScalingPerNumOfChildren", ScalingPerNumOfChildren);
}

// ---- Sizes ----

// An object's width and height are added to the size that its anchors span.
static void SetSizeKeepingAnchors(SceneObject& object, Vec2 size) {
    // Anchors that span 800 with a width of 100 make 900; for a size of 1000 the width grows by
    // 100 to 200.
    Rect before = object.LocalRect();
    object.width += size.x - before.width;
    object.height += size.y - before.height;
}

void UIUtils::FitCanvasInScreen(const CameraController& camera, SceneObject& canvas) {
    SetSizeKeepingAnchors(canvas, {camera.Bounds().width, camera.Bounds().height});
}

void UIUtils::ScaleUIObjectToResolution(SceneObject& object, Vec2 resolution) {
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

// ---- Tint ----

void CanvasGroupAlphaToMaterialTint::LateUpdate(float) {
    // The exchange stores the new alpha and yields the old one, so the tint is written only after
    // a change. The start value of -1 lets the first copy through.
    if (!material || std::exchange(canvasGroupAlpha, Object().alpha) == Object().alpha) return;
    // Clamped first, as a result beyond 255 would wrap around in the byte.
    material->color.alpha = std::uint8_t(std::lround(std::clamp(canvasGroupAlpha, 0.0f, 1.0f) * 255));
}

void CanvasGroupAlphaToMaterialTint::Describe(Fields& fields) { fields("material", material).Required(); }

// ---- Places ----

void ClampToSlider::LateUpdate(float) {
    if (!slider) return;
    // A bar that starts at -200 and is 400 wide puts the value 0.75 at x = 100, before the offset.
    Rect bar = slider->Object().LocalRect();
    Object().SetPosition(slider->Object().ToScreen()
                         * (Vec2{bar.x + slider->NormalizedValue() * bar.width, bar.Center().y} + offset));
}

void ClampToSlider::Describe(Fields& fields) {
    fields("slider", slider);
    fields("offset", offset);
}

Rect UIUtils::GetRectFromWorldCorners(const SceneObject& object) {
    Rect screen = Engine::Current().Root().Bounds(), place = object.Bounds();
    Vec2 part = {1 / screen.width, 1 / screen.height};
    return Rect::Between((place.Min() - screen.Min()) * part, (place.Max() - screen.Min()) * part);
}

float UIUtils::GetNormalizedVerticalPositionInScrollRect(const ScrollView& view, const SceneObject& item, float pivot) {
    if (view.Range().y <= 0) return 0;
    pivot = std::clamp(pivot, 0.0f, 1.0f);
    Rect window = view.Object().LocalRect();
    Rect place = (view.Object().ToScreen().Inverse() * item.ToScreen()).Bounds(item.LocalRect());
    // Positive where the item lies higher than the view at the pivot. With a range of 400, 100
    // above moves a position of 0.5 to 0.75.
    float above = place.y + pivot * place.height - (window.y + pivot * window.height);
    return std::clamp(view.Position().y + above / view.Range().y, 0.0f, 1.0f);
}

void UIUtils::SetPivot(SceneObject& object, Vec2 pivot) {
    // The lower left corner is compared in the parent's coordinates before and after, and the
    // shift is taken back, which also works for a scaled or turned object.
    Vec2 before = object.ToParent() * object.LocalRect().Min();
    object.pivot = pivot;
    Vec2 moved = object.ToParent() * object.LocalRect().Min() - before;
    object.x -= moved.x;
    object.y -= moved.y;
}
