/*
 * Applies the rules of cash, tasks and looks to the kitchen's part of the save. Won levels add
 * cash; CompleteTask spends it, unlocks the looks of the task, and then closes the group and the
 * set if that was their last task. Which set and group are current is not stored but worked out
 * from the ids recorded as completed, so the order of recording and asking matters. The private
 * steps change just the model, and the public methods around them decide whether and how to save.
 * UpdateSettings has to run before there are any sets to work with.
 */
#include "KitchenCustomizationController.h"

#include "engine/Screen.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/tasks/CustomizationTasksPopup.h"
#include "game/kitchen/tasks/KitchenCashPopups.h"
#include "game/menu/HomeServices.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/shop/dailyreward/DailyRewardModel.h"

// LevelWon compares with "greater than": with level 3 reached the scene does not wait for the
// animation, with level 4 it does.
static constexpr int secondKitchenTutorialLevel = 3;
static constexpr auto cashPicture = "cash";
// The look that ReBlockFtueTasks selects again when it takes the task back. A task without an
// entry gets no such look.
static const std::map<std::string, std::string> dirtyOptionToReapplyForTask = {{"T1", "Dirty_CabinetDirty"},
                                                                               {"T2", "Dirty_WorktopDirty"}};

// Keeps the id lists of the save free of duplicates, so that erasing an id once removes it for
// good. The order is that of the first adding.
static void AddOnce(std::vector<std::string>& list, const std::string& id) {
    if (!Contains(list, id)) list.push_back(id);
}

KitchenCustomizationController::KitchenCustomizationController(Player& player,
                                                               GlobalRemoteSettingsProvider& remoteSettings,
                                                               RewardManager& rewards,
                                                               const KitchenCustomizationSO& data)
    : KitchenCustomizationData(data),
      player(player),
      remoteSettings(remoteSettings),
      rewards(rewards) {}

Ref<KitchenCustomizationController> KitchenCustomizationController::Find() {
    return MenuServices::Current().kitchenCash.As<KitchenCustomizationController>();
}

// Asks the player for the model on each call, because a load or a merge replaces it. A reference
// must not be kept beyond such a moment.
KitchenCustomizationModel& KitchenCustomizationController::Kitchen() const {
    return *player.Model<KitchenCustomizationModel>();
}

void KitchenCustomizationController::Save() {
    player.RequestWriteProgressSaveDataToExternal("Kitchen Customization Controller",
                                                  {.immediate = true, .forceOfflineSave = true});
}

void KitchenCustomizationController::SaveSoon() {
    player.RequestWriteProgressSaveDataToExternal("Kitchen Customization Controller", {.forceOfflineSave = true});
}

// The time has to be set before the save is requested, or the written copy would carry the old
// one. Save and SaveSoon leave it as it is.
void KitchenCustomizationController::SaveProgress() {
    Kitchen().LastUpdated = TimeUtils::GetUtcNow();
    Save();
}

void KitchenCustomizationController::SaveReset() {
    Kitchen().TakenBackAt = TimeUtils::GetUtcNow();
    SaveProgress();
}

// The first look stands for the whole task. A task that unlocks nothing counts as known, so it is
// not held back.
bool KitchenCustomizationController::IsForLaterVersion(const CustomizationTaskModel& task) const {
    return !task.UnlockedOptionsIds.empty() && !GetOptionData(task.UnlockedOptionsIds.front());
}

// A set that only a later version knows comes with that.  One that is known in part stays whole, or it would count as
// completed without the rest.
void KitchenCustomizationController::UpdateSettings() {
    // The sets are made from this copy and have to be rebuilt whenever it is replaced, or they
    // would offer tasks of the old settings.
    settings = remoteSettings.GetDataModelCopy<KitchenCustomizationSettingsModel>();
    tasksSets = MakeTasksSets(settings.AllTasks);
    // The condition holds for tasks of other sets as well, so a set goes only if each task of its
    // own is for a later version. With five tasks, four of them unknown, it stays.
    std::erase_if(tasksSets, [this](const CustomizationTasksSetModel& set) {
        return std::ranges::all_of(settings.AllTasks, [&](const CustomizationTaskModel& task) {
            return task.ThemeId != set.SetId || IsForLaterVersion(task);
        });
    });
}

// ---- Cash ----

