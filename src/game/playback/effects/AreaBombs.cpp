// Bombs clear what is around them.
#include "IOnRemoveAction.h"

namespace {
// Swells until it bursts.
struct AreaBombEffect : RemoveEffect<AreaBombEffect> {
    EffectRef explosionParticleEffectPrefab, rippleObject;
    ClipRef activationClip;
    std::string sfxEvent;
    void Describe(Fields& fields) override {
        fields("explosionParticleEffectPrefab", explosionParticleEffectPrefab);
        fields("rippleObject", rippleObject);
        fields("activationClip", activationClip);
        fields("sfxEvent", sfxEvent);
    }

    // The action lasts as long as the swelling, so that Finish, and with it the burst, comes right
    // at the clip's end.
    void Setup() override { caller->Duration = activationClip.Length(); }
    void StartAction() override { Activate(activationClip, sfxEvent); }
    // Both effects are sent out before the view is removed, so the burst takes over where the bomb
    // was.
    void Finish() override {
        Emit(explosionParticleEffectPrefab);
        Emit(rippleObject);
        RemoveView();
    }
};
}

void AddAreaBombEffects(RemoveEffectTypes& types) { types.Add<AreaBombEffect>("AreaBombEffect"); }
