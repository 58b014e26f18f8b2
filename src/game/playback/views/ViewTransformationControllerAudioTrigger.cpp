/*
 * Plays a sound when the ViewTransformationController of the same object reports a change that is
 * not immediate. It listens from set-up on, and stays silent if the object has no such controller.
 */
#include "ViewTransformationControllerAudioTrigger.h"

#include "engine/Engine.h"

using Trigger = ViewTransformationControllerAudioTrigger;

void Trigger::StateSound::Describe(Fields& fields) {
    fields("properties", properties).Required();
    fields("audioEventName", audioEventName);
}

void Trigger::Settings::Describe(Fields& fields) {
    fields("audioEventName", audioEventName);
    fields("states", states);
}

void Trigger::Setup(const GridEntity&, const GridEntityModel&) {
    if (auto states = Object().Get<ViewTransformationController>())
        states->OnViewTransformationRefreshed.Add(this, &Trigger::OnViewTransformed);
}

void Trigger::OnViewTransformed(const GridEntityProperties& properties, bool immediate, float) {
    if (immediate) return;  // it is new, or comes to rest in the state that was heard already
    auto own = std::ranges::find_if(settings.states, [&](auto& each) { return each.properties.Fit(properties); });
    // The common sound is used only if no state fits. A state that fits but names no sound is
    // silent, which is the way to mute one state; the order of the states matters for the same
    // reason.
    const std::string& sound = own == settings.states.end() ? settings.audioEventName : own->audioEventName;
    if (!sound.empty()) Engine::Current().sounds.Play(sound);
}
