/*
 * Draws the next idle antic at random, leaving out the one before.
 */
#include "IdleAnticsData.h"

#include "game/framework/utilities/ListUtils.h"

std::string IdleAnticsData::PickNextAnimation() {
    std::vector<std::string> others = idleAnticAnimations;
    std::erase(others, previous);
    // With one antic alone, nothing is left after the first pick, so it repeats.
    if (others.empty()) return idleAnticAnimations.empty() ? "" : previous;
    return previous = ListUtils::RandomElement(others, random);
}

void IdleAnticsData::Describe(Fields& fields) {
    fields("idleAnticAnimations", idleAnticAnimations);
    fields("minDelay", minDelay);
    fields("maxDelay", maxDelay);
}
