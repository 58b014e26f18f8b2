/*
 * Plays the levels that have a tutorial by following the hand and expects a free screen after
 * each. The levels are split into four parts, each a test with one game of its own that goes from
 * level to level.
 */
#include "TutorialBench.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/match/LevelData.h"
#include "game/save/Player.h"

// All lessons of the levels, in one game for each part of the library.
struct AllLessons : TutorialBench, testing::WithParamInterface<int> {
    static constexpr int parts = 4;
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;

    // The first level is started through the game. Once the match UI exists, later ones reload the
    // match scene by a transition, which keeps the same game running.
    void Enter(int number) {
        Project().Player->SetLevelToPlay(number);
        if (Find("match3UI"))
            Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
        else
            game.StartLevel(std::to_string(number));
        ASSERT_TRUE(WaitFor([&] { return !Project().TransitionService->IsTransitioning() && IsSettled(); }));
    }
    // What the hand shows first has to be the same each time.
    bool ShowsRandomCubes() {
        // The file name without its extension names both the tutorial file and the tutorial in it.
        // Only the cells of the first action are compared with the cubes.
        const std::string name = std::filesystem::path(levels.LevelFileName()).stem();
        const std::vector<GridIndex> shown = TutorialLibrary::Load(name).TryGet(name)->Actions[0]->HighlightedCells();
        return std::ranges::any_of(levels.Data().gameplay.data.grids[0].tokens, [&](const GridEntityData& cube) {
            auto isRandom = [](auto& property) { return property.ValueText() == "Random"; };
            return Contains(shown, cube.GridIndices[0]) && std::ranges::any_of(cube.Properties, isRandom);
        });
    }
};

TEST_P(AllLessons, AreLearntByFollowingTheHand) {
    const int count = levels.GetLevelCount() / parts;
    // With 100 levels, count is 25 and part 1 plays 26 to 50; levels count from 1, parts from 0.
    for (int number = GetParam() * count + 1; number <= (GetParam() + 1) * count; ++number) {
        // Must come first, since the data and the ID read below belong to the current level.
        ASSERT_TRUE(levels.SetLevelIndex(number));
        if (!levels.Data().hasTutorial) continue;
        SCOPED_TRACE(levels.LevelID());
        EXPECT_FALSE(ShowsRandomCubes());
        Enter(number);
        EXPECT_GE(FollowHand(), 1);
        EXPECT_TRUE(WaitFor([&] { return IsScreenFree(); }, 1));
    }
}
INSTANTIATE_TEST_SUITE_P(Part, AllLessons, testing::Range(0, AllLessons::parts));
