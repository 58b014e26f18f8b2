#pragma once
// What the clips of a view may set off beside the effects of the table.  Clips are shared by many views, so they ask
// for what is the view's own:
//     Sound                  its sound; others go by their events, as "gameplay/tile_land"
//     PlayDefaultParticles   what flies off it when it is hit
//     PlayMatchAnimation     what is left of it when it goes
//     PlayCollectAnimation   what it leaves behind when it flies to a goal
//     ShakeScreenDefault     shakes the board and the interface
#include "game/playback/templates/EntityViewTable.h"

struct TokenParticleSpawner : BaseTokenPlaybackInformation {
    EffectRef defaultParticles;
    void Describe(Fields& fields) override { fields("defaultParticles", defaultParticles); }
};

struct TokenAnimationEvents : BaseTokenPlaybackInformation {
    EffectRef matchPFX, collectPFX;
    void Describe(Fields& fields) override {
        fields("matchPFX", matchPFX);
        fields("collectPFX", collectPFX);
    }
};

bool IsAnimationEvent(const std::string& name);
bool TryTriggerAnimationEvent(GridEntityView& view, const std::string& name);  // false: it is none
