/*
 * Works the debug popup as a tester would and checks the effect on the running game. The tests
 * hold a corner of the screen or open a page directly, click controls by caption and then read the
 * game's own state. Nearly all run on the debug bench; one uses the production bench, where the
 * corners do nothing until they are enabled.
 */
#include "DebugBench.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/debug/popup/DebugPopup.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/time/TimeUtils.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/mascot/speech/DialogueController.h"
#include "packages/RemoteSettingsService/ReadModel.h"

using Cheats = DebugBench;

TEST_F(Cheats, TheCornerOpensThePopupWhenHeldLongEnoughAndAgainAfterwards) {
    OpenHome();
    // Half a second is too short on the button, and a full second elsewhere on the screen does
    // nothing.
    Hold(Find("debugPanelButton")->Bounds().Center(), 0.5f);
    Hold({540, 1000}, 1);
    EXPECT_FALSE(CurrentPopup());
    for (int round = 0; round < 2; ++round) {  // the first finger is lifted while the popup keeps touches away
        HoldCorner("debugPanelButton");
        ASSERT_TRUE(CurrentPopup().As<DebugPopup>());
        Click("closeButton");
    }
}

TEST_F(ProductionBench, HasHoldButtonsOnlyForDebugPlayers) {
    OpenLevel("2");
    for (auto corner : {"debugPanelButton", "debugWin", "debugLose"}) HoldCorner(corner);
    EXPECT_FALSE(CurrentPopup() || Match().IsOver());
    // The test sets both conditions: the remote settings enable the menu, and the stored flag
    // marks this player as a debug player.
    Service().OnRemoteSettingsUpdated(ReadModel<DebugMenuOTASettings>({{"enabled", true}, {"password", "Soup"}}));
    DebugMenuStorage::SetIsDebugPlayer(true);
    // Gives the game some frames to notice the change before the corner is held.
    Wait(0.1f);
    HoldCorner("debugPanelButton");
    EXPECT_TRUE(CurrentPopup().As<DebugPopup>());
}

TEST_F(Cheats, EndTheLevelFromACornerThePopupOrThePageAndRestartIt) {
    struct Case {
        const char *door, *control;
        bool isWon;
    };
    OpenLevel("1");
    for (auto [door, control, isWon] : {Case{"corner", "debugWin", true},
                                        {"corner", "debugLose", false},
                                        {"popup", "Lose", false},
                                        {"Game", "Win, 2 stars", true}}) {
        // Names the control in a failure message, as all cases share the lines below.
        SCOPED_TRACE(control);
        // Converted to a string so that the text is compared and not the pointers.
        if (door == std::string("corner")) {
            HoldCorner(control);
        } else {
            door == std::string("popup") ? HoldCorner("debugPanelButton") : OpenPage(door);
            Click(control);
        }
        ASSERT_TRUE(WaitFor([&] { return Match().IsOver(); }));
        EXPECT_EQ(Match().level.resolver->CurrentResolutionStage().objectives.AllObjectivesMet(), isWon);
        OpenPage("Game");
        // Restarting also sets up the next case, which needs a level that isn't over.
        Click("Restart");
        ASSERT_TRUE(ComesTo("MatchGameScene") && WaitFor([&] { return IsSettled(); }));
        EXPECT_FALSE(Match().IsOver());
    }
}

TEST_F(Cheats, AJumpToALevelTakesTheKitchenAlongUnlessThatIsSwitchedOff) {
    auto kitchen = KitchenCustomizationController::Find();
    OpenHome();
    // The cases build on each other. The linked jump to level 12 completes 11 tasks, one for each
    // level before it; the unlinked jump to 30 must leave those 11 as they are.
    for (auto [level, isLinked, tasks] : {std::tuple(12, true, 11), {30, false, 11}}) {
        kitchen->TaskLevelProgressLinked = isLinked;
        TestUtils::SetLevelNumber(level);
        EXPECT_TRUE(ComesTo("MainMenuScene"));
        EXPECT_EQ(Project().Player->LevelToPlay(), level);
        EXPECT_EQ(kitchen->GetCompletedTasksIds().size(), tasks);
    }
}

TEST_F(Cheats, TheMascotSpeaksAtOnceWhileThePopupThatAskedIsOutOfSight) {
    OpenHome();
    Project().Player->SetLevelToPlay(7);  // he has nothing to say to a new player
    HoldCorner("debugPanelButton");
    Click("Manage Dialogues");
    Click("Show Auto Dialogue");
    EXPECT_TRUE(WaitFor([] { return MainMenu().DialogueController->IsShowingDialogue(); }));
}

TEST_F(Cheats, TheMascotGoesOnAfterALineOfTheFirstHour) {
    OpenHome();
    HoldCorner("debugPanelButton");
    Click("Manage Dialogues");
    Click("SHOW ALL DIALOGUES AS AUTO BACK TO BACK");
    // A set counts different lines, so one line that stays on the screen for many frames counts
    // once. Three of them show that the mascot goes on by himself.
    std::set<std::string> heard;
    EXPECT_TRUE(WaitFor(
        [&] {
            if (MainMenu().DialogueController->IsShowingDialogue()) heard.insert(TextOf("speechText"));
            return heard.size() == 3;
        },
        60));
}

