#pragma once
#include "GMCEventType.h"

// What a level earns in the game's other features, as its account asks for it.  An empty answer: the feature or event
// is not there, or does not run now.  All amounts are before any double reward.
struct ILevelEarnings : Tracked {
    struct DoubleReward {
        GMCEventType target;
        std::function<int(int)> multiply;
    };
    virtual std::vector<DoubleReward> ActiveDoubleRewards() const { return {}; }  // in the order of the events

    virtual std::optional<bool> CanEarnKitchenCash() const { return {}; }
    virtual std::optional<int> PiggyCoinsEarnedInPreviousLevel() const { return {}; }
    virtual std::optional<int> BingoCurrencyPerLevel() const { return {}; }
    virtual bool IsCollectShopRunning() const { return false; }
    virtual std::optional<int> FirstTryTrophiesToWin() const { return {}; }
    virtual std::optional<int> RaceProgressPerLevelWin() const { return {}; }  // of a race that is on, when online
    struct HotStreak {
        int collected, tier;
    };
    virtual std::optional<HotStreak> CurrentHotStreak() const { return {}; }

    // What the active events of a type give for this level: an amount for each thing that they collect.
    virtual std::vector<int> CurrentlyObtainableTokens(GMCEventType) const { return {}; }
};
