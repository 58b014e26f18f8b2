#include "RegisterAudio.h"

#include "AudioTriggers.h"
#include "HapticFeedback.h"
#include "HapticsButtonDisabler.h"

void RegisterAudio(Types& types) {
    types.Add<AudioEventTrigger>("Vantrel.Audio.AudioEventTrigger");
    types.Add<AudioTriggerHelper>("Vantrel.Audio.AudioTriggerHelper");
    types.Add<HapticFeedbackPlayer>("Vantrel.Audio.HapticFeedbackPlayer");
    types.Add<HapticFeedbackSwitcher>("Vantrel.Audio.HapticFeedbackSwitcher");
    types.Add<HapticsButtonDisabler>("Vantrel.Audio.HapticsButtonDisabler");
    types.Add<SceneAudioHandler>("Vantrel.Audio.SceneAudioHandler");
}