int KitchenCustomizationController::GetCurrentCash() const { return std::max(Kitchen().Cash, 0); }

Ref<AbstractPopupController> KitchenCustomizationController::CreateEarnCurrencyPopup() {
    return LoadScreen<CustomizationEarnCurrencyPopup>(CustomizationEarnCurrencyPopup::PopupPath);
}

void KitchenCustomizationController::AddToLevelReport(LevelReport& report) const {
    report.Add("cash_collected", quantityEarnedFromLevel);
}

// The save that follows the win writes the cash together with the next level.
void KitchenCustomizationController::LevelWon(GameProgressionMode progression) {
    // Cleared before the early return, so that a win without cash does not report the amount of
    // the level before.
    quantityEarnedFromLevel = 0;
    if (progression != GameProgressionMode::Standard || isPlayingMiniGame()) return;
    inScene.WaitForAnimation = player.ReachedLevel() > secondKitchenTutorialLevel;
    // The cap is applied before the addition, so the sum can't pass MaxCash: 9,999,999 becomes
    // 9,999,998 and then 9,999,999 again. A negative amount in the save counts as 0 and ends as 1.
    Kitchen().Cash = std::min(GetCurrentCash(), MaxCash - CashPerLevel) + CashPerLevel;
    // Set by hand, since SaveSoon does not mark the copy as the newest one.
    Kitchen().LastUpdated = TimeUtils::GetUtcNow();
    quantityEarnedFromLevel = CashPerLevel;
    SaveSoon();
}

// GetItemsToWin calls this too, so the same item stands for what a win brings and what a loss
// costs.
void KitchenCustomizationController::GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (HasFlags(accepted, WinLossRewardIconFlag::KitchenCustomization) && CanEarnCash())
        items.push_back({.picture = cashPicture, .quantity = CashPerLevel});
}

// ---- Tasks ----

const TaskIds& KitchenCustomizationController::GetCompletedTasksIds() const { return Kitchen().CompletedTasksIds; }

const std::vector<std::string>& KitchenCustomizationController::GetCompletedSetIds() const {
    return Kitchen().CompletedTaskSetIds;
}

// Completed sets are recorded by theme. The first set therefore turns into three ids, and any
// other set into its own.
std::vector<std::string> KitchenCustomizationController::ThemesOfSet(const std::string& setId) {
    if (setId == FtueSetId) return {"Classic", "Coastal", "Modern1"};
    return {setId};
}

// The first set needs all three of its themes in the list; with only "Classic" and "Coastal" there
// it is still open.
bool KitchenCustomizationController::IsCompleted(const CustomizationTasksSetModel& set) const {
    return std::ranges::all_of(ThemesOfSet(set.SetId),
                               [&](const std::string& id) { return Contains(GetCompletedSetIds(), id); });
}

void KitchenCustomizationController::RecordAsCompleted(const CustomizationTasksSetModel& set) {
    for (const std::string& id : ThemesOfSet(set.SetId)) AddOnce(Kitchen().CompletedTaskSetIds, id);
}

// The first set in the order of the settings that is not recorded as completed. It is returned as
// a copy, which outlives an update of the settings.
std::optional<CustomizationTasksSetModel> KitchenCustomizationController::GetCurrentTasksSet() const {
    for (const CustomizationTasksSetModel& set : tasksSets)
        if (!IsCompleted(set)) return set;
    return {};
}

// Goes by the recorded groups alone and ignores the recorded sets. A group whose tasks are all
// done stays the current one until CompleteGroup has recorded it.
std::optional<CustomizationTasksGroupModel> KitchenCustomizationController::GetCurrentTasksGroup() const {
    for (const CustomizationTasksSetModel& set : tasksSets)
        for (const CustomizationTasksGroupModel& group : set.SetGroups)
            if (!Contains(Kitchen().CompletedTaskGroupsIds, group.TaskGroupId)) return group;
    return {};
}

std::vector<CustomizationTaskModel> KitchenCustomizationController::GetAvailableTasks() const {
    auto group = GetCurrentTasksGroup();
    if (!group) return {};
    auto isCompleted = [&](const std::string& id) { return Contains(GetCompletedTasksIds(), id); };
    // Thins out the copy, not the sets themselves. Requirements are looked up among all completed
    // tasks, so they may name tasks of earlier groups.
    std::erase_if(group->GroupTasks, [&](const CustomizationTaskModel& task) {
        return isCompleted(task.TaskId) || task.MinLevelRequirement > player.ReachedLevel() || IsForLaterVersion(task)
               || !std::ranges::all_of(task.TaskCompletionRequirements, isCompleted);
    });
    return group->GroupTasks;
}

