/*
 * Holds the booked time windows of cells and goals, sorted by start, and answers from when a place
 * is free or who is there. Booking also raises cached maxima, so a question without a filter needs
 * no scan, while a filtered one walks the windows and asks their owners for their type. Windows
 * point to owners without owning them, so an owner must be handed to Keep as well and stays until
 * ResetForNewGridResolving.
 */
#include "MappedTimeModel.h"

void CompatibleGridViewActionsInformation::Describe(Fields& fields) {
    fields("Enabled", Enabled);
    fields("Mode", Mode);
    fields("FindOrder", FindOrder);
    fields("ScheduleTime", ScheduleTime);
    fields("TypesList", TypesList);
}

// Trackers are sized from cellCount, which therefore has to be declared before them in the class.
// With 9 by 9 cells and 3 goals there are 84 trackers, and the second goal has index 81 + 1 = 82.
MappedTimeModel::MappedTimeModel(const GridLayout& layout, const GameObjectiveModel& objectiveModel)
    : height(layout.Height),
      cellCount(layout.Width * layout.Height),
      trackers(cellCount + objectiveModel.Objectives.size()) {
    for (const GameObjective& objective : objectiveModel.Objectives) objectives.push_back(objective.ID);
}

// Windows and owners go together, as a window left behind would point to a freed action.
void MappedTimeModel::ResetForNewGridResolving() {
    for (TimeTracker& tracker : trackers) {
        tracker.TimeWindows.clear();
        tracker.MaxTime = tracker.LatestIconUpdate = 0;
    }
    maxTime = maxBlockMoreGridResolvingTime = 0;
    owners.clear();
}

// ---- Booking ----

void MappedTimeModel::AddTimeWindow(TimeTracker& tracker, float start, float duration, const IGridViewAction& owner) {
    auto& windows = tracker.TimeWindows;
    // After those of equal start: into starts 0, 1, 1, 2 a new 1 goes to index 3.
    auto after = std::ranges::upper_bound(windows, start, {}, &TimeWindow::StartTime);
    windows.insert(after, {start, start + duration, &owner});
    // Kept apart from the list, since the window that starts last need not be the one that ends
    // last.
    tracker.MaxTime = std::max(tracker.MaxTime, start + duration);
}

void MappedTimeModel::SetTimeAtGridIndices(Cells cells, float start, float duration, const IGridViewAction& owner) {
    for (GridIndex cell : cells) {
        AddTimeWindow(At(cell), start, duration, owner);
        // Only bookings made through here can hold back the next tap; those for goals or for the
        // whole board do not.
        if (owner.DoesBlockMoreGridResolving)
            maxBlockMoreGridResolvingTime = std::max(maxBlockMoreGridResolvingTime, start + duration);
    }
    maxTime = std::max(maxTime, start + duration);
}

void MappedTimeModel::SetTimeAtAllGridIndices(float start, float duration, const IGridViewAction& owner) {
    for (TimeTracker& tracker : trackers) AddTimeWindow(tracker, start, duration, owner);
    maxTime = std::max(maxTime, start + duration);
}

void MappedTimeModel::SetTimeForObjective(NumericID objective, float time, const IGridViewAction& owner) {
    auto found = std::ranges::find(objectives, objective);
    // An unknown goal is passed over silently here, while AtObjective logs it.
    if (found == objectives.end()) return;
    AddTimeWindow(trackers[cellCount + (found - objectives.begin())], time, 0, owner);
    maxTime = std::max(maxTime, time);
}

// Icon updates have a time of their own and do not make a cell busy for anything else.
void MappedTimeModel::SetUpdateIconTimeAtGridIndices(Cells cells, float start) {
    for (GridIndex cell : cells) {
        float& latest = At(cell).LatestIconUpdate;
        latest = std::max(latest, start);
    }
}

// ---- When is it free? ----

static float LatestEnd(const MappedTimeModel::TimeTracker& tracker, GridViewActionTypes excluded) {
    if (excluded.bits == 0) return tracker.MaxTime;
    float latest = 0;
    for (auto& window : tracker.TimeWindows)
        if (!excluded.Has(window.Owner->GridViewActionType)) latest = std::max(latest, window.EndTime);
    return latest;
}

