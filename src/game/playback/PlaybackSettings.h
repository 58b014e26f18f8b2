#pragma once
#include "CubeBezierCurveData.h"

// How things move on the board, from "playbackBuilderSettings" of the match settings.  Cells and seconds.
struct PlaybackSettings {
    float playbackSpeed = 1;
    float fallingMinVelocity = 0, fallingMaxVelocity = 20, fallingAcceleration = 46;
    float spawnSpacing = 0;                       // between tokens that drop in one after another
    bool spawnSpacingConstantWhenFalling = true;  // they start together, higher up; else one after the other
    float claimObjectiveDuration = 0.55f;         // of a flight to the goals
    CubeBezierCurveData tokenBezierCurveData, shadowBezierCurveData;  // of flights, and of the shadow below them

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
    }
};