// Counts what can be bought right now; tasks that such a purchase would open are not included.
// With 5 cash and prices of 3, 1 and 2 it takes 1 and 2, has 2 left, and returns 2.
int KitchenCustomizationController::GetTasksPurchasable() const {
    std::vector<CustomizationTaskModel> tasks = GetAvailableTasks();
    std::ranges::sort(tasks, {}, &CustomizationTaskModel::CashPrice);
    int cash = GetCurrentCash(), count = 0;
    for (const CustomizationTaskModel& task : tasks) {
        // The prices ascend, so no later task can be cheaper than the one that is too dear.
        if (task.CashPrice > cash) break;
        cash -= task.CashPrice;
        ++count;
    }
    return count;
}

void KitchenCustomizationController::CompleteTask(const CustomizationTaskModel& task, bool updateInterface,
                                                  bool freeTask) {
    // Without this, a second call for the same task would take the price again.
    if (Contains(GetCompletedTasksIds(), task.TaskId)) return;
    Complete(task, freeTask, Celebration::Yes);
    // One save after all changes, so that payment, looks, group, set and present are written
    // together.
    SaveProgress();
    if (!updateInterface) return;
    UpdateTasksBadge(false);
    UpdateCashView();
    OnRefreshKitchenTab.Raise();
}

void KitchenCustomizationController::Complete(const CustomizationTaskModel& task, bool isFree,
                                              Celebration celebration) {
    KitchenCustomizationModel& kitchen = Kitchen();
    // A look that is unlocked already keeps its state, so a selected one does not turn into a new
    // one.
    for (const std::string& option : task.UnlockedOptionsIds) Unlock(option, CustomizationOptionState::New);
    if (!isFree) kitchen.Pay(task.CashPrice);
    AddOnce(kitchen.CompletedTasksIds, task.TaskId);
    // If the task is taken back later, it counts as new again.
    std::erase(kitchen.TasksSeenAsAvailable, task.TaskId);
    // The task has to be in the completed list by now, as both calls measure completion by it. The
    // group comes first: it sets the hamper's visual to 0, and a completed set then replaces that
    // with 1.
    CompleteGroup(celebration);
    CompleteSet(celebration);
    ResetTaskReminders();
}

// The present goes into the depot, and so into the save that records the group.  It counts as today's daily reward.
void KitchenCustomizationController::CompleteGroup(Celebration celebration) {
    KitchenCustomizationModel& kitchen = Kitchen();
    // The group just finished is not recorded yet, so it is still the one returned here, provided
    // that the groups before it are recorded.
    auto group = GetCurrentTasksGroup();
    if (!group || group->GetCompletionPercentage(kitchen.CompletedTasksIds) < 100) return;
    kitchen.CompletedTaskGroupsIds.push_back(group->TaskGroupId);
    // The flag is read and cleared before the return, so it is used up by one group even if there
    // is to be no celebration anyway.
    const bool isSkipped = std::exchange(kitchen.SkipCelebration, false);
    if (isSkipped || celebration == Celebration::No) return;
    kitchen.RewardHamperVisualId = 0;
    rewards.CreateReward(RewardType::eCustomizationTaskGroup, player.ReachedLevel(),
                         {.reason = "kitchen:" + group->TaskGroupId});
    player.Model<DailyRewardModel>()->MarkRewardGiven();
}

void KitchenCustomizationController::CompleteSet(Celebration celebration) {
    KitchenCustomizationModel& kitchen = Kitchen();
    auto set = GetCurrentTasksSet();
    if (!set || set->GetCompletionPercentage(kitchen.CompletedTasksIds) < 100) return;
    // Recorded before the next set is asked for below, or GetCurrentTasksSet would return this one
    // again.
    RecordAsCompleted(*set);
    if (celebration == Celebration::No) return;
    RewardCustomizationTasksSetId = set->SetId;
    kitchen.RewardHamperVisualId = 1;
    kitchen.CanShowNewSetCeremony = true;
    // After the last set there is no next one, and nothing is added.
    if (auto next = GetCurrentTasksSet()) AddOnce(kitchen.SetsToShowUnlockCeremonyFor, next->SetId);
}

