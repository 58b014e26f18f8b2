#pragma once
#include "engine/HapticEffectType.h"
#include "engine/Scene.h"

// Some vibrations, each with its delay in milliseconds from the beginning: "0 ImpactLight, 180 ImpactHard".
struct HapticClip {
    struct Frame {
        int Delay;
        HapticEffectType Effect;
    };
    std::vector<Frame> Frames;
    std::string ToText() const;
    static HapticClip FromText(const std::string& text);
};

// What screens, and the clips in them, call to be felt, as SceneAudioHandler is for sounds.  Sounds that are always
// felt say so themselves, in data/Settings/Sounds.json.
class HapticFeedbackPlayer : public Component {
public:
    void PlayHapticEffect(HapticEffectType effect);
    void PlayHapticClip(HapticClip clip);  // less what is left of it when this component goes
    void Describe(Fields& fields) override;

private:
    Routine PlayLater(HapticClip::Frame frame);
    int Priority = 128;  // of 255
};
