#pragma once
#include "game/board/rules/GroupMatchers.h"
#include "game/match/MatchGameController.h"

// Plays as a person does who looks for what brings the goals on: the tap that hits most of what has to go, and groups
// that become specials.
class CarefulPlayer {
public:
    explicit CarefulPlayer(MatchGameController& controller, std::int64_t seed) : controller(controller), random(seed) {}
    bool PerformMove();

private:
    float ValueOf(const EntityGroup& group) const;
    float ValueOfSpecial(const GridEntity& special) const;
    float ValueOfHits(auto isHit) const;

    MatchGameController& controller;
    RandomNumberProvider random;
    std::vector<GridEntity> targets;
};
