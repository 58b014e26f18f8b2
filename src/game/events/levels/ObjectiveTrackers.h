#pragma once
#include "game/board/objectives/ISharedEventWithMatchGameObjectives.h"
#include "game/match/Level.h"

class SharedEvent;

// Looks through a closed stage of the board for what an event collects, and names each find.
using FoundOnBoard = std::function<void(int amount, GridIndex cell)>;
using CountOnBoard = std::function<void(const GridResolutionStage& stage, const FoundOnBoard& found)>;

namespace BoardCounts {
CountOnBoard TokensOf(Name colour);  // that are cleared or replaced
CountOnBoard CreatedRockets();       // by the player, a boost or the hero
}

// What an event collects on the boards of main levels.
struct BoardObjective {
    CountOnBoard count;
    std::string picture;            // of the "+1" over the cell
    bool hasPriority = false;       // before that of other events
    bool countsWholeLevel = false;  // also after the event's end, if the level began before it
};

// Counts one objective of one event during a level.  It runs on the thread that resolves the move, and asks the event
// nothing there: in a level only time can end an event, and that end is noted at the start.
class EventObjectiveTracker : public IObjectiveTracker, public ISharedEventWithMatchGameObjectives {
public:
    EventObjectiveTracker(Ref<SharedEvent> event, BoardObjective objective);
    void TrackProgress(GridResolutionStage& stage, LevelAccountData& account) override;
    void Reset() override { totalProgress = 0; }
    void SubmitProgressToEvent();  // when the level is won

    const Ref<SharedEvent> Event;
    int TotalProgress() const { return totalProgress; }
    void ChangeProgress(int change) { totalProgress = std::max(totalProgress + change, 0); }  // for testers
    std::string GetInGameCollectionSprite() const override { return objective.picture; }
    bool HasPriorityOnBoard() const override { return objective.hasPriority; }

private:
    const BoardObjective objective;
    const std::chrono::steady_clock::time_point end;
    std::atomic<int> totalProgress = 0;
};

// Counts the rockets of a level for its account.
class RocketsCreationAnalyticsObjectiveTracker : public IObjectiveTracker {
public:
    void TrackProgress(GridResolutionStage& stage, LevelAccountData& account) override {
        count(stage, [&](int amount, GridIndex) { account.TotalRocketCreated += amount; });
    }

private:
    const CountOnBoard count = BoardCounts::CreatedRockets();
};
