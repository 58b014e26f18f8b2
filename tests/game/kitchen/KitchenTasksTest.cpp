/*
 * Tests the kitchen's rules mainly through its controller: prices, unlocked looks, presents for
 * finished groups, catching up for late players, cash from wins and reminders. The fixture
 * replaces the saved model and lets the controller fill it in again, so a test can begin at any
 * level. Separate tests cover the progress bar and the content check. The last pair kills a child
 * process while it buys tasks and compares what is left on disk with the content's own prices and
 * groups.
 */
#include "game/ChildGame.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/kitchen/customization/KitchenCheck.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/tasks/TasksProgressBar.h"
#include "game/save/PlayerStateController.h"
#include "game/settings/TestSettings.h"
#include "game/shop/dailyreward/DailyRewardModel.h"

namespace {
// Counts the presents without redeeming them. The manager is given the ids seen so far and returns
// another reward, so each id has to be noted at once or the loop would not end. Rewards of other
// types are passed over but not counted.
int WaitingPresents() {
    int count = 0;
    std::vector<int> seen;
    while (auto reward = Made<RewardManager>().GetUnredeemedReward(seen)) {
        seen.push_back(reward->rewardId);
        count += reward->type == RewardType::eCustomizationTaskGroup;
    }
    return count;
}

struct Kitchen : RunningGame {
    static KitchenCustomizationController& Controller() { return *KitchenCustomizationController::Find(); }
    static KitchenCustomizationModel& Saved() { return *Project().Player->Model<KitchenCustomizationModel>(); }

    // As if a save arrived that has never seen a kitchen.
    static void BeginAt(int level) {
        // The level has to be set first: when the empty model is filled in, the cash for the
        // levels already won is worked out from it.
        Project().Player->SetLevelToPlay(level);
        Saved() = {};
        Project().Player->Models.FinishSettingNewDataModels();
    }
    // Asks for the list again before each purchase, because a purchase changes it. There must be
    // at least count tasks left, as front() is not guarded.
    static void Buy(int count) {
        for (; count > 0; --count) Controller().CompleteTask(Controller().GetAvailableTasks().front());
    }
};

std::vector<CustomizationTaskModel> Tasks(const std::string& json) {
    std::vector<CustomizationTaskModel> tasks;
    FromJson(ParseJson(json), tasks);
    return tasks;
}
}

TEST_F(Kitchen, ATaskCostsItsPriceAndUnlocksLooksAndTheLastOfAGroupBringsOnePresent) {
    BeginAt(1);
    KitchenJumps(Controller()).SetCash(10);
    EXPECT_EQ(Controller().SelectedOption(KitchenCustomizationCategoriesEnum::Cabinet), "Dirty_CabinetDirty");
    EXPECT_EQ(Controller().GetTasksPurchasable(), 3);  // the fourth waits for the first two

    // Kept by value, so the same task can be handed in again after it has been bought.
    const CustomizationTaskModel first = Controller().GetAvailableTasks().front();
    Controller().CompleteTask(first);
    Controller().CompleteTask(first);  // a second tap pays nothing
    EXPECT_EQ(Controller().GetCurrentCash(), 9);
    EXPECT_TRUE(Controller().HasOptionUnlocked("Coastal_Cabinet"));
    EXPECT_FALSE(Controller().HasOptionUnlocked("Coastal_Sink"));

    Buy(2);
    EXPECT_EQ(WaitingPresents(), 0);
    const auto daily = Project().Player->Model<DailyRewardModel>();
    EXPECT_EQ(daily->LastClaimedUtcMidnight, 0);
    // The fourth purchase after the first one and the two above, which completes FTUE1 and moves
    // the player on to FTUE2.
    Buy(1);
    EXPECT_EQ(WaitingPresents(), 1);
    EXPECT_EQ(daily->LastClaimedUtcMidnight, TimeUtils::GetPreviousUtcMidnight()) << "counts as today's reward";
    EXPECT_EQ(Controller().GetCurrentTasksGroup()->TaskGroupId, "FTUE2");
    Buy(13);
    EXPECT_EQ(WaitingPresents(), 5);
    EXPECT_EQ(Controller().GetCompletedSetIds(), (std::vector<std::string>{"Classic", "Coastal", "Modern1"}));
    // Raised by hand, as no real merge takes place here. The controller must then name the
    // finished set that the player has not been shown.
    Project().Player->Models.OnNewDataModelsSet.Raise();  // a save was merged before the player was told
    EXPECT_EQ(Controller().RewardCustomizationTasksSetId, "FTUE");
    EXPECT_TRUE(Controller().ShouldShowUnlockAnimationForSet("Farmhouse"));
}

