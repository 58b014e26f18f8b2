#pragma once
// What toggles of the settings do.
#include "engine/Sounds.h"
#include "engine/Widgets.h"

class IMuteSwitches : public Tracked {
public:
    virtual bool IsMuted(MuteAudioType type) const = 0;
    virtual void SetMuted(MuteAudioType type, bool isMuted) = 0;
};

// The toggle on the same object is on while that kind of sound can be heard.
class AudioMuteToggle : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override { fields("audioType", audioType); }

private:
    void OnToggled(bool isOn);
    MuteAudioType audioType = MuteAudioType::Sfx;
};

// An image shows which way the toggle on the same object stands.
class SwapSpriteToggle : public Component {
public:
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    std::string uncheckedSprite, checkedSprite;
    Ref<Image> image;
};
