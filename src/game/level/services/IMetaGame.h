#pragma once
#include "game/match/LevelData.h"
#include "game/records/GameProgressionMode.h"
#include "game/records/WinLossRewardIconFlag.h"

class SceneObject;

// The features that track the player across levels: streaks, collections, the kitchen.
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
        std::string view = {};  // the path of a screen to show in place of picture and number
    };
    using Kinds = std::vector<WinLossRewardIconFlag>;
    virtual std::vector<Item> GetItemsToWin(const Kinds&) const { return {}; }
    virtual std::vector<Item> GetItemsToLose(const Kinds&) const { return {}; }  // if this level is given up
    virtual bool HasItemsToLose() const { return !GetItemsToLose({WinLossRewardIconFlag::All}).empty(); }

    // Shows a hard level's reward multiplier in that place, if there is one.
    virtual void ShowRewardMultiplierTag(SceneObject& /*place*/, LevelSelectionUI) {}
};