TEST_F(Kitchen, APlayerWhoMeetsItLateHasTheCashOfTheWonLevelsAndWholeGroupsWithoutPresents) {
    struct Case {
        int level, cash, tasks;
        const char* group;
    };
    // Each won level is worth 1, so level 10 starts with 9. Eight tasks in whole groups cost 8 and
    // leave 1; returning T1 makes that 7 tasks and 2 cash. At level 4 the cash of 3 can't buy the
    // four tasks of the first group, so nothing is bought.
    for (const Case& late : {Case{1, 0, 0, "FTUE1"}, Case{4, 3, 0, "FTUE1"},  // not enough for the whole group
                             Case{10, 2, 7, "FTUE1"},                         // T1 is given back with its price
                             Case{25, 3, 20, "FTUE1"}}) {                     // and so is the set that it belongs to
        BeginAt(late.level);
        EXPECT_EQ(Controller().GetCurrentCash(), late.cash) << late.level;
        EXPECT_EQ(Controller().GetCompletedTasksIds().size(), late.tasks) << late.level;
        EXPECT_EQ(Controller().GetCurrentTasksGroup()->TaskGroupId, late.group) << late.level;
        EXPECT_EQ(Controller().GetAvailableTasks().front().TaskId, "T1") << late.level;
        EXPECT_EQ(WaitingPresents(), 0);
    }
    // These look at the last case, level 25: the cabinet is shabby again because T1 was given
    // back, while the stove keeps the look from its bought task.
    EXPECT_EQ(Controller().SelectedOption(KitchenCustomizationCategoriesEnum::Cabinet), "Dirty_CabinetDirty");
    EXPECT_EQ(Controller().SelectedOption(KitchenCustomizationCategoriesEnum::Stove), "Classic_Stove");
    Buy(1);
    EXPECT_EQ(WaitingPresents(), 0);  // that group had been bought for him
}

TEST_F(Kitchen, ASaveFromElsewhereGetsTheLooksThatItLacksAndThoseOfItsTasks) {
    // The save names two completed tasks but holds none of their looks, and it brings an entry of
    // its own that must survive the filling in.
    Saved().AllCustomizationOptions = {{"Coastal_Sink", CustomizationOptionState::Selected}, {"Gone_Sink"}};
    Saved().CompletedTasksIds = {"T1", "T3"};
    Project().Player->Models.FinishSettingNewDataModels();
    // T1 is the cabinet's task, so its look has to appear, marked as new.
    EXPECT_EQ(Controller().GetOptionModel("Classic_Cabinet")->OptionState, CustomizationOptionState::New);
    EXPECT_EQ(Controller().SelectedOption(KitchenCustomizationCategoriesEnum::Sink), "Coastal_Sink");
    EXPECT_TRUE(Controller().GetOptionModel("Gone_Sink"));
}

TEST_F(Kitchen, OnlyAnUnlockedLookCanBeChosenAndTheChoiceWinsAMerge) {
    BeginAt(1);
    using enum KitchenCustomizationCategoriesEnum;
    const KitchenCustomizationModel before = Saved();
    // The clock must move on after the copy was taken, or the choice could not get a later stamp
    // than the one in before.
    clock.skipped += 60s;
    Step();
    // Still locked, so the choice is ignored and the window stays as it was.
    Controller().SelectAndSaveCustomizationOption(Window, "Diner_Window");
    EXPECT_EQ(Controller().SelectedOption(Window), "Dirty_WindowDirty");
    Controller().UnlockOption("Diner_Window");
    Controller().SelectAndSaveCustomizationOption(Window, "Diner_Window");
    EXPECT_EQ(Controller().SelectedOption(Window), "Diner_Window");
    EXPECT_GT(Saved().LastUpdated, before.LastUpdated);
}

TEST_F(Kitchen, OnlyWinsOfTheMainLevelsEarnCashAndNeverAboveTheLimit) {
    BeginAt(1);
    // Answers true for all the wins below, and the Standard one is still expected to add its 1.
    Controller().isCashWithheld = [] { return true; };  // the league begins with the last of these wins
    for (auto [mode, cash, earned] : {std::tuple(GameProgressionMode::SideMap, 0, 0),
                                      {GameProgressionMode::EndOfContent, 0, 0},
                                      {GameProgressionMode::Standard, 1, 1}}) {
        Controller().LevelWon(mode);
        EXPECT_EQ(Controller().GetCurrentCash(), cash);
        // Tells of the latest win alone, so a win that earns nothing must read 0.
        EXPECT_EQ(Controller().GetCollectedQuantityPreviousLevel(), earned);
        LevelAccountData account;
        // What the controller adds to the report is read back from account, which is new in each
        // round so that amounts don't pile up.
        LevelReport report = {account, account.Earned};
        Controller().AddToLevelReport(report);
        EXPECT_EQ(account.Earned["cash_collected"], earned);
    }
    // Starts exactly at the limit, where one more win must change nothing.
    KitchenJumps(Controller()).SetCash(KitchenCustomizationController::MaxCash);
    Controller().LevelWon(GameProgressionMode::Standard);
    EXPECT_EQ(Controller().GetCurrentCash(), KitchenCustomizationController::MaxCash);
}

