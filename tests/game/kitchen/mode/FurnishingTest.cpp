/*
 * Plays the kitchen's furnishing mode on a whole home screen and checks that just the confirmed
 * looks are saved and that the home page answers again afterwards. The fixture completes tasks on
 * the customization controller and hands the unlocked look to the mode controller. The tests then
 * press buttons, let time pass and read back the look chosen for a slot. The mascot and a boot
 * step of the test's own are put into the home, so that the spoken line and the return of the
 * player can be observed. SetUp opens the home before it fetches the two controllers.
 */
#include "game/content/QJContentSystem.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/home/HomeBench.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/mode/KitchenCustomizationModeController.h"
#include "game/kitchen/tasks/KitchenEntryPoints.h"
#include "game/menu/steps/StepWaits.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusDataModel.h"
#include "game/shop/firstpurchase/FirstTimePurchaseController.h"

using Slot = KitchenCustomizationCategoriesEnum;

namespace {
// Knows one line, which takes a second.
struct Mascot : IHomeMascot {
    explicit Mascot(const Bot& bot) : bot(bot) {}
    bool IsShowingDialogue() const override { return bot.time < until; }
    bool ShowDialogue(const std::string& id, bool, float) override {
        // An unknown id changes neither the end time nor the count, so a refused line is not
        // mistaken for a spoken one.
        if (id != "Lovely") return false;
        until = bot.time + 1;
        // The count is at least 1 after the increment, so this counts the line and returns true in
        // one go.
        return ++spoken > 0;
    }
    // A reference, because the mascot has to see the bot's time move on. The fixture passes itself
    // and owns the mascot, so the bot lives as long as it is needed.
    const Bot& bot;
    float until = 0;
    int spoken = 0;
};

// As a step of the home screen that has opened the task list: it ends when the player has come back.
struct StepThatFurnishes : Flow {
    explicit StepThatFurnishes(IKitchenMode& mode) : mode(mode) {}
    std::string GetFlowName() const override { return "StepThatFurnishes"; }
    Routine Run() override {
        // The mode receives the callback as its exit action and the step stays suspended until
        // that is called. The boot flow can therefore not complete while the player is still
        // furnishing, which is what IsHomeAgain relies on.
        co_await UntilCalledBack([&](std::function<void()> done) { mode.RegisterFlowExitAction(std::move(done)); });
    }
    IKitchenMode& mode;
};
}

struct Furnishing : HomeBench {
    void SetUp() override {
        OpenIdleHome();
        kitchen = &Made<KitchenCustomizationController>();
        mode = MainMenu().KitchenCustomizationModeController;
        Project().Player->SetLevelToPlay(12);
        KitchenJumps(*kitchen).SetCash(100);
        home.mascot = &mascot;
        // A count and not a flag, so that an exit which ends the flow twice shows up as 2.
        mode->KitchenSetCompleteFlowEnded.Add(mode.Get(), [this] { ++ended; });
    }
    // As the task list does.
    void Buy(const CustomizationTaskModel& task) {
        // The task is completed before the kitchen is entered with the first look it unlocks. The
        // category to show comes from that look's own data, and a task without looks makes at(0)
        // throw.
        kitchen->CompleteTask(task);
        const std::string look = task.UnlockedOptionsIds.at(0);
        mode->GoToKitchenFromTaskUnlock(kitchen->GetOptionData(look)->CustomizationCategory, look);
    }
    CustomizationTaskModel NextTask() { return kitchen->GetAvailableTasks().at(0); }
    // Completes tasks until one is missing from the current group and returns that one still open.
    // With 5 tasks in a group it stops at 4 completed, as 4 + 1 == 5, so buying the returned task
    // finishes the group.
    CustomizationTaskModel LastTaskOfGroup() {
        const std::string group = kitchen->GetCurrentTasksGroup()->TaskGroupId;
        while (true) {
            CustomizationTaskModel task = NextTask();
            auto [completed, total] =
                kitchen->GetCurrentTasksGroup()->GetCompletionValues(kitchen->GetCompletedTasksIds());
            if (completed + 1 == total) return task;
            kitchen->CompleteTask(task);
        }
    }
    // More than a question: a hamper that has popped up is noted and closed here, as the player
    // would do. It is meant to be polled by WaitFor, and the set counts a hamper once even if it
    // is met in several polls.
    bool IsHomeAgain() {
        if (auto hamper = CurrentPopup().As<RewardHamperPopup>()) {
            hampers.insert(hamper.Get());
            hamper->Escape();
        }
        // One condition alone would be too early: popups can follow the furnishing, the boot step
        // must have been called back, and the pager must accept presses again.
        return !CurrentPopup() && !mode->IsCustomizing() && HomePage().BootFlowCompleted() && Pager().TakesPresses();
    }
    std::string Looks(Slot slot) { return kitchen->SelectedOption(slot); }

