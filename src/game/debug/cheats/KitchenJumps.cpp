/*
 * Moves the kitchen's progress, cash and looks to a chosen state by changing the controller's
 * model, and then has the controller save it and, where the picture changes, refresh the views.
 * Jumps that can take something away go through SaveReset, while those that add go through
 * SaveProgress. Larger jumps are built from smaller ones: GoToTask empties the progress and plays
 * it forward again, and both theme jumps share UnlockAndComplete, which leaves the saving to them.
 * The controller is held by reference, so it must outlive this object.
 */
#include "KitchenJumps.h"

#include "TestUtils.h"

// The save comes after both set-up steps, so that it holds the fresh state, and the views are told
// last.
void KitchenJumps::BeginAnew() {
    controller.SetUpFirstTime();
    controller.ResetKitchenToSystemDefaultVisuals();
    controller.SaveReset();
    controller.UpdateCashView();
    controller.UpdateTasksBadge(false);
    controller.OnDebugForceVisualUpdate.Raise();
}

// Works in rounds, and fetches the list again after each one, since completed tasks can make
// others available. The condition is asked between rounds and not between tasks, so a round that
// has begun is finished even if its first task already fulfils it. An empty list ends the loop as
// well, whether or not the condition was met.
void KitchenJumps::CompleteForFree(const std::function<bool()>& isDone) {
    for (auto tasks = controller.GetAvailableTasks(); !tasks.empty() && !isDone();
         tasks = controller.GetAvailableTasks())
        for (const CustomizationTaskModel& task : tasks)
            controller.Complete(task, /*isFree=*/true, KitchenCustomizationController::Celebration::No);
}

void KitchenJumps::CompleteAllTasks() {
    CompleteForFree([] { return false; });
    KitchenCustomizationModel& kitchen = controller.Kitchen();
    // Emptied before the refill, or ids that the rounds above have recorded would stand in the
    // list twice.
    kitchen.CompletedTasksIds.clear();  // also those that wait for a higher level
    for (const CustomizationTaskModel& task : controller.settings.AllTasks)
        kitchen.CompletedTasksIds.push_back(task.TaskId);
    // Has to follow the refill, so that it finds the full list of tasks.
    controller.RecordCompletedGroupsAndSets();
    controller.SaveProgress();
    controller.OnRefreshKitchenTab.Raise();
}

// Tasks, groups and sets are cleared together so that they don't contradict each other. Cash and
// the state of the looks are not touched here; FullReset changes those with calls of its own.
void KitchenJumps::ResetAllTasks() {
    KitchenCustomizationModel& kitchen = controller.Kitchen();
    kitchen.CompletedTasksIds.clear();
    kitchen.CompletedTaskGroupsIds.clear();
    kitchen.CompletedTaskSetIds.clear();
    TestUtils::ForgetPayments();
    controller.SaveReset();
}

void KitchenJumps::UnlockAllLooks() {
    for (const CustomizationOptionModel& option : controller.Kitchen().AllCustomizationOptions)
        controller.Unlock(option.OptionID, CustomizationOptionState::New);
    controller.SaveProgress();
}

// With false, the looks named in KitchenDefaults keep their state; with true they are locked too,
// as ShowDirtyLooks needs it.
void KitchenJumps::LockLooks(bool resetDefaultOptions) {
    for (CustomizationOptionModel& option : controller.Kitchen().AllCustomizationOptions)
        if (resetDefaultOptions || !Contains(controller.settings.KitchenDefaults, option.OptionID))
            option.OptionState = CustomizationOptionState::Locked;
    controller.SaveReset();
    ShowDefaultLooks();
}

void KitchenJumps::ShowDefaultLooks() {
    controller.ResetKitchenToSystemDefaultVisuals();
    controller.OnDebugForceVisualUpdate.Raise();
}

void KitchenJumps::SetCash(int amount) {
    controller.Kitchen().Cash = std::clamp(amount, 0, KitchenCustomizationController::MaxCash);
    controller.SaveReset();
    controller.UpdateCashView();
    controller.UpdateTasksBadge(false);
}

// An unknown id returns before the reset, so a mistyped one costs no progress. The task itself is
// left open to be played, unless it was already completed in the round that made it available. If
// the rounds run out first, the progress stays where they ended.
void KitchenJumps::GoToTask(const std::string& taskId) {
    if (std::ranges::count(controller.settings.AllTasks, taskId, &CustomizationTaskModel::TaskId) == 0) return;
    ResetAllTasks();
    CompleteForFree([&] {
        return std::ranges::count(controller.GetAvailableTasks(), taskId, &CustomizationTaskModel::TaskId) > 0;
    });
    controller.SaveProgress();
}

void KitchenJumps::ShowDirtyLooks(bool resetUnlocks) {
    if (resetUnlocks) LockLooks(true);
    for (CustomizationOptionModel& option : controller.Kitchen().AllCustomizationOptions)
        if (auto* look = controller.GetOptionData(option.OptionID); look && controller.IsOptionDirty(option.OptionID)) {
            option.OptionState = CustomizationOptionState::Default;  // every kitchen owns its dirt
            controller.Select(look->CustomizationCategory, option.OptionID);
        }
    controller.SaveProgress();
    controller.OnDebugForceVisualUpdate.Raise();
}

// Returns false for an unknown theme before anything has changed. The id is added once at most, so
// the call can be repeated.
bool KitchenJumps::UnlockAndComplete(const std::string& themeId) {
    auto* theme = controller.TryGetThemeSoById(themeId);
    if (!theme) return false;
    for (const KitchenCustomizationOptionSO* look : theme->ThemeOptions)
        controller.Unlock(look->OptionID, CustomizationOptionState::New);
    std::vector<std::string>& completed = controller.Kitchen().CompletedTaskSetIds;
    if (!Contains(completed, themeId)) completed.push_back(themeId);
    return true;
}

void KitchenJumps::UnlockTheme(const std::string& themeId) {
    if (UnlockAndComplete(themeId)) controller.SaveProgress();
}

void KitchenJumps::ApplyTheme(const std::string& themeId) {
    if (!UnlockAndComplete(themeId)) return;
    // The theme needs no second check for null, because UnlockAndComplete has just found it under
    // the same id.
    for (const KitchenCustomizationOptionSO* look : controller.TryGetThemeSoById(themeId)->ThemeOptions)
        controller.Select(look->CustomizationCategory, look->OptionID);
    controller.SaveProgress();
    controller.OnDebugForceVisualUpdate.Raise();
}
