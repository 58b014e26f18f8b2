/*
 * Runs the autobot through whole sessions in a running game and checks which levels it plays, what
 * it records for each attempt and what state it leaves behind. Most tests write the bot's settings
 * directly, start the service and then poll with WaitFor while the game goes on. A signal handler
 * turns the levels that start into text, so that their order can be compared in one line. One test
 * works the bot through its debug page instead, and the last one checks that a production set-up
 * has neither the controller nor the service.
 */
#include "../../debug/DebugBench.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/tools/bot/AutobotController.h"
#include "game/tutorial/TutorialController.h"

namespace {
struct Autobot : DebugBench, Tracked {
    using enum AutobotGameplayMode;

    // Subscribed before a test opens anything, so levels that the test opens itself are listed
    // too: OpenLevel("3") followed by the bot's level 2 gives "3 2 ".
    Autobot() { Project().SignalBus->Subscribe<LevelStartedSignal>(this, &Autobot::OnLevelStarted); }
    void OnLevelStarted(const LevelStartedSignal& signal) { visits += fmt::format("{} ", signal.LevelId); }

    // The settings must be in place before the service starts. Both ends of the range are played:
    // Balancing from 1 to 2 with two iterations visits "1 1 2 2 ". Skip counts differently: 0
    // iterations visit a level once, and 1 visits it twice.
    void Start(AutobotGameplayMode mode, int first, int last, int iterations) {
        settings.mode = mode;
        settings.iterationStartLevel = first;
        settings.iterationEndLevel = last;
        settings.setIterations = iterations;
        service.Start();
    }
    bool StopsByItself() {
        return WaitFor([&] { return !service.Enabled(); }, 90);
    }
    // Searching moves the provider's level index, and the index stays on the level that was found.
    // SetLevelIndex has to come first in the condition, because Data() is read for the level that
    // it has just selected.
    static int TimedLevelNumber() {
        LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
        for (int number = 1; number <= levels.GetLevelCount(); ++number)
            if (levels.SetLevelIndex(number) && levels.Data().mode.LossCondition() == LossConditionType::TimeLimit)
                return number;
        throw std::runtime_error("no level is played against the clock");
    }

    // These references are initialised in the order of their declaration, and the later ones are
    // reached through autobot and service, so they must stay below those two.
    AutobotController& autobot = *Project().autobotController;
    AutobotService& service = autobot.Service();
    AutoBotSettings& settings = service.Settings();
    AutobotGameplaySettings& gameplay = autobot.Gameplay().settings;
    // A reference to the reporter's own list, which lets a waiting condition see attempts as they
    // are added.
    const std::vector<AutobotLevelAttempt>& attempts = service.Reporter().Attempts();
    std::string visits;
};
}

TEST_F(Autobot, BalancesWonLevelsInPlaceAndLeavesTheGameAsItWas) {
    gameplay.overrideMoveCount = true;
    gameplay.maxMovesAllowed = 60;
    // A speed other than 1, so that the last checks can tell restoring the former value from
    // resetting it to normal.
    game.engine.loop.timeScale = 2;
    const LogLevel logLevel = game.console.GetLogLevel();
    game.Start();
    Start(Balancing, 1, 2, 2);
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    // Kept from the first attempt. That it is still set after four attempts on two levels shows
    // that the scene was reused and not loaded again.
    Ref<MatchGameSceneController> scene = &Scene();
    EXPECT_EQ(game.engine.loop.timeScale, 10);

    ASSERT_TRUE(StopsByItself());
    EXPECT_TRUE(scene);
    EXPECT_EQ(visits, "1 1 2 2 ");
    ASSERT_EQ(attempts.size(), 4u);
    for (const AutobotLevelAttempt& attempt : attempts) {
        EXPECT_TRUE(attempt.passed && attempt.score > 0 && attempt.stars > 0 && attempt.movesUsed > 0);
        // The override gives every attempt 60 moves, so the used and the remaining ones must add
        // up to that, whatever the level's own limit is.
        EXPECT_EQ(attempt.movesUsed + attempt.movesRemaining, 60);
    }
    EXPECT_EQ(attempts.back().filename, "Match/Data/Levels/Salad");
    EXPECT_EQ(game.engine.loop.timeScale, 2);
    EXPECT_EQ(game.engine.frameRate, 60);
    EXPECT_EQ(game.console.GetLogLevel(), logLevel);
    EXPECT_TRUE(ComesTo("MainMenuScene"));
}

