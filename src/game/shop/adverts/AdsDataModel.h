#pragma once
#include "game/save/BaseSaveDataModel.h"

// When the player has watched rewarded ads today (by UTC), by placement.  A merge counts those of both devices.
class AdsDataModel : public SaveDataModel<AdsDataModel> {
public:
    void UpdatePlacementTime(const std::string& placement, std::int64_t time);  // records a watch
    int GetTodayPlacementsAmount(const std::string& placement);
    // -1: none.  Count first: until then it may be one of an earlier day.
    std::int64_t GetLastPlacementTime(const std::string& placement) const;
    void ResetDailyTimeWindow(const std::string& placement);  // forgets the other days

    void Describe(Fields& fields) override { fields("WatchedTimestampsPerPlacements", watchedTimestampsPerPlacements); }
    MergeResult Merge(const AdsDataModel& other);
    void Reset() override { watchedTimestampsPerPlacements.clear(); }

private:
    std::map<std::string, std::vector<std::int64_t>> watchedTimestampsPerPlacements;
};
