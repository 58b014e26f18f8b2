/*
 * Stores, merges and resets the timers that the lives depend on. The header's setters go through
 * SetAndStamp, so the time stamp moves with them, while Merge writes the timers directly and
 * leaves the stamp as it was.
 */
#include "PlayerLivesStatusModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"

PlayerLivesStatusModel::PlayerLivesStatusModel() : lastRegenerationCheck(TimeUtils::GetUtcNow()) {}

void PlayerLivesStatusModel::SetAndStamp(std::int64_t& member, std::int64_t time) {
    member = time;
    timeStamp = TimeUtils::GetUtcNow();
}

void PlayerLivesStatusModel::Describe(Fields& fields) {
    fields("TimeOfLastDeduction", lastDeduction);
    fields("TimeOfLastRegenerationCheck", lastRegenerationCheck);
    fields("TimeOfLifeDeductionPromise", deductionPromise);
    fields("UnlimitedLivesEnd", unlimitedLivesEnd);
    fields("TimeStamp", timeStamp);
    DescribeVersion(fields);
}

MergeResult PlayerLivesStatusModel::Merge(const PlayerLivesStatusModel& other) {
    MergeResult result;
    if (other.lastRegenerationCheck != lastRegenerationCheck) {
        TakeLarger(lastRegenerationCheck, other.lastRegenerationCheck);
        result = MergeResult::WithMerge();
    }
    // BeforeReading sets lastDeduction to 0, so 0 here means a record that never stored it. Such a
    // record can't vouch for a promise, and ours is dropped.
    if (other.lastDeduction == 0) {
        deductionPromise = 0;
        // With our last deduction at 500, a copy that stands at 400 is passed over, so it can't
        // bring back a promise that was settled here since.
        result = MergeResult::WithMerge();
    } else if (other.lastDeduction >= lastDeduction) {
        TakeLarger(deductionPromise, other.deductionPromise);
        lastDeduction = other.lastDeduction;
        result = MergeResult::WithMerge();
    }
    if (other.unlimitedLivesEnd == unlimitedLivesEnd) return result;
    TakeLarger(unlimitedLivesEnd, other.unlimitedLivesEnd);
    return MergeResult::WithMerge().AndRequiresMainMenuReload();
}

void PlayerLivesStatusModel::Reset() {
    deductionPromise = unlimitedLivesEnd = 0;
    SetTimeOfLastRegenerationCheck(TimeUtils::GetUtcNow());
}
