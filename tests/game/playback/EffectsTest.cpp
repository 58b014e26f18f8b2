// What specials and tools do on the board.
#include "PlayedLevel.h"
#include "game/playback/grid/EntityAnimationQueue.h"

#include <gtest/gtest.h>

namespace {
// What flies over the board.
std::vector<Vec2> Flying(PlayedLevel& level, const std::string& name) {
    std::vector<Vec2> places;
    // Things in flight hang below the object named Air, whose children are placed in cells of the
    // board.
    for (SceneObject* object : level.playback.View().Object().Find("Air")->Children())
        if (object->name == name) places.push_back({object->x, object->y});
    return places;
}

}

TEST(Effects, ARocketClearsItsRowAsItPasses) {
    PlayedLevel level("goal RemoveEntities 9 X\nGBGBG\nRY-YR\nGBGBG");
    level.BeginTap({2, 1});
    // Taken right after the tap but checked later: no further tap is accepted until the rockets
    // are on their way.
    bool mayTap = level.playback.IsMoreGridResolvingEnabled();
    while (Flying(level, "FlyingRocket").empty()) level.Step();
    EXPECT_FALSE(mayTap);
    EXPECT_TRUE(level.playback.IsMoreGridResolvingEnabled()) << "while they fly";
    for (int i = 0; i < 5; ++i) level.Step();
    auto rockets = Flying(level, "FlyingRocket");
    ASSERT_EQ(rockets.size(), 2u);
    // Both set out from column 2 in opposite directions, so their distances from it must be equal
    // at any time.
    EXPECT_NEAR(rockets[0].x - 2, 2 - rockets[1].x, 1e-3);
    // Five steps of a sixtieth of a second at 22 cells a second make about 1.8 cells.
    EXPECT_NEAR(std::abs(rockets[0].x - 2), 5 * 22 / 60.0f, 0.4f);
    EXPECT_EQ(rockets[0].y, 1);
    for (int i = 0; i < 180; ++i) level.Step();
    EXPECT_TRUE(Flying(level, "FlyingRocket").empty());
}

TEST(Effects, SpecialsThatTouchCircleEachOtherFirst) {
    PlayedLevel level("goal RemoveEntities 9 X\nGBGBG\nRY-|R\nGBGBG");
    auto lines = level.Tap({2, 1});
    // A line holds the action, its cell, its start and its length in seconds. The rocket goes off
    // at 0.580, just when the circling that began at 0 has ended.
    EXPECT_EQ(Lines(lines, "CombineTokens"), "CombineTokens 2,1 0.000 0.580\n");
    EXPECT_EQ(Lines(lines, "PlayOnRemoveAction"), "PlayOnRemoveAction 2,1 0.580 0.000\n");
}

TEST(Effects, AChilliHoldsWhatItHasCaughtUntilAllOfItGoes) {
    // The cubes, and when the last one goes.
    for (auto& [rows, cubes, latest] :
         {std::tuple("RBRBR\nBGrGB\nRBRBR", 6u, 0.72f),
          std::tuple("RRRRRRRRR\nRRRRRRRRR\nRRRRrRRRR\nRRRRRRRRR\nRRRRRRRRR", 44u, 1.25f)}) {
        PlayedLevel level(std::string("goal RemoveEntities 9 X\n") + rows);
        // The chilli stands in the middle: whole-number division gives 2,1 on the board of 5 by 3
        // and 4,2 on that of 9 by 5.
        GridIndex chilli = {level.controller.level.resolver->Layout.Width / 2,
                            level.controller.level.resolver->Layout.Height / 2};
        level.BeginTap(chilli);
        // The plan is complete right after the tap, so the first and the last removal can be read
        // from the queue before anything has moved.
        float first = 1e9f, last = 0;
        for (auto& [action, start] : level.playback.director.QueuedActions())
            if (action->GridViewActionType == GridViewActionType::RemoveEntity)
                first = std::min(first, start), last = std::max(last, start);
        EXPECT_LT(last - first, 0.1f);
        // Seven times as many cubes may take less than twice as long, so the pause between two
        // beams has to shrink with their number.
        EXPECT_LT(last, latest) << "many are caught faster";
        // Gathers the different numbers of beams seen up to the first removal. The largest must be
        // the number of cubes, which means that no beam ends early.
        std::set<std::size_t> beams;
        for (float time = 0; time < first; time += 1 / 60.0f) {
            level.Step();
            beams.insert(Flying(level, "BeamRed").size());
        }
        EXPECT_EQ(*beams.rbegin(), cubes);
        // With six cubes, more than six different numbers means that each from 0 to 6 was seen, so
        // no two beams began in the same step.
        EXPECT_GT(beams.size(), 6u) << "one after another";
        level.Settle();
        EXPECT_TRUE(Flying(level, "BeamRed").empty());
    }
}

