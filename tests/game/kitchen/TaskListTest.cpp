/*
 * Plays the task list as the player sees it, from the button on the home screen to the popups,
 * counters and badge. Most tests arrange cash and tasks through the controller, open the home
 * screen and press buttons by name. Popups and flying cash take time, so the tests wait for a
 * state before they check what follows from it. Where it matters, the arrangement comes before
 * OpenHome, as the screen then has to show the change itself.
 */
#include "game/RunningGame.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/menu/HomeServices.h"

namespace {
struct TaskList : RunningGame {
    static KitchenCustomizationController& Kitchen() { return *KitchenCustomizationController::Find(); }
    void OpenList() {
        // A press made while the home screen takes none would be lost. A failed ASSERT leaves this
        // helper alone, and the calling test runs on.
        ASSERT_TRUE(WaitFor([] { return HomeServices::Current().TakesPresses(); }));
        Press("KitchenTasksButton");
    }
    void ReportSignals() {
        Project().SignalBus->Subscribe<TaskListInteractionSignal>(
            this, [this](const TaskListInteractionSignal& signal) {
                // Outcomes are strung together, so a purchase reported twice would show up in the
                // text.
                reported += signal.Data.at("outcome").get<std::string>() + "; ";
            });
    }
    std::string reported;
};
}

TEST_F(TaskList, SellsATaskOnceAndShowsTheRest) {
    OpenHome();
    ReportSignals();
    KitchenJumps(Kitchen()).SetCash(2);
    EXPECT_EQ(TextOf("kitchenTasks number"), "2");
    OpenList();
    EXPECT_EQ(TextOf("progressTextLabel"), "4 tasks until the next gift");
    Press("BuyTaskButton");
    EXPECT_EQ(TextOf("progressTextLabel"), "3 tasks until the next gift");
    EXPECT_EQ(Kitchen().GetCurrentCash(), 1);
    // The list is already on its way out, so the button may be gone. If it is still there,
    // pressing it must not spend the remaining 1.
    if (auto button = ObjectIdentifier::Find("BuyTaskButton")) button->Get<Button>()->Press();  // of the next row
    EXPECT_EQ(Kitchen().GetCurrentCash(), 1);
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    EXPECT_EQ(TextOf("kitchenTasks number"), "1");
    EXPECT_EQ(TextOf("kitchenCash totalCurrencyLabel"), "1");
    EXPECT_EQ(reported, "Task Purchased; ");
}

TEST_F(TaskList, CelebratesThePurchaseThatCompletesASet) {
    KitchenJumps jumps(Kitchen());
    const std::string last = Kitchen().GetCurrentTasksSet()->SetGroups.back().GroupTasks.back().TaskId;
    jumps.GoToTask(last);
    jumps.SetCash(5);
    // Buys whatever else is open, so that the last task alone stands between the player and the
    // finished set.
    for (const CustomizationTaskModel& task : Kitchen().GetAvailableTasks())
        if (task.TaskId != last) Kitchen().CompleteTask(task);
    OpenHome();
    std::set<std::string> heard;
    game.engine.sounds.played.Add(this, [&](const std::string& sound) { heard.insert(sound); });
    OpenList();
    EXPECT_EQ(TextOf("progressTextLabel"), "1 task until the next gift");
    Press("BuyTaskButton");
    EXPECT_TRUE(heard.contains("ui/taskSet_completion"));
}

TEST_F(TaskList, SendsAPlayerWithoutCashToTheNextLevelOrBack) {
    OpenHome();
    OpenList();
    // No cash was given, so this opens the popup about the shortage instead of buying. Closing
    // that popup must lead back to the list, and the second press tries the other way out.
    Press("BuyTaskButton");
    ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->Object().name.contains("NotEnough"); }));
    Press("CloseButton");
    ASSERT_TRUE(WaitFor([this] { return bool(Find("CustomizationTasksPopup")); }));
    Press("BuyTaskButton");
    Press("PlayForCashButton");
    EXPECT_TRUE(WaitFor([this] { return bool(Find("LevelSelectPopup")); }));
    EXPECT_TRUE(Kitchen().GetCompletedTasksIds().empty());
}

TEST_F(TaskList, TheCashOfAWonLevelFliesToItsCounterAndThenTheBadgeCountsIt) {
    Project().Player->SetLevelToPlay(8);
    KitchenJumps(Kitchen()).SetCash(0);
    Kitchen().LevelWon(GameProgressionMode::Standard);
    OpenHome();
    // The win was counted before the home screen opened, so the controller already holds 1 while
    // the label still starts from 0.
    EXPECT_EQ(TextOf("kitchenCash totalCurrencyLabel"), "0");
    ASSERT_TRUE(WaitFor([this] { return TextOf("kitchenCash totalCurrencyLabel") == "1"; }));
    ASSERT_TRUE(WaitFor([this] { return Find("kitchenTasks counter")->IsActive(); }));
    EXPECT_TRUE(Find("kitchenTasks tasksSparkles")->IsActive());
    EXPECT_EQ(TextOf("kitchenTasks number"), "1");
}

TEST_F(TaskList, ASlotWhoseTaskIsBoughtIsNotShabbyAtTheNextStartThoughNoLookWasChosen) {
    KitchenJumps(Kitchen()).SetCash(1);
    Kitchen().CompleteTask(Kitchen().GetAvailableTasks().front());
    OpenHome();
    // The bought slot changes to its classic look without a choice; the worktop, whose task is
    // still open, stays shabby.
    EXPECT_TRUE(WaitFor(
        [] { return Kitchen().SelectedOption(KitchenCustomizationCategoriesEnum::Cabinet) == "Classic_Cabinet"; }));
    EXPECT_EQ(Kitchen().SelectedOption(KitchenCustomizationCategoriesEnum::Worktop), "Dirty_WorktopDirty");
}
