#include "RegisterAudio.h"

#include "AudioTriggers.h"
#include "HapticFeedback.h"

void RegisterAudio(Types& types) {
    types.Add<AudioEventTrigger>("Vantrel.Audio.AudioEventTrigger");
    types.Add<AudioTriggerHelper>("Vantrel.Audio.AudioTriggerHelper");
    types.Add<HapticFeedbackPlayer>("Vantrel.Audio.HapticFeedbackPlayer");
    types.Add<HapticFeedbackSwitcher>("Vantrel.Audio.HapticFeedbackSwitcher");
    types.Add<SceneAudioHandler>("Vantrel.Audio.SceneAudioHandler");
}
