#pragma once
// A clip that goes round slowly, and faster for a while when the entity is hit.
#include "game/playback/grid/GridEntityView.h"

class MomentumAnim : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<MomentumAnim> {
        ClipRef anim;
        float boostSpeed = 1, idleSpeed = 0.1f;  // seconds of the clip a second
        float boostDuration = 0.8f, acceleration = 0.2f, deceleration = 5;
        void Describe(Fields& fields) override;
    };
    MomentumAnim(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings),
          speed(settings.idleSpeed) {}
    void Setup(const GridEntity&, const GridEntityModel&) override { view.PlayAnimationClip(settings.anim); }

    void Boost() { boost = settings.boostDuration; }
    void Update(float seconds) override;

private:
    const Settings& settings;
    float time = 0, speed, boost = 0;
};
