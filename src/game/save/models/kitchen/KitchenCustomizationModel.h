#pragma once
#include "game/save/BaseSaveDataModel.h"

ENUM(CustomizationOptionState, Selected = 1, Default, New, Locked);

// One look that a piece of the kitchen can have.
struct CustomizationOptionModel {
    std::string OptionID;
    CustomizationOptionState OptionState = CustomizationOptionState::Locked;

    void Describe(Fields& fields) {
        fields("OptionID", OptionID).NullWhenEmpty();
        fields("OptionState", OptionState);
    }
};

// The player's kitchen and the tasks done in it.  In a merge the newer copy wins whole, even with less cash, so whoever
// changes it sets LastUpdated.
struct KitchenCustomizationModel : SaveDataModel<KitchenCustomizationModel> {
    std::vector<CustomizationOptionModel> AllCustomizationOptions;  // each id once
    std::vector<std::string> CompletedTasksIds, CompletedTaskGroupsIds, CompletedTaskSetIds;
    std::vector<std::string> TasksSeenAsAvailable, SetsToShowUnlockCeremonyFor;
    int Cash = -1;
    std::int64_t LastUpdated = -1;
    bool FirstSetupComplete = false, SkipCelebration = false, CanShowNewSetCeremony = false;
    std::int64_t NextTimeAutoTaskReminderCanBeShown = -1;
    int AutoTaskRemindersShown = -1;
    int RewardHamperVisualId = 0;
    int TotalTimeSpentViewingOptions = 0;  // in seconds

    CustomizationOptionModel* FindOption(const std::string& optionID);  // valid until the list changes
    void ClampCash() { Cash = std::max(Cash, 0); }

    void Describe(Fields& fields) override;
    void BeforeReading() override;
    void AfterReading() override;
    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const KitchenCustomizationModel& other);
    void Reset() override;
};