bool KitchenCustomizationController::IsTaskNew(const std::string& taskId) const {
    return !Contains(Kitchen().TasksSeenAsAvailable, taskId);
}

// Does not save; the mark reaches the disk with whichever save comes next.
void KitchenCustomizationController::MarkTaskAsSeenAsAvailable(const std::string& taskId) {
    AddOnce(Kitchen().TasksSeenAsAvailable, taskId);
}

// Does nothing while the scene has no badge.
void KitchenCustomizationController::UpdateTasksBadge(bool animate) {
    if (inScene.CustomizationTasksBadge) inScene.CustomizationTasksBadge->SetBadgeValue(GetTasksPurchasable(), animate);
}

void KitchenCustomizationController::ReBlockFtueTasks(const std::string& taskId) {
    KitchenCustomizationModel& kitchen = Kitchen();
    auto task = std::ranges::find(settings.AllTasks, taskId, &CustomizationTaskModel::TaskId);
    // The erasing doubles as a test: a task that was not completed ends the method here, before
    // any refund.
    if (task == settings.AllTasks.end() || std::erase(kitchen.CompletedTasksIds, taskId) == 0) return;
    // Group and set are opened again as well. Otherwise GetCurrentTasksGroup would pass over the
    // group and the task could not be offered.
    std::erase(kitchen.CompletedTaskGroupsIds, task->TaskGroupId);
    for (const std::string& set : ThemesOfSet(task->ThemeId)) std::erase(kitchen.CompletedTaskSetIds, set);
    for (const std::string& id : task->UnlockedOptionsIds)
        if (auto* option = kitchen.FindOption(id)) option->OptionState = CustomizationOptionState::Locked;
    // The state is written directly, since Select refuses a look that is locked. For T1 this puts
    // "Dirty_CabinetDirty" back.
    if (auto dirty = dirtyOptionToReapplyForTask.find(taskId); dirty != dirtyOptionToReapplyForTask.end())
        if (auto* option = kitchen.FindOption(dirty->second)) option->OptionState = CustomizationOptionState::Selected;
    kitchen.Refund(task->CashPrice);
    // Makes CompleteGroup leave out the present for the next group that is completed.
    if (!kitchen.CompletedTaskGroupsIds.empty()) kitchen.SkipCelebration = true;
    kitchen.TakenBackAt = TimeUtils::GetUtcNow();
}

// ---- What is still to be shown ----

std::optional<int> KitchenCustomizationController::RewardDueForTaskGroupCompletion() const {
    return rewards.GetUnredeemedReward(RewardType::eCustomizationTaskGroup);
}

// Until then the player has not seen the kitchen, or is taught its first tasks.
static bool IsFirstHourOver() { return HomeServices::Current().RefreshFTUEState() == FTUEState::eFTUEFinished; }

// CompleteSet sets the flag after the last set, too. The question for a current group keeps the
// ceremony from opening with nothing to reveal.
bool KitchenCustomizationController::CanShowNewSetCeremony() const {
    return Kitchen().CanShowNewSetCeremony && GetCurrentTasksGroup() && IsFirstHourOver();
}

// A new set that no step of the home screen has shown, as when the last one was completed at home.
void KitchenCustomizationController::OnHomeIdle() {
    if (CanShowNewSetCeremony()) CustomizationTasksPopup::Open("NewSetRevealing");
}

void KitchenCustomizationController::MarkNewSetCeremonyShown() {
    Kitchen().CanShowNewSetCeremony = false;
    // No hurry is needed: if this save is lost, the ceremony is merely shown once more.
    SaveSoon();
    OnRefreshKitchenTab.Raise();
}

bool KitchenCustomizationController::ShouldShowUnlockAnimationForSet(const std::string& setId) const {
    return Contains(Kitchen().SetsToShowUnlockCeremonyFor, setId);
}

void KitchenCustomizationController::MarkSetUnlockCeremonyAsShown(const std::string& setId) {
    // The event is raised only if the id was in the list, so marking a set twice tells the
    // listeners once.
    if (std::erase(Kitchen().SetsToShowUnlockCeremonyFor, setId) > 0) OnNewSetSeen.Raise();
}

