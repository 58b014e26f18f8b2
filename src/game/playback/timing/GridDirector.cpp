/*
 * Keeps two lists of shared actions, one waiting in order of start and one running, and moves them
 * along with a clock that Update advances. An update first carries on what runs, then starts what
 * has come due, and raises onPlaybackComplete once both lists have run empty. InitializePlayback
 * has to come before a new batch is queued, because the batch counts its times from the clock's
 * new zero.
 */
#include "GridDirector.h"

#include "game/board/resolution/GridResolutionStage.h"

void GridDirector::InitializePlayback() {
    for (auto& queued : m_queuedActions)
        queued.adjustedStartTime = minimiseTimings ? 0 : std::max(0.0f, queued.adjustedStartTime - CurrentPlaybackTime);
    // No clamp here: a start may become negative, which keeps the progress. Started at 2 with the
    // clock at 5, it becomes -3, and 0 - (-3) is still 3 seconds elapsed.
    for (auto& running : m_runningActions)
        running.adjustedStartTime = minimiseTimings ? 0 : running.adjustedStartTime - CurrentPlaybackTime;
    CurrentPlaybackTime = 0;
}

// An action goes before those of earlier batches that start at the same time, and behind those of its own.
void GridDirector::QueuePlaybackActions(std::vector<Action> batch) {
    std::ranges::stable_sort(batch, {}, [](const Action& action) { return action->StartTime; });
    std::vector<GridViewActionWrapper> merged;
    merged.reserve(batch.size() + m_queuedActions.size());
    auto earlier = m_queuedActions.begin();
    for (Action& action : batch) {
        float start = action->StartTime;
        // Merging two sorted lists keeps the queue sorted by start, which
        // RunQueuedActionsUntilTime needs to stop at the first one not yet due.
        while (earlier != m_queuedActions.end() && earlier->adjustedStartTime < start)
            merged.push_back(std::move(*earlier++));
        merged.push_back({std::move(action), start});
    }
    std::move(earlier, m_queuedActions.end(), std::back_inserter(merged));
    m_queuedActions = std::move(merged);
    if (minimiseTimings) Update(0);
}

void GridDirector::Update(float seconds) {
    if (Paused) return;
    CurrentPlaybackTime += seconds * PlaybackSpeedMultiplier;
    for (auto* list : {&m_queuedActions, &m_runningActions})
        std::erase_if(*list, [](auto& each) { return each.action->IsUnset(); });
    // Before the queue, so that an action started in this update does not get a second Update in
    // the same frame.
    ProcessViewActions();
    if (!m_queuedActions.empty()) {
        m_wasRunningActions = true;
        RunQueuedActionsUntilTime(CurrentPlaybackTime);
        // What has just started is shown for a frame, even with a duration of 0, and is finished
        // by a later update.
        if (!minimiseTimings) return;
        ProcessViewActions();
    } else if (!m_wasRunningActions && !minimiseTimings)
        return;
    if (HasIncompleteActions()) return;
    // Reset before the event: a handler may queue and play a new batch, and its flag must not be
    // overwritten afterwards.
    m_wasRunningActions = false;
    onPlaybackComplete.Raise();
}

// What an action throws is logged with its name, and the others go on.
static bool Try(IGridViewAction& action, auto step) {
    try {
        step();
        return true;
    } catch (...) {
        LogError(std::current_exception(), fmt::format("{} {}", action.GridViewActionType, action.ToString()).c_str());
        return false;
    }
}

// One that fails is finished at once, and so fails only once.
void GridDirector::ProcessViewActions() {
    for (std::size_t i = 0; i < m_runningActions.size();) {
        auto [action, start] = m_runningActions[i];
        // The minimum makes the comparison below exact: started at 2 with a duration of 0.5, at
        // 2.7 it gets min(0.7, 0.5), which is the very value of Duration.
        float elapsed = std::min(CurrentPlaybackTime - start, action->Duration);
        bool isOver = elapsed == action->Duration;
        if (Try(*action, [&] { action->Update(elapsed); }) && !isOver) {
            ++i;
            continue;
        }
        Try(*action, [&] { action->Finish(); });
        m_runningActions.erase(m_runningActions.begin() + i);
    }
}

// One that cannot start is dropped.
void GridDirector::RunQueuedActionsUntilTime(float time) {
    std::size_t due = 0;
    for (; due < m_queuedActions.size() && m_queuedActions[due].adjustedStartTime <= time; ++due) {
        auto& [action, start] = m_queuedActions[due];
        if (Try(*action, [&] {
                action->Start();
                // A late start catches up at once: due at 1.0 and reached at 1.05, it begins 0.05
                // in.
                action->Update(time - start);
            }))
            m_runningActions.push_back({std::move(action), start});
    }
    // Erased together after the loop, so the indices hold while it runs; those that failed to
    // start go with the moved ones.
    m_queuedActions.erase(m_queuedActions.begin(), m_queuedActions.begin() + due);
}

float GridDirector::GetRemainingPlaybackTime() const {
    float remaining = 0;
    for (auto* list : {&m_runningActions, &m_queuedActions})
        if (!list->empty())
            remaining = std::max(remaining,
                                 list->back().adjustedStartTime - CurrentPlaybackTime + list->back().action->Duration);
    return remaining;
}

void GridDirector::Clear() {
    m_queuedActions.clear();
    m_runningActions.clear();
}

// ---- Skipping hero mode ----

static bool Refills(const GridResolutionStage& stage) {
    return !stage.All<EntitySpawnData>().empty()
           || std::ranges::any_of(stage.All<EntityMovementData>(),
                                  [](auto& movement) { return movement.cause == EntityMovementCause::GravityFall; });
}

void GridDirector::RemoveActionsForSkippingHeroMode(
    std::span<const std::shared_ptr<const GridResolutionStage>> stages) {
    if (m_queuedActions.empty()) return;
    auto stageOf = [](const GridViewActionWrapper& queued) { return queued.action->StageIndex; };
    // The earliest stage that still has something queued; the stages before it count below for
    // removals alone.
    auto first = (std::size_t)stageOf(*std::ranges::min_element(m_queuedActions, {}, stageOf));
    bool hasRemoved = std::ranges::any_of(stages.first(std::min(first + 1, stages.size())), [](auto& stage) {
        return !stage->template All<EntityRemovedData>().empty();
    });
    if (m_queuedActions[0].action->GridViewActionType == GridViewActionType::HeroMoveTransformEntity || !hasRemoved)
        return m_queuedActions.clear();

    std::size_t last = first;  // of the first stages in a row that refill the board
    bool hasRefilled = false;
    // Goes on to the end of the first run of refilling stages. From first = 2, with 3 and 4
    // refilling and 5 not, last is 4 and the actions of stage 5 and later go. If no stage refills,
    // last is the final stage and nothing goes.
    for (std::size_t i = first; i < stages.size(); ++i) {
        bool refills = Refills(*stages[i]);
        if (!refills && hasRefilled) break;
        last = i;
        hasRefilled |= refills;
    }
    std::erase_if(m_queuedActions, [&](auto& queued) { return stageOf(queued) > (int)last; });
}