TEST_F(Autobot, PlaysTheLevelsThatItIsToldToAlsoForAPlayerWhoHasWonThemAll) {
    OpenHome();
    TestUtils::BeginEndOfContentEvent();
    // The bot must start only once the event is there, or the test would not cover a player at the
    // end of the content.
    ASSERT_TRUE(WaitFor([] { return LevelServices::Current().events->EndOfContentEvent().has_value(); }));
    Start(Skip, 1, 2, 0);
    ASSERT_TRUE(StopsByItself());
    EXPECT_EQ(visits, "1 2 ");
}

TEST_F(Autobot, EndsAnAttemptThatRunsOutOfMovesOrTime) {
    gameplay.overrideMoveCount = true;
    gameplay.maxMovesAllowed = 1;
    OpenHome();
    // The list is built before the first pass, so the search for a timed level has finished moving
    // the level index before the bot starts.
    for (int level : {2, TimedLevelNumber()}) {
        Start(Balancing, level, level, 2);
        for (std::size_t attempt : {1, 2}) {
            ASSERT_TRUE(WaitFor([&] { return autobot.Gameplay().InGameplay() && IsSettled(); }));
            // A level with counted moves ends after its single move, while one against the clock
            // is brought to its end by emptying the clock.
            if (Match().level.IsTimeAttackMode()) Match().level.lossCondition.SetRemainingTimeToZero();
            // The count is expected to begin at 1 again for the second level, which holds only if
            // a new start empties the list of attempts.
            ASSERT_TRUE(WaitFor([&] { return attempts.size() == attempt; })) << "level " << level;
            EXPECT_FALSE(attempts.back().passed);
        }
        EXPECT_TRUE(ComesTo("MainMenuScene"));
    }
}

TEST_F(Autobot, GivesUpAStuckLevelAndGoesOnToTheNext) {
    gameplay.maxSecondsWithoutLevelCompletitionToTerminate = 1;
    OpenHome();
    Start(Balancing, 1, 2, 5);
    ASSERT_TRUE(WaitFor([&] { return autobot.Gameplay().InGameplay(); }));
    settings.delayInSecondsBetweenActions = 8;  // of the game's time: too slow to win within the limit
    ASSERT_TRUE(StopsByItself());
    // Five iterations were asked for, yet each level is visited once: a stuck attempt is recorded
    // as lost and also drops the level's remaining iterations.
    EXPECT_EQ(visits, "1 2 ");
    EXPECT_EQ(std::ranges::count(attempts, false, &AutobotLevelAttempt::passed), 2);
    const std::string line = "Autobot appears to have been stuck for 2 seconds, Force losing level\n";
    EXPECT_EQ(logged.Take(), line + line);
}

TEST_F(Autobot, SkipsThroughHomeAndStopsAfterTheLastLevelOfTheGame) {
    int last = service.getlevelMax(), homeVisits = 0;
    // The slot serves as a probe. The comparison adds 1 for a call made while the main menu is the
    // active scene, and 0 for a call made elsewhere.
    autobot.slots.resetWinStreak = [&] { homeVisits += game.engine.scenes.ActiveName() == "MainMenuScene"; };
    autobot.slots.isHomeFlowBusy = [] { return false; };  // so that it spends one turn at home
    settings.minimiseTimings = true;
    game.Start();
    Start(Skip, last, last, 1);
    ASSERT_TRUE(StopsByItself());
    EXPECT_EQ(visits, fmt::format("{0} {0} ", last));
    EXPECT_EQ(homeVisits, 2);
    EXPECT_TRUE(attempts.empty());
}

