#include "RegisterAudio.h"

#include "SceneAudioHandler.h"

void RegisterAudio(Types& types) { types.Add<SceneAudioHandler>("Vantrel.Audio.SceneAudioHandler"); }
