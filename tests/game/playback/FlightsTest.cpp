// What flies, slides and is thrown.
#include "PlayedLevel.h"
#include "game/playback/grid/BoardIdleAnimationService.h"
#include "game/playback/grid/EventObjectiveGridView.h"
#include "game/playback/templates/MovementRecords.h"
#include "game/startup/Game.h"

#include <gtest/gtest.h>

namespace {
// Collects the warnings and errors that are logged while it lives.
struct LoggedText {
    std::string all;
    // Installed while the object is being made, with the sink that was there before kept for the
    // destructor. The sink holds this, so the object must stay where it is. Declare it before the
    // level, so that it also hears what is logged while the level is built and taken down.
    LogSink before = SetLogSink([this](LogLevel level, const std::string& text) {
        if (level >= LogLevel::Warn) all += text + "\n";
    });
    ~LoggedText() { SetLogSink(before); }
};
}

// All kinds of entities, moves that begin while others are still shown: the board corrects itself when something was
// left undone, and says so.
TEST(Flights, WhatIsShownIsWhatTheRulesSayWhateverStandsOnTheBoard) {
    // The braces of {TargetColour} stay single here, because these texts go into fmt::format as
    // arguments and not as the format.
    static const auto kinds = Split(R"(RowTokenMovingBlocker Direction=Right
RowTokenMovingBlocker Direction=Left
LeapingBlocker5HP Health=5
SpreadingToken
SpreadingTile
ChainSpawner TokenSubObjective=Chain
TokenSpawner TokenSubObjective=MovingBlocker
BubbleSpawner TokenSubObjective=Bubble
RotarySpawner TokenSubObjective=TokenCaged,{TargetColour} MaxRotations=2 Rotation=0 SpawnOnRotateTo=1,2 SpawnsPerMove=1
ObjectiveTokenSpawner
StaticLinkedBlocker Health=3 InitialHealth=3
ShuffleBlocker Health=2 InitialHealth=2
MovingBlocker4HP Health=4 InitialHealth=4
ConsecutiveHitMovingBlocker Health=2 InitialHealth=2
AlternateDamageableMovingBlocker DisableDamageableRule=True
BlockerBomb Health=2 InitialHealth=2
MovingObjectiveHittingBlocker
ColoredMovingBlocker BlockerMatchCategory=Red Health=1
SplitHPBlocker HealthSplitA=1 HealthSplitB=1 SplitOrientation=A
ChangingToken MatchCategory=Red MultiMatchCategory=Red,Blue
DropToken)",
                                    "\n");
    std::string head = "M = MovingBlocker\nU = Bubble\nC = Chain\nJ = ObjectiveTokenSpawned SpawnType=Blueberry\n"
                       "E = ObjectiveTokenSpawned SpawnType=Egg\nT = TokenCaged\n"
                       "goal RemoveEntities 9 R M U\ngoal RemoveEntities 20 C T\ngoal CollectSpawnedTokens 9 J E\n";
    for (int seed = 1; seed <= 10; ++seed) {
        // The same seed decides the board, the taps and the waiting, so a failure can be repeated
        // from the seed in its message.
        RandomNumberProvider random(seed);
        std::string board = head, rows;
        std::string letters = "defhijk";
        // A letter stands for another kind with every seed, and two letters may get the same one.
        for (char letter : letters)
            board += fmt::format("{} = {}\n", letter, kinds[std::size_t(random.Next((int)kinds.size()))]);
        for (int i = 0; i < 64; ++i) {
            int drawn = random.Next(100);
            // Of 100 numbers, 0 to 15 give one of the letters above, 16 to 18 give |, * and - in
            // this order, and the other 81 give cubes: 19 % 4 is 3, a yellow one.
            rows += drawn < 16   ? letters[std::size_t(random.Next((int)letters.size()))]
                    : drawn < 19 ? "-|*"[drawn % 3]
                                 : "RGBY"[drawn % 4];
            if (i % 8 == 7) rows += '\n';
        }
        LoggedText logged;
        PlayedLevel level(board + rows, seed);
        for (int tap = 0; tap < 25; ++tap) {
            // Values in braces are evaluated from left to right, so the column is drawn before the
            // row everywhere and the seed stays repeatable.
            level.BeginTap({random.Next(8), random.Next(8)});
            // Waits 0 to 39 steps, so many taps come while earlier moves are still being shown.
            for (int steps = random.Next(40); steps > 0; --steps) level.Step();
        }
        level.Settle();
        EXPECT_EQ(logged.all, "") << "seed " << seed << "\n" << board << rows;
    }
}

