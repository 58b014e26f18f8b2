/*
 * Plays small drawn boards and checks what is shown of a move: its view actions, the places of
 * tokens on their way, and the board at rest. Tap returns the queued actions as text lines and
 * then runs the move to its end, while BeginTap with Step lets a test look on or tap again in
 * between. Rules draws the resolver's model in the letters that PlayedLevel::Board uses for the
 * views, so the two texts can be compared. The last drawn row is y 0.
 */
#include "PlayedLevel.h"

#include <gtest/gtest.h>

namespace {
// What the rules have, as the board should show it.
std::string Rules(const PlayedLevel& level) {
    const GridResolver& resolver = *level.controller.level.resolver;
    auto& model = resolver.CurrentResolutionStage().model;
    std::string text;
    for (int y = resolver.Layout.Height; y-- > 0; text += '\n')
        for (int x = 0; x < resolver.Layout.Width; ++x) {
            auto* entity = model.FindAt({x, y}, GridEntityRuleID::BlocksMove);
            std::string name = entity ? EntityViewTable::NameOf(*entity, model) : "";
            // The sixth letter of a token's name is the first of its colour, "TokenRed" giving R;
            // a gap or an empty cell is a dot, and whatever else blocks a move is a question mark.
            text += name.starts_with("Token") ? name[5] : entity && name != "Gap" ? '?' : '.';
        }
    return text;
}

std::string Plain(std::string board) {  // specials and blockers are all the same
    for (char& letter : board)
        if (std::string("-|*cX").contains(letter)) letter = '?';
    return board;
}
}

TEST(Playback, CubesPopOutwardsAndTheColumnsFallTogether) {
    PlayedLevel level("GBG\nBGB\nRRR\nGBG");
    auto lines = level.Tap({0, 1});
    EXPECT_EQ(Lines(lines, "RemoveEntity"), "RemoveEntity 0,1 0.000 0.180\n"
                                            "RemoveEntity 1,1 0.025 0.180\n"
                                            "RemoveEntity 2,1 0.050 0.180\n");
    // The cube at 2,1 goes last, at 0.050 + 0.180 = 0.230, and the column above 0,1 waits for it
    // too, though its own cube is gone at 0.180.
    EXPECT_EQ(Lines(lines, "FallWithGravity"),  // when the last one is gone
              "FallWithGravity 0,2 0.230 0.208\n"
              "FallWithGravity 1,2 0.230 0.208\n"
              "FallWithGravity 2,2 0.230 0.208\n"
              "FallWithGravity 0,3 0.230 0.208\n"
              "FallWithGravity 1,3 0.230 0.208\n"
              "FallWithGravity 2,3 0.230 0.208\n");
}

TEST(Playback, NewTokensFollowEachOtherWithoutAGap) {
    PlayedLevel level("R\nR\nG\nB");
    // The second cube is gone at 0.025 + 0.180 = 0.205. Twice the height takes the square root of
    // two times as long, 0.208 * 1.414 = 0.294.
    EXPECT_EQ(Lines(level.Tap({0, 2}), "SpawnEntity"), "SpawnEntity 0,3 0.205 0.208\nSpawnEntity 0,3 0.205 0.294\n");
}

TEST(Playback, ABigGroupSlidesIntoItsSpecial) {
    PlayedLevel level("GGGGG\nRRRRR\nGBGBG");
    auto lines = level.Tap({2, 1});
    EXPECT_EQ(Lines(lines, "CombineTokens"), "CombineTokens 2,1 0.000 0.180\n");
    EXPECT_EQ(Lines(lines, "SpawnEntity 2,1"), "SpawnEntity 2,1 0.180 0.250\n");
    EXPECT_TRUE(Lines(lines, "RemoveEntity").empty());
}

TEST(Playback, AFailedTapShakesTheToken) {
    PlayedLevel level("RGG\nGRB");
    EXPECT_EQ(Lines(level.Tap({1, 0})), "FailedMove 1,0 0.000 0.320\n");
}

TEST(Playback, AToolThatCannotHitItsTargetShakesItAndIsKept) {
    PlayedLevel level("S = TokenSpawner TokenSubObjective=MovingBlocker DisableInGameBoostTargetRule=true\nRSG\nGRB");
    level.controller.selectedInGameBoost = "InGameBoostDamageCell";
    EXPECT_EQ(Lines(level.Tap({1, 1})), "FailedMove 1,1 0.000 0.320\n");
    EXPECT_EQ(level.controller.selectedInGameBoost, "InGameBoostDamageCell");
}

