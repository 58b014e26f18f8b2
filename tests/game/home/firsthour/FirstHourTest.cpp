// A new player goes through the first hour by following the hand alone.  Nothing may lock him out: wherever the game is
// killed, the next start leads on.
#include "engine/Screen.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/home/HomeScreen.h"
#include "game/home/popups/AreYouSureQuitPopup.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/tasks/CustomizationTasksPopup.h"
#include "game/save/models/FTUEModel.h"
#include "game/save/models/player/FtueFunnel.h"
#include "game/settings/TestSettings.h"
#include "game/tutorial/TutorialBench.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "game/tutorial/firsthour/TutorialGroupManager.h"
#include "packages/FileManagement/CopyAsKilled.h"
#include "packages/gamemanager/GameManagerService.h"

#include <fstream>

namespace {
// The first hour is over once the player has reached this level. Beyond it the bot also presses
// back and gives up on lessons it can't reach.
constexpr int lastLevel = 5;

// A bot that plays by itself: GoesUntil calls Go, Go steps one frame and then follows the
// tutorial's hand, and LeadOn chooses a button where no hand points. The device folder holds his
// save, so a second player made with the same folder is the same person after a restart.
struct NewPlayerWithHand : GameSurroundings, Bot {
    explicit NewPlayerWithHand(const std::string& device, bool isGroupA = true, const std::string& data = "data")
        : Bot({.data = data, .player = device + "/player", .hasFirstHour = true, .clock = &clock}) {
        // The group and the gifts must be in place before Start(), as the first scene may already
        // ask for them.
        settings.Serve<TutorialGroupSettingsModel>(PrintJson({{"isGroupA", isGroupA}}));
        Made<TutorialController>().groups = &groups;
        RunningGame::HaveGifts();
        game.Start();
    }
    TestSettings settings;
    TutorialGroupManager groups{settings.provider};

    // ---- What the player does ----
    void Touch(Vec2 place) {
        ++taps;
        // Each phase gets a frame of its own, and the touches are cleared after it so that the
        // next frame doesn't see the same phase again.
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            game.engine.input.touches = {{0, phase, place}};
            Frame();
            game.engine.input.touches.clear();
        }
    }
    bool Tap(const char* key) {  // if it can be seen and reached
        Ref<SceneObject> object = ObjectIdentifier::Find(key);
        if (!object || !object->IsInteractable()) return false;
        // Something may lie over the button. The touch counts only if the topmost object at that
        // place belongs to the same button.
        Ref<SceneObject> hit = game.engine.HitAt(object->Position());
        if (!hit || hit->GetInParents<Button>() != object->Get<Button>()) return false;
        Touch(object->Position());
        return true;
    }
    void Frame() {
        // Time is counted in game seconds of 20 frames each, so the limits of the tests don't
        // depend on the speed of the machine.
        constexpr float seconds = 1 / 20.0f;
        game.engine.Step(seconds);
        time += seconds;
        // Lets the board finish its falls and matches within this frame instead of over many.
        if (auto scene = game.engine.Root().GetInChildren<MatchGameSceneController>(); scene && scene->IsPlaying())
            while (scene->Controller().IsResolving()) scene->Controller().Update();
    }
    // Where no hand points, he wins the level, and presses the one button that leads on.
    void Go() {
        Frame();
        // Waits out scene changes, and leaves half a second between taps so that the game can
        // react to the last one.
        if (Project().TransitionService->IsTransitioning() || time - lastTap <= 0.5f) return;
        // His own press of the back key can bring up the question whether to quit. He declines it,
        // or the run would end here.
        if (auto question = RunningGame::CurrentPopup().As<AreYouSureQuitPopup>(); question && question->IsAtRest())
            return question->Escape();
        TutorialController& tutorials = Made<TutorialController>();
        const bool isLessonHidden = Level() > lastLevel && RunningGame::CurrentPopup();  // its hand can't be reached
        auto target = tutorials.Canvas().pointer->Target();
        // The count rises only while a popup may cover the lesson. The first four times he still
        // touches where the hand points; from the fifth on he looks for another way. If a tutorial
        // plays without a target, and isn't hidden, he just waits.
        if (target && !(isLessonHidden && ++triesInVain > 4)) {
            lastTap = time;
            Touch(*target);
        } else if (!tutorials.IsPlaying() || isLessonHidden) {
            lastTap = time;
            LeadOn();
        }
    }
    // Either wins the level on the board, or fulfils a wish, or taps the first button of a list
    // that is in reach, or at last presses back.
    void LeadOn() {
        if (IsSettled() && !Scene().ShowingLevelCompletePopup && !RunningGame::CurrentPopup()) {
            // With half a second between looks the fourth comes after about two seconds, time
            // enough for a lesson to start and take over.
            if (++looksAtBoard > 3) Scene().ForceLevelWin(3, /*skipHeroMode=*/true);  // a lesson may begin soon
            return;
        }
        looksAtBoard = 0;
        const auto wish = wishes.find(Level());
        const bool hasWish = wish != wishes.end();
        // The play button in reach shows that home is free. The wish is erased only after a tap
        // that hit, so a missed one is tried again and a fulfilled one isn't repeated.
        if (hasWish && ButtonInReach("PlayButton") && Tap(wish->second)) return void(wishes.erase(wish));
        // The order matters, because the first button that can be tapped wins. While a wish is
        // open the home tab takes the place of the play button, or he would start the level and
        // leave the wish behind.
        for (const char* key :
             {"SaveProfileButton", "ContinueButton", "LevelSelectPlayButton", hasWish ? "HomeTabButton" : "PlayButton",
              "MinigameStartButton", "ClanIntroOkay", "HomeTabButton"})
            if (Tap(key)) return void(triesInVain = 0);
        const bool canGoBack = RunningGame::CurrentPopup() || HomeScreen::Current();
        if (Level() > lastLevel && canGoBack && ++triesInVain > 4) PressBack();  // news of a feature, or a gift
    }
    // Asks the condition before each step, so one that already holds costs no frame. On a time-out
    // it records a failure that says where the player is stuck, and returns false; the caller
    // decides whether to go on.
    bool GoesUntil(const std::function<bool()>& condition, float seconds) {
        for (float end = time + seconds; time < end; Go())
            if (condition()) return true;
        ADD_FAILURE() << "stuck on level " << Project().Player->LevelToPlay() << " in "
                      << game.engine.scenes.ActiveName() << ", tutorial "
                      << Made<TutorialController>().PlayingTutorial() << " at "
                      << Made<TutorialController>().CurrentActionIndex() << ", popup "
                      << (RunningGame::CurrentPopup() ? RunningGame::CurrentPopup()->Object().name : "");
        return false;
    }
    int taps = 0, triesInVain = 0, looksAtBoard = 0;
    float lastTap = 0;
    std::map<int, const char*> wishes;  // by level: what else he wants to touch at home