TEST(Flights, TheBoardMakesGoodWhatAnActionLeftUndone) {
    LoggedText logged;
    PlayedLevel level("GB\nBG\nRR");
    auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
    // Takes away the view of the blue cube at the top right behind the board's back, while the
    // model keeps the cube.
    level.playback.View().DestroyGridEntityView(*model.FindAt({1, 2}, "Token"));
    level.Tap({0, 0});
    // The red pair below has gone and the cube has dropped by one row, so it is missed at 1,1 and
    // no longer at 1,2.
    EXPECT_EQ(logged.all, "The board did not show TokenBlue at (1, 1)\n");
    // A row takes two letters and a line break, so the middle row begins at 3. Its B is the cube
    // that was shown again.
    EXPECT_EQ(level.Board().substr(3, 2), "GB");
}

TEST(Flights, CurvesTurnAndGrowWithTheirWay) {
    // The control points are given for a way straight up and are turned with the real way. To the
    // left is a quarter turn, which makes (1, 2) into (-2, 1).
    CubeBezierCurveData shape{.controlPoint1 = {1, 2}, .controlPoint2 = {-1, 4}, .controlPointScaling = 5};
    struct {
        const char* what;
        Vec2 end;
        bool isScaled, isFlipped;
        Vec2 control1, control2;
    } cases[] = {{"straight up", {0, 10}, false, false, {1, 2}, {-1, 4}},
                 {"flipped", {0, 10}, false, true, {-1, 2}, {1, 4}},
                 {"straight down", {0, -10}, false, false, {-1, -2}, {1, -4}},
                 {"twice as long", {0, 10}, true, false, {2, 4}, {-2, 8}},
                 {"to the left", {-5, 0}, false, false, {-2, 1}, {-4, -1}},
                 {"to the right, turned the same way", {5, 0}, false, false, {-2, 1}, {-4, -1}},
                 {"to where it is", {0, 0}, true, false, {0, 0}, {0, 0}}};
    for (auto& each : cases) {
        shape.shouldScaleToInGameLength = each.isScaled;
        auto [control1, control2] = shape.CalculateControlPoints({3, 3}, Vec2(3, 3) + each.end, each.isFlipped);
        EXPECT_LT((control1 - Vec2(3, 3) - each.control1).Length(), 1e-4f) << each.what;
        EXPECT_LT((control2 - Vec2(3, 3) - each.control2).Length(), 1e-4f) << each.what;
    }
}

TEST(Flights, ARowTurnsAsOne) {
    LoggedText logged;
    PlayedLevel level("> = RowTokenMovingBlocker Direction=Right\nO Y > B G\nR R G Y B");
    auto lines = level.Tap({0, 0});
    // A single line for the whole row shows that its tokens are moved by one action and cannot
    // drift apart.
    EXPECT_EQ(Lines(lines, "FixedEntityGroupMovement"), "FixedEntityGroupMovement 2,1 0.413 0.360\n");
    EXPECT_EQ(logged.all, "");
}

TEST(Flights, WhatIsJoinedIsJoinedAnewWhereARowHasTurned) {
    PlayedLevel level(R"(> = RowTokenMovingBlocker Direction=Right
E = StaticLinkedBlocker SpawnType=Egg Health=3 InitialHealth=3
Y G > E E
R R G Y B)");
    level.Tap({0, 0});
    // What is shown after the turn is compared with a board built afresh from the same state,
    // which catches pieces that still look joined as they were before.
    EXPECT_EQ(level.DifferencesFromANewBoard(), "");
}

