#pragma once
#include "engine/Animator.h"

class HotStreakEvent;

// The tower of a hot streak in its oven, for the last offer to play on.
class HotStreakContent : public Component {
public:
    void Setup(const HotStreakEvent& event);
    void Describe(Fields& fields) override;

private:
    Ref<Animator> PutIn(SceneObject& root, const std::string& path) const;
    void Fall();

    Ref<SceneObject> ovenRoot, towerRoot;
    std::vector<Ref<Animator>> pieces;
    int tier = 0;
};
