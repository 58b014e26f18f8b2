#pragma once
#include "game/events/hotstreak/HotStreakTower.h"

// The tower of a hot streak, for the last offer to play on.
class HotStreakContent : public Component {
public:
    void Setup(const HotStreakEvent& event) { tower.Build(event, *ovenRoot, *towerRoot, event.Tier()); }
    void Describe(Fields& fields) override;

private:
    void Fall();

    Ref<SceneObject> ovenRoot, towerRoot;
    HotStreakTower tower;
};
