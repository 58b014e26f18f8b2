#pragma once
#include "CustomizationTasksSetModel.h"
#include "KitchenCustomizationSettingsModel.h"
#include "KitchenSceneElements.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/menu/IKitchenCash.h"
#include "game/menu/services/IHomeListener.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"

class GlobalRemoteSettingsProvider;
class IKitchenMode;
class Player;
class RewardManager;

// The kitchen that the player furnishes.  Won levels earn cash, cash buys tasks, and a task unlocks new looks for a
// slot. Tasks come in groups, each of which ends in a present, and groups in sets.  This class owns the rules and all
// changes of the kitchen's save; buying a task is one change and one save.
//
// A load or a merge replaces the save's models, and an update of the settings all tasks.  So screens remember ids, and
// ask again with them.
class KitchenCustomizationController : public IMetaGameFeature,
                                       public ILevelResultListener,
                                       public IWinLoseItemsProvider,
                                       public IHomeListener,
                                       public IKitchenCash {
public:
    static constexpr int CashPerLevel = 1, MaxCash = 9'999'999;
    static constexpr auto FtueSetId = "FTUE";  // of the first set, which stands for three themes at once
    using Category = KitchenCustomizationCategoriesEnum;

    KitchenCustomizationController(Player& player, GlobalRemoteSettingsProvider& remoteSettings, RewardManager& rewards,
                                   const KitchenCustomizationSO& data);
    static Ref<KitchenCustomizationController> Find();  // that of the running game, for screens
    Task<> Init() override;

    const KitchenCustomizationSO& KitchenCustomizationData;
    KitchenSceneElements inScene;

    // ---- What others fill ----
    Ref<IKitchenMode> mode;                                   // while the home screen exists
    std::function<void()> resetTutorialRequirements = [] {};  // before the first screen
    std::function<bool()> isPlayingMiniGame = [] { return false; };
    std::function<bool()> isCashWithheld = [] { return false; };  // by the league, or on the side map
    // The popups that the mode opens on its way, set up but not launched.  One that is missing is passed over.
    using CreatePopup = std::function<Ref<AbstractPopupController>(const std::string&)>;
    CreatePopup createTasksPopup;                            // for a context, which analytics are told
    CreatePopup createSetsHubPopup, createSetCompletePopup;  // for the id of a set

    Event<> OnRefreshKitchenTab, OnNewSetSeen;
    Event<> OnExit;                    // the player has stopped furnishing
    Event<> OnDebugForceVisualUpdate;  // looks have changed behind the back of the screens: by a merge, or a tester

    // ---- Cash ----
    int GetCurrentCash() const override;
    void UpdateCashView() { OnCashUpdated.Raise(GetCurrentCash()); }
    bool CanEarnCash() const { return !isCashWithheld(); }
    int GetCollectedQuantityPreviousLevel() const override { return quantityEarnedFromLevel; }
    void ResetCollectedQuantityPreviousLevel() { quantityEarnedFromLevel = 0; }
    Ref<AbstractPopupController> CreateEarnCurrencyPopup() override;

    void LevelEntered(GameProgressionMode) override { quantityEarnedFromLevel = 0; }
    void LevelWon(GameProgressionMode progression) override;
    void AddToLevelReport(LevelReport& report) const override;
    void LevelLost(GameProgressionMode) override { quantityEarnedFromLevel = 0; }
    bool HasItemsToLose() const override { return CanEarnCash(); }
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    void GetItemsToWin(WinLoseItems& items, const AcceptedIcons& accepted) const override {
        GetItemsToLose(items, accepted);
    }

    // ---- Tasks ----
    const std::vector<CustomizationTasksSetModel>& TasksSetModels() const { return tasksSets; }
    const std::vector<CustomizationTaskModel>& GetAllTasks() const { return settings.AllTasks; }
    std::optional<CustomizationTasksSetModel> GetCurrentTasksSet() const;  // nothing: all are completed
    std::optional<CustomizationTasksGroupModel> GetCurrentTasksGroup() const;
    std::vector<CustomizationTaskModel> GetAvailableTasks() const;  // of the current group, at any price
    const TaskIds& GetCompletedTasksIds() const;
    const std::vector<std::string>& GetCompletedSetIds() const;
    static std::vector<std::string> ThemesOfSet(const std::string& setId);
    int GetTasksPurchasable() const;  // how many of them the cash buys, cheapest first

    // Pays for a task, or takes it for free, and unlocks its looks.  The caller has compared price and cash.  A task
    // that is completed already costs nothing and changes nothing.
    void CompleteTask(const CustomizationTaskModel& task, bool updateInterface = true, bool freeTask = false);
    bool IsTaskNew(const std::string& taskId) const;
    void MarkTaskAsSeenAsAvailable(const std::string& taskId);
    void UpdateTasksBadge(bool animate);
    void ReBlockFtueTasks(const std::string& taskId);  // takes a task back, for the tutorial; the caller saves

    // ---- What is still to be shown ----
    std::optional<int> RewardDueForTaskGroupCompletion() const;  // in the depot; opening its hamper ends that
    std::string RewardCustomizationTasksSetId;  // the set that was just completed; whoever shows it clears this
    bool CanShowNewSetCeremony() const;
    void OnHomeIdle() override;
    void MarkNewSetCeremonyShown();
    bool ShouldShowUnlockAnimationForSet(const std::string& setId) const;
    void MarkSetUnlockCeremonyAsShown(const std::string& setId);
    bool HasNewSet() const;  // that has yet to be marked so
    bool CanShowTasksReminderPopup() const;
    void TaskReminderPopupShown();

    // ---- Looks ----
    void UnlockOption(const std::string& optionId, bool noneOption = false);
    void SeenOption(const std::string& optionId);
    bool HasOptionUnlocked(const std::string& optionId) const;
    const CustomizationOptionModel* GetOptionModel(const std::string& optionId) const;  // valid until the next load
    const KitchenCustomizationOptionSO* GetOptionData(const std::string& optionId) const {
        return KitchenCustomizationData.GetOptionSoByOptionId(optionId);
    }
    void SelectAndSaveCustomizationOption(Category category, const std::string& optionId);  // a locked one: no change
    std::string SelectedOption(Category category) const;  // its id, or that of the none option; empty for neither

    struct OptionList {
        std::string nameKey;  // of the slot or the theme; empty if there is no such
        std::vector<CustomizationOptionModel> options;
    };
    OptionList CustomizationOptionsOfCategory(Category category) const;
    OptionList CustomizationOptionsOfTheme(const std::string& themeId) const;
    int GetNumberOfNewOptions() const;
    static bool IsOptionDirty(const std::string& optionId) { return optionId.starts_with("Dirty_"); }
    bool CheckForDirtyOptions();                // puts an unlocked default look over each dirty one; true: it did
    void ResetKitchenToSystemDefaultVisuals();  // to those default looks that are unlocked
    const KitchenCustomizationThemeSO* TryGetThemeSoById(const std::string& themeId) const {
        return KitchenCustomizationData.GetThemeSoByThemeId(themeId);
    }

    int UnlockLevel() const { return settings.CustomizationModeUnlockLevel; }
    int SeasonalOptionsUnlockLevel() const { return settings.SeasonalOptionsUnlockLevel; }
    bool HasReachedUnlockLevel() const;
    bool CanCustomizeKitchen() const;  // there is a look to choose
    void AddViewTime(int seconds);
    void OnEnterCustomizationMode();
    void OnExitCustomizationMode();

    // ---- For testers, who jump through its progress by game/debug/cheats/KitchenJumps.h ----
    bool DebugDirtyOptionsEnabled = false;  // they are listed, too
    bool DebugForceSetReveal = false;       // the task list always reveals a new set
    bool TaskLevelProgressLinked = true;    // a jump to another level sets the kitchen up anew

private:
    friend class KitchenJumps;
    enum class Celebration { No, Yes };

    KitchenCustomizationModel& Kitchen() const;
    void Save();
    void SaveSoon();      // what the next start would do again, or what another save follows
    void SaveProgress();  // as the newest copy, which decides what is shown after a merge
    void SaveReset();     // no merge brings back what was taken away
    void UpdateSettings();
    bool IsForLaterVersion(const CustomizationTaskModel& task) const;  // this one does not know its look

    // ---- Bringing a save up to date (KitchenSetup.cpp) ----
    void OnNewModels();
    void BringUpToDate();
    void AddMissingOptions();
    void RecordCompletedGroupsAndSets();
    void SetUpFirstTime();
    void BuyWholeGroups();

    void Complete(const CustomizationTaskModel& task, bool isFree, Celebration celebration);
    void CompleteGroup(Celebration celebration);
    void CompleteSet(Celebration celebration);
    bool IsCompleted(const CustomizationTasksSetModel& set) const;
    void RecordAsCompleted(const CustomizationTasksSetModel& set);
    void ResetTaskReminders();

    bool Unlock(const std::string& optionId, CustomizationOptionState state);
    bool SelectDefaultLooks();
    bool Select(Category category, const std::string& optionId);
    OptionList ListOptions(const std::string& nameKey, const KitchenOptions& options) const;

    Player& player;
    GlobalRemoteSettingsProvider& remoteSettings;
    RewardManager& rewards;
    KitchenCustomizationSettingsModel settings;
    std::vector<CustomizationTasksSetModel> tasksSets;
    int quantityEarnedFromLevel = 0;
};
