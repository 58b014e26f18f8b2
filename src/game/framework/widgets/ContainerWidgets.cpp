/*
 * Slides tutorial prompts in and out. UIWidgetController loads one container, reuses it for each
 * prompt and tracks whether it is displayed; the container computes its two resting places in
 * Initialise, which must come before any move. Show and Hide jump there, while Enter and Exit run
 * the Slide routine along the curve.
 */
#include "ContainerWidgets.h"

#include "engine/Engine.h"
#include "engine/Screen.h"

// ---- The container ----

void UIContainerWidget::Initialise(const SceneObject& place, Vec2 offset, SlideInDirection direction) {
    SceneObject& object = Object();
    object.anchor = place.anchor, object.pivot = place.pivot;
    object.width = place.width, object.height = place.height;
    onscreen = Vec2{place.x, place.y} + offset;
    MoveTo(onscreen);
    // Measured after the move to the onscreen place, since the shift below starts from there.
    Rect bounds = object.Bounds(), screen = Engine::Current().Root().LocalRect();
    bool isRight = direction == SlideInDirection::Right;
    // For bounds from 100 to 300 on a screen from -400 to 400, the shift is 300 to the right or
    // -700 to the left, so the container just clears the edge.
    offscreen = onscreen + Vec2{isRight ? screen.Max().x - bounds.x : screen.x - bounds.Max().x, 0};
}

void UIContainerWidget::MoveTo(Vec2 place) {
    Object().x = place.x;
    Object().y = place.y;
    Object().alpha = place == offscreen ? 0 : 1;  // the window may get wider
}

void UIContainerWidget::Put(Vec2 place, const Callback& onComplete) {
    // Stops a slide still under way, which would otherwise go on moving the object; its callback
    // is then not called.
    StopAllRoutines();
    MoveTo(place);
    if (onComplete) onComplete();
}

void UIContainerWidget::Move(Vec2 from, Vec2 to, Callback onComplete) {
    StopAllRoutines();
    StartRoutine(Slide(from, to, std::move(onComplete)));
}

Routine UIContainerWidget::Slide(Vec2 from, Vec2 to, Callback onComplete) {
    float length = introAnimationCurve.keys.empty() ? 0 : introAnimationCurve.keys.back().time;
    for (float time = 0; time < length; time += Engine::Current().delta) {
        MoveTo(from + (to - from) * introAnimationCurve.At(time, 0));
        co_await NextFrame();
    }
    // Lands exactly on the target, so that MoveTo recognises the offscreen place and makes the
    // object transparent. A curve without keys comes straight here.
    MoveTo(to);
    if (onComplete) onComplete();
}

// ---- Its places and its contents ----

const SceneObject& TutorialPromptPositionData::GetWidgetPlace(WidgetPosition position) {
    std::string name = fmt::format("{}", position);
    for (const SceneObject* child : Object().Children())
        if (child->name == name) return *child;
    Log(LogLevel::Warn, "There is no position definition for " + name);
    return Object();
}

UIWidgetController::~UIWidgetController() {
    if (widget) widget->Object().Destroy();
}

void UIWidgetController::CreateWidget(Ref<ContainableUIComponent> contents, WidgetPosition position, Vec2 offset,
                                      SlideInDirection direction) {
    if (!widget) widget = LoadScreen<UIContainerWidget>("Tutorial/Prefabs/Core/Widget", &positionData->Object());
    widget->Initialise(positionData->GetWidgetPlace(position), offset, direction);
    if (contents) {
        contents->SetContainer(widget->Object());
        contents->RebuildLayoutToFitContainer();
    }
    // Also stops a slide left from the previous prompt, and the reset flag lets the next
    // ShowWidget work.
    widget->Hide();
    displayed = false;
}

void UIWidgetController::ShowWidget(bool skipAnimation, Callback onComplete) {
    // The widget is tested first, so a call before CreateWidget does not mark it as displayed. A
    // call that does nothing also drops onComplete.
    if (!widget || std::exchange(displayed, true)) return;
    widget->Object().LayOut();
    skipAnimation ? widget->Show(onComplete) : widget->Enter(std::move(onComplete));
}

void UIWidgetController::DismissWidget(bool skipAnimation, Callback onComplete) {
    if (!widget || !std::exchange(displayed, false)) return;
    skipAnimation ? widget->Hide(onComplete) : widget->Exit(std::move(onComplete));
}

Ref<SceneObject> UIWidgetController::GetPromptTransform() const {
    if (!widget || widget->Object().Children().empty()) return nullptr;
    return widget->Object().Children()[0];
}

// ---- Action text ----

void TutorialActionTextController::SetOffset(Vec2 offset) {
    actionText->x += offset.x;
    actionText->y += offset.y;
}

void TutorialActionTextController::SetActionTextOriginalPosition() {
    actionTextOriginalPosition = {actionText->x, actionText->y};
}

void TutorialActionTextController::ResetActionTextPosition() {
    actionText->x = actionTextOriginalPosition.x;
    actionText->y = actionTextOriginalPosition.y;
}
