/*
 * Stores one day's counters under fixed names and reconciles two copies of them. The day number
 * decides: a later day replaces the counters whole, the same day is combined field by field, and
 * an earlier day changes none of them. The dialogue lists stand apart from the day and are united
 * in each case.
 */
#include "DailyEventProgressModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"

int DailyEventProgressModel::DayUnlessAhead() const {
    return int(TimeUtils::GetDayFromTime(TimeUtils::UnlessAhead(std::int64_t(Day) * TimeUtils::kDayInSeconds)));
}

void DailyEventProgressModel::Describe(Fields& fields) {
    fields("Day", Day);
    fields("UtcEndTime", UtcEndTime);
    fields("QuantityCollected", QuantityCollected);
    fields("CompletedEvent", CompletedEvent);
    fields("SeenEvent", SeenEvent);
    fields("SeenCompletionRatio", SeenCompletionRatio);
    fields("PreviousPlayedLevelId", PreviousPlayedLevelId);
    fields("EventLostDialogueIdsPlayed", EventLostDialogueIdsPlayed);
    fields("EventWonDialogueIdsPlayed", EventWonDialogueIdsPlayed);
}

void DailyEventProgressModel::TakeDayOf(const DailyEventProgressModel& other) {
    // The old state is held just long enough to hand back its dialogue lists, so Reset, which
    // passes an empty model, clears the day but not them.
    DailyEventProgressModel before = std::exchange(*this, other);
    EventLostDialogueIdsPlayed = std::move(before.EventLostDialogueIdsPlayed);
    EventWonDialogueIdsPlayed = std::move(before.EventWonDialogueIdsPlayed);
}

MergeResult DailyEventProgressModel::Merge(const DailyEventProgressModel& other) {
    if (other.DayUnlessAhead() > DayUnlessAhead())
        TakeDayOf(other);
    else if (other.Day == Day) {
        UtcEndTime = std::min(UtcEndTime, other.UtcEndTime);
        // Counts are compared and not added: 7 and 4 give 7, so merging the same copy twice
        // changes nothing.
        TakeLarger(QuantityCollected, other.QuantityCollected);
        TakeLarger(SeenCompletionRatio, other.SeenCompletionRatio);
        TakeLarger(PreviousPlayedLevelId, other.PreviousPlayedLevelId);
        CompletedEvent |= other.CompletedEvent;
        SeenEvent |= other.SeenEvent;
    }
    AppendMissing(EventLostDialogueIdsPlayed, other.EventLostDialogueIdsPlayed);
    AppendMissing(EventWonDialogueIdsPlayed, other.EventWonDialogueIdsPlayed);
    return MergeResult::WithMerge();
}