TEST_F(Cheats, ASceneChangeSetsStoppedTimeGoing) {
    OpenLevel("1");
    // With time stopped, a scene change that waits for time to pass wouldn't end, so the restart
    // has to set it going.
    game.engine.loop.timeScale = 0;
    OpenPage("Game");
    Click("Restart");
    EXPECT_TRUE(ComesTo("MatchGameScene"));
}

TEST_F(Cheats, AnyLevelFileIsPlayedAndThePlayersOwnComesBack) {
    OpenHome();
    auto& levels = LevelServices::Current().levels;
    // A copy, because the current level file changes during the test.
    std::string own = levels.LevelFileName();
    HoldCorner("debugPanelButton");
    Click("Debug Level Popup");
    // The search ignores case and the space in front, and hides rows that don't fit.
    Type("searchBar", " HOURG");
    EXPECT_FALSE(Row("Cheese"));
    Click("Hourglass");
    ASSERT_TRUE(CurrentPopup().As<LevelSelectPopup>());
    OpenPage("Levels");
    Click("Cheese");
    EXPECT_EQ(levels.LevelFileName(), "Match/Data/Levels/Cheese");
    // Closing without playing must bring the player's own level back; playing, as below, keeps the
    // chosen one.
    CurrentPopup()->Close(false);
    ASSERT_TRUE(WaitFor([&] { return !CurrentPopup(); }));
    EXPECT_EQ(levels.LevelFileName(), own);

    OpenPage("Levels");
    Click("Cheese");
    CurrentPopup().As<LevelSelectPopup>()->PlayButtonPressed();
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    EXPECT_EQ(Match().LevelFileName(), "Cheese");
}

TEST_F(Cheats, TheClockMovesAndKeepsItsPresentOffsetOnceAskedTo) {
    // A marker that differs from any offset clicked here, so it shows whether the stored value was
    // touched too early.
    LocalSaveData::DebugTimeOffset.Set(999);
    OpenPage("Time");
    DateTime before = TimeUtils::GetDateTimeUtcNow();
    for (auto caption : {"-1 week", "+1 day"}) Click(caption);
    // -7 + 1 gives -6 days. The two seconds allow for the time the clicks take.
    EXPECT_LT(abs(TimeUtils::GetDateTimeUtcNow() - (before - 6 * 24h)), 2s);
    EXPECT_TRUE(Texts().contains("Current offset: -")) << Texts();
    EXPECT_EQ(LocalSaveData::DebugTimeOffset.Get(), 999);
    Click("Save offset across sessions");
    // Stored in seconds: -6 x 86,400 = -518,400.
    EXPECT_EQ(LocalSaveData::DebugTimeOffset.Get(), -6 * 86400);
    Click("Reset");
    // Resetting clears the stored offset too, without another click on saving.
    EXPECT_EQ(LocalSaveData::DebugTimeOffset.Get(), 0);
}

TEST_F(Cheats, TheTextTestCountsUnitsCharactersAndBytes) {
    OpenPage("Text input");
    // Length counts UTF-16 units, Human Length what a reader sees as characters, and the bytes are
    // 32-bit code points with the lowest byte first. The last text has 1 + 1 + 2 + 1 + 2 = 7
    // units: an e with its accent, and two emoji joined into one.
    for (auto [typed, report] : {std::pair("A", "Length = 1 -- Human Length: 1\n41-00-00-00\n"),
                                 {"😀", "Length = 2 -- Human Length: 1\n00-F6-01-00\n"},
                                 {"e\u0301👩\u200D🍳", "Length = 7 -- Human Length: 2\n65-00-00-00-01-03-"}}) {
        Type("Type or paste a text", typed);
        EXPECT_TRUE(Texts().contains(report)) << Texts();
    }
}

TEST_F(Cheats, TheScoreReadoutFollowsTheLevelAndSnapsToTheNearestEdge) {
    OpenPage("Game");
    // Switched on before any level is open, so the readout has to appear by itself when one
    // starts.
    Click("Show current score");
    Click("closeButton");
    OpenLevel("1");
    // The tap has to score, or the comparison below would only see a score of zero.
    ASSERT_TRUE(Tap() && WaitFor([&] { return IsSettled(); }));
    ASSERT_GT(Match().level.scoreController.score, 0);
    EXPECT_EQ(TextOf("scoreValue"), std::to_string(Match().level.scoreController.score));

    Ref<SceneObject> panel = Find("scorePanel");
    // Dropped at x 700, the panel goes to the right edge at the same height. Dropped near the
    // bottom corner, it is also moved up from 1900 to 1884.
    for (auto [dropped, resting] : {std::pair<Vec2, Vec2>({700, 900}, {960, 900}), {{1000, 1900}, {960, 1884}}}) {
        SendTouch(TouchPhase::Began, panel->Position());
        SendTouch(TouchPhase::Moved, dropped);
        SendTouch(TouchPhase::Ended, dropped);
        // Lets the panel reach its resting place before it's measured.
        Wait(0.3f);
        EXPECT_LT((panel->Position() - resting).Length(), 1) << panel->Position().ToText();
    }
    OpenPage("Game");
    Click("Remove current score");
    // The reference turns false once its object is destroyed, so the panel is really gone and not
    // just hidden.
    EXPECT_FALSE(panel);
}