    Ref<KitchenCustomizationController> kitchen;
    Ref<KitchenCustomizationModeController> mode;
    Mascot mascot{*this};
    int ended = 0;
    // Addresses to be compared and never dereferenced, so they may stay here after their popups
    // are gone.
    std::set<const void*> hampers;
};

TEST_F(Furnishing, HomeAlwaysComesBack) {
    auto updateSettings = [] { Project().GlobalRemoteSettingsProvider->OnRemoteSettingsUpdated.Raise(); };
    // The second press looks the object up anew, since the first may have removed it, and goes
    // straight to the button. The settings event follows at once, so that it arrives in the middle
    // of whatever the presses have started.
    auto tapTwice = [&](const char* key) {
        Press(key);
        if (auto object = ObjectIdentifier::Find(key)) object->Get<Button>()->Press();
        updateSettings();
    };
    // One way of leaving the kitchen. The line is scheduled before the way is gone, and hasPresent
    // decides whether the last task of a group is bought and a hamper is expected.
    struct Way {
        const char* name;
        std::function<void()> go;
        const char* line = "";
        bool hasPresent = false;
    };
    const std::vector<Way> ways = {
        {"confirmed", [&] { tapTwice("optionItemButton1"), tapTwice("KitchenConfirmButton"); }, "Lovely"},
        {"a line that does not exist", [&] { tapTwice("optionItemButton0"), tapTwice("KitchenConfirmButton"); },
         "Nope"},
        {"a present without a set", [&] { tapTwice("optionItemButton0"), tapTwice("KitchenConfirmButton"); }, "", true},
        {"back key", [&] { Wait(1), PressBack(), PressBack(), updateSettings(); }},
        {"forced exit", [&] { mode->ForceExitCustomizationMode(), mode->ForceExitCustomizationMode(); }, "Lovely",
         true},
        {"forced exit while the new look wipes in",
         [&] {
             // No time passes between the confirmation and the forced exit, so the exit meets a
             // look that is still being changed.
             tapTwice("optionItemButton0"), tapTwice("KitchenConfirmButton");
             mode->ForceExitCustomizationMode();
         }},
        {"a set whose popup fails",
         [&] {
             // The test never puts the popup factory back, so a way added behind this one would
             // meet the throwing factory too.
             kitchen->RewardCustomizationTasksSetId = "Classic";
             kitchen->createSetCompletePopup = [](auto&) -> Ref<AbstractPopupController> {
                 throw std::runtime_error("no such popup");
             };
             tapTwice("optionItemButton0"), tapTwice("KitchenConfirmButton");
         }},
    };
    home.steps.Add(HomeFlowTypes::eProcessKitchenCustomizationCollectibles,
                   [&](IHomeScreenContext&) { return std::make_shared<StepThatFurnishes>(*mode); });
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        ended = 0;
        hampers.clear();
        // The boot flow is built anew for each way, and the second that follows lets its step
        // start and leave its callback with the mode before the task is bought.
        HomePage().BuildBootFlow({HomeFlowTypes::eProcessKitchenCustomizationCollectibles});
        Wait(1);
        Buy(way.hasPresent ? LastTaskOfGroup() : NextTask());
        // Scheduled before the way is gone, because some ways leave the kitchen at once and the
        // line has to be known by then.
        mode->ScheduleShowDialogueOnCustomizationModeExit(way.line);
        way.go();
        ASSERT_TRUE(WaitFor([&] { return IsHomeAgain(); }));
        // Exactly one end for each way, even for those that confirm or force the exit twice.
        EXPECT_EQ(ended, 1);
        EXPECT_EQ(hampers.size(), way.hasPresent ? 1 : 0);
        EXPECT_EQ(Pager().TabIndex(), Pager().DefaultTabIndex());
        // A page can look finished and still ignore the player, so Play has to bring a popup. It
        // is closed again, with half a second to spare, so that the next way starts from a free
        // home.
        Press("PlayButton");
        ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); })) << "Play is dead";
        CurrentPopup()->Close(true);
        Wait(0.5f);
    }
    // Two of the seven ways schedule "Lovely". The mascot refuses "Nope", and the other four have
    // an empty line.
    EXPECT_EQ(mascot.spoken, 2);
    // The failing popup left its message in the log, and the loop above has shown that the player
    // came home all the same.
    EXPECT_NE(logged.Take().find("no such popup"), std::string::npos);
}

