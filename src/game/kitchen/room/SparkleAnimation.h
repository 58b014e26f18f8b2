#pragma once
#include "base/RandomNumberProvider.h"
#include "engine/Scene.h"

// One sparkle: it lives for a random time, turns, and is gone.
class SparkleAnimation : public Component {
public:
    void Begin(RandomNumberProvider& random, float scaleCompensation);  // by the height of what it sparkles on
    void Update(float seconds) override;
    void Describe(Fields& fields) override { fields("lifetime", lifetime); }

private:
    float lifetime = 3;  // the longest; its clip has that length
    float timeElapsed = 0, randomRotation = 0;
};