// The columns fall as soon as the cubes have left; the goals count them when they arrive.
TEST(Playback, WhatAGoalCountsFliesToIt) {
    PlayedLevel level("goal RemoveEntities 9 R\ngoal RemoveEntities 9 R\nGBG\nRRB\nGBG");
    auto lines = level.Tap({0, 1});
    EXPECT_EQ(Lines(lines, "ClaimTokenRemovedObjective"), "ClaimTokenRemovedObjective 0,1 0.000 0.710\n"
                                                          "ClaimTokenRemovedObjective 0,1 0.000 0.710\n"
                                                          "ClaimTokenRemovedObjective 1,1 0.025 0.710\n"
                                                          "ClaimTokenRemovedObjective 1,1 0.025 0.710\n");
    EXPECT_EQ(Lines(lines, "FallWithGravity"), "FallWithGravity 0,2 0.185 0.208\n"
                                               "FallWithGravity 1,2 0.185 0.208\n");
    // 0.025 + 0.710 = 0.735: the last count changes when the second cube arrives, long after the
    // columns began to fall at 0.185.
    EXPECT_TRUE(Lines(lines, "UpdateGameObjective").ends_with("UpdateGameObjective 1,1 0.735 0.000\n"));
    EXPECT_TRUE(Lines(lines, "RemoveEntity").empty());
    EXPECT_EQ(Plain(level.Board()), Rules(level));
}

TEST(Playback, AllPointsReachTheStarBar) {
    struct StarBar : Match3UI {
        int score = 0;
        void onScoreIncrease(int scoreToAdd) override { score += scoreToAdd; }
    };
    for (const char* board : {"goal RemoveEntities 9 R\nGBG\nRRB\nGBG", "GGGGG\nRRRRR\nGBGBG"}) {
        StarBar bar;
        PlayedLevel level(board, bar);
        level.Tap({0, 1});
        EXPECT_GT(bar.score, 0);
        // The increases must add up to the total of the rules, so no points may be lost or told
        // twice.
        EXPECT_EQ(bar.score, level.controller.level.scoreController.score.load()) << board;
    }
}

TEST(Playback, AMoveIsHeard) {
    struct Ear : Tracked {
        std::string heard;
        void Hear(const std::string& event) {
            // A sound that repeats the last one is left out, so several tokens landing one after
            // another are noted once.
            if (!heard.ends_with(event + " ")) heard += event + " ";
        }
    } ear;
    PlayedLevel level("GBG\nBGB\nRRR\nGBG");
    level.engine.sounds.played.Add(&ear, &Ear::Hear);
    level.Tap({0, 1});
    // The G at 0,0 now has a B above and beside it, so this tap finds no group.
    level.Tap({0, 0});
    EXPECT_EQ(ear.heard, "gameplay/match_generic gameplay/tile_land gameplay/noMove ");
}

// Moves are begun, some with a tool, while earlier ones still fall, over boards with
// specials, blockers and holes.
TEST(Playback, WhatIsShownIsWhatTheRulesSay) {
    for (int seed = 1; seed <= 6; ++seed) {
        PlayedLevel level("#RGBYR#\nRRGGBBO\nGX*RYYO\nGBB-RXG\nRR#cRGG\n|RRGGXX\nRGYYBBR", seed);
        ASSERT_EQ(Plain(level.Board()), Rules(level));
        RandomNumberProvider random(seed);
        for (int tap = 0; tap < 40; ++tap) {
            for (auto& boost : level.controller.level.resolver->content->inGameBoosts.boostData)
                if (random.Next(20) == 0) level.controller.selectedInGameBoost = boost.inGameBoostID;
            level.BeginTap({random.Next(7), random.Next(7)});
            // Up to 29 frames, just under half a second; with none, the next tap comes before
            // anything has moved.
            for (int steps = random.Next(30); steps > 0; --steps) level.Step();
        }
        // Board leaves out tokens between two cells, so it can be compared only at rest.
        level.Settle();
        ASSERT_EQ(Plain(level.Board()), Rules(level)) << "seed " << seed;
    }
}

