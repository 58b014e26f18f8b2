#pragma once
#include "BehaviourRules.h"

// Says which players something is meant for: those who satisfy every rule that is set.  A negative bound and an empty
// text or list are not set.  Bounds are inclusive, except for EndTime.
struct ValidationCriteria {
    // Asks the PlayerTargeting of the running game.  `currentTime` stands for now in StartTime and EndTime only.
    bool IsValid(bool forceUpdateCache, std::int64_t currentTime = -1) const;
    // For testers: the outcome of every check, with its name.
    using Report = std::vector<std::pair<std::string, bool>>;
    Report ValidationList(bool forceUpdateCache, std::int64_t currentTime = -1) const;

    void Describe(Fields& fields);

    std::string VersionRange;                              // "1.4.0-1.6.2"
    std::optional<std::vector<std::string>> StoreVendors;  // for offers an empty list means "no store"
    std::int64_t StartTime = -1, EndTime = -1;

    int MinSessions = -1, MaxSessions = -1;
    int MinDaysSinceInstall = -1, MaxDaysSinceInstall = -1;
    int MinLevelReached = -1, MaxLevelReached = -1;
    int MinLevelsFromEoC = -1, MaxLevelsFromEoC = -1;  // levels left before the end of content

    int MinCoins = -1, MaxCoins = -1;
    int MinLives = -1, MaxLives = -1;
    int MinIngameBoostsHammer = -1, MaxIngameBoostsHammer = -1;
    int MinIngameBoostsPeeler = -1, MaxIngameBoostsPeeler = -1;
    int MinIngameBoostsKnife = -1, MaxInGameBoostsKnife = -1;
    int MinIngameBoostsWhisk = -1, MaxIngameBoostsWhisk = -1;
    int MinPregameBoostsRocket = -1, MaxPregameBoostsRocket = -1;
    int MinPregameBoostsBomb = -1, MaxPregameBoostsBomb = -1;
    int MinPregameBoostsChilli = -1, MaxPregameBoostsChilli = -1;

    bool MustBeSpender = false, MustBeNonSpender = false;
    int MinTimeSinceLastPurchase = -1, MaxTimeSinceLastPurchase = -1;  // seconds
    std::string LastItemPurchased;
    std::optional<PurchaseGroup> AveragePurchase, HighestPurchase;
    std::optional<CountGroup> PurchaseCount;
    std::vector<std::string> RequiredPurchases, ForbiddenPurchases;

    bool MustHaveSaleOn = false, MustNotHaveSaleOn = false;
    std::vector<std::string> ForbiddenRejectedOffers;

    std::vector<std::string> DeviceRegionWhitelist, DeviceRegionBlacklist;
    std::vector<std::string> PlayerGmIdWhitelist, PlayerGmIdBlacklist;
    std::vector<std::string> ClanIdWhitelist, ClanIdBlacklist;  // a player without a clan passes both
    bool MustBeInAnyClan = false, MustNotBeInAnyClan = false;

    std::optional<::PurchaseBehaviour> PurchaseBehaviour;
    std::optional<::AdWatchBehaviour> AdWatchBehaviour;
    std::optional<::LevelPlayBehaviour> LevelPlayBehaviour;
    std::optional<::BrowsingBehaviours> BrowsingBehaviours;

    // Blocks may hold these, but no check reads them.
    int MinSecondsOnCurrentLevel = -1, MaxSecondsOnCurrentLevel = -1;
    std::optional<CountGroup> LivesRefillsPurchased, PlayOnsPurchased;
};
