#pragma once
#include "game/framework/time/TimeUtils.h"
#include "game/save/BaseSaveDataModel.h"

// When the daily reward was last claimed.  In a merge the later claim wins.
struct DailyRewardModel : SaveDataModel<DailyRewardModel> {
    std::int64_t LastClaimedUtcMidnight = 0;
    int LocalMidnightOffset = 0;  // local time minus UTC at that claim, in seconds

    void MarkRewardGiven() {
        LastClaimedUtcMidnight = TimeUtils::GetPreviousUtcMidnight();
        LocalMidnightOffset = int(TimeUtils::GetLocalOffsetToUtc(/*capToDayDifference=*/true));
    }

    void Describe(Fields& fields) override {
        fields("LastClaimedUtcMidnight", LastClaimedUtcMidnight);
        fields("LocalMidnightOffset", LocalMidnightOffset);
    }

    MergeResult Merge(const DailyRewardModel& other) {
        if (TimeUtils::IsNewer(other.LastClaimedUtcMidnight, LastClaimedUtcMidnight)) *this = other;
        return MergeResult::WithMerge();
    }

    void Reset() override { *this = {}; }
};