TEST(Effects, ABombThatAGoalCountsExplodesAndFliesToIt) {
    PlayedLevel level("goal TriggerSpecial 3 *\nGBGBG\nRY*YR\nGBGBG");
    auto lines = level.Tap({2, 1});
    EXPECT_EQ(Lines(lines, "PlayOnRemoveAction"), "PlayOnRemoveAction 2,1 0.000 0.300\n");
    // The flight to the goal starts at 0.300, when the explosion that began at 0 is over.
    EXPECT_EQ(Lines(lines, "ClaimTokenRemovedObjective"), "ClaimTokenRemovedObjective 2,1 0.300 0.870\n");
}

TEST(Effects, ToolsReachTheirLineBeforeItGoes) {
    PlayedLevel level("goal RemoveEntities 9 X\nGBGBG\nRYRYR\nGBGBG");
    level.controller.selectedInGameBoost = "InGameBoostDamageRow";
    // The tool passes from left to right and needs 0.05 seconds for a cell, so column 4 goes at
    // 0.320 + 4 * 0.05 = 0.520. The other rows do not appear.
    EXPECT_EQ(Lines(level.Tap({2, 1}), "RemoveEntity"), "RemoveEntity 0,1 0.320 0.360\n"
                                                        "RemoveEntity 1,1 0.370 0.360\n"
                                                        "RemoveEntity 2,1 0.420 0.360\n"
                                                        "RemoveEntity 3,1 0.470 0.360\n"
                                                        "RemoveEntity 4,1 0.520 0.360\n");
    level.controller.selectedInGameBoost = "InGameBoostDamageCell";
    EXPECT_EQ(Lines(level.Tap({2, 0}), "RemoveEntity"), "RemoveEntity 2,0 0.280 0.180\n");
}

TEST(Effects, AClipQueueCatchesUpWithALongFrame) {
    std::string log;
    ViewClip clip{.length = 0.25f};
    EntityAnimationQueue queue;
    auto note = [&](auto& entry, std::string name) {
        // The name alone stands for a start, and the name with a dot for an end.
        entry.OnAnimationStarted = [&log, name] { log += name; };
        entry.OnAnimationEnded = [&log, name] { log += name + "."; };
    };
    note(queue.AddAnimation(&clip), "a");
    note(queue.AddAnimation(nullptr), "b");
    note(queue.AddGap(0.5f), "c");
    note(queue.AddAnimation(&clip, 1), "d");
    EXPECT_EQ(queue.TotalLength(), 1.75f);
    queue.Start();
    queue.Update(0.25f);
    // Time has just reached the length of the clip, and the clip does not count as ended yet.
    EXPECT_EQ(log, "a");
    queue.Update(1);
    // Reads as a, a., b., c., d: one long step ends three entries in their order and starts the
    // fourth, without leaving out a callback.
    EXPECT_EQ(log, "aa.b.c.d") << "pauses end, but do not start";
    queue.Update(2);
    EXPECT_EQ(queue.RemainingPlaybackTime(), 0);
    queue.Stop();
    EXPECT_EQ(log, "aa.b.c.dd.d.");
}

