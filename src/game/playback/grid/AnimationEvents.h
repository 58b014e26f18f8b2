#pragma once
// What the clips of a view may set off beside the effects of the table.  Clips are shared by many views, so they ask
// for what is the view's own:
//     Sound                  its sound; others go by their events, as "gameplay/tile_land"
//     Sound(Failed)          what it has for that moment among its "sounds", or else its sound
//     PlayDefaultParticles   what flies off it when it is hit
//     PlayMatchAnimation     what is left of it when it goes
//     PlayCollectAnimation   what it leaves behind when it flies to a goal
//     StartShowGlow(0.25)    its gem glow, for so many seconds
//     ShakeScreenDefault     shakes the board and the interface
#include "game/playback/templates/EntityViewTable.h"

struct TokenParticleSpawner : BaseTokenPlaybackInformation {
    EffectRef defaultParticles;
    void Describe(Fields& fields) override { fields("defaultParticles", defaultParticles); }
};

// An additive copy of one of the view's pictures that swells and fades, whatever clips play meanwhile.
struct GemGlowComponent {
    std::string targetSprite;  // the name of the picture; "" is the main one
    float startEndAlpha = 0, peakAlpha = 0.5f;
    Curve glowCurve = Curve::FromText("0 0, 0.5 1, 1 0");

    float AlphaAt(float progress) const {
        return std::lerp(startEndAlpha, peakAlpha, std::clamp(glowCurve.At(progress, 0), 0.0f, 1.0f));
    }
    void Describe(Fields& fields) {
        fields("targetSprite", targetSprite);
        fields("startEndAlpha", startEndAlpha);
        fields("peakAlpha", peakAlpha);
        fields("glowCurve", glowCurve);
    }
};

struct TokenAnimationEvents : BaseTokenPlaybackInformation {
    GemGlowComponent gemGlowComponent;
    EffectRef matchPFX, collectPFX;
    void Describe(Fields& fields) override {
        fields("gemGlowComponent", gemGlowComponent);
        fields("matchPFX", matchPFX);
        fields("collectPFX", collectPFX);
    }
};

bool IsAnimationEvent(const std::string& name);
bool TryTriggerAnimationEvent(GridEntityView& view, const std::string& name);  // false: it is none
