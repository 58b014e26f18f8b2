#include "KitchenCustomizationModel.h"

#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"

CustomizationOptionModel* KitchenCustomizationModel::FindOption(const std::string& optionID) {
    auto found = std::ranges::find(AllCustomizationOptions, optionID, &CustomizationOptionModel::OptionID);
    return found == AllCustomizationOptions.end() ? nullptr : &*found;
}

void KitchenCustomizationModel::Describe(Fields& fields) {
    fields("AllCustomizationOptions", AllCustomizationOptions);
    DescribeConstant<nullptr>(fields, "AllTasks", *this);
    fields("CompletedTasksIds", CompletedTasksIds);
    fields("CompletedTaskGroupsIds", CompletedTaskGroupsIds);
    fields("Cash", Cash);
    fields("LastUpdated", LastUpdated);
    fields("FirstSetupComplete", FirstSetupComplete);
    fields("SkipCelebration", SkipCelebration);
    fields("NextTimeAutoTaskReminderCanBeShown", NextTimeAutoTaskReminderCanBeShown);
    fields("AutoTaskRemindersShown", AutoTaskRemindersShown);
    fields("CompletedTaskSetIds", CompletedTaskSetIds);
    fields("TasksSeenAsAvailable", TasksSeenAsAvailable);
    fields("SetsToShowUnlockCeremonyFor", SetsToShowUnlockCeremonyFor);
    fields("CanShowNewSetCeremony", CanShowNewSetCeremony);
    fields("RewardHamperVisualId", RewardHamperVisualId);
    fields("TotalTimeSpentViewingOptions", TotalTimeSpentViewingOptions);
}

void KitchenCustomizationModel::BeforeReading() {
    Cash = AutoTaskRemindersShown = 0;
    LastUpdated = NextTimeAutoTaskReminderCanBeShown = 0;
}

void KitchenCustomizationModel::AfterReading() {
    const auto stored = std::exchange(AllCustomizationOptions, {});
    AppendMissing(AllCustomizationOptions, stored, &CustomizationOptionModel::OptionID);  // the first of each id
}

MergeResult KitchenCustomizationModel::Merge(const KitchenCustomizationModel& other) {
    if (other.LastUpdated > LastUpdated) {
        const bool wasSetUp = FirstSetupComplete;
        *this = other;
        FirstSetupComplete |= wasSetUp;
    }
    return MergeResult::WithMerge();
}

void KitchenCustomizationModel::Reset() {
    *this = {};
    BeforeReading();
    RewardHamperVisualId = -1;
}