TEST(Effects, TheHammerSwingsFromTheSideThatHasRoom) {
    // The board is nine cells wide, so 8 is the last column, where the hammer has no room on its
    // usual side and is mirrored.
    for (auto [x, isMirrored] : {std::pair(0, false), std::pair(5, false), std::pair(8, true)}) {
        PlayedLevel level("GBGBGBGBG\nRRYRYRYRY");
        level.controller.selectedInGameBoost = "InGameBoostDamageCell";
        level.BeginTap({x, 0});
        level.Step();
        auto& flying = level.playback.View().Object().Find("Air")->Children();
        // One step after the tap the hammer is the sole thing in the air, which makes it the first
        // child.
        ASSERT_EQ(flying.size(), 1u);
        EXPECT_EQ(flying[0]->Get<GridEntityView>()->isMirrored, isMirrored) << x;
    }
}

TEST(Effects, GarlicLeapsAtOnceAndIsThereWhenItsTargetGoes) {
    PlayedLevel level("H = MovingObjectiveHittingBlocker\ngoal RemoveEntities 9 X\nG B G B X\nR R H Y G");
    auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
    // Fetched before the tap, while the model still has the blocker at its old cell.
    Ref garlic = level.playback.View().GetGridEntityView(*model.FindAt({2, 0}, "MovingObjectiveHittingBlocker"));
    level.BeginTap({0, 0});
    // Negative values stand for not found. A leap that is missing from the queue then fails the
    // check below, which accepts starts from 0 to 0.3.
    float leaps = -1, hits = -1;
    for (auto& [action, start] : level.playback.director.QueuedActions())
        if (action->GridViewActionType == GridViewActionType::PlayOnRemoveAction)
            leaps = start;
        else if (action->GridViewActionType == GridViewActionType::RemoveEntity
                 && action->Entity.Origin() == GridIndex{4, 1})
            hits = start;
    EXPECT_NEAR(leaps, 0.15f, 0.15f);
    while (level.playback.director.CurrentPlaybackTime < hits) level.Step();
    ASSERT_TRUE(garlic);
    // The target at 4,1 is about to be removed, and the garlic must have come to it by then.
    EXPECT_LT((garlic->GetTokenLocalPosition() - Vec2(4, 1)).Length(), 0.1f);
}

TEST(Effects, AShakenSceneComesToRestWhereItWas) {
    Engine engine;
    auto& shaker = SceneObject::Create("scene").Add<ScreenShakeController>();
    SceneObject &board = SceneObject::Create("board"), &hud = SceneObject::Create("hud");
    board.x = 3.5f, hud.y = -7;
    shaker.Objects = {&board}, shaker.UIObjects = {&hud};
    // Both shake the board, but Bomb also moves the interface and Small does not.
    shaker.configurations = {{"Bomb", true, true, {0.5f, 2}}, {"Small", false, true, {0.5f, 2}}};
    float reach = 0;
    auto shake = [&](const std::string& name) {
        shaker.Shake(name);
        for (int i = 0; i < 10; ++i) {
            engine.Step();
            reach = std::max(reach, std::abs(board.x - 3.5f));
            // The interface moves against the board by the same amount. Small starts right after
            // Bomb, and the interface has to be back at 0 from its first step on.
            EXPECT_EQ(hud.x, name == "Bomb" ? 3.5f - board.x : 0);
        }
    };
    shake("Bomb");
    EXPECT_GT(reach, 1);
    EXPECT_LT(reach, 23);
    shake("Small");
    // A name without a configuration is accepted and does not keep the scene from coming to rest.
    shaker.Shake("there is none");
    for (int i = 0; i < 60; ++i) engine.Step();
    // Compared exactly and not at the origin: both objects must return to the place they had, so
    // no remainder of a shake may add up.
    EXPECT_EQ(Vec2(board.x, board.y), Vec2(3.5f, 0));
    EXPECT_EQ(Vec2(hud.x, hud.y), Vec2(0, -7));
}