    // ---- What he has ----
    static FTUEModel& Flags() { return *Project().Player->Model<FTUEModel>(); }
    static int Level() { return Project().Player->LevelToPlay(); }
    // A won level brings one piece of cash, and a task costs one.
    static void ExpectRightAccounts() {
        auto kitchen = KitchenCustomizationController::Find();
        // On level 5 four levels are won: with two tasks done, two pieces of cash must be left. A
        // kill between paying and completing a task would break the sum.
        EXPECT_EQ(kitchen->GetCurrentCash() + int(kitchen->GetCompletedTasksIds().size()), Level() - 1);
    }
    // What a save says of him.  Each change is a moment in which a kill could leave something half done.
    std::string Progress() {
        const FTUEModel& flags = Flags();
        auto kitchen = KitchenCustomizationController::Find();
        // An option that isn't dirty counts as chosen and saved.
        auto hasChosen = [&](KitchenCustomizationCategoriesEnum slot) {
            return !kitchen->IsOptionDirty(kitchen->SelectedOption(slot));
        };
        return fmt::format("{} {} {} {} {}{} {}{}{}", Level(), kitchen->GetCurrentCash(),
                           kitchen->GetCompletedTasksIds().size(), kitchen->GetNumberOfNewOptions(),
                           hasChosen(KitchenCustomizationCategoriesEnum::Cabinet),
                           hasChosen(KitchenCustomizationCategoriesEnum::Worktop), flags.SeenMiniProfilePopup,
                           flags.KitchenCustomizationIntroPlayed, flags.Finished);
    }
    // Ends early if he got stuck, since GoesUntil has then reported it and the accounts would only
    // add noise.
    void GoToLastLevel() {
        if (!GoesUntil([] { return Level() >= lastLevel; }, 400)) return;
        ExpectRightAccounts();
        EXPECT_EQ(Made<FTUEController>().RefreshFTUEState(), FTUEState::eFTUEFinished);
    }
};

// Keeps the level of the latest report of each step. It subscribes through Project(), so the tests
// make it after the player, who starts the game.
struct ReportedSteps : Tracked {
    std::map<std::string, int> levels;  // at which each was reported

    ReportedSteps() { Project().SignalBus->Subscribe<FTUESignal>(this, &ReportedSteps::OnStep); }
    void OnStep(const FTUESignal& step) { levels[step.StepName] = step.LevelID; }
};
}

