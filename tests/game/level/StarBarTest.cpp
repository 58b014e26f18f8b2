/*
 * Checks how the star bar on the loaded screen turns scores into a fill and lit stars. Begin
 * builds a level from real data with its star scores replaced and binds the bar to it. The tests
 * then raise score events and let time pass before they look.
 */
#include "InterfaceParts.h"
#include "game/level/hud/StarBarController.h"

namespace {
struct StarBar : InterfaceParts {
    void Begin(std::vector<int> starValues) {
        RawLevelData data = ParseLevelData(*engine.resources.ReadText("Match/Data/Levels/Picnic", ".json"));
        data.starValues = std::move(starValues);
        // Replaces the level of an earlier round, so the bar has to be initialised again before it
        // is used.
        level.emplace(content.match, LevelSetup{.data = data});
        bar->Initialize(*level);
    }
    Rect BoundsOf(const char* name) { return screen->Find(name)->Bounds(); }

    Ref<StarBarController> bar = screen->GetInChildren<StarBarController>();
    std::optional<Level> level;
};
}

TEST_F(StarBar, KeepsItsStarsApartAndFillsUpToEachAsItLightsUp) {
    // Placed strictly in proportion, stars at 5900, 5950 and 6000 would nearly coincide.
    for (std::vector<int> values :
         {std::vector{1000, 2000, 3000}, {3000, 5400, 6000}, {5900, 5950, 6000}, {10, 20, 6000}}) {
        SCOPED_TRACE(values[1]);
        Begin(values);
        EXPECT_LT(BoundsOf("star1").Max().x, BoundsOf("star2").x);
        EXPECT_LT(BoundsOf("star2").Max().x, BoundsOf("star3").x);
        bar->onScoreIncrease(values[1], values[1]);
        Wait(1.5f);
        EXPECT_EQ(bar->CurrentStarValue(), 2);
        EXPECT_NEAR(BoundsOf("StarBar_Fill").Max().x, screen->Find("star2")->Position().x, 1);
    }
    Begin({1000, 2000, 3000});
    Rect track = BoundsOf("BG");
    EXPECT_NEAR(screen->Find("star1")->Position().x, track.x + track.width / 3, 1);
}

TEST_F(StarBar, ShowsNoMoreThanWasScoredAndAtTheEndAllOfIt) {
    Begin({1000, 2000, 3000});
    // 900 is short of the first star and 2500 is past the second, so a count of 0 shows that the
    // bar goes by the first number.
    bar->onScoreIncrease(900, 2500);
    Wait(2);
    EXPECT_EQ(bar->CurrentStarValue(), 0);

    level->scoreController.score = 3000;
    bar->OnLevelComplete();
    // One star lights up per step until the score of 3000 is used up; the fourth step changes
    // nothing.
    for (int stars : {1, 2, 3, 3}) {
        engine.Step();
        EXPECT_EQ(bar->CurrentStarValue(), stars);
    }
}

TEST_F(StarBar, IsHiddenWithoutThreeScoresToReach) {
    for (std::vector<int> values : {std::vector{1000, 2000}, {0, 0, 0}}) {
        Begin(values);
        bar->onScoreIncrease(5000, 5000);
        Wait(0.1f);
        EXPECT_FALSE(bar->IsActive());
    }
}