bool KitchenCustomizationController::HasNewSet() const { return !Kitchen().SetsToShowUnlockCeremonyFor.empty(); }

// Each completed task starts the reminders afresh, with the full number and the initial wait.
// Complete leaves the saving to its caller.
void KitchenCustomizationController::ResetTaskReminders() {
    Kitchen().AutoTaskRemindersShown = 0;
    Kitchen().NextTimeAutoTaskReminderCanBeShown =
        TimeUtils::GetUtcNow() + settings.TimeBeforeInitialTasksPopupAutoOpenTriggered;
}

bool KitchenCustomizationController::CanShowTasksReminderPopup() const {
    return Kitchen().AutoTaskRemindersShown < settings.TasksPopupAutoOpenCap
           && TimeUtils::GetUtcNow() >= Kitchen().NextTimeAutoTaskReminderCanBeShown && GetTasksPurchasable() > 0
           && IsFirstHourOver();
}

void KitchenCustomizationController::TaskReminderPopupShown() {
    // The counter goes up before the comparison. With a cap of 3, the first two reminders set the
    // time of the next; the third sets none, as the cap blocks any more until ResetTaskReminders.
    if (++Kitchen().AutoTaskRemindersShown < settings.TasksPopupAutoOpenCap)
        Kitchen().NextTimeAutoTaskReminderCanBeShown = TimeUtils::GetUtcNow() + settings.TasksPopupAutoOpenFrequency;
    Save();
}

// ---- Looks ----

bool KitchenCustomizationController::Unlock(const std::string& optionId, CustomizationOptionState state) {
    auto* option = Kitchen().FindOption(optionId);
    // Only a locked look changes, so the result tells the caller whether there is anything to
    // save.
    if (!option || option->OptionState != CustomizationOptionState::Locked) return false;
    option->OptionState = state;
    return true;
}

void KitchenCustomizationController::UnlockOption(const std::string& optionId, bool noneOption) {
    // The none option skips the state New, so it does not add to GetNumberOfNewOptions.
    if (Unlock(optionId, noneOption ? CustomizationOptionState::Default : CustomizationOptionState::New)) Save();
}

void KitchenCustomizationController::SeenOption(const std::string& optionId) {
    auto* option = Kitchen().FindOption(optionId);
    // A selected look must not fall back to Default just because it was seen, so anything but New
    // is left alone.
    if (!option || option->OptionState != CustomizationOptionState::New) return;
    option->OptionState = CustomizationOptionState::Default;
    Save();
}

bool KitchenCustomizationController::HasOptionUnlocked(const std::string& optionId) const {
    auto* option = GetOptionModel(optionId);
    return option && option->OptionState != CustomizationOptionState::Locked;
}

const CustomizationOptionModel* KitchenCustomizationController::GetOptionModel(const std::string& optionId) const {
    return Kitchen().FindOption(optionId);
}

void KitchenCustomizationController::SelectAndSaveCustomizationOption(Category category, const std::string& optionId) {
    if (Select(category, optionId)) SaveProgress();
}

// Refuses a look that is not in the slot or is still locked. True means that the look is selected
// now, even if it was so before.
bool KitchenCustomizationController::Select(Category category, const std::string& optionId) {
    auto* slot = KitchenCustomizationData.GetCategorySoByCategory(category);
    if (!slot || !slot->GetOptionSoByOptionId(optionId) || !HasOptionUnlocked(optionId)) return false;
    for (const KitchenCustomizationOptionSO* other : slot->AllOptions)
        if (auto* option = Kitchen().FindOption(other->OptionID)) {
            // Keeps one selected look in the slot. The former one becomes Default, while locked
            // and new ones keep their state.
            if (other->OptionID == optionId)
                option->OptionState = CustomizationOptionState::Selected;
            else if (option->OptionState == CustomizationOptionState::Selected)
                option->OptionState = CustomizationOptionState::Default;
        }
    return true;
}

std::string KitchenCustomizationController::SelectedOption(Category category) const {
    auto* slot = KitchenCustomizationData.GetCategorySoByCategory(category);
    std::string selected;
    // An unknown slot gives an empty list, and so an empty id.
    for (const KitchenCustomizationOptionSO* look : slot ? slot->AllOptions : KitchenOptions()) {
        auto* option = GetOptionModel(look->OptionID);
        const bool isSelected = option && option->OptionState == CustomizationOptionState::Selected;
        // A selected look replaces the none option wherever it stands in the list, whereas the
        // none option only fills in while nothing has been found.
        if (isSelected || (look->IsNoneOption && selected.empty())) selected = look->OptionID;
    }
    return selected;
}