TEST(FirstHour, FollowingTheHandLeadsThroughItsLevelsAndTheFirstTwoTasks) {
    for (bool isGroupA : {true, false}) {
        // Each group gets a new folder; otherwise the second player would go on with the save of
        // the first.
        TemporaryFolder device;
        NewPlayerWithHand player(device.path, isGroupA);
        int timesAsked = 0;  // for a name
        auto& createNamePopup = Made<FTUEController>().CreateNamePopup;
        // The capture copies the old function before the assignment replaces it. Through the
        // reference the new function would call itself without end.
        createNamePopup = [&timesAsked, create = createNamePopup] {
            ++timesAsked;
            return create();
        };
        ReportedSteps reported;
        player.GoToLastLevel();
        EXPECT_EQ(timesAsked, isGroupA ? 1 : 0);
        EXPECT_EQ(reported.levels["Level2EndPopup"], 2);
        EXPECT_EQ(KitchenCustomizationController::Find()->GetCompletedTasksIds(), (TaskIds{"T1", "T2"}));
        EXPECT_TRUE(NewPlayerWithHand::Flags().Finished);
        EXPECT_EQ(player.logged.Take(), "");
    }
}

TEST(FirstHour, IsFollowedByAFunnelWhoseEveryStepIsTold) {
    TemporaryFolder device;
    NewPlayerWithHand player(device.path);
    // These levels have steps that are told only if he touches something besides the play button.
    player.wishes = {
        {11, "LevelRewardButton"}, {13, "KitchenButton"}, {20, "DailyEventButton"}, {21, "LevelRewardButton"}};
    ReportedSteps reported;
    std::string untold;
    player.GoesUntil(
        [&] {
            // Built anew at every check, so that in the end it holds just the steps still missing.
            untold.clear();
            for (const FtueFunnelStep& step : FtueFunnelStep::All())
                if (!step.IsRepeatable() && !reported.levels.contains(std::string(step.key)))
                    untold += fmt::format("{} {}\n", step.number, step.key);
            // Also stops once the funnel's levels are behind him. The comparison below then names
            // the missing steps, which says more than a time-out.
            return untold.empty() || NewPlayerWithHand::Level() > FtueFunnelStep::lastLevel + 1;
        },
        1000);
    EXPECT_EQ(untold, "");
    EXPECT_EQ(player.logged.Take(), "");
}

TEST(FirstHour, WhoLeavesInTheTourOfTheKitchenSeesItWholeTheNextTime) {
    TemporaryFolder device;
    const auto isInTour = [] { return HomeServices::Current().IsFurnishing(); };
    {
        NewPlayerWithHand player(device.path, /*isGroupA=*/false);
        ASSERT_TRUE(player.GoesUntil(isInTour, 200));
        // Leaves in the middle of the tour. The block then destroys this player, so that the next
        // one opens the same folder alone.
        player.game.engine.Quit();
        player.Step();
    }
    NewPlayerWithHand player(device.path, /*isGroupA=*/false);
    bool hasSeenTour = false;
    EXPECT_TRUE(player.GoesUntil(
        [&] {
            // Remembers the tour even if it is over by the time the lesson about the cabinet
            // begins.
            hasSeenTour |= isInTour();
            return Made<TutorialController>().PlayingTutorial() == TutorialIdentifiers::CabinetCustomization;
        },
        120));
    EXPECT_TRUE(hasSeenTour);
}

TEST(FirstHour, AfterAPauseTheTasksStillWaitForTheTourOfTheKitchen) {
    TemporaryFolder device;
    NewPlayerWithHand player(device.path);
    ASSERT_TRUE(player.GoesUntil([] { return NewPlayerWithHand::Level() == 2; }, 200));
    // An hour passes between the first level and the tour, as if he had put the game away.
    player.clock.skipped += 1h;
    bool hasSeenTasks = false;
    EXPECT_TRUE(player.GoesUntil(
        [&] {
            // Looks at every check on the way, because a popup that came and went would not show
            // at the end.
            hasSeenTasks |= bool(RunningGame::CurrentPopup().As<CustomizationTasksPopup>());
            return HomeServices::Current().IsFurnishing();
        },
        200));
    EXPECT_FALSE(hasSeenTasks);
}

TEST(FirstHour, GoesOnWithoutWhatTheMascotSays) {
    TemporaryFolder device, data;
    // Works on a copy, so that the data shared with the other tests stays whole.
    std::filesystem::copy("data", data.path, std::filesystem::copy_options::recursive);
    std::filesystem::remove_all(data.path + "/DialogueData");
    NewPlayerWithHand player(device.path, /*isGroupA=*/true, data.path);
    player.GoToLastLevel();
    EXPECT_TRUE(player.logged.Take().contains("Failed to load dialogueData"));
}

