#pragma once
// Boosts that stand on the board as specials, in the place of tokens, before the player's first move or after a
// play-on.
#include "game/board/resolution/GridResolver.h"

struct PreGameBoostEntityData {
    std::string preGameBoostID;
    int priority = 0;  // boosts are placed in its order
    bool hasMatchCategory = false;
    std::vector<Name> entitySpawnIDs;  // one of them is drawn
    int purchaseQuantity = 0, purchaseCost = 0, coinValue = 0;
    std::string name, description;
    void Describe(Fields& fields);
};

struct PreGameBoostData {
    std::vector<PreGameBoostEntityData> PreGameBoostEntitiesData;  // by priority
    int UnlockLevel = -1;                                          // of all of them

    const PreGameBoostEntityData* GetData(const std::string& preGameBoostID) const;
    void Prepare();  // after reading: sorts them; throws DataError for one that places nothing
    void Describe(Fields& fields);
};

struct BoostPlacement {
    std::map<std::string, int> boosts;  // how many of each
    PreGameBoostContext context = PreGameBoostContext::PreGameBoost;
    std::vector<GridIndex> excludedCells, cellsExcludedForRockets;
    int forcefulRocketOrientation = 0;  // from 1: always this one of the rocket's templates
    std::string rewardedPrefab;         // what brings them all together; without it each comes alone
};

// Returns the ids of those that were placed: there may be fewer tokens than boosts.
std::vector<std::string> PlaceBoosts(GridResolver& resolver, const PreGameBoostData& boostData,
                                     const BoostPlacement& placement);

std::vector<GridIndex> CellsWithCollectibleCurrency(const GridEntityModel& model);