KitchenCustomizationController::OptionList
KitchenCustomizationController::ListOptions(const std::string& nameKey, const KitchenOptions& options) const {
    OptionList list = {.nameKey = nameKey, .options = {}};
    // Follows the order of the definition and copies the saved states. A look that the save does
    // not hold is left out.
    for (const KitchenCustomizationOptionSO* look : options)
        if (auto* option = GetOptionModel(look->OptionID);
            option && (DebugDirtyOptionsEnabled || !IsOptionDirty(look->OptionID)))
            list.options.push_back(*option);
    return list;
}

KitchenCustomizationController::OptionList
KitchenCustomizationController::CustomizationOptionsOfCategory(Category category) const {
    auto* slot = KitchenCustomizationData.GetCategorySoByCategory(category);
    return slot ? ListOptions(slot->CategoryDisplayName, slot->AllOptions) : OptionList();
}

KitchenCustomizationController::OptionList
KitchenCustomizationController::CustomizationOptionsOfTheme(const std::string& themeId) const {
    auto* theme = TryGetThemeSoById(themeId);
    return theme ? ListOptions(theme->ThemeNameLocKey, theme->ThemeOptions) : OptionList();
}

int KitchenCustomizationController::GetNumberOfNewOptions() const {
    return int(std::ranges::count(Kitchen().AllCustomizationOptions, CustomizationOptionState::New,
                                  &CustomizationOptionModel::OptionState));
}

// Dirty looks are replaced slot by slot, and slots that show anything else are not touched.
bool KitchenCustomizationController::CheckForDirtyOptions() {
    bool hasChanged = false;
    for (const KitchenCustomizationCategorySO& slot : KitchenCustomizationData.Categories) {
        if (!IsOptionDirty(SelectedOption(slot.CustomizationCategory))) continue;
        // Tries the slot's default looks in turn and stops at the first that Select accepts. If
        // all of them are locked, the dirty look stays.
        for (const KitchenCustomizationOptionSO* look : slot.AllOptions)
            if (Contains(settings.KitchenDefaults, look->OptionID)
                && Select(slot.CustomizationCategory, look->OptionID)) {
                hasChanged = true;
                break;
            }
    }
    // LastUpdated stays as it is, so this tidying does not make the copy count as newer in a
    // merge.
    if (hasChanged) Save();
    return hasChanged;
}

bool KitchenCustomizationController::SelectDefaultLooks() {
    bool hasChanged = false;
    // Select runs for each known default, whatever the ones before it returned. If two belong to
    // the same slot and are unlocked, the later one wins.
    for (const std::string& id : settings.KitchenDefaults)
        if (auto* look = GetOptionData(id)) hasChanged |= Select(look->CustomizationCategory, id);
    return hasChanged;
}

void KitchenCustomizationController::ResetKitchenToSystemDefaultVisuals() {
    if (SelectDefaultLooks()) SaveProgress();
}

bool KitchenCustomizationController::HasReachedUnlockLevel() const { return player.ReachedLevel() >= UnlockLevel(); }

bool KitchenCustomizationController::CanCustomizeKitchen() const {
    // Dirty looks don't count, as players are not offered them.
    return std::ranges::any_of(Kitchen().AllCustomizationOptions, [](const CustomizationOptionModel& option) {
        return option.OptionState != CustomizationOptionState::Locked && !IsOptionDirty(option.OptionID);
    });
}

// Adds up in the model without saving, so it may be called often.
void KitchenCustomizationController::AddViewTime(int seconds) { Kitchen().TotalTimeSpentViewingOptions += seconds; }

void KitchenCustomizationController::OnEnterCustomizationMode() {
    KitchenSceneElements::ShowHideElements(false);
    inScene.ShowHideCategoryButtons(true);
}

void KitchenCustomizationController::OnExitCustomizationMode() {
    KitchenSceneElements::ShowHideElements(true);
    inScene.ShowHideCategoryButtons(false);
    // Raised last, so that listeners find the scene's elements restored and the category buttons
    // hidden.
    OnExit.Raise();
}
