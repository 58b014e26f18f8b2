/*
 * Keeps a list of watch times for each placement and trims it to the current UTC day whenever a
 * watch is recorded or counted. Reading the last time does not trim, and a merge adds the other
 * copy's times without trimming.
 */
#include "AdsDataModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"

void AdsDataModel::UpdatePlacementTime(const std::string& placement, std::int64_t time) {
    ResetDailyTimeWindow(placement);
    watchedTimestampsPerPlacements[placement].push_back(time);
}

int AdsDataModel::GetTodayPlacementsAmount(const std::string& placement) {
    ResetDailyTimeWindow(placement);
    auto found = watchedTimestampsPerPlacements.find(placement);
    return found == watchedTimestampsPerPlacements.end() ? 0 : int(found->second.size());
}

std::int64_t AdsDataModel::GetLastPlacementTime(const std::string& placement) const {
    auto found = watchedTimestampsPerPlacements.find(placement);
    // A trimmed list can be empty while its key stays in the map, hence the second test. The
    // maximum is taken because a merge appends, so the last element need not be the latest.
    return found == watchedTimestampsPerPlacements.end() || found->second.empty() ? -1
                                                                                  : std::ranges::max(found->second);
}

void AdsDataModel::ResetDailyTimeWindow(const std::string& placement) {
    auto found = watchedTimestampsPerPlacements.find(placement);
    if (found == watchedTimestampsPerPlacements.end()) return;
    const std::int64_t midnight = TimeUtils::GetPreviousUtcMidnight();
    std::erase_if(found->second, [=](std::int64_t time) { return TimeUtils::UnlessAhead(time) < midnight; });
}

MergeResult AdsDataModel::Merge(const AdsDataModel& other) {
    for (const auto& [placement, times] : other.watchedTimestampsPerPlacements)
        AppendMissing(watchedTimestampsPerPlacements[placement], times);
    return MergeResult::WithMerge();
}
