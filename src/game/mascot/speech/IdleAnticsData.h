#pragma once
#include "base/RandomNumberProvider.h"
#include "engine/Scene.h"

// What the mascot does when nothing happens, and how often.
class IdleAnticsData : public Component {
public:
    std::string PickNextAnimation();  // not the same twice running, if there is another; empty without any
    float PickRandomDelay() { return random.NextSingle(minDelay, maxDelay); }

    void Describe(Fields& fields) override;

private:
    std::vector<std::string> idleAnticAnimations;
    float minDelay = 5, maxDelay = 30;
    std::string previous;
    RandomNumberProvider random;
};
