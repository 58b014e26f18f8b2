#pragma once
#include "engine/Sounds.h"
#include "engine/Widgets.h"

// The player's switches for music and sound.
class IMuteSwitches : public Tracked {
public:
    virtual bool IsMuted(MuteAudioType type) const = 0;
    virtual void SetMuted(MuteAudioType type, bool isMuted) = 0;
    virtual void MuteAllSoundsTemporarily() {}  // an ad brings its own
    virtual void RestoreAllTemporarilyMutedSounds() {}
};

// Binds the toggle on the same object to a mute switch: it is on while that kind of sound is audible.
class AudioMuteToggle : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override { fields("audioType", audioType); }

private:
    void OnToggled(bool isOn);
    MuteAudioType audioType = MuteAudioType::Sfx;
};