// Where a column has a hole, and where a second tap comes while the first one's tokens drop in.
TEST(Playback, CubesDoNotOvertakeEachOther) {
    const std::pair<const char*, std::vector<GridIndex>> cases[] = {
        {"BY\nYY\nGB\n#Y\n#G\nGB\nRY\nRG\nRB", {{0, 1}}},
        {"GY\nRY\nRG\nRY\nRB\nYG", {{0, 2}, {0, 5}}},
    };
    for (auto& [board, taps] : cases) {
        PlayedLevel level(board);
        float closest = 1;
        auto step = [&] {
            level.Step();
            std::vector<float> heights;
            // Only tokens of column 0 that the model still has: a cube on its way out may well be
            // close to one that falls.
            for (auto& [id, view] : level.playback.View().AllEntityViews())
                if (view && view->Object().IsActive() && view->Object().x == 0 && view->Record<TokenAnimFallingInfo>()
                    && level.controller.level.resolver->CurrentResolutionStage().model.TryGet(NumericID(id)))
                    heights.push_back(view->Object().y);
            std::ranges::sort(heights);
            for (std::size_t i = 1; i < heights.size(); ++i) closest = std::min(closest, heights[i] - heights[i - 1]);
        };
        for (GridIndex cell : taps) {
            // Which colours have dropped in depends on the seed, so the second tap uses a tool
            // instead of counting on a group.
            if (cell != taps[0]) level.controller.selectedInGameBoost = "InGameBoostDamageCell";
            ASSERT_TRUE(level.BeginTap(cell));
            step();
        }
        while (!level.controller.IsBoardReady()) step();
        EXPECT_GT(closest, 0.9f) << board;
    }
}

TEST(Playback, CubesAreNotSeenBetweenTwoPartsOfTheBoard) {
    PlayedLevel level("GB\n##\n##\n##\nRR");
    auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
    Ref view = level.playback.View().GetGridEntityView(*model.FindAt({0, 4}, Name("Token")));
    int framesBetween = 0;
    for (level.BeginTap({0, 0}); view->Object().y > 1 && !level.controller.IsBoardReady(); level.Step()) {
        // From y 3 upwards it may still be seen leaving the upper part; between 3 and 1 it crosses
        // the hole.
        if (view->Object().y >= 3) continue;
        Painter painter;
        view->Draw(painter, {});
        EXPECT_TRUE(painter.commands.empty());
        ++framesBetween;
    }
    // Without a frame in the hole the loop would have checked nothing.
    EXPECT_GT(framesBetween, 0);
}

TEST(Playback, WhatHasLostItsGroundDoesNotLandInTheAir) {
    PlayedLevel level("BY\nRB\nRY\nGB\nGY");
    auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
    Ref view = level.playback.View().GetGridEntityView(*model.FindAt({0, 4}, Name("Token")));
    level.BeginTap({0, 2});
    level.Step();
    // The two G below go as well, so the B bound for 0,2 has to fall on to 0,0 and may play its
    // landing only there.
    level.BeginTap({0, 0});
    for (; !level.controller.IsBoardReady(); level.Step())
        if (view->IsPlaying(view->Record<TokenAnimFallingInfo>()->landingAnimation[0])) EXPECT_EQ(view->Object().y, 0);
}

TEST(Playback, ASecondShakeIsNotCutShortByTheFirst) {
    PlayedLevel level("RGG\nGRB");
    auto& model = level.controller.level.resolver->CurrentResolutionStage().model;
    Ref view = level.playback.View().GetGridEntityView(*model.FindAt({1, 0}, Name("Token")));
    for (int tap = 0; tap < 2; ++tap) {
        level.BeginTap({1, 0});
        // A shake lasts 0.320 s, about 19 frames. After 30 frames the first would be over, but the
        // second is only 15 frames old and must still play.
        for (int i = 0; i < 15; ++i) level.Step();
    }
    EXPECT_TRUE(view->IsPlaying(view->Record<TokenAnimInvalidInputInfo>()->failedInputAnimations[0]));
}

TEST(Playback, ASkippedHeroModeEndsEarlyAndWithoutComplaint) {
    auto framesOfHeroMode = [](bool isSkipped) {
        PlayedLevel level("{\"mode\": {\"moves\": 9}}\ngoal RemoveEntities 2 R\nGBGY\nBGYB\nRRBG\nGBGY");
        // The two R are the whole goal, so the level is won by the first of its nine moves.
        level.Tap({0, 1});
        level.controller.CheckLevelEnd();
        level.controller.RequestHeroMode();
        int frames = 0;
        for (; !level.controller.IsBoardReady(); level.Step())
            if (++frames == 20 && isSkipped) level.controller.OnTapped({0, 0});
        EXPECT_EQ(level.complaints, "");
        return frames;
    };
    EXPECT_LT(framesOfHeroMode(true), framesOfHeroMode(false) / 2);
}

TEST(Playback, TheWhiskShowsWhereTheTokensWent) {
    PlayedLevel level("RGBYR\nGBYRG\nBYRGB\nYRGBY");
    std::string before = level.Board();
    level.controller.selectedInGameBoost = "InGameBoostShuffle";
    level.Tap({2, 2});
    // The tokens must really have moved, or the comparison below would prove little.
    EXPECT_NE(Rules(level), before);
    EXPECT_EQ(Plain(level.Board()), Rules(level));
}