float MappedTimeModel::AtGridIndex(GridIndex cell, const CompatibleGridViewActionsInformation* compatible,
                                   GridViewActionTypes excluded) const {
    const TimeTracker& tracker = At(cell);
    if (!compatible || !compatible->Enabled) return LatestEnd(tracker, excluded);
    auto fits = [&](const TimeWindow& window) {
        GridViewActionType type = window.Owner->GridViewActionType;
        bool isListed = Contains(compatible->TypesList, type);
        // Fits if listed in the mode IsInList, or if not listed in the other mode; excluded types
        // never fit.
        return isListed == (compatible->Mode == CompatibleGridViewActionMode::IsInList) && !excluded.Has(type);
    };
    auto& windows = tracker.TimeWindows;
    const TimeWindow* found = nullptr;
    // First and last go by start, not by end. With a fall from 0 to 1 and a pop from 0.5 to 2, the
    // list {pop} and the time Start give 0.5.
    for (const TimeWindow& window : windows)
        if (fits(window) && (!found || compatible->FindOrder == CompatibleGridViewActionFindOrder::Last))
            found = &window;
    // With no match one waits for everything there that is not excluded, as if no compatible types
    // had been given.
    if (!found) return LatestEnd(tracker, excluded);
    return compatible->ScheduleTime == CompatibleGridViewActionScheduleTime::Start ? found->StartTime : found->EndTime;
}

float MappedTimeModel::GetSynchronizedTime(Cells cells, GridViewActionTypes excluded) const {
    return GetSynchronizedTime(cells, nullptr, excluded);
}

float MappedTimeModel::GetSynchronizedTime(Cells cells, const CompatibleGridViewActionsInformation* compatible,
                                           GridViewActionTypes excluded) const {
    float latest = 0;
    // The slowest cell decides, so an action on several cells starts when the last of them is
    // free.
    for (GridIndex cell : cells) latest = std::max(latest, AtGridIndex(cell, compatible, excluded));
    return latest;
}

float MappedTimeModel::MaxTimeExcludingViewActionTypes(GridViewActionTypes excluded) const {
    float latest = 0;
    for (const TimeTracker& tracker : trackers) latest = std::max(latest, LatestEnd(tracker, excluded));
    return latest;
}

float MappedTimeModel::AtObjective(NumericID objective) const {
    auto found = std::ranges::find(objectives, objective);
    if (found != objectives.end()) return trackers[cellCount + (found - objectives.begin())].MaxTime;
    Log(LogLevel::Error, "Failed to retrieve time for objective ID " + objective.ToString());
    return 0;
}

float MappedTimeModel::GetUpdateIconSynchronizedTime(Cells cells) const {
    float latest = 0;
    for (GridIndex cell : cells) latest = std::max(latest, At(cell).LatestIconUpdate);
    return latest;
}

// ---- Who is there? ----

using Window = MappedTimeModel::TimeWindow;

// Null if find has nothing for any cell; among equal starts the cell named first wins.
template<class Find> static const Window* LatestOf(MappedTimeModel::Cells cells, Find find) {
    const Window* latest = nullptr;
    for (GridIndex cell : cells)
        if (const Window* found = find(cell); found && (!latest || found->StartTime > latest->StartTime))
            latest = found;
    return latest;
}

// Walks back from the end, so the first match is the one that starts last. The pointer holds until
// the next booking on that cell or the reset, since either may move or drop the windows.
const Window* MappedTimeModel::TryGetLatestTimeWindowOfViewActionTypesAtGridIndex(GridIndex cell,
                                                                                  GridViewActionTypes types) const {
    for (auto& window : std::views::reverse(At(cell).TimeWindows))
        if (types.Has(window.Owner->GridViewActionType)) return &window;
    return nullptr;
}

const Window* MappedTimeModel::TryGetLatestTimeWindowOfViewActionTypeAtGridIndices(Cells cells,
                                                                                   GridViewActionType type) const {
    return LatestOf(cells,
                    [&](GridIndex cell) { return TryGetLatestTimeWindowOfViewActionTypesAtGridIndex(cell, {type}); });
}

// Stricter than the one above: a cell counts if its very last window has the type. With a fall at
// 1 and a pop at 2, asking for falls gives null here, but the fall there.
const Window* MappedTimeModel::TryGetLastTimeWindowOfViewActionTypeAtGridIndices(Cells cells,
                                                                                 GridViewActionType type) const {
    return LatestOf(cells, [&](GridIndex cell) -> const Window* {
        auto& windows = At(cell).TimeWindows;
        return !windows.empty() && windows.back().Owner->GridViewActionType == type ? &windows.back() : nullptr;
    });
}
