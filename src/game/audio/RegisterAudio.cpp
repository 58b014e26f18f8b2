/*
 * Adds four audio components to the given type registry, each under a text name that doesn't
 * depend on the class name.
 */
#include "RegisterAudio.h"

#include "AudioTriggers.h"
#include "HapticFeedbackPlayer.h"

void RegisterAudio(Types& types) {
    types.Add<AudioEventTrigger>("Vantrel.Audio.AudioEventTrigger");
    types.Add<AudioTriggerHelper>("Vantrel.Audio.AudioTriggerHelper");
    types.Add<HapticFeedbackPlayer>("Vantrel.Audio.HapticFeedbackPlayer");
    types.Add<SceneAudioHandler>("Vantrel.Audio.SceneAudioHandler");
}
