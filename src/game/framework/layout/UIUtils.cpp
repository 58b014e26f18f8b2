#include "UIUtils.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"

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
    float above = place.y + pivot * place.height - (window.y + pivot * window.height);
    return std::clamp(view.Position().y + above / view.Range().y, 0.0f, 1.0f);
}

void UIUtils::SetPivot(SceneObject& object, Vec2 pivot) {
    Vec2 before = object.ToParent() * object.LocalRect().Min();
    object.pivot = pivot;
    Vec2 moved = object.ToParent() * object.LocalRect().Min() - before;
    object.x -= moved.x;
    object.y -= moved.y;
}
