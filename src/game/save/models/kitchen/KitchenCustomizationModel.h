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

// The player's kitchen and the tasks done in it.  A merge keeps what either copy has earned: tasks, looks and cash. The
// newer copy decides only what is shown, so what the player chooses or does sets LastUpdated, and what the game does by
// itself does not: on a device that was left behind, that would make the old kitchen the newer one.
struct KitchenCustomizationModel : SaveDataModel<KitchenCustomizationModel> {
    std::vector<CustomizationOptionModel> AllCustomizationOptions;  // each id once
    std::vector<std::string> CompletedTasksIds, CompletedTaskGroupsIds, CompletedTaskSetIds;
    std::vector<std::string> TasksSeenAsAvailable, SetsToShowUnlockCeremonyFor;
    int Cash = -1;
    int CashSpent = 0;  // on all tasks
    std::int64_t LastUpdated = -1;
    std::int64_t TakenBackAt = -1;  // when tasks, looks or cash were last taken away: no older copy brings them back
    bool FirstSetupComplete = false, SkipCelebration = false, CanShowNewSetCeremony = false;
    std::int64_t NextTimeAutoTaskReminderCanBeShown = -1;
    int AutoTaskRemindersShown = -1;
    int RewardHamperVisualId = 0;
    int TotalTimeSpentViewingOptions = 0;  // in seconds

    CustomizationOptionModel* FindOption(const std::string& optionID);  // valid until the list changes
    void ClampCash() { Cash = std::max(Cash, 0); }
    void Pay(int price);  // as far as the cash goes
    void Refund(int price);

    void Describe(Fields& fields) override;
    void BeforeReading() override;
    void AfterReading() override;
    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const KitchenCustomizationModel& other);
    void Reset() override;

private:
    void KeepWhatWasEarnedIn(const KitchenCustomizationModel& older);
    void MergeReveal(const KitchenCustomizationModel& older);
};
