/*
 * Turns the names of what stands on a level's boards, and in their distribution sets, into the
 * list of audio mechanics that the level needs.
 */
#include "game/level/LevelSounds.h"

#include <gtest/gtest.h>

TEST(LevelSounds, FollowWhatStandsOnItsBoards) {
    auto entity = [](const char* name) { return GridEntityData{.TemplateID = name}; };
    std::vector<RawGridData> grids(2);
    grids[0].tiles = {entity("CoveringTile")};
    // Seven entities stand on the two boards, yet five mechanics come out after Always and
    // TutorialLevel, so the list is not one entry per entity.
    grids[0].tokens = {entity("DropToken"), entity("Cube"), entity("DropToken")};
    grids[1].tokens = {entity("DropTokenLarge")};
    grids[1].distributionSets.resize(1);
    grids[1].distributionSets[0].randomItems = {{.entity = entity("MovingBlocker")}};
    grids[1].distributionSets[0].fixedItems = {{.entity = entity("Cage")}};
    using enum LoadStrategyData;
    EXPECT_EQ(LevelMechanics2AudioMechanics(grids, true),
              (std::vector{Always, TutorialLevel, MechanicCupboard, MechanicBurger, MechanicBurger, MechanicIce,
                           MechanicOnion}));
    EXPECT_EQ(LevelMechanics2AudioMechanics({}, false), std::vector{Always});
}
