#pragma once
#include "IPlayerFacts.h"
#include "RuleFields.h"

// Evaluates the ValidationCriteria of one running game.  They share a snapshot of the player, which is renewed when a
// caller asks for that, and at most once a second.  A check that throws is logged, and the answer is no.
class PlayerTargeting : public Tracked {
public:
    struct CachedData {
        std::int64_t timeLastUpdated = 0;
        int currentSessionNumber = 0, currentLevel = 0, currentLevelsFromEoC = 0;
        std::array<int, itemRuleCount> itemQuantities = {};  // in the order of ItemRules()
        bool hasSaleOn = false;
        std::string clanId, playerGmId;
        std::vector<IPlayerFacts::Purchase> purchaseHistory;
    };

    explicit PlayerTargeting(const IPlayerFacts& facts) : facts(facts) {}

    bool IsValid(const ValidationCriteria& rules, bool forceUpdateCache, std::int64_t currentTime = -1);
    ValidationCriteria::Report ValidationList(const ValidationCriteria& rules, bool forceUpdateCache,
                                              std::int64_t currentTime = -1);
    void Shutdown() { cachedData.reset(); }  // the next evaluation reads the player anew

    bool IsInitialised = false;          // until the start-up sets it, no rules fit
    bool ForceUpdateNextUpdate = false;  // the next evaluation renews the snapshot as if its caller had asked

private:
    const CachedData& Snapshot(bool forceUpdateCache);
    CachedData ReadPlayer() const;

    const IPlayerFacts& facts;
    std::optional<CachedData> cachedData;
};
