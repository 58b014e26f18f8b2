/*
 * Stores, compares and merges what was last known of the player's clan. The time in LastUpdated
 * decides a merge, while the join dates live by their own rules and outlast a Reset.
 */
#include "ClanCacheDataModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/StoredForms.h"

void ClanCacheDataModel::UpdateLastUpdatedTime() { LastUpdated = TimeUtils::GetUtcNow(); }

// The number of dates stays the same, except that an empty list gets its first one: [10, 20]
// becomes [10, 50] at 50.
void ClanCacheDataModel::UpdateLastJoinDate() {
    if (!ClanJoinDates.empty()) ClanJoinDates.pop_back();
    ClanJoinDates.push_back(TimeUtils::GetUtcNow());
}

bool ClanCacheDataModel::SaysTheSameAs(const ClanCacheDataModel& other) const {
    // The id of the join request is not compared either, so a new request to the same clan counts
    // as the same.
    auto clan = [](const ClanCacheDataModel& cache) {
        return std::tie(cache.LastKnownClanId, cache.LastKnownClanName, cache.LastKnownClanLogo,
                        cache.LastKnownAsLeaderOfClan, cache.LastKnownClanIdIsPendingJoinRequest);
    };
    return clan(*this) == clan(other);
}

// Records from before the dates were kept have none, or null.  Both read as "joined just now", unlike an empty list.
static constexpr StoredForm<std::vector<std::int64_t>> listUnlessNull = {
    {.kind = FieldType::Optional,
     .item = &fieldType<std::vector<std::int64_t>>,
     .clear = [](void*) {},
     .add = [](void* list, const std::string&) { return list; },
     .each = [](void* list, const FieldType::Visit& visit) { visit({}, list); }}};

void ClanCacheDataModel::Describe(Fields& fields) {
    fields("LastUpdated", LastUpdated);
    fields("LastKnownClanId", LastKnownClanId).NullWhenEmpty();
    fields("LastKnownAsLeaderOfClan", LastKnownAsLeaderOfClan);
    fields("LastKnownClanIdIsPendingJoinRequest", LastKnownClanIdIsPendingJoinRequest);
    fields("LastKnownJoinRequestId", LastKnownJoinRequestId).NullWhenEmpty();
    DescribeAs(fields, "ClanJoinDates", ClanJoinDates, listUnlessNull);
    fields("LastKnownClanName", LastKnownClanName).NullWhenEmpty();
    fields("LastKnownClanLogo", LastKnownClanLogo).NullWhenEmpty();
    fields("ShouldForceRandomiseClanDetails", ShouldForceRandomiseClanDetails);
}

MergeResult ClanCacheDataModel::Merge(const ClanCacheDataModel& other) {
    if (TimeUtils::IsNewer(other.LastUpdated, LastUpdated)) *this = other;
    return MergeResult::WithMerge();
}

// Everything else goes back to its default, LastUpdated to 0 as well, so a caller whose change
// must win a merge has to call UpdateLastUpdatedTime afterwards.
void ClanCacheDataModel::Reset() { ClanJoinDates = std::exchange(*this, {}).ClanJoinDates; }
