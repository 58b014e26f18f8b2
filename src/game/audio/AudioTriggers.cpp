/*
 * Passes sounds named by screens to the engine's player. The helper first asks whether a scene
 * transition is running, while the other components play regardless. Described operations let a
 * screen reach them by name.
 */
#include "AudioTriggers.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/TransitionService.h"

void SceneAudioHandler::PlaySound(std::string event) { Engine::Current().sounds.Play(event); }

void AudioTriggerHelper::PlaySound(std::string event) {
    Ref<TransitionService> transitions = Project().TransitionService;
    // Without a transition service there is nothing to hold the sound back, so it plays.
    if (!transitions || !transitions->IsTransitioning()) Engine::Current().sounds.Play(event);
}

// Works during a transition too, so a running sound can still be ended.
void AudioTriggerHelper::StopSound(std::string event) { Engine::Current().sounds.StopSound(event); }

void AudioTriggerHelper::Describe(Fields& fields) {
    fields.Operation("PlaySound", &AudioTriggerHelper::PlaySound);
    fields.Operation("StopSound", &AudioTriggerHelper::StopSound);
}

void AudioEventTrigger::Play() { Engine::Current().sounds.Play(audioEvent); }

void AudioEventTrigger::Describe(Fields& fields) {
    fields("audioEvent", audioEvent).Required();
    fields.Operation("Play", &AudioEventTrigger::Play);
}