TEST_F(Kitchen, SellsNoLookThatOnlyALaterVersionHas) {
    TestSettings settings;
    // Two kinds of unknown look: L belongs to a theme that the content lacks, while B sits in a
    // known group and unlocks a single unknown look. A alone may remain.
    settings.Serve<KitchenCustomizationSettingsModel>(R"({"AllTasks": [
        {"ThemeId": "Lunar", "TaskGroupId": "Lunar1", "TaskId": "L", "UnlockedOptionsIds": ["Lunar_Stove"]},
        {"ThemeId": "FTUE", "TaskGroupId": "FTUE1", "TaskId": "A", "UnlockedOptionsIds": ["Classic_Sink"]},
        {"ThemeId": "FTUE", "TaskGroupId": "FTUE1", "TaskId": "B", "UnlockedOptionsIds": ["Lunar_Sink"]}]})");
    // A second controller beside the game's own, with the served settings but the real looks, so
    // that Lunar is unknown to it.
    KitchenCustomizationController kitchen(*Project().Player, settings.provider, Made<RewardManager>(),
                                           Controller().KitchenCustomizationData);
    (void)kitchen.Init();
    ASSERT_EQ(kitchen.GetAvailableTasks().size(), 1u);
    EXPECT_EQ(kitchen.GetAvailableTasks()[0].TaskId, "A");
}

TEST_F(Kitchen, RemindsAfterAPauseAndOnlyThreeTimes) {
    BeginAt(1);
    KitchenJumps(Controller()).SetCash(5);
    EXPECT_FALSE(Controller().CanShowTasksReminderPopup());
    // Tests both sides of each limit: nothing after 29 minutes, a reminder after 30, then nothing
    // after 1199 and one after 1200, counted from the last showing.
    for (auto pause : {30min, 1200min, 1200min}) {
        clock.skipped += pause - 1min;
        Step();
        EXPECT_FALSE(Controller().CanShowTasksReminderPopup());
        clock.skipped += 1min;
        Step();
        EXPECT_TRUE(Controller().CanShowTasksReminderPopup());
        // Has to be called after each showing, since it starts the next pause and uses up one of
        // the three reminders.
        Controller().TaskReminderPopupShown();
    }
    clock.skipped += 3000min;
    Step();
    EXPECT_FALSE(Controller().CanShowTasksReminderPopup());
}

TEST(KitchenBar, StaysClearOfThePresentsWhileAGroupIsUnderWay) {
    CustomizationTasksSetModel set;
    for (int group = 0; group < 4; ++group) {
        set.SetGroups.emplace_back();
        for (int task = 0; task < 4; ++task)
            set.SetGroups.back().GroupTasks.push_back({.TaskId = std::to_string(group * 4 + task)});
    }
    TaskIds completed;
    // The value for no completed task comes first, so sixteen tasks give seventeen values.
    std::vector<int> shown = {TasksProgressBar::FactorInBarDeadzones(set, completed)};
    for (int task = 0; task < 16; ++task) {
        completed.push_back(std::to_string(task));
        shown.push_back(TasksProgressBar::FactorInBarDeadzones(set, completed));
    }
    // Finished groups land exactly on 25, 50, 75 and 100. Between them the bar departs from the
    // plain share: three of sixteen tasks would be 18.75 but show 16, and five would be 31.25 but
    // show 32, which keeps it off the marks.
    EXPECT_EQ(shown, (std::vector{0, 5, 11, 16, 25, 32, 37, 42, 50, 57, 62, 67, 75, 82, 87, 92, 100}));
}

