#pragma once
// Plays the view actions of a board on a clock of its own, which begins anew with each tap: what is still running then
// goes on.
#include "GridViewAction.h"

class GridResolutionStage;

class GridDirector {
public:
    using Action = std::shared_ptr<IGridViewAction>;

    void InitializePlayback();                             // the clock begins anew
    void QueuePlaybackActions(std::vector<Action> batch);  // by the times that they have now
    void Update(float seconds);
    Event<> onPlaybackComplete;  // once, when all that was queued has been played

    float CurrentPlaybackTime = 0, PlaybackSpeedMultiplier = 1;
    int CurrentPlaybackCounter = 0;  // one more for each tap and each stage
    bool Paused = false;
    bool minimiseTimings = false;  // for runs that nobody watches: no frame is spent on what takes no time

    bool HasIncompleteActions() const { return !m_runningActions.empty() || !m_queuedActions.empty(); }
    float GetRemainingPlaybackTime() const;

    // Drops what is still to come, but for the falls that settle the board.
    void RemoveActionsForSkippingHeroMode(std::span<const std::shared_ptr<const GridResolutionStage>> stages);
    void Clear();  // without finishing anything: the board is shown anew

    struct GridViewActionWrapper {
        Action action;
        float adjustedStartTime;
    };
    const std::vector<GridViewActionWrapper>& QueuedActions() const { return m_queuedActions; }

private:
    void ProcessViewActions();
    void RunQueuedActionsUntilTime(float time);

    std::vector<GridViewActionWrapper> m_queuedActions;   // by start
    std::vector<GridViewActionWrapper> m_runningActions;  // as they were started
    bool m_wasRunningActions = false;
};