TEST(FirstHour, GoesOnWithBrokenLessons) {
    TemporaryFolder device, data;
    std::filesystem::copy("data", data.path, std::filesystem::copy_options::recursive);
    // Opening the stream empties the file, and the single brace left in it is no valid JSON.
    for (auto& chapter : std::filesystem::directory_iterator(data.path + "/Tutorials"))
        std::ofstream(chapter.path()) << "{";
    NewPlayerWithHand player(device.path, /*isGroupA=*/true, data.path);
    player.GoToLastLevel();
    // He gets through, but the broken lesson must still be named in the log.
    EXPECT_TRUE(player.logged.Take().contains("Tutorials/MainMenu: "));
}

TEST(FirstHour, AfterAKillNobodyIsAskedForHisNameOrTaughtAgain) {
    TemporaryFolder device, copies;
    std::map<std::string, bool FTUEModel::*> killed;  // what the copy must still know
    {
        NewPlayerWithHand player(device.path);
        const auto kill = [&](bool FTUEModel::* known) {
            for (int frames = 3; frames > 0; --frames) {  // one write may have to wait for another
                player.Frame();
                ServiceManager::Get<GameManagerService>()->PlayerStateService.WaitForDisk();
            }
            // Named by the number of copies so far, 0 and 1, so no copy overwrites another.
            const std::string copy = fmt::format("{}/{}", copies.path, killed.size());
            CopyAsKilled(device.path, copy);
            killed[copy] = known;
        };
        bool isAsked = false;
        const auto hasAnswered = [&] {
            const bool isAskedNow = bool(ObjectIdentifier::Find("SaveProfileButton"));
            // True only in the check where the button has just vanished. Not there and then there
            // gives false; there and then gone gives true.
            return std::exchange(isAsked, isAskedNow) && !isAskedNow;
        };
        ASSERT_TRUE(player.GoesUntil(hasAnswered, 200));
        kill(&FTUEModel::SeenMiniProfilePopup);
        ASSERT_TRUE(player.GoesUntil([] { return NewPlayerWithHand::Flags().KitchenCustomizationIntroPlayed; }, 200));
        kill(&FTUEModel::KitchenCustomizationIntroPlayed);
    }
    for (const auto& [copy, known] : killed) {
        // Only starts the game and takes no step: the flag has to come from the save itself.
        NewPlayerWithHand player(copy);
        EXPECT_TRUE(NewPlayerWithHand::Flags().*known) << copy;
    }
}

// The copies are what a kill would leave on the disk.
TEST(FirstHour, KilledAnywhereTheNextStartLeadsOnWithTheRightCash) {
    TemporaryFolder device, copies;
    std::map<std::string, std::string> killed;  // by progress
    {
        NewPlayerWithHand player(device.path, /*isGroupA=*/false);
        GMPlayerStateService& client = ServiceManager::Get<GameManagerService>()->PlayerStateService;
        player.GoesUntil(
            [&] {
                const std::string copy = fmt::format("{}/{}", copies.path, killed.size());
                // The size is taken before the insertion, so the copies are named 0, 1, 2 and so
                // on. A progress already known isn't inserted, and no copy is made, which leaves
                // one kill per distinct state.
                if (killed.emplace(player.Progress(), copy).second) {
                    // Without this the copy could miss the state that has just been recorded as
                    // its progress.
                    client.WaitForDisk();
                    CopyAsKilled(device.path, copy);
                }
                return NewPlayerWithHand::Level() >= lastLevel;
            },
            400);
    }
    bool isGroupA = false;  // the settings may also have changed meanwhile
    for (const auto& [progress, copy] : killed) {
        SCOPED_TRACE("killed at " + progress);
        // Flips the group with each copy: the first starts in group A, the second not, although
        // all the saves were made outside it.
        NewPlayerWithHand player(copy, isGroupA = !isGroupA);
        // Killed on level 3 he must reach 4. Killed on level 5 the limit keeps the goal at 5,
        // which holds at once, so only the accounts and the log are checked.
        const int next = std::min(NewPlayerWithHand::Level() + 1, lastLevel);
        // Stops at the first copy that gets stuck, since each further one could take another 200
        // game seconds.
        if (!player.GoesUntil([&] { return NewPlayerWithHand::Level() >= next; }, 200)) return;
        NewPlayerWithHand::ExpectRightAccounts();
        EXPECT_EQ(player.logged.Take(), "");
    }
}
