#pragma once
// The schedule of a board: which view action has which cell and which goal at what time.  What happens on one cell
// follows one another, what happens on different cells overlaps.  Times begin with the player's tap.
#include "GridViewAction.h"
#include "game/board/objectives/GameObjectives.h"

ENUM(CompatibleGridViewActionMode, IsInList, IsNotInList);
ENUM(CompatibleGridViewActionFindOrder, First, Last);
ENUM(CompatibleGridViewActionScheduleTime, Start, End);

// Which earlier action on a cell one may start with, instead of after everything there.
struct CompatibleGridViewActionsInformation {
    bool Enabled = false;
    CompatibleGridViewActionMode Mode{};
    CompatibleGridViewActionFindOrder FindOrder{};
    CompatibleGridViewActionScheduleTime ScheduleTime{};
    std::vector<GridViewActionType> TypesList;
    void Describe(Fields& fields);
};

class MappedTimeModel {
public:
    struct TimeWindow {
        float StartTime, EndTime;
        const IGridViewAction* Owner;
    };
    struct TimeTracker {  // of a cell or a goal
        float MaxTime = 0, LatestIconUpdate = 0;
        std::vector<TimeWindow> TimeWindows;  // by start, those of one start as they were booked
    };
    using Cells = std::span<const GridIndex>;

    MappedTimeModel(const GridLayout& layout, const GameObjectiveModel& objectives);
    void ResetForNewGridResolving();

    int CurrentPlaybackCounter = 0;  // of the stage being built: a later movement of a view wins over an earlier one
    float MaxTime() const { return maxTime; }
    bool IsMoreGridResolvingEnabled(float time) const { return time >= maxBlockMoreGridResolvingTime; }

    // ---- Booking ----
    void Keep(std::shared_ptr<const IGridViewAction> owner) { owners.push_back(std::move(owner)); }  // until the reset
    void SetTimeAtGridIndex(GridIndex cell, float start, float duration, const IGridViewAction& owner) {
        SetTimeAtGridIndices({&cell, 1}, start, duration, owner);
    }
    void SetTimeAtGridIndices(Cells cells, float start, float duration, const IGridViewAction& owner);
    void SetTimeAtAllGridIndices(float start, float duration, const IGridViewAction& owner);  // and goals
    void SetTimeForObjective(NumericID objective, float time, const IGridViewAction& owner);
    void SetUpdateIconTimeAtGridIndices(Cells cells, float start);

    // ---- When is it free?  0 where nothing fits. ----
    float AtGridIndex(GridIndex cell) const { return At(cell).MaxTime; }
    float GetSynchronizedTime(Cells cells, GridViewActionTypes excluded = {}) const;
    float GetSynchronizedTime(Cells cells, const CompatibleGridViewActionsInformation* compatible,
                              GridViewActionTypes excluded = {}) const;
    float MaxTimeExcludingViewActionTypes(GridViewActionTypes excluded) const;
    float AtObjective(NumericID objective) const;
    float GetUpdateIconSynchronizedTime(Cells cells) const;

    // ---- Who is there?  Of several cells, the one that starts last. ----
    std::span<const TimeWindow> GetAllTimeWindowsAt(GridIndex cell) const { return At(cell).TimeWindows; }
    const TimeWindow* TryGetLatestTimeWindowOfViewActionTypesAtGridIndex(GridIndex cell,
                                                                         GridViewActionTypes types) const;
    const TimeWindow* TryGetLatestTimeWindowOfViewActionTypeAtGridIndices(Cells cells, GridViewActionType type) const;
    const TimeWindow* TryGetLastTimeWindowOfViewActionTypeAtGridIndices(Cells cells, GridViewActionType type) const;

private:
    const TimeTracker& At(GridIndex cell) const { return trackers.at(cell.x * height + cell.y); }
    TimeTracker& At(GridIndex cell) { return trackers.at(cell.x * height + cell.y); }
    float AtGridIndex(GridIndex cell, const CompatibleGridViewActionsInformation* compatible,
                      GridViewActionTypes excluded) const;
    void AddTimeWindow(TimeTracker& tracker, float start, float duration, const IGridViewAction& owner);

    const int height;
    const std::size_t cellCount;
    std::vector<TimeTracker> trackers;  // of the cells, column by column, then of the goals
    std::vector<NumericID> objectives;
    float maxTime = 0, maxBlockMoreGridResolvingTime = 0;
    std::vector<std::shared_ptr<const IGridViewAction>> owners;
};
