/*
 * Collects random places on the opaque parts of a picture, then keeps creating sparkles at those
 * close behind the front of the wipe. The places must be there before the component is enabled,
 * since Spawn ends at once without them. Whoever runs the wipe moves TransitionAnimPercentage on,
 * and 1 ends the spawning.
 */
#include "SparkleParticleGenerator.h"

#include "OpaqueParts.h"
#include "engine/Engine.h"

// A wall or a worktop goes on beyond the window, where sparkles would be lost.
static Rect SeenPart(const SceneObject& object) {
    // The window is brought into the object's own coordinates, so that the two rectangles can be
    // intersected.
    Rect window = object.ToScreen().Inverse().Bounds(Engine::Current().Root().Bounds());
    return object.LocalRect().Intersection(window);
}

void SparkleParticleGenerator::GenerateValidSpawnPositions(const Picture& picture) {
    constexpr int count = 150, mostDraws = 150;
    constexpr float leastAlpha = 0.7f;
    OpaqueParts parts(picture);
    Rect rect = Object().LocalRect(), seen = SeenPart(Object());
    validSparklePositions.clear();
    while (int(validSparklePositions.size()) < count) {
        Vec2 place;
        // After 150 misses the last place is taken even if it is transparent; otherwise a picture
        // with nothing opaque would never let the outer loop end.
        for (int draws = 0; draws < mostDraws; ++draws) {
            place = seen.Min() + Vec2{random.NextSingle(), random.NextSingle()} * seen.Size() - rect.Min();
            if (parts.AlphaAt(place * Vec2{1 / rect.width, 1 / rect.height}) >= leastAlpha) break;
        }
        validSparklePositions.push_back(place);
    }
}

Routine SparkleParticleGenerator::Spawn() {
    constexpr float longestStep = 0.05f, widthOfOne = 120;
    while (TransitionAnimPercentage < 1 && !validSparklePositions.empty()) {
        Rect rect = Object().LocalRect();
        co_await Seconds(random.NextSingle() * longestStep);
        int most = int(spawnFrequency * SeenPart(Object()).width / widthOfOne);
        // A seen width of 480 at frequency 1 makes most 4, so 1 to 3 are born. The lower bound of
        // 2 keeps the argument of Next at 1 or more.
        for (int left = 1 + random.Next(std::max(most, 2) - 1); left > 0; --left) SpawnOne(rect);
    }
}

bool SparkleParticleGenerator::IsAtFront(Vec2 place, const Rect& rect) const {
    float way = IsVerticalTransition ? place.y : place.x, range = IsVerticalTransition ? rect.height : rect.width;
    // With a range of 1000 and 0.47 of the way done the front is at 500, and a sparkleRange of 0.1
    // accepts places between 450 and 500.
    float front = range * (0.03f + TransitionAnimPercentage);
    return way < front && way > front - sparkleRange * front;
}

void SparkleParticleGenerator::SpawnOne(const Rect& rect) {
    // When the front crosses a part with few or no places, the tries run out and no sparkle is
    // born.
    constexpr int mostTries = 99;
    for (int tries = 0; tries < mostTries; ++tries) {
        Vec2 place = validSparklePositions[std::size_t(random.Next(int(validSparklePositions.size())))];
        if (!IsAtFront(place, rect)) continue;
        // Created inactive, so that Begin has set its life and size before it becomes active.
        Ref<SparkleAnimation> sparkle = sparklePrefab.Create(Object(), /*isActive=*/false);
        // Places count from the lower left corner; half the size is taken off to count from the
        // middle.
        sparkle->Object().x = place.x - rect.width / 2;
        sparkle->Object().y = place.y - rect.height / 2;
        sparkle->Begin(random, rect.height);
        return sparkle->Object().SetActive(true);
    }
}

void SparkleParticleGenerator::Describe(Fields& fields) {
    fields("sparklePrefab", sparklePrefab).Required();
    fields("spawnFrequency", spawnFrequency);
    fields("sparkleRange", sparkleRange);
}
