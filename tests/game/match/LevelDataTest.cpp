/*
 * Feeds small texts and grids to the level parser, to the cropping of grids and to the level
 * library, and pins down what they accept, what they turn into something else and what they refuse
 * with DataError.
 */
#include "game/match/LevelData.h"

#include "game/match/LevelLibrary.h"

#include <gtest/gtest.h>

TEST(LevelData, ReadsWhatLevelFilesHold) {
    auto level = ParseLevelData(R"({"difficulty":4, "levelSelectionUI":"Hard", "specificBlacklistedTiles":"2,3:x:4,5",
        "mode":{"type":"1"}, "rocketOrientationGroups":[{"GridPositions":[{"x":1,"y":2}],"Rotations":[true,false]}]})");
    EXPECT_EQ(level.difficulty, LevelDifficulty::HardWSB);
    EXPECT_EQ(level.levelSelectionUI, LevelSelectionUI::Hard);
    // The part that is no cell becomes 0,0 and keeps its place between its neighbours.
    EXPECT_EQ(level.specificBlacklistedTiles.ToText(), "2,3:0,0:4,5");
    EXPECT_EQ(level.mode.LossCondition(), LossConditionType::Unlimited);
    EXPECT_EQ(level.rocketOrientationGroups.at(0).Rotations.size(), 2);
    // An unknown type is refused only when the loss condition is asked for, not when the mode is
    // made.
    for (const char* type : {"", "Moves", "7"})
        EXPECT_THROW((void)RawModeData{.type = type}.LossCondition(), DataError) << type;
}

TEST(LevelData, RefusesCellsThatLieFarApart) {
    auto crop = [](int left, int right) {
        RawGridData grid{.tiles = {{"BoardTile", {{left, 0}, {right, 0}}, {}}}};
        grid.Crop();
        return grid.width;
    };
    // Columns 100 to 163 make 163 - 100 + 1 = 64, which passes; one column more is refused.
    EXPECT_EQ(crop(100, 163), 64);
    EXPECT_THROW(crop(100, 164), DataError);
    // The distance between these two does not fit an int.
    EXPECT_THROW(crop(INT_MIN, INT_MAX), DataError);
}

TEST(LevelLibrary, CountsFromOne) {
    LevelLibrary library;
    library.Load(R"([{"id":"a","filename":"First"},{"id":"b","filename":"Second"},{"id":"a","filename":"Third"}])");
    EXPECT_EQ(library.GetLevelDescription(0), nullptr);
    EXPECT_EQ(library.GetLevelDescription(3)->filename, "Third");
    EXPECT_EQ(library.GetLevelDescription(4), nullptr);
    // Of two entries with the same id the first is found, though both keep their numbers.
    EXPECT_EQ(library.GetLevelDescription("a")->filename, "First");
    EXPECT_THROW(library.Load("[{"), DataError);
    // The load that failed has left the three earlier entries in place.
    EXPECT_EQ(library.GetLevelCount(), 3);
}