TEST_F(Autobot, WaitsForTheHomeFlowAndDismissesATutorial) {
    bool isBusy = true;
    // The slot reads the flag by reference, so the test decides when home becomes free. The
    // tutorial has to go while the flag is still set, but the way to the level may open only after
    // it is cleared.
    autobot.slots.isHomeFlowBusy = [&] { return isBusy; };
    OpenHome();
    Made<TutorialController>().PlayTutorial("ClanIntroduction");
    EXPECT_TRUE(Made<TutorialController>().IsAnyTutorialActive());
    Start(Skip, 1, 1, 0);
    EXPECT_TRUE(WaitFor([] { return !Made<TutorialController>().IsAnyTutorialActive(); }));
    EXPECT_FALSE(Project().TransitionService->IsTransitioning());
    isBusy = false;
    EXPECT_TRUE(ComesTo("MatchGameScene"));
}

TEST_F(Autobot, PlaysWithoutUsingUpMovesAndHandsTheLevelBackAtItsOwnSpeed) {
    settings.minimiseTimings = true;
    OpenLevel("3");
    Start(BestMove, 2, 2, 0);
    ASSERT_TRUE(WaitFor([&] { return visits == "3 2 " && IsSettled() && Match().level.account.MovesUsed == 2; }));
    // Two moves have been counted as used, yet as many remain as at the start, so the bot can play
    // on without running out.
    EXPECT_EQ(Match().level.TryGetRemainingMoves(), Match().level.account.MovesStarting);
    EXPECT_TRUE(service.GetCurrentMoveString().starts_with("Tap ")) << service.GetCurrentMoveString();

    service.Stop();
    EXPECT_EQ(Scene().BoardsPlayback().settings.playbackSpeed, 1);
    Start(Skip, 1, 1, 0);  // the level that it has left must not count as its own
    ASSERT_TRUE(StopsByItself());
    EXPECT_EQ(visits, "3 2 1 ");
}

TEST_F(Autobot, IsSetUpStartedAndStoppedOnItsPage) {
    // Puts the barrier at level 21, so 20 is the highest level that the page accepts.
    autobot.slots.endOfContentBarrier = [] { return 21; };
    OpenHome();
    OpenPage("Autobot");
    EXPECT_EQ(settings.mode, Skip);
    EXPECT_EQ(settings.setIterations, 1);
    EXPECT_EQ(settings.delayInSecondsBetweenActions, 0.01f);  // though the panel shows 0.0

    auto range = [&] { return std::pair(settings.iterationStartLevel, settings.iterationEndLevel); };
    Type("StartLevel", "99");
    // 99 is cut to 20, and the end level is raised with it, so that the range never runs
    // backwards.
    EXPECT_EQ(range(), std::pair(20, 20));
    Type("End Level", "-");
    // Text that is no number counts as 1, and this time the start level is pulled down to the end
    // level.
    EXPECT_EQ(range(), std::pair(1, 1));
    // The slider gives a fraction, and the setting drops it: 12.7 becomes 12, as the "0/12" of the
    // tracker shows.
    Row("Iterations")->GetInChildren<Slider>()->changed.Raise(12.7f);
    Row("Mode")->GetInChildren<Button>()->Press();
    Click("Start");
    EXPECT_FALSE(Menu().IsActive());
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    EXPECT_EQ(TextOf("AutobotStateTracker settingsLabel"), "Mode: BestMove Map: Main Progression");
    EXPECT_EQ(TextOf("AutobotStateTracker iterationProgressLabel"), "Iteration: 0/12");

    OpenPage("Autobot");
    EXPECT_TRUE(Texts().contains("Iterations: 12\nStart Level: 1\nEnd Level: 1\n")) << Texts();
    Click("Stop");
    EXPECT_TRUE(Row("Start"));
    EXPECT_EQ(settings.mode, BestMove);
    EXPECT_FALSE(Find("AutobotStateTracker"));
}

using AutobotForPlayers = ProductionBench;

TEST_F(AutobotForPlayers, DoesNotExist) {
    EXPECT_FALSE(Project().autobotController || ServiceManager::Get<AutobotService>());
}
