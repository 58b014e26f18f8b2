/*
 * Plays the lessons of single levels by touch and checks what they let through, what they leave
 * behind and when they count as completed. A test usually opens a level, waits until the hand
 * points, then follows it or interferes. Completion is kept apart from the end of the hand's
 * moves: a lesson may be recorded only by the win or by the use of a tool.
 */
#include "TutorialBench.h"
#include "game/framework/scenes/SceneSettings.h"

using LevelTutorials = TutorialBench;

TEST_F(LevelTutorials, TheHandLeadsThroughTheFirstLevelWhichTheWinRecords) {
    OpenLevel("1");
    EXPECT_EQ(FollowHand(), 2);
    EXPECT_TRUE(WaitFor([&] { return IsScreenFree(); }, 1));
    EXPECT_FALSE(tutorials.HasCompletedTutorial("Picnic"));
    // Gives enough moves for the taps below to win the level before it is lost.
    Scene().DebugAddMoves(30);
    // Serves as the condition of the wait, so it taps again whenever the board has settled, until
    // the win is recorded.
    auto playOn = [&] {
        if (IsSettled()) Tap();
        return tutorials.HasCompletedTutorial("Picnic");
    };
    EXPECT_TRUE(WaitFor(playOn, 120));
    EXPECT_FALSE(tutorials.IsAnyTutorialActive());
}

TEST_F(LevelTutorials, AMalformedCellIsNotShownAndKeepsBoostsOffTheFirstOne) {
    OpenLevel("1");
    auto request = ObjectRequest::FromText("GridView?Indices=3,4:x,5:6,6");
    EXPECT_EQ(logged.Take(), "malformed grid index x,5\n");
    EXPECT_EQ(request.Rects().size(), 2u);
    // The malformed middle entry gets no rectangle but keeps its place in this list as {0, 0}.
    EXPECT_EQ(request.AvoidedCells(), (std::vector<GridIndex>{{3, 4}, {0, 0}, {6, 6}}));
}

TEST_F(LevelTutorials, BeginAlsoWhenThePlayerComesFromHome) {
    OpenHome();
    Press("PlayButton");
    Press("LevelSelectPlayButton");
    EXPECT_TRUE(WaitFor([&] { return HandPoints(); }));
}

struct Lesson {
    const char *level, *special;  // what the first tap makes, and the second one sets off
};
struct Lessons : TutorialBench, testing::WithParamInterface<Lesson> {
    // Compares only the start of the name, so variants of a special with longer names count too.
    int CountSpecials() {
        int count = 0;
        for (const GridEntity& entity : Match().level.resolver->CurrentResolutionStage().model.Entities())
            count += entity.GridEntityTemplateID.ToText().starts_with(GetParam().special);
        return count;
    }
};

TEST_P(Lessons, AreLearntByFollowingTheHand) {
    OpenLevel(GetParam().level);
    const int before = CountSpecials();
    ASSERT_TRUE(WaitFor([&] { return HandPoints(); }));
    TouchAt(*tutorials.Canvas().pointer->Target());
    ASSERT_TRUE(WaitFor([&] { return CountSpecials() == before + 1; }));
    Wait(0.1f);
    EXPECT_EQ(FollowHand(), 1);
    // At least the new special has to be gone. Others may have been set off with it, hence no
    // exact count.
    EXPECT_LE(CountSpecials(), before);
    EXPECT_TRUE(WaitFor([&] { return IsScreenFree(); }, 1));
}
INSTANTIATE_TEST_SUITE_P(All, Lessons,
                         testing::Values(Lesson{"3", "SpecialLine"}, Lesson{"4", "SpecialAreaBomb"},
                                         Lesson{"5", "SpecialColorBomb"}),
                         [](auto& lesson) { return std::string(lesson.param.special); });

// First two rockets, then a chilli is made beside another.
TEST_F(LevelTutorials, TwoSpecialsAreSetOffTogether) {
    OpenLevel("6");
    EXPECT_EQ(FollowHand(), 3);  // the hand waits for the end of each move
}

TEST_F(LevelTutorials, OnlyTheHolesTakeTaps) {
    OpenLevel("1");
    ASSERT_TRUE(WaitFor([&] { return HandPoints(); }));
    const int moves = *Match().level.lossCondition.MovesRemaining();
    // The width of the first hole serves as the distance to a neighbouring cell.
    const float cell = tutorials.Canvas().mask->Object().Find("darkness")->Get<ScreenMask>()->holes[0].where.width;
    const Vec2 target = *tutorials.Canvas().pointer->Target();
    for (Vec2 beside : {Vec2{cell, 0}, {0, cell}, {2 * cell, 2 * cell}}) TouchAt(target + beside);
    // The back key is held for a single step. It may not open a popup while the lesson plays.
    game.engine.input.keys = {Key::Back};
    Step();
    game.engine.input.keys.clear();
    Wait(0.5f);
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), moves);
    EXPECT_FALSE(CurrentPopup());
    // Both touches hit the same cell in quick succession. Together with the rest of the lesson
    // they may cost only one move.
    for (int tap = 0; tap < 2; ++tap, Wait(0.1f)) TouchAt(target);
    FollowHand();
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), moves - 1);
}

TEST_F(LevelTutorials, ALostLevelLeavesNothingBehind) {
    OpenLevel("1");
    ASSERT_TRUE(WaitFor([&] { return HandPoints(); }));
    Scene().ForceLevelLose();
    ASSERT_TRUE(WaitFor([&] { return bool(CurrentPopup()); }));
    // The canvas gets one more step after the popup appears to stop taking touches.
    Step();
    EXPECT_FALSE(tutorials.Canvas().Object().TakesTouches()) << "the popup can be answered";
    Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    EXPECT_TRUE(IsScreenFree());
    EXPECT_FALSE(tutorials.IsAnyTutorialActive());
    // A lost level doesn't record the lesson.
    EXPECT_FALSE(tutorials.HasCompletedTutorial("Picnic"));
}

TEST_F(LevelTutorials, AWinEndsWhatStillPlays) {
    OpenLevel("1");
    ASSERT_TRUE(WaitFor([&] { return HandPoints(); }));
    // The hand still points at this moment, so the win itself has to end the lesson and record it.
    Scene().ForceLevelWin();
    EXPECT_TRUE(WaitFor([&] { return tutorials.HasCompletedTutorial("Picnic"); }));
    EXPECT_TRUE(IsScreenFree());
}

TEST_F(LevelTutorials, AToolIsShownInEachTryUntilThePlayerHasUsedIt) {
    auto knives = [] { return MenuServices::Current().inventory->GetQuantity("InGameBoostDamageRow"); };
    OpenLevel("20");
    const int before = knives();
    // The hand leads only as far as picking the tool. The inventory is unchanged and the lesson
    // still open.
    EXPECT_EQ(FollowHand(), 1);
    EXPECT_EQ(knives(), before) << "the lesson took one";
    EXPECT_FALSE(tutorials.HasCompletedTutorial("Freezer"));
    // This touch uses the tool on a cell. One piece is taken from the inventory, and only now is
    // the lesson completed.
    TouchAt(ObjectRequest::FromText("GridView?Indices=4,3").Rects()[0].Center());
    EXPECT_TRUE(WaitFor([&] { return knives() == before - 1; }));
    EXPECT_TRUE(tutorials.HasCompletedTutorial("Freezer"));
}
