/*
 * Stores the dates and claims behind the welcome-back gifts and merges two copies of them. Claims
 * are joined by key and then cut to MaxElements by their date, so the dates have to be merged
 * before the cut.
 */
#include "WelcomeBackGiftsSaveData.h"

#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"

void ClaimedWelcomeBackGiftModel::Describe(Fields& fields) {
    fields("Id", Id).NullWhenEmpty();
    DescribeAs(fields, "ClaimedAt", ClaimedAt, dateWithOffset);
    fields("Count", Count);
}

// Of 12 claims, the two with the earliest ClaimedAt go.
void WelcomeBackGiftsSaveData::DropOldestClaims() {
    auto claimedAt = [](const auto& entry) { return entry.second.ClaimedAt; };
    while (ClaimedGifts.size() > MaxElements) ClaimedGifts.erase(std::ranges::min_element(ClaimedGifts, {}, claimedAt));
}

void WelcomeBackGiftsSaveData::Describe(Fields& fields) {
    DescribeAs(fields, "LastSceneMainMenuDate", LastSceneMainMenuDate, dateWithOffset);
    fields("UnlockDate", UnlockDate);
    DescribeConstant<1>(fields, "Version", *this);
    fields("ClaimedGifts", ClaimedGifts);
}

MergeResult WelcomeBackGiftsSaveData::Merge(const WelcomeBackGiftsSaveData& other) {
    for (const auto& [id, theirs] : other.ClaimedGifts) {
        // A claim missing here is copied whole, and the two lines below then change nothing.
        ClaimedWelcomeBackGiftModel& ours = ClaimedGifts.try_emplace(id, theirs).first->second;
        TakeLarger(ours.ClaimedAt, theirs.ClaimedAt);
        // The larger count is taken, not the sum, as both copies may include the same claims: 2
        // and 3 give 3.
        TakeLarger(ours.Count, theirs.Count);
    }
    DropOldestClaims();
    TakeLarger(UnlockDate, other.UnlockDate);
    TakeLarger(LastSceneMainMenuDate, other.LastSceneMainMenuDate);
    return MergeResult::WithMerge();
}

// LastSceneMainMenuDate is left as it is.
void WelcomeBackGiftsSaveData::Reset() {
    ClaimedGifts.clear();
    UnlockDate = {};
}
