#include "RegisterAudio.h"

#include "AudioTriggers.h"

void RegisterAudio(Types& types) {
    types.Add<AudioEventTrigger>("Vantrel.Audio.AudioEventTrigger");
    types.Add<AudioTriggerHelper>("Vantrel.Audio.AudioTriggerHelper");
    types.Add<SceneAudioHandler>("Vantrel.Audio.SceneAudioHandler");
}
