#pragma once
#include "RewardPayout.h"

// Saves and settings hold these numbers: add new ones before Count only.
ENUM(RewardType, eAny, eLevelReward, ePlayerXP, eVIPLeagueAdvert, eVIPLeaguePosition, eRetryBoost, eDailyReward,
     eRecipeEvent, eExtraLives, eBoughtInShop, eDailyEvent, eCollaborativeTeamEvent, eCompetitiveTeamEvent, ePromoCode,
     eEocProgressReward, eBoughtInShop_Blue, eBoughtInShop_Gold, eCustomizationTaskGroup, eBoughtInShop_StarterBundle,
     eCollectShopFinalGift, eCollectShopPurchasableItemGift, eFirstTryCompletionEvent, eSideMapEvent, eMiniGame,
     eCompetitiveRaceStartReward, eCompetitiveRaceReward, eChainOfferEvent, eRewardTrackEvent, eSeasonPassEvent,
     eHotStreakEvent, Count);

// An entry of a pool from which rewards are drawn, or a reward that waits in the player's depot.
struct Reward {
    int set = 0;           // in a pool: a number to look it up by.  In the depot: its id, or 0 for an ad reward
    int setReference = 0;  // in the depot: the id of the reward that an ad reward belongs to
    std::vector<RewardPayout> items;
    int minLevel = 0, maxLevel = 0;       // a maximum below 1 or below the minimum is none
    std::vector<std::string> includeFor;  // names of reward types; no selection looks at them
    RewardType type = RewardType::eAny;
    std::shared_ptr<const Reward> adReward;  // what watching an ad adds; copies share it, so it never changes
    int playerLevel = 0;                     // whose level-up grants it
    // In the depot: names this reward and its ad reward on every device and for ever, which the id does not.  The
    // rewards of older saves have none.
    std::string uniqueId = {};

    void Init() const;  // after reading: throws DataError for an unknown name in `includeFor`
    bool IsEligible(int currentGameLevel) const;
    bool IsPlayerLevelEligible(int currentPlayerLevel) const { return currentPlayerLevel == playerLevel; }
    bool Equals(const Reward& other) const;  // the payouts in any order; not the ad reward or the unique id
    void Describe(Fields& fields);
};

namespace RewardDeserializeUtils {
RewardType ToRewardType(const std::string& name);  // throws DataError
}
