/*
 * Derives a session's duration and unfilled ads from its times and counts, and stores both results
 * beside them. The merge leaves this device's times and counts alone, so the derived values still
 * match them.
 */
#include "SessionDataModel.h"

#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"

// Limits instead of wrapping round: 3000000000 becomes 2147483647.
static int NearestInt(std::int64_t number) { return int(std::clamp<std::int64_t>(number, INT_MIN, INT_MAX)); }

// Rounds to the nearest second, and a half to the even one: 90.5 gives 90, 91.5 gives 92.
int SessionData::Duration() const {
    return NearestInt(std::chrono::round<std::chrono::seconds>(EndTime - StartTime).count());
}

// Sums over the providers in 64 bits, so that only the result is limited. Requests of 5 and 3 with
// 6 shown give 2; more shown than requested gives a negative number.
int SessionData::AdsUnfilled() const {
    std::int64_t unfilled = 0;
    for (const auto& [provider, count] : AdsRequested) unfilled += count;
    for (const auto& [provider, count] : AdsShown) unfilled -= count;
    return NearestInt(unfilled);
}

void SessionData::Describe(Fields& fields) {
    fields("SessionNumber", SessionNumber);
    DescribeAs(fields, "StartTime", StartTime, dateWithOffset);
    DescribeAs(fields, "EndTime", EndTime, dateWithOffset);
    DescribeDerived<&SessionData::Duration>(fields, "Duration", *this);
    fields("ActiveDays", ActiveDays);
    fields("AdsRequested", AdsRequested).NullWhenEmpty();
    fields("AdsShown", AdsShown).NullWhenEmpty();
    fields("AdsSeen", AdsSeen).NullWhenEmpty();
    fields("AdsSeenContext", AdsSeenContext).NullWhenEmpty();
    fields("AdsClicked", AdsClicked).NullWhenEmpty();
    fields("ClanGiftsSent", ClanGiftsSent);
    fields("ClanMessagesSent", ClanMessagesSent);
    fields("ClanMessagesBlockedProfanity", ClanMessagesBlockedProfanity);
    fields("ClanMessagesBlockedSpam", ClanMessagesBlockedSpam);
    DescribeDerived<&SessionData::AdsUnfilled>(fields, "AdsUnfilled", *this);
    fields("CrossPromoShown", CrossPromoShown).NullWhenEmpty();
}

MergeResult SessionDataModel::Merge(const SessionDataModel& other) {
    TakeLarger(Session.SessionNumber, other.Session.SessionNumber);
    TakeLarger(Session.ActiveDays, other.Session.ActiveDays);
    return MergeResult::WithMerge();
}
