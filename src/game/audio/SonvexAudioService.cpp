/*
 * Joins the engine's mute state with the settings stored on the device. A lasting change goes to
 * both and a temporary mute to the engine alone, so restoring means copying the stored values
 * back.
 */
#include "SonvexAudioService.h"

#include "engine/Engine.h"
#include "game/framework/LocalSaveData.h"

// One row for each type; a type without a row would be muted in the engine but not remembered.
static constexpr struct {
    MuteAudioType type;
    bool (*isStoredMuted)();
    void (*store)(bool isMuted);
} switches[] = {{MuteAudioType::Music, LocalSaveData::IsMusicMuted, LocalSaveData::SetMuteMusic},
                {MuteAudioType::Sfx, LocalSaveData::IsSFXMuted, LocalSaveData::SetMuteSFX},
                {MuteAudioType::Vo, LocalSaveData::IsVOMuted, LocalSaveData::SetMuteVO}};

void SonvexAudioService::Initialise() {
    // Comes before opening, so that stored mutes hold from the first sound.
    RestoreAllTemporarilyMutedSounds();
    if (Engine::Current().hasWindow) Engine::Current().sounds.Open();
}

bool SonvexAudioService::IsMuted(MuteAudioType type) const { return Engine::Current().sounds.IsMuted(type); }

void SonvexAudioService::SetMuted(MuteAudioType type, bool isMuted) {
    Engine::Current().sounds.SetMuted(type, isMuted);
    for (auto& each : switches)
        if (each.type == type) each.store(isMuted);
}

void SonvexAudioService::MuteAllSoundsTemporarily() {
    for (auto& each : switches) Engine::Current().sounds.SetMuted(each.type, true);
}

void SonvexAudioService::RestoreAllTemporarilyMutedSounds() {
    for (auto& each : switches) Engine::Current().sounds.SetMuted(each.type, each.isStoredMuted());
}