TEST(Flights, AShuffleKeepsTheTokensTogether) {
    ShuffleAnimationSettings shuffle{.shuffleType = ShuffleType::Swirl, .MovementDuration = 1};
    shuffle.SwirlBlend = Curve::FromText("0 0");
    // Halfway from 0,0 to 2,4 is 1,2, and the last point, 9,9, has no influence.
    EXPECT_EQ(shuffle.PositionAt(0.5f, {0, 0}, {2, 4}, {9, 9}), Vec2(1, 2)) << "without a swirl they go straight";
    shuffle.SwirlBlend = Curve::FromText("0 1");
    shuffle.swirlRadius = 2;
    // The way starts ten cells from the centre, but while it swirls the token is held at the
    // radius of 2.
    EXPECT_NEAR((shuffle.PositionAt(0.3f, {10, 0}, {0, 0}, {0, 0})).Length(), 2, 1e-4f) << "not further out than that";

    PlayedLevel level("S = ShuffleBlocker Health=1\nG S R R\nB Y O P\nG B Y O");
    std::set<std::string> times;
    for (auto& line : level.Tap({2, 2}))
        if (line.starts_with("MoveByShuffle")) times.insert(line.substr(line.find(' ', 14)));
    EXPECT_EQ(times.size(), 1u) << fmt::format("{}", fmt::join(times, "\n"));
}

TEST(Flights, TheWhiskShowsTheColoursOfTheBoardInTurns) {
    ShuffleCeremonyAnimInfo info;
    info.tokenRenderers = {"a", "b", "c", "d"};
    info.tokenSpritesPerCategory = {{"Red", "r"}, {"Blue", "b"}};
    struct {
        std::vector<std::pair<Name, int>> counts;
        const char* shown;
    } cases[] = {
        {{{"Blue", 1}, {"Red", 2}}, "r b r r"}, {{{"Red", 1}, {"Blue", 1}}, "r b b b"}, {{{"Red", 0}}, "- - - -"}};
    for (auto& each : cases) {
        Engine engine;
        GridView& board = GridView::Create(SceneObject::Create("room"), std::make_shared<EntityViewTable>(), {});
        EntityViewTemplate look;
        // The dash marks a part that has not been changed.
        for (auto& part : info.tokenRenderers) look.pictures.push_back({.name = part, .picture = "-"});
        GridEntityView& view = board.CreateView(look, {});
        info.UpdateTokenRenderers(view, each.counts);
        std::vector<std::string> shown;
        for (auto& part : info.tokenRenderers) shown.push_back(view.PictureOf(part));
        EXPECT_EQ(fmt::format("{}", fmt::join(shown, " ")), each.shown);
    }
    PlayedLevel level("GBGB\nBGBG\nGGBB");
    level.controller.selectedInGameBoost = "InGameBoostShuffle";
    // The first 20 characters are the name and the cell, so the check does not depend on the
    // times.
    EXPECT_EQ(Lines(level.Tap({0, 0}), "ShuffleCeremony").substr(0, 20), "ShuffleCeremony 0,0 ");
}

TEST(Flights, SpawnersThrowWhatTheBoardThenHas) {
    PlayedLevel level(
        "S = TokenSpawner TokenSubObjective=MovingBlocker\nM = MovingBlocker\nB2 = ObjectiveTokenSpawner\n"
        "J = ObjectiveTokenSpawned SpawnType=Blueberry\ngoal RemoveEntities 5 M\n"
        "goal CollectSpawnedTokens 2 J\nR R S G\nG B Y B");
    auto lines = level.Tap({0, 1});
    // The spawner at 2,1 is hit by the red pair beside it and throws once.
    EXPECT_EQ(Lines(lines, "SpawnBoardToken"), "SpawnBoardToken 2,1 0.180 0.520\n");
    EXPECT_FALSE(level.playback.director.HasIncompleteActions());
}

