#include "SonvexAudioService.h"

#include "engine/Engine.h"
#include "game/save/LocalSaveData.h"

static const std::pair<MuteAudioType, const char*> switches[] = {
    {MuteAudioType::Music, "MUTE_MUSIC"}, {MuteAudioType::Sfx, "MUTE_SFX"}, {MuteAudioType::Vo, "MUTE_VO"}};

void SonvexAudioService::Initialise() {
    RestoreAllTemporarilyMutedSounds();
    if (Engine::Current().hasWindow) Engine::Current().sounds.Open();
}

bool SonvexAudioService::IsMuted(MuteAudioType type) const { return Engine::Current().sounds.IsMuted(type); }

void SonvexAudioService::SetMuted(MuteAudioType type, bool isMuted) {
    Engine::Current().sounds.SetMuted(type, isMuted);
    for (auto& [each, key] : switches)
        if (each == type) LocalSaveData::Set(key, isMuted);
}

void SonvexAudioService::MuteAllSoundsTemporarily() {
    for (auto& [type, key] : switches) Engine::Current().sounds.SetMuted(type, true);
}

void SonvexAudioService::RestoreAllTemporarilyMutedSounds() {
    for (auto& [type, key] : switches) Engine::Current().sounds.SetMuted(type, LocalSaveData::IsSet(key));
}
