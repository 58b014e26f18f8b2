/*
 * Names the keys of the playback settings and computes two motions from them: the path of a
 * shuffled token, and the transform of a board that is collected as a whole. Both are functions of
 * their arguments and the settings alone, so they can be asked for any moment in any order.
 */
#include "PlaybackSettings.h"

void ShuffleAnimationSettings::Describe(Fields& fields) {
    fields("shuffleType", shuffleType);
    fields("MovementDuration", MovementDuration);
    fields("MovementCurve", MovementCurve);
    fields("SwirlBlend", SwirlBlend);
    fields("swirlRadius", swirlRadius);
    fields("swirlVortex", swirlVortex);
    fields("swirlSpeed", swirlSpeed);
    fields("ShuffleAudioEventName", ShuffleAudioEventName);
    fields("shufflePFX", shufflePFX);
}

// Mixes a straight way with a rotation round the centre. Without a duration the token is at the
// end of its way at once.
Vec2 ShuffleAnimationSettings::PositionAt(float elapsed, Vec2 start, Vec2 end, Vec2 centre) const {
    float part = MovementDuration > 0 ? std::min(elapsed / MovementDuration, 1.0f) : 1;
    if (MovementCurve) part = MovementCurve->At(part, 0);
    Vec2 straight = start + (end - start) * std::clamp(part, 0.0f, 1.0f);
    if (shuffleType == ShuffleType::Linear) return straight;

    Vec2 offset = start - centre;
    // Tokens further out turn more. With speed 0.5, vortex 2 and radius 4, the whole way takes 0.5
    // * (2 + 4 / 2) = 2 turns. The radius used is the one before the cap below.
    float radius = offset.Length(), turns = part * swirlSpeed * (swirlVortex + radius / swirlVortex);
    // Pulls far tokens in to swirlRadius: with 6, an offset of length 8 is scaled by 0.75.
    if (radius > swirlRadius) offset = offset * (swirlRadius / radius);
    Vec2 swirl = Transform::Of(centre, turns * 360) * offset;
    // Without a blend curve the swirl has no share. The curve must come down to 0 at the end, or
    // the token stops beside its cell.
    float blend = SwirlBlend ? std::clamp(SwirlBlend->At(part, 0), 0.0f, 1.0f) : 0;
    return straight + (swirl - straight) * blend;
}

void HeroModeViewSettings::Describe(Fields& fields) {
    fields("timeBetweenSpawns", timeBetweenSpawns);
    fields("tokenDisappearAnimation", tokenDisappearAnimation);
    fields("tokenAppearAnimation", tokenAppearAnimation);
    fields("beamParticleEffect", beamParticleEffect);
    fields("beamParticleDuration", beamParticleDuration);
    fields("beamBezierCurveData", beamBezierCurveData);
}

void PreGameBoostViewSettings::Describe(Fields& fields) {
    fields("timeBetweenPlacingBoosts", timeBetweenPlacingBoosts);
    fields("tokenAppearAnimation", tokenAppearAnimation);
    fields("audioEventNameTokenAppear", audioEventNameTokenAppear);
}

void CollectAsGrid::Describe(Fields& fields) {
    fields("position", position);
    fields("scale", scale);
    fields("rotation", rotation);
    fields("gridSeparationCurve", gridSeparationCurve);
}

// The middle is moved to the origin first, so that scale and rotation work about it. Part 0
// changes nothing; at part 0.5 a scale of 0.5 gives 0.75 and the middle has gone half of position.
Transform CollectAsGrid::At(float part, Vec2 middle) const {
    float size = std::lerp(1.0f, scale, part);
    return Transform::Of(middle + position * part, rotation * part, {size, size}) * Transform::Of(middle * -1.0f);
}
