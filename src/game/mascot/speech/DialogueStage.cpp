/*
 * Moves the scenery and the home screen's buttons while a line is spoken. `zoomed` and `hidden`
 * say how far each motion has come, 0 at rest and 1 at the far end, and a new motion starts from
 * the present value. StartZoom runs Zoom, which after buttonsDelay either slides the buttons or
 * only changes whether they can be pressed. Positions are computed from the resting places, so
 * Created has to record these before anything moves.
 */
#include "DialogueStage.h"

#include "engine/Engine.h"

static float LengthOf(const Curve& curve) { return curve.keys.empty() ? 0 : curve.keys.back().time; }

void DialogueStage::Created() {
    originalPosition = {scenery->x, scenery->y};
    originalScale = {scenery->scaleX, scenery->scaleY};
    constexpr float distance = 300, toBottom = 500;  // also without the tab bar
    auto add = [this](const std::vector<Ref<SceneObject>>& buttons, Vec2 way) {
        for (auto& button : buttons) buttonsToHide.push_back({button, {button->x, button->y}, way});
    };
    add(buttonsToTheLeft, {-distance, 0});
    add(buttonsToTheRight, {distance, 0});
    add(buttonsToTheBottom, {0, -toBottom});
}

// ---- Zooming ----

void DialogueStage::StartZoom(bool isIn, bool buttonsStay) {
    // Set before the routine starts, so callers can rely on the new direction at once.
    isZoomedIn = isIn;
    zoomRoutine.Stop();
    zoomRoutine = StartRoutine(Zoom(isIn, buttonsStay));
}

Routine DialogueStage::Zoom(bool isIn, bool buttonsStay) {
    (isIn ? OnZoomInAnimationStarted : OnZoomOutAnimationStarted).Raise();
    const float before = zoomed, after = isIn;
    bool haveButtonsStarted = false;
    for (float time = 0; time <= LengthOf(zoomCurve); time += Engine::Current().delta) {
        ZoomTo(std::lerp(before, after, std::clamp(zoomCurve.At(time, 0), 0.0f, 1.0f)));
        // Happens once in a zoom, in the first frame at or after the delay. buttonsDelay must lie
        // within the length of zoomCurve, as nothing after the loop moves the buttons.
        if (time >= buttonsDelay && !std::exchange(haveButtonsStarted, true))
            buttonsStay ? SetButtonsInteractable(!isIn) : StartSlide(isIn);
        co_await NextFrame();
    }
    ZoomTo(after);
    (isIn ? OnZoomInAnimationEnded : OnZoomOutAnimationEnded).Raise();
}

void DialogueStage::ZoomTo(float part) {
    zoomed = part;
    scenery->x = originalPosition.x + part * zoomDisplacement.x;
    scenery->y = originalPosition.y + part * zoomDisplacement.y;
    // With a zoomFactor of 1.5, a part of 0.5 gives 1.25 times the original scale.
    scenery->scaleX = originalScale.x * std::lerp(1.0f, zoomFactor, part);
    scenery->scaleY = originalScale.y * std::lerp(1.0f, zoomFactor, part);
}

// ---- The buttons ----

void DialogueStage::StartSlide(bool isOut) {
    // A routine of its own, so a slide may outlast the zoom that began it.
    slideRoutine.Stop();
    slideRoutine = StartRoutine(Slide(isOut));
}

// On the way back the curve runs backwards.
Routine DialogueStage::Slide(bool isOut) {
    (isOut ? OnButtonsSlideOutStart : OnButtonsSlideInStart).Raise();
    const float before = hidden, length = LengthOf(buttonsCurve);
    for (float time = 0; time <= length; time += Engine::Current().delta) {
        // Turned back at 0.6, with a curve that ends at 1, the buttons start from 0.6 and not from
        // fully hidden.
        SlideTo(isOut ? std::lerp(before, 1.0f, buttonsCurve.At(time, 0)) : before * buttonsCurve.At(length - time, 0));
        co_await NextFrame();
    }
    SlideTo(isOut);
    (isOut ? OnButtonsSlideOutFinishes : OnButtonsSlideInFinishes).Raise();
}

void DialogueStage::SlideTo(float part) {
    hidden = part;
    for (auto& [button, place, way] : buttonsToHide)
        if (button) std::tie(button->x, button->y) = std::tuple(place.x + part * way.x, place.y + part * way.y);
    if (inPlaceOfButtons) inPlaceOfButtons->alpha = std::clamp(part, 0.0f, 1.0f);
}

// Only active children of the columns take room. In an area from 0 to 1000, a left button that
// ends at 180 and a right one that begins at 900 leave 190 to 890.
Rect DialogueStage::BetweenButtons(Rect area) const {
    constexpr float gap = 10;
    float left = area.x, right = area.Max().x;
    for (auto& column : buttonsToTheLeft)
        for (SceneObject* button : column->Children())
            if (button->IsActive()) left = std::max(left, button->Bounds().Max().x + gap);
    for (auto& column : buttonsToTheRight)
        for (SceneObject* button : column->Children())
            if (button->IsActive()) right = std::min(right, button->Bounds().x - gap);
    return Rect::Between({left, area.y}, {right, area.Max().y});
}

void DialogueStage::SetButtonsInteractable(bool isInteractable) const {
    for (auto& each : buttonsToHide)
        if (each.button) each.button->isInteractable = isInteractable;
}

void DialogueStage::Describe(Fields& fields) {
    fields("scenery", scenery).Required();
    fields("zoomFactor", zoomFactor);
    fields("zoomDisplacement", zoomDisplacement);
    fields("zoomCurve", zoomCurve);
    fields("buttonsCurve", buttonsCurve);
    fields("buttonsDelay", buttonsDelay);
    fields("buttonsToTheLeft", buttonsToTheLeft);
    fields("buttonsToTheRight", buttonsToTheRight);
    fields("buttonsToTheBottom", buttonsToTheBottom);
    fields("inPlaceOfButtons", inPlaceOfButtons);
}
