#pragma once
#include "game/save/BaseSaveDataModel.h"

// The player's progress in today's event.  In a merge the later day wins, and of the same day the further progress.
struct DailyEventProgressModel : SaveDataModel<DailyEventProgressModel> {
    int Day = 0;  // since 1970, by the device's calendar
    std::int64_t UtcEndTime = 0;
    int QuantityCollected = 0;
    bool CompletedEvent = false, SeenEvent = false;
    float SeenCompletionRatio = 0;
    int PreviousPlayedLevelId = 0;
    std::vector<std::string> EventLostDialogueIdsPlayed, EventWonDialogueIdsPlayed;  // on any day

    int DayUnlessAhead() const;  // 0 for one that a wrong clock has told

    void Describe(Fields& fields) override;
    MergeResult Merge(const DailyEventProgressModel& other);
    void Reset() override { TakeDayOf({}); }

private:
    void TakeDayOf(const DailyEventProgressModel& other);  // all but the dialogues
};
