#pragma once
#include "engine/Animator.h"
#include "game/playback/templates/CubeBezierCurveData.h"

ENUM(ShuffleType, Linear, Swirl);

// How a shuffled board moves: each token straight to its new cell, or swirling round the middle on its way.
struct ShuffleAnimationSettings {
    ShuffleType shuffleType{};
    float MovementDuration = 0;
    std::optional<Curve> MovementCurve;  // how far they are, at which part of the time
    std::optional<Curve> SwirlBlend;     // how much of the swirl is in it then
    float swirlRadius = 6;               // at most
    float swirlVortex = 2, swirlSpeed = 0.5f;
    std::string ShuffleAudioEventName, shufflePFX;  // a sound, an effect

    void Describe(Fields& fields);
    Vec2 PositionAt(float elapsed, Vec2 start, Vec2 end, Vec2 centre) const;
};

// How things move on the board, from "playbackBuilderSettings" of the match settings.  Cells and seconds.
// Tokens that leave together: at first they keep their places to each other, in a board that moves away as one.
struct CollectAsGrid {
    Vec2 position;  // to where its middle moves, in cells
    float scale = 1, rotation = 0;
    std::optional<Curve> gridSeparationCurve;  // how much each goes its own way, at which part of it
    void Describe(Fields& fields);
    Transform At(float part, Vec2 middle) const;
};

struct HeroModeViewSettings {  // "heroModeSettings"
    float timeBetweenSpawns = 0;
    std::string tokenDisappearAnimation, tokenAppearAnimation;
    std::string beamParticleEffect;  // a view that flies from the moves to the token
    float beamParticleDuration = 0;
    CubeBezierCurveData beamBezierCurveData;
    void Describe(Fields& fields);
};

struct PreGameBoostViewSettings {
    float timeBetweenPlacingBoosts = 0;
    std::string tokenAppearAnimation, audioEventNameTokenAppear;
    void Describe(Fields& fields);
};

struct PlaybackSettings {
    float playbackSpeed = 1;
    float fallingMinVelocity = 0, fallingMaxVelocity = 20, fallingAcceleration = 46;
    float spawnSpacing = 0;                       // between tokens that drop in one after another
    bool spawnSpacingConstantWhenFalling = true;  // they start together, higher up; else one after the other
    float claimObjectiveDuration = 0.55f;         // of a flight to the goals
    CubeBezierCurveData tokenBezierCurveData, shadowBezierCurveData;  // of flights, and of the shadow below them

    CollectAsGrid collectAsGrid;
    ShuffleAnimationSettings shuffleSettignsNormal, shuffleSettingsSwirl;
    std::string shuffleBoostPrefab;  // the view in which the player has the board shuffled

    HeroModeViewSettings heroMode;  // these two stand in parts of their own
    PreGameBoostViewSettings preGameBoosts;

    void Describe(Fields& fields) {
        fields("playbackSpeed", playbackSpeed);
        fields("fallingMinVelocity", fallingMinVelocity);
        fields("fallingMaxVelocity", fallingMaxVelocity);
        fields("fallingAcceleration", fallingAcceleration);
        fields("spawnSpacing", spawnSpacing);
        fields("spawnSpacingConstantWhenFalling", spawnSpacingConstantWhenFalling);
        fields("claimObjectiveDuration", claimObjectiveDuration);
        fields("tokenBezierCurveData", tokenBezierCurveData);
        fields("shadowBezierCurveData", shadowBezierCurveData);
        fields("collectAsGrid", collectAsGrid);
        fields("shuffleSettignsNormal", shuffleSettignsNormal);
        fields("shuffleSettingsSwirl", shuffleSettingsSwirl);
        fields("shuffleBoostPrefab", shuffleBoostPrefab);
    }
};