TEST_F(Furnishing, OnlyWhatIsConfirmedIsSaved) {
    kitchen->UnlockOption("Coastal_Window");
    kitchen->UnlockOption("Classic_Window");
    mode->EnterExitCustomizationMode(KitchenCustomizationModeController::CentreTab, "", false);
    // Kept to compare with after the press and after the back key: neither trying a look nor
    // leaving the drawer may change the choice.
    const std::string old = Looks(Slot::Window);
    mode->OpenOptionDrawer(Slot::Window, "");
    std::string looks;
    for (auto& card : mode->Object().GetAll<CustomizationOptionItem>()) looks += card->Option().OptionID + " ";
    EXPECT_EQ(looks, "Classic_Window Coastal_Window Diner_Window Farmhouse_Window Modern1_Window ");
    Press("optionItemButton0");
    EXPECT_EQ(Looks(Slot::Window), old) << "it is only tried";
    Wait(0.5f);
    PressBack();
    ASSERT_TRUE(WaitFor([&] { return !mode->IsDrawerOpen(); }));
    EXPECT_TRUE(mode->IsCustomizing()) << "the back key closes the drawer alone";
    EXPECT_EQ(Looks(Slot::Window), old);

    // A set: each of its looks that the player has is tried at once, and one of them is taken back.
    kitchen->UnlockOption("Coastal_Sink");
    // The window is saved as Classic first, so that the Coastal one differs from what is there and
    // counts as tried when the set is shown.
    kitchen->SelectAndSaveCustomizationOption(Slot::Window, "Classic_Window");
    const std::string stove = Looks(Slot::Stove), sink = Looks(Slot::Sink);
    mode->ShowKitchenTheme("Coastal", false);
    auto cards = mode->Object().GetAll<CustomizationOptionItem>();
    // The sink was tried along with the set, so pressing its card takes it back. The window stays
    // as the one look to confirm.
    auto card = std::ranges::find_if(cards, [](auto& each) { return each->Option().OptionID == "Coastal_Sink"; });
    (*card)->Object().GetInChildren<Button>()->Press();
    Press("KitchenConfirmButton");
    ASSERT_TRUE(WaitFor([&] { return !mode->IsDrawerOpen(); }));
    EXPECT_EQ(Looks(Slot::Window), "Coastal_Window");
    EXPECT_EQ(Looks(Slot::Sink), sink);
    EXPECT_EQ(Looks(Slot::Stove), stove) << "a locked look is no choice";
    EXPECT_EQ(kitchen->GetOptionModel("Coastal_Stove")->OptionState, CustomizationOptionState::Locked);

    // The same set once more: the window now has its Coastal look and is marked as applied, the
    // sink is unlocked but not in use and is tried again, and the locked stove gets neither mark.
    mode->ShowKitchenTheme("Coastal", false);
    std::string tried, applied;
    for (auto& each : mode->Object().GetAll<CustomizationOptionItem>()) {
        if (each->Object().Find("selectedMark")->IsActive()) tried += each->Option().OptionID + " ";
        if (each->Object().Find("appliedMark")->IsActive()) applied += each->Option().OptionID + " ";
    }
    EXPECT_EQ(tried, "Coastal_Sink ");
    EXPECT_EQ(applied, "Coastal_Window ") << "what is there already is not tried again";
}

