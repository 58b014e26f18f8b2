// How the controller brings a save up to date: one that has just been read or merged, and that of a player who meets
// the kitchen after many levels.
#include "KitchenCustomizationController.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

Task<> KitchenCustomizationController::Init() {
    UpdateSettings();
    remoteSettings.OnRemoteSettingsUpdated.Add(this, &KitchenCustomizationController::UpdateSettings);
    player.Models.OnNewDataModelsSet.Add(this, &KitchenCustomizationController::OnNewModels);
    BringUpToDate();
    resetTutorialRequirements();
    co_return;
}

void KitchenCustomizationController::OnNewModels() {
    if (!player.Models.HoldsProgress) return;
    // Two devices may have bought the two halves of a group, which a merge then completes.
    CompleteGroup(Celebration::Yes);
    CompleteSet(Celebration::Yes);
    BringUpToDate();
    // Another player's set is not celebrated; this player's still is, in a save that has only been merged.
    auto completed = std::ranges::find(tasksSets, RewardCustomizationTasksSetId, &CustomizationTasksSetModel::SetId);
    if (completed == tasksSets.end() || !IsCompleted(*completed) || !Kitchen().CanShowNewSetCeremony)
        RewardCustomizationTasksSetId.clear();
    UpdateCashView();
    UpdateTasksBadge(false);
    OnRefreshKitchenTab.Raise();
    OnDebugForceVisualUpdate.Raise();
}

// Does the same to the same save each time, so only the first set-up needs to be saved.
void KitchenCustomizationController::BringUpToDate() {
    Kitchen().ClampCash();
    AddMissingOptions();
    RecordCompletedGroupsAndSets();
    if (Kitchen().NextTimeAutoTaskReminderCanBeShown <= 0) ResetTaskReminders();
    if (!Kitchen().FirstSetupComplete) {
        SetUpFirstTime();
        ReBlockFtueTasks("T1");  // a first task for the player
        SelectDefaultLooks();
        Kitchen().LastUpdated = TimeUtils::GetUtcNow();
        SaveSoon();
    }
}

void KitchenCustomizationController::AddMissingOptions() {
    std::set<std::string> unlocked;
    for (const CustomizationTaskModel& task : settings.AllTasks)
        if (Contains(GetCompletedTasksIds(), task.TaskId))
            unlocked.insert(task.UnlockedOptionsIds.begin(), task.UnlockedOptionsIds.end());

    for (const KitchenCustomizationCategorySO& slot : KitchenCustomizationData.Categories)
        for (const KitchenCustomizationOptionSO* look : slot.AllOptions) {
            const std::string& id = look->OptionID;
            if (Kitchen().FindOption(id)) continue;
            using enum CustomizationOptionState;
            CustomizationOptionState state = unlocked.contains(id) ? New : Locked;
            if (IsOptionDirty(id)) {
                const std::string selected = SelectedOption(slot.CustomizationCategory);
                auto* other = GetOptionModel(selected);
                state = other && other->OptionState == Selected ? Default : Selected;
            }
            Kitchen().AllCustomizationOptions.push_back({.OptionID = id, .OptionState = state});
        }
}

void KitchenCustomizationController::RecordCompletedGroupsAndSets() {
    const TaskIds& tasks = GetCompletedTasksIds();
    std::vector<std::string>& groups = Kitchen().CompletedTaskGroupsIds;
    for (const CustomizationTasksSetModel& set : tasksSets) {
        for (const CustomizationTasksGroupModel& group : set.SetGroups)
            if (group.GetCompletionPercentage(tasks) >= 100 && !Contains(groups, group.TaskGroupId))
                groups.push_back(group.TaskGroupId);
        if (set.GetCompletionPercentage(tasks) >= 100) RecordAsCompleted(set);
    }
}

// ---- The first set-up: as if the player had had a kitchen all along, and had bought whole groups ----

void KitchenCustomizationController::SetUpFirstTime() {
    Kitchen().FirstSetupComplete = true;
    if (player.ReachedLevel() <= 1) return;
    Kitchen().Cash = std::min((player.ReachedLevel() - 1) * CashPerLevel, MaxCash);
    Kitchen().CashSpent = 0;
    BuyWholeGroups();
    if (!Kitchen().CompletedTaskGroupsIds.empty()) Kitchen().SkipCelebration = true;
}

void KitchenCustomizationController::BuyWholeGroups() {
    std::string groupBefore;
    while (auto group = GetCurrentTasksGroup()) {
        if (group->TaskGroupId != groupBefore && GetCurrentCash() < group->GetTotalCashRequiredForGroup()) return;
        groupBefore = group->TaskGroupId;
        bool hasBought = false;
        for (const CustomizationTaskModel& task : GetAvailableTasks())
            if (task.CashPrice <= GetCurrentCash()) {
                Complete(task, /*isFree=*/false, Celebration::No);
                hasBought = true;
            }
        if (!hasBought) return;
    }
}
