#pragma once
#include "game/framework/time/TimeUtils.h"
#include "game/save/BaseSaveDataModel.h"

// The player's run of wins.  A change of the streak or the promise stamps the model; the newer copy wins a merge.
class WinStreakProgressModel : public SaveDataModel<WinStreakProgressModel> {
public:
    std::int64_t LastUpdated = 0;
    std::string CachedGroupId;  // of the settings to which the streak belongs

    int Streak() const { return streak; }
    bool DeductionPromise() const { return deductionPromise; }  // a level has begun: the streak ends unless it is won
    void SetStreak(int value) { Set(streak, value); }
    void SetDeductionPromise(bool value) {
        if (value && !deductionPromise) updatedBeforeLevel = LastUpdated;
        Set(deductionPromise, value);
    }
    // The level that an earlier run has left.  It ended then, so it doesn't beat what another device has won since. But
    // one that knows of its beginning hears of its end.
    void LoseAbandonedLevel() {
        streak = 0;
        deductionPromise = false;
        LastUpdated += LastUpdated < INT64_MAX;
    }

    void Describe(Fields& fields) override {
        fields("Streak", streak);
        fields("DeductionPromise", deductionPromise);
        fields("LastUpdated", LastUpdated);
        fields("CachedGroupId", CachedGroupId).NullWhenEmpty();
    }

    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const WinStreakProgressModel& other) {
        // A level that is being played has not changed the streak yet, so it doesn't beat what was won before it.
        const std::int64_t updated = deductionPromise ? updatedBeforeLevel.value_or(LastUpdated) : LastUpdated;
        if (other.LastUpdated != LastUpdated && TimeUtils::IsNewer(other.LastUpdated, updated)) {
            streak = other.streak;  // without its promise: an open level is the affair of its own device
            CachedGroupId = other.CachedGroupId;
            LastUpdated = other.LastUpdated;
            updatedBeforeLevel = LastUpdated;
        }
        return MergeResult::WithMerge();
    }

    void Reset() override { *this = {}; }

private:
    template<class T> void Set(T& member, T value) {
        if (std::exchange(member, value) != value) LastUpdated = TimeUtils::GetUtcNow();
    }

    int streak = 0;
    bool deductionPromise = false;
    std::optional<std::int64_t> updatedBeforeLevel;  // only in the run that has begun the level
};