// Also when he plays on: a download may take many minutes.
TEST_F(Furnishing, ALookThatIsPressedComesBeforeThoseThatAreOnlySeen) {
    const QJContentSystem& content = *Project().ContentSystem;
    mode->EnterExitCustomizationMode(KitchenCustomizationModeController::CentreTab, "", false);
    mode->OpenOptionDrawer(Slot::Window, "");
    // The content of this look is not there yet, so the press raises the gate that the next line
    // waits for.
    for (auto& card : mode->Object().GetAll<CustomizationOptionItem>())
        if (card->Option().OptionID == "Farmhouse_Window") card->Object().GetInChildren<Button>()->Press();
    ASSERT_TRUE(WaitFor([&] { return content.ContentGatingSystem.IsGateShown(); }));
    // Leaves the gate but must not withdraw the wish: the priorities are read after the player is
    // home again.
    PressBack();
    ASSERT_TRUE(WaitFor([&] { return !content.ContentGatingSystem.GateIsActive(); }));
    mode->ForceExitCustomizationMode();
    ASSERT_TRUE(WaitFor([&] { return IsHomeAgain(); }));
    std::set<std::string> first;
    // Keeps the kitchen packs of priority 1 that the pack manager does not have yet. The looks
    // that were merely listed in the drawer must not be among them, and the set makes the order of
    // the list irrelevant.
    for (auto& [pack, priority] : content.PackPriorityManager.GetPrioritizedPackList())
        if (priority == 1 && pack.contains("KITCHEN") && !content.ContentPackManager.GetPack(pack)) first.insert(pack);
    EXPECT_EQ(first, (std::set<std::string>{"V1_ALL_ANY_UNI_KITCHEN_FARMHOUSE_ASSETS",
                                            "V1_ALL_ANY_UNI_KITCHEN_FARMHOUSE_THUMBS"}));
}

TEST_F(Furnishing, TheGiftForTheFirstPurchaseIsShownInItsDrawerAndWaitingPopupsAfterwards) {
    auto gift = &Made<FirstTimePurchaseController>();
    Project().Player->Model<FirstPurchaseBonusDataModel>()->Purchased = true;
    // The look is locked by hand, so that the claim meets a player who does not have it yet.
    Project().Player->Model<KitchenCustomizationModel>()->FindOption("Premium_GoldenMixer")->OptionState =
        CustomizationOptionState::Locked;
    gift->ClaimBonusItem();
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    // Opened while the gift's popup is still up, so it has to wait its turn. The reference is kept
    // to recognise this very popup at the end.
    Ref<AbstractPopupController> waiting = kitchen->createSetCompletePopup("FTUE");
    CurrentScene().PopupManager->Open(waiting);
    Press("SeeKitchenGiftButton");
    ASSERT_TRUE(WaitFor([&] { return mode->IsDrawerOpen(); }));
    // Closing the gift's popup would normally make room for the next one, but it must not cover
    // the drawer.
    EXPECT_FALSE(CurrentPopup());
    Wait(1);
    EXPECT_EQ(Pager().TabIndex(), kitchen->inScene.GetCategoryIndex(Slot::CookingAppliance));
    // The back key closes the drawer and leaves the mode running. The waiting popup is expected
    // after the exit button, not before.
    PressBack();
    EXPECT_TRUE(mode->IsCustomizing()) << "the player stays to furnish";
    mode->ExitCustomizationButtonPressed();
    EXPECT_TRUE(WaitFor([&] { return CurrentPopup() == waiting; }));
}
