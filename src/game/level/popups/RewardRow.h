#pragma once
#include "engine/Scene.h"
#include "game/level/LevelServices.h"

// Things that the player gets or loses, side by side, smaller if they are many.  Hidden while there are none.
class RewardRow : public Component {
public:
    void Show(const WinLoseItems& items);
    const std::vector<Ref<SceneObject>>& Views() const { return shown; }
    void Describe(Fields& fields) override { fields("itemPrefab", itemPrefab); }

private:
    void ShrinkToFit();
    std::string itemPrefab = "Prefabs/UI/Match/RewardItem";
    std::vector<Ref<SceneObject>> shown;
};
