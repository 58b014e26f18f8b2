#pragma once
#include "HotStreakEvent.h"
#include "engine/Animator.h"

// The tower of a streak with the player's face on top, and the oven around it.  Both are pieces of the event's packs,
// and stay away while those are not on this device.
class HotStreakTower {
public:
    static Ref<SceneObject> PutIn(SceneObject& root, const std::string& folder, const char* name);

    void Build(const HotStreakEvent& event, SceneObject& ovenRoot, SceneObject& towerRoot, int tier);
    void MoveTo(int tier) const;  // a layer at a time upwards, and down at once

private:
    std::vector<Ref<Animator>> pieces;  // their clips 1 to 5 are the tiers
};
