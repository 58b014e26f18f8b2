/*
 * Keeps the kitchen's looks, completed tasks and cash, and merges two copies of them. Pay and
 * Refund move money between Cash and CashSpent, whose sum the merge takes as the amount earned. A
 * merge starts from the newer copy and adds what the older one earned, unless something was taken
 * back after the older copy's last update. The reading hooks clear old values beforehand and
 * remove duplicate looks afterwards.
 */
#include "KitchenCustomizationModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"

// The pointer leads into the vector, so adding a look can make it invalid.
CustomizationOptionModel* KitchenCustomizationModel::FindOption(const std::string& optionID) {
    auto found = std::ranges::find(AllCustomizationOptions, optionID, &CustomizationOptionModel::OptionID);
    return found == AllCustomizationOptions.end() ? nullptr : &*found;
}

void KitchenCustomizationModel::Pay(int price) {
    // Payment stops at the cash there is: a price of 50 with 30 in hand takes 30. A negative price
    // or balance takes nothing.
    price = std::clamp(price, 0, std::max(Cash, 0));
    Cash -= price;
    CashSpent += price;
}

void KitchenCustomizationModel::Refund(int price) {
    Cash += price;
    // CashSpent stops at 0: refunding 30 after spending 20 still adds 30 to Cash.
    CashSpent = std::max(CashSpent - price, 0);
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
    fields("CashSpent", CashSpent);
    fields("TakenBackAt", TakenBackAt);
}

// Cleared before reading, so that a value from earlier does not remain where the save has none.
// Reset uses this too.
void KitchenCustomizationModel::BeforeReading() {
    Cash = AutoTaskRemindersShown = 0;
    LastUpdated = TakenBackAt = NextTimeAutoTaskReminderCanBeShown = 0;
}

void KitchenCustomizationModel::AfterReading() {
    // The list is emptied and filled again by id, because FindOption and the merge reach just the
    // first look of an id.
    const auto stored = std::exchange(AllCustomizationOptions, {});
    AppendMissing(AllCustomizationOptions, stored, &CustomizationOptionModel::OptionID);  // the first of each id
}

MergeResult KitchenCustomizationModel::Merge(const KitchenCustomizationModel& other) {
    KitchenCustomizationModel older = other;
    if (TimeUtils::IsNewer(other.LastUpdated, LastUpdated)) std::swap(*this, older);
    // With TakenBackAt at 500, an older copy from 400 is left out, since it would bring back what
    // was taken; one from 600 is merged.
    if (older.LastUpdated >= TimeUtils::UnlessAhead(TakenBackAt)) KeepWhatWasEarnedIn(older);
    // This stands outside the condition, so a finished setup counts even when the older copy's
    // earnings do not.
    TakeLarger(FirstSetupComplete, older.FirstSetupComplete);
    return MergeResult::WithMerge();
}

void KitchenCustomizationModel::KeepWhatWasEarnedIn(const KitchenCustomizationModel& older) {
    AppendMissing(CompletedTasksIds, older.CompletedTasksIds);
    AppendMissing(CompletedTaskGroupsIds, older.CompletedTaskGroupsIds);
    // Must run before the completed sets are joined below, as it compares the sets that each copy
    // had on its own.
    MergeReveal(older);
    AppendMissing(CompletedTaskSetIds, older.CompletedTaskSetIds);
    AppendMissing(TasksSeenAsAvailable, older.TasksSeenAsAvailable);
    // A task completed in one copy may still be listed as available in the other, so this follows
    // both joins.
    for (const std::string& task : CompletedTasksIds) std::erase(TasksSeenAsAvailable, task);
    for (const CustomizationOptionModel& look : older.AllCustomizationOptions) {
        // A smaller state ranks as further. The older copy can lower ours as far as Default but no
        // lower, so the look that the newer copy has on stays.
        const auto state = std::max(look.OptionState, CustomizationOptionState::Default);  // it is not put on
        if (CustomizationOptionModel* ours = FindOption(look.OptionID))
            ours->OptionState = std::min(ours->OptionState, state);
        else
            AllCustomizationOptions.push_back({.OptionID = look.OptionID, .OptionState = state});
    }
    // Both copies have earned from the same levels.  Where each has bought something else, one of the two is a present.
    const std::int64_t earned = std::max(std::int64_t(Cash) + CashSpent, std::int64_t(older.Cash) + older.CashSpent);
    // With 100 in cash and 50 spent here, and 30 and 80 there, the larger total earned is 150.
    // CashSpent becomes 80 and Cash 70. The total must be worked out before this line changes
    // CashSpent.
    TakeLarger(CashSpent, older.CashSpent);
    // The sums are 64-bit, as two large ints could overflow, and are clamped before going back to
    // int.
    Cash = int(std::clamp<std::int64_t>(earned - CashSpent, INT_MIN, INT_MAX));
    TakeLarger(TotalTimeSpentViewingOptions, older.TotalTimeSpentViewingOptions);
}

// Who has completed a kitchen knows whether the next one is yet to be revealed.  If both have, it is revealed once.
void KitchenCustomizationModel::MergeReveal(const KitchenCustomizationModel& older) {
    // True if the first list contains each entry of the second; an empty second list gives true.
    auto hasAll = [](const std::vector<std::string>& sets, const std::vector<std::string>& others) {
        return std::ranges::all_of(others, [&](const std::string& set) { return std::ranges::count(sets, set) > 0; });
    };
    // The older copy has completed a set that this one lacks, so its pending reveals are added to
    // ours.
    if (!hasAll(CompletedTaskSetIds, older.CompletedTaskSetIds)) {
        AppendMissing(SetsToShowUnlockCeremonyFor, older.SetsToShowUnlockCeremonyFor);
        CanShowNewSetCeremony |= older.CanShowNewSetCeremony;
    } else if (hasAll(older.CompletedTaskSetIds, CompletedTaskSetIds)) {
        // Both have completed the same sets, so a reveal stays pending only if neither copy has
        // shown it. If this copy is ahead, neither branch runs and its own state stands.
        std::erase_if(SetsToShowUnlockCeremonyFor,
                      [&](const std::string& set) { return !hasAll(older.SetsToShowUnlockCeremonyFor, {set}); });
        CanShowNewSetCeremony &= older.CanShowNewSetCeremony;
    }
}

void KitchenCustomizationModel::Reset() {
    *this = {};
    // This and the next line follow the assignment, which would otherwise overwrite their values
    // with the defaults.
    BeforeReading();
    RewardHamperVisualId = -1;
}
