/*
 * Shows health as a number and as a position in a clip. Set-up puts both at their place at once;
 * after that each state change sets the number and a new target, and Update moves `seek` towards
 * it at a speed that makes it arrive together with the state's clip. The flight to a goal uses the
 * same way to run the clip to its end.
 */
#include "ViewVaryController.h"

#include "engine/Engine.h"
#include "game/playback/grid/GridView.h"

void ViewVaryController::Settings::Describe(Fields& fields) {
    fields("healthIndicatorClip", healthIndicatorClip);
    fields("healthNumericIndicator", healthNumericIndicator);
    fields("initialHealthNumericIndicator", initialHealthNumericIndicator);
    fields("healthNumericFrom", healthNumericFrom);
    fields("healthNumericAudioEvents", healthNumericAudioEvents);
}

void ViewVaryController::Setup(const GridEntity& entity, const GridEntityModel& model) {
    int health = model.GetProperty(Property::Health, entity);
    // At least 1, as SeekOf divides by it, and never less than the health it starts with.
    maxHealth = float(std::max({1, health, model.GetProperty(Property::InitialHealth, entity)}));
    view.SetText(settings.initialHealthNumericIndicator, fmt::format("{}", maxHealth));
    Show(health);
    seek = target = SeekOf(health);
    view.PlayAnimationClip(settings.healthIndicatorClip);
    view.SetClipTime(settings.healthIndicatorClip, seek);
    if (auto states = Object().Get<ViewTransformationController>())
        states->OnViewTransformationRefreshed.Add(this, &ViewVaryController::OnViewTransformed);
}

float ViewVaryController::SeekOf(int health) const {
    // With a clip of 2 seconds and 3 of 4 health left: 2 * (1 - 0.75) = 0.5. The clamp keeps
    // health beyond either end inside the clip.
    return settings.healthIndicatorClip.Length() * (1 - std::clamp(float(health) / maxHealth, 0.0f, 1.0f));
}

void ViewVaryController::Show(int health) {
    lastShownHealth = health;
    // With healthNumericFrom at 2, a health of 1 shows no number; 0 never shows one.
    bool isSeen = health > 0 && health >= settings.healthNumericFrom;
    view.SetText(settings.healthNumericIndicator, isSeen ? std::to_string(health) : "");
}

void ViewVaryController::OnViewTransformed(const GridEntityProperties& properties, bool, float duration) {
    int health = properties.Get(Property::Health);
    if (health == lastShownHealth) return;
    auto& sounds = settings.healthNumericAudioEvents;
    // The new health is the index, so a health past the end of the list is silent, and so is a
    // change from 0.
    if (lastShownHealth != 0 && health >= 0 && health < (int)sounds.size() && !sounds[std::size_t(health)].empty())
        Engine::Current().sounds.Play(sounds[std::size_t(health)]);
    Show(health);
    target = SeekOf(health);
    // From 0.5 to 1 within 0.25 seconds is a speed of 2. Without a duration the speed is infinite,
    // and the next Update jumps to the target.
    speed = duration > 0 ? std::abs(target - seek) / duration : INFINITY;
}

void ViewVaryController::OnCollectStarted(float duration) {
    target = settings.healthIndicatorClip.Length();
    speed = duration > 0 ? std::abs(target - seek) / duration : INFINITY;
}

void ViewVaryController::Update(float seconds) {
    // An infinite speed times 0 seconds is not a number, and min and max below would then give the
    // target: the clip would jump while time stands still.
    if (seek == target || seconds == 0) return;
    float step = speed * seconds * view.Board().playbackSpeed;
    // Stops exactly at the target, so the comparison above ends the work.
    seek = seek < target ? std::min(target, seek + step) : std::max(target, seek - step);
    view.SetClipTime(settings.healthIndicatorClip, seek);
}
