#pragma once
#include "game/match/LevelData.h"
#include "game/records/GameProgressionMode.h"
#include "game/records/WinLossRewardIconFlag.h"

class SceneObject;

// The hub of all that follows the player through the levels: streaks, collections, the kitchen.
class IMetaGame : public Tracked {
public:
    virtual GameProgressionMode CurrentProgression() const { return GameProgressionMode::Standard; }
    virtual int WinStreakLevel() const { return 0; }

    virtual void LevelEntered(GameProgressionMode) {}
    virtual void LevelWon(GameProgressionMode) {}
    virtual void LevelLost(GameProgressionMode) {}

    struct Item {
        std::string picture;
        int quantity = 0;
        std::string view = {};  // the path of a screen that shows it, where picture and number do not do
    };
    using Kinds = std::vector<WinLossRewardIconFlag>;
    virtual std::vector<Item> GetItemsToWin(const Kinds&) const { return {}; }
    virtual std::vector<Item> GetItemsToLose(const Kinds&) const { return {}; }  // if this level is given up
    virtual bool HasItemsToLose() const { return !GetItemsToLose({WinLossRewardIconFlag::All}).empty(); }

    // Shows in that place by how much a hard level's reward is multiplied, if it is.
    virtual void ShowRewardMultiplierTag(SceneObject& /*place*/, LevelSelectionUI) {}
};