TEST(KitchenContent, IsReportedWithItsPlaceWhereItIsBroken) {
    LoggedLines logged;
    // Each flaw leads to a line below. Old_Farm has an underscore of its own, so its sink's id
    // gets two. Good receives a sink through hasEachSlot and another through looks, and Window is
    // not among the categories.
    KitchenCustomizationSO kitchen(R"({"Categories": [{"CustomizationCategory": "Sink"}], "Themes": [
        {"ThemeId": "Old_Farm", "hasEachSlot": true},
        {"ThemeId": "Good", "hasEachSlot": true, "looks": [{"slot": "Sink"}, {"slot": "Window"}], "color": 1}]})");
    KitchenCustomizationSettingsModel settings;
    settings.KitchenDefaults = {"Good_Stove"};
    // A and B require each other, so neither can be reached; C appears twice, and its first entry
    // has no look.
    settings.AllTasks = Tasks(R"([
        {"TaskId": "A", "TaskCompletionRequirements": ["B"], "UnlockedOptionsIds": ["Good_Sink"]},
        {"TaskId": "B", "TaskCompletionRequirements": ["A"], "UnlockedOptionsIds": ["Bad_Sink"]},
        {"TaskId": "C"}, {"TaskId": "C", "UnlockedOptionsIds": ["Good_Sink"]}])");
    // Accepts main pictures and refuses the rest, which is why a thumbnail is reported as absent.
    auto hasPicture = [](const std::string& picture) { return picture.ends_with("_Main"); };
    EXPECT_EQ(fmt::format("{}", fmt::join(CheckKitchen(kitchen, settings, hasPicture), "\n")),
              R"(Settings/KitchenCustomization.json: Themes[1].color is unknown
Settings/KitchenCustomization.json: the id "Old_Farm_Sink" must have exactly one "_"
Settings/KitchenCustomization.json: the id "Good_Sink" is there twice
Settings/KitchenCustomization.json: Good: there is no slot Window
Good_Sink: there is no picture "Kitchen/Good/_Sink_Good_Sink_Thumbnail"
the task B unlocks "Bad_Sink", which does not exist
the task C unlocks no look
the requirements of the task A can't be met
the requirements of the task B can't be met
the task C is there twice
KitchenDefaults: "Good_Stove" does not exist)");
    EXPECT_TRUE(logged.Take().contains("Old_Farm_Sink"));
}

// The process that the next test kills.
TEST(KilledInTheKitchen, DISABLED_BuysTasksUntilItIsKilled) {
    // Reports a purchase after the player state is available again. A kill in between can leave
    // one task more on disk than was reported, but not one fewer. The loop has no end of its own;
    // DISABLED_ keeps it out of ordinary runs.
    Bot device({.player = ChildGame::Order()});
    auto kitchen = KitchenCustomizationController::Find();
    while (true) {
        if (auto tasks = kitchen->GetAvailableTasks(); !tasks.empty()) kitchen->CompleteTask(tasks.front());
        do device.Step();
        while (!Made<PlayerStateController>().IsAvailable());
        ChildGame::Parent().Say(int(kitchen->GetCompletedTasksIds().size()));
    }
}

TEST(KilledInTheKitchen, EveryTaskIsPaidWithItsLooksAndPresentOrNotAtAll) {
    TemporaryFolder device;
    const std::string folder = device.path + "/player";
    {
        // Gives the player the 100 cash that the sums below start from. The block closes this game
        // before a child opens the same folder.
        Bot first({.player = folder});
        KitchenJumps(*KitchenCustomizationController::Find()).SetCash(100);
        first.Wait(0.2f);
    }
    // The rounds share one folder, so tasks, spent cash and presents add up from kill to kill.
    for (int kills = 0; kills < 5; ++kills) {
        const int reported = ChildGame("BuysTasksUntilItIsKilled", folder).KillSoon();
        // Made anew in each round and before the game, so that it catches whatever loading the
        // interrupted save logs.
        GameSurroundings surroundings;
        Bot next({.player = folder});
        auto kitchen = KitchenCustomizationController::Find();
        const TaskIds& tasks = kitchen->GetCompletedTasksIds();
        EXPECT_TRUE(int(tasks.size()) == reported || int(tasks.size()) == reported + 1) << reported;
        // Both sums are worked out from the list of completed tasks. With the four tasks of the
        // first group bought at 1 each, the cash must be 96 and one present must wait.
        int paid = 0, groups = 0;
        for (const CustomizationTaskModel& task : kitchen->GetAllTasks()) {
            const bool isCompleted = std::ranges::count(tasks, task.TaskId) > 0;
            if (isCompleted) paid += task.CashPrice;
            // Checked in both directions: a completed task without its look fails, and so does a
            // look whose task is still open.
            for (const std::string& look : task.UnlockedOptionsIds)
                EXPECT_EQ(kitchen->HasOptionUnlocked(look), isCompleted) << look;
        }
        for (const CustomizationTasksSetModel& set : kitchen->TasksSetModels()) groups += set.GetCompletedGroups(tasks);
        EXPECT_EQ(kitchen->GetCurrentCash(), 100 - paid);
        EXPECT_EQ(WaitingPresents(), groups);
        EXPECT_EQ(surroundings.logged.Take(), "");
    }
}
