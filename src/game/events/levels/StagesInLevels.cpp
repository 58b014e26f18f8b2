/*
 * Answers a level's questions about the end-of-content event: its score per action, the difficulty
 * of its stage and the level number. Both methods go through RunningLeague and return an empty
 * result while none is running.
 */
#include "EventsInLevels.h"
#include "game/events/endofcontent/QJEventService.h"

static Ref<EndOfContentEvent> RunningLeague(const Ref<const QJEventService>& events) {
    return events && events->IsInEndOfContent() ? events->ActiveEndOfContent() : nullptr;
}

std::optional<ILiveEvents::EndOfContent> EventsInLevels::EndOfContentEvent() const {
    // The leading :: picks the event's class, since here the plain name means this method.
    Ref<::EndOfContentEvent> event = RunningLeague(settingsEvents);
    if (!event) return std::nullopt;
    EndOfContent league{.scorePerAction = event->Definition().scorePerAction};
    // The stage's scale lies one above LevelDifficulty, so 3 becomes 2. Unknown is not converted
    // and leaves the field at its initial value.
    if (auto stage = event->StageToPlay(); stage && stage->difficulty != EocLevelDifficulty::Unknown)
        league.cachedLevelDifficulty = LevelDifficulty(int(stage->difficulty) - 1);
    return league;
}

std::optional<int> EventsInLevels::GetLevelNumber(bool withWinOffset) const {
    Ref<::EndOfContentEvent> event = RunningLeague(settingsEvents);
    return event ? event->GetLevelNumber(withWinOffset) : std::nullopt;
}
