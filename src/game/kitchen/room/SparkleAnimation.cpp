/*
 * Gives a sparkle its random life, size and turn in Begin, then turns it each frame until its time
 * is up.
 */
#include "SparkleAnimation.h"

#include "engine/Animator.h"

void SparkleAnimation::Begin(RandomNumberProvider& random, float scaleCompensation) {
    float longest = lifetime;
    lifetime = std::lerp(longest / 20, longest, random.NextSingle());
    // The clip must end with the sparkle: a life of 1.5 out of 3 seconds plays it at double speed.
    if (auto animator = Object().Get<Animator>()) animator->speed = longest / lifetime;
    // Grows only with the logarithm of the height: 36 gives 0.12 to 0.4.
    Object().scale = std::lerp(0.3f, 1.0f, random.NextSingle()) * std::log(scaleCompensation) / std::log(6.0f) * 0.2f;
    randomRotation = std::lerp(-180.0f, 180.0f, random.NextSingle());
}

void SparkleAnimation::Update(float seconds) {
    if (timeElapsed >= lifetime) return Object().Destroy();
    Object().rotation = randomRotation * timeElapsed / lifetime;
    timeElapsed += seconds;
}
