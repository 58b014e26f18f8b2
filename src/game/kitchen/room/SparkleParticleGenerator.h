#pragma once
#include "SparkleAnimation.h"
#include "base/RandomNumberProvider.h"
#include "engine/Template.h"

struct Picture;

// Lets sparkles spring up at the front of a wipe, where the picture that comes in is opaque.
class SparkleParticleGenerator : public Component {
public:
    float TransitionAnimPercentage = 0;  // how far the wipe has come; at 1 no more sparkles are born
    bool IsVerticalTransition = true;    // it runs along the height, upwards

    void GenerateValidSpawnPositions(const Picture& picture);  // which fills the generator's rectangle

    void Enabled() override { StartRoutine(Spawn()); }
    void Describe(Fields& fields) override;

private:
    Routine Spawn();
    void SpawnOne(const Rect& rect);
    bool IsAtFront(Vec2 place, const Rect& rect) const;

    Template<SparkleAnimation> sparklePrefab;
    float spawnFrequency = 1;                 // more than one a step only where the rectangle is wider than 360
    float sparkleRange = 0.1f;                // how deep the band behind the front is, as a part of the front's way
    std::vector<Vec2> validSparklePositions;  // from the lower left corner
    RandomNumberProvider random;
};
