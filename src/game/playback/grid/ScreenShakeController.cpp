/*
 * Moves two groups of objects by a random offset that is drawn anew each frame while a shake
 * lasts. Shake only stores the configuration and its time; LateUpdate counts that time down, works
 * out the offset and hands it to MoveBy. What each group has been moved by is remembered, so the
 * last step takes it back exactly.
 */
#include "ScreenShakeController.h"

#include "GridEntityView.h"

#include <numbers>

static constexpr float baseShakeMagnitude = 0.1f * GridEntityView::cellPixels;

void ScreenShakeSettings::Describe(Fields& fields) {
    fields("shakeDuration", shakeDuration);
    fields("shakeMagnitude", shakeMagnitude);
    fields("shakeMagnitudeCurve", shakeMagnitudeCurve);
}

void ScreenShakeConfiguration::Describe(Fields& fields) {
    fields("name", name).Required();
    fields("shakeUI", shakeUI);
    fields("shakeNonUI", shakeNonUI);
    fields("settings", settings);
}

void ScreenShakeController::Describe(Fields& fields) {
    fields("Objects", Objects);
    fields("UIObjects", UIObjects);
    fields("DefaultShakeSettings", DefaultShakeSettings);
    fields.Operation("DefaultShake", &ScreenShakeController::DefaultShake);
}

void ScreenShakeController::Shake(const std::string& name) {
    auto found = std::ranges::find(configurations, name, &ScreenShakeConfiguration::name);
    if (found != configurations.end()) Shake(*found);
}

void ScreenShakeController::Shake(const ScreenShakeConfiguration& wanted) {
    // A new shake replaces the running one. The offsets stay untouched, as the next LateUpdate
    // steps from them.
    shake = wanted;
    remainingDuration = shake.settings.shakeDuration;
}

// Others may move these objects meanwhile, so only the difference is added.
static void MoveBy(std::vector<Ref<SceneObject>>& objects, Vec2& offset, Vec2 wanted) {
    // The exchange stores the new offset and gives the old one: from 3 to -2 the step is -5.
    Vec2 step = wanted - std::exchange(offset, wanted);
    if (step == Vec2()) return;
    for (auto& object : objects)
        if (object) object->x += step.x, object->y += step.y;
}

void ScreenShakeController::LateUpdate(float seconds) {
    Vec2 offset;
    remainingDuration = std::max(0.0f, remainingDuration - seconds);
    // A shake of no duration never gets in here, which also keeps the division below from one by
    // zero.
    if (remainingDuration > 0) {
        auto& settings = shake.settings;
        float part = 1 - remainingDuration / settings.shakeDuration;
        // At the start of the default shake the curve gives 1, so the reach is 0.07 of a cell.
        float reach = baseShakeMagnitude * settings.shakeMagnitude * settings.shakeMagnitudeCurve.At(part, 0);
        float angle = random.NextSingle(0, 2 * std::numbers::pi_v<float>);
        // The square root spreads the points evenly over the disc; without it they would crowd at
        // its middle.
        offset = Vec2(std::cos(angle), std::sin(angle)) * (reach * std::sqrt(random.NextSingle()));
        offset = {std::round(offset.x), std::round(offset.y)};  // so that still pictures stay as they are
    }
    // A group that this shake leaves out gets zero, which also takes back what an earlier shake
    // left on it.
    MoveBy(Objects, objectsOffset, shake.shakeNonUI ? offset : Vec2());
    MoveBy(UIObjects, uiOffset, shake.shakeUI ? offset * -1 : Vec2());
}
