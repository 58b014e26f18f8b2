#pragma once
#include "game/framework/widgets/AudioMuteToggle.h"

// The player's switches for music, effects and voices, which the device remembers.  Nothing is heard before
// Initialise.  Sounds are played by Engine::Current().sounds.
class SonvexAudioService : public IMuteSwitches {
public:
    void Initialise();

    bool IsMuted(MuteAudioType type) const override;  // now, also while all is muted for a time
    void SetMuted(MuteAudioType type, bool isMuted) override;

    void MuteAllSoundsTemporarily() override;
    void RestoreAllTemporarilyMutedSounds() override;
};
