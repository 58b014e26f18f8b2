#pragma once
#include "game/save/BaseSaveDataModel.h"

// What was last known of the player's clan, for the time before the server has answered.  In a merge the newer copy
// wins whole, so whoever changes a member calls UpdateLastUpdatedTime.
struct ClanCacheDataModel : SaveDataModel<ClanCacheDataModel> {
    std::int64_t LastUpdated = 0;
    std::string LastKnownClanId, LastKnownClanName, LastKnownClanLogo;
    bool LastKnownAsLeaderOfClan = false;
    bool LastKnownClanIdIsPendingJoinRequest = false;  // the player has only asked to join that clan
    std::string LastKnownJoinRequestId;
    std::string LastJoinRequestContext;  // from where it was sent; not stored
    bool ShouldForceRandomiseClanDetails = false;
    std::vector<std::int64_t> ClanJoinDates;  // oldest first

    std::string JoinedClanId() const { return LastKnownClanIdIsPendingJoinRequest ? "" : LastKnownClanId; }
    void UpdateLastUpdatedTime();
    void UpdateLastJoinDate();                                  // replaces the newest by now
    bool SaysTheSameAs(const ClanCacheDataModel& other) const;  // of the clan, whatever the times

    void Describe(Fields& fields) override;
    void BeforeReading() override { UpdateLastJoinDate(); }
    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const ClanCacheDataModel& other);
    void Reset() override;  // the join dates stay
};