TEST(Flights, AfterAWinMovesBecomeSpecialsOneAfterAnother) {
    PlayedLevel level(R"({"mode":{"moves":4}})"
                      "\ngoal RemoveEntities 2 R\nG B G B\nR R B G\nG B G B");
    level.Tap({0, 1});
    // The order is needed: the end of the level has to be noticed before the hero mode is
    // requested, and the update then queues its actions.
    level.controller.CheckLevelEnd();
    level.controller.RequestHeroMode();
    level.controller.Update();
    std::vector<float> starts;
    for (auto& [action, start] : level.playback.director.QueuedActions())
        if (action->GridViewActionType == GridViewActionType::HeroMoveTransformEntity) starts.push_back(start);
    // One of the four moves was used for the tap, so three are left to be turned into specials.
    ASSERT_EQ(starts.size(), 3u);
    EXPECT_NEAR(starts[1] - starts[0], 0.12f, 1e-4f);
    EXPECT_NEAR(starts[2] - starts[1], 0.12f, 1e-4f);
}

TEST(Flights, MarkersOfEventsStandBesideEachOther) {
    // The markers need the registered types, which a played level alone does not ask for here.
    Game::RegisterTypesOnce();
    PlayedLevel level("GB\nBG");
    auto& markers = *level.playback.View().eventObjectives;
    auto places = [&] {
        std::string text;
        for (auto* marker : markers.Object().Children())
            text += fmt::format("{} ", Vec2(marker->x, marker->y).ToText());
        return text;
    };
    markers.InstantiateEventInGameCollectibleView({.GridIndex = {1, 1}, .Text = "+1", .Sprite = "ticket"});
    EXPECT_EQ(places(), "1 1 ");
    markers.InstantiateEventInGameCollectibleView(
        {.GridIndex = {1, 1}, .Text = "+2", .Sprite = "ticket", .Priority = 1});
    // Two markers on one cell move apart by half a cell each, to 1 + 0.5 and 1 - 0.5, and stay in
    // the same row.
    EXPECT_EQ(places(), "1.5 1 0.5 1 ");
    for (int i = 0; i < 120; ++i) level.Step();
    EXPECT_EQ(places(), "") << "they end by themselves";
}

// The pointer is passed by value, so the coroutine keeps its own share of the counter for as long
// as it exists.
static Routine Count(std::shared_ptr<int> played) {
    ++*played;
    co_return;
}

TEST(Flights, TheBoardTellsHowLongItHasBeenIdle) {
    Engine engine;
    GridView& board = GridView::Create(SceneObject::Create("room"), std::make_shared<EntityViewTable>(), {});
    GridDirector director;
    BoardIdleAnimationService idle({.initialDelayToIdle = 1, .delayToIdleAnimation = 3});
    auto played = std::make_shared<int>(0);
    int id = idle.AddIdleAnimationBuilder([=] { return Count(played); });
    auto after = [&](float seconds) {
        // A quarter of a second is exact in binary, so the sums meet the delays without rounding.
        for (; seconds > 0; seconds -= 0.25f) idle.Update(director, 0.25f);
        return *played;
    };
    idle.OnNewGrid(board);
    // Reaching the first delay of one second is not enough; the animation starts with the update
    // that goes beyond it.
    EXPECT_EQ(after(1), 0);
    EXPECT_EQ(after(0.25f), 1);
    EXPECT_EQ(after(3), 1);
    idle.OnInputSucceeded();
    // The three seconds before the input do not count any more. Waiting starts afresh with it, and
    // again the delay has to be exceeded, now the longer one.
    EXPECT_EQ(after(3), 1);
    EXPECT_EQ(after(0.25f), 2);
    EXPECT_TRUE(idle.RemoveIdleAnimationBuilder(id));
    // Four seconds would be enough for another animation, but its builder has been removed.
    EXPECT_EQ(after(4), 2);
}
