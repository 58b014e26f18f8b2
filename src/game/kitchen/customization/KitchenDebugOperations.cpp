// The jumps of testers through the kitchen's progress.  None of them brings presents.
#include "KitchenCustomizationController.h"

// Runs the first set-up again on the present save without clearing its completed tasks. Above
// level 1 that replaces the cash with the amount for the level and spends it on whole groups; at
// level 1 the cash stays as it is. The event comes last, when the visuals are already reset.
void KitchenCustomizationController::DebugSyncCustomizationUnlocks() {
    SetUpFirstTime();
    ResetKitchenToSystemDefaultVisuals();
    SaveReset();
    UpdateCashView();
    UpdateTasksBadge(false);
    OnDebugForceVisualUpdate.Raise();
}

// Asks for the available tasks anew each round, since completing some can open others. isDone is
// only asked between rounds, so a round that has begun is finished. Without available tasks it
// stops, whether done or not.
void KitchenCustomizationController::CompleteForFree(const std::function<bool()>& isDone) {
    for (auto tasks = GetAvailableTasks(); !tasks.empty() && !isDone(); tasks = GetAvailableTasks())
        for (const CustomizationTaskModel& task : tasks) Complete(task, /*isFree=*/true, Celebration::No);
}

void KitchenCustomizationController::DebugUnlockAllTasksAndGroups() {
    CompleteForFree([] { return false; });
    KitchenCustomizationModel& kitchen = Kitchen();
    // Emptying the list before filling it keeps the ids completed above from being there twice.
    kitchen.CompletedTasksIds.clear();  // also those that wait for a higher level
    for (const CustomizationTaskModel& task : settings.AllTasks) kitchen.CompletedTasksIds.push_back(task.TaskId);
    // Works from the completed tasks, so the list must be full by now for each group and set to
    // count as complete.
    RecordCompletedGroupsAndSets();
    SaveProgress();
    OnRefreshKitchenTab.Raise();
}

// Clears tasks, groups and sets only; cash and the states of the options stay.
void KitchenCustomizationController::DebugResetAllTasksAndGroups() {
    KitchenCustomizationModel& kitchen = Kitchen();
    kitchen.CompletedTasksIds.clear();
    kitchen.CompletedTaskGroupsIds.clear();
    kitchen.CompletedTaskSetIds.clear();
    SaveReset();
}

void KitchenCustomizationController::DebugUnlockAllOptions() {
    for (const CustomizationOptionModel& option : Kitchen().AllCustomizationOptions)
        Unlock(option.OptionID, CustomizationOptionState::New);
    SaveProgress();
}

// A selected option is locked like the others, so the visuals go back to the defaults afterwards.
void KitchenCustomizationController::DebugResetUnlockOptions(bool resetDefaultOptions) {
    for (CustomizationOptionModel& option : Kitchen().AllCustomizationOptions)
        if (resetDefaultOptions || !Contains(settings.KitchenDefaults, option.OptionID))
            option.OptionState = CustomizationOptionState::Locked;
    SaveReset();
    DebugResetVisualsToDefaults();
}

void KitchenCustomizationController::DebugResetVisualsToDefaults() {
    ResetKitchenToSystemDefaultVisuals();
    OnDebugForceVisualUpdate.Raise();
}

void KitchenCustomizationController::DebugSetCash(int amount) {
    // An amount of -50 becomes 0, and one above MaxCash becomes MaxCash.
    Kitchen().Cash = std::clamp(amount, 0, MaxCash);
    SaveReset();
    UpdateCashView();
    UpdateTasksBadge(false);
}

// Brings progress to the point where the task can be bought, by starting over and completing
// rounds of tasks until it is available. If it never becomes available, everything that could be
// completed has been.
void KitchenCustomizationController::DebugSetTaskId(const std::string& taskId) {
    // Has to come before the reset, or a mistyped id would wipe the progress.
    if (std::ranges::count(settings.AllTasks, taskId, &CustomizationTaskModel::TaskId) == 0) return;
    DebugResetAllTasksAndGroups();
    CompleteForFree(
        [&] { return std::ranges::count(GetAvailableTasks(), taskId, &CustomizationTaskModel::TaskId) > 0; });
    SaveProgress();
}

void KitchenCustomizationController::DebugResetToDirtyOptions(bool resetUnlocks) {
    // Must come first, as it would otherwise lock the dirty options that the loop hands out.
    if (resetUnlocks) DebugResetUnlockOptions(true);
    // An id in the save for which there is no data is passed over.
    for (CustomizationOptionModel& option : Kitchen().AllCustomizationOptions)
        if (auto* look = GetOptionData(option.OptionID); look && IsOptionDirty(option.OptionID)) {
            option.OptionState = CustomizationOptionState::Default;  // every kitchen owns its dirt
            Select(look->CustomizationCategory, option.OptionID);
        }
    SaveProgress();
    OnDebugForceVisualUpdate.Raise();
}

// Unlocks the looks and records the set under the theme's id, but marks none of its tasks as
// completed. It doesn't save, so callers must; false means an unknown theme and an unchanged save.
bool KitchenCustomizationController::UnlockTheme(const std::string& themeId) {
    auto* theme = TryGetThemeSoById(themeId);
    if (!theme) return false;
    for (const KitchenCustomizationOptionSO* look : theme->ThemeOptions)
        Unlock(look->OptionID, CustomizationOptionState::New);
    std::vector<std::string>& completed = Kitchen().CompletedTaskSetIds;
    if (!Contains(completed, themeId)) completed.push_back(themeId);
    return true;
}

void KitchenCustomizationController::DebugUnlockThemeByName(const std::string& themeId) {
    if (UnlockTheme(themeId)) SaveProgress();
}

void KitchenCustomizationController::DebugApplyThemeByName(const std::string& themeId) {
    if (!UnlockTheme(themeId)) return;
    // The theme can't be null here, since UnlockTheme has just found it. If it has two looks for
    // one slot, the later one is selected last.
    for (const KitchenCustomizationOptionSO* look : TryGetThemeSoById(themeId)->ThemeOptions)
        Select(look->CustomizationCategory, look->OptionID);
    SaveProgress();
    OnDebugForceVisualUpdate.Raise();
}
