/*
 * Checks which offer to play on a player gets after how many were used, and which source a level's
 * data comes from. The first test feeds settings as JSON and moves through the offers by reporting
 * each one as used. The second lays packs out as folders on disk, hands them over as an ordered
 * list, and puts a remote override on top. Both also check that bad input leaves the last good
 * state in place.
 */
#include "game/level/LevelConfigurationDataProvider.h"
#include "game/level/OtaLevelFileOverrideProvider.h"
#include "game/level/PlayOnFeatureController.h"

#include <fstream>
#include <gtest/gtest.h>

// Using the ad offer closes it but does not move the place among the paid ones, so the first price
// is still 1. Each paid use moves one entry on, and past the end the last entry repeats: 1, 2, 3,
// 3.
TEST(PlayOn, OffersEscalateAndAnAdComesOnceBeforeAnyIsPaidFor) {
    LevelRemoteSettings settings([](auto&) { return std::nullopt; });
    auto receive = [&](const char* json) { settings.Update({{PlayOnSettingsModel::key, ParseJson(json)}}); };
    bool isAdAvailable = false;
    PlayOnFeatureController playOns(settings, [&] { return isAdAvailable; });
    EXPECT_FALSE(playOns.TryGetPlayOnEntry());
    receive(R"({"playOnEntries": [{"cost": 1}, {"cost": 2}, {"cost": 3}], "adPlayOnEntries": [{"extraMoves": 3}]})");
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());
    isAdAvailable = true;
    playOns.IncreasePlayOnsUsed(playOns.TryGetAdPlayOnEntry().value());
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());
    for (int cost : {1, 2, 3, 3}) {
        EXPECT_EQ(playOns.TryGetPlayOnEntry()->cost, cost);
        playOns.IncreasePlayOnsUsed(*playOns.TryGetPlayOnEntry());
    }
    playOns.ResetPlayOns();
    EXPECT_TRUE(playOns.TryGetAdPlayOnEntry());
    // A paid use closes the ad offer just as the ad itself does, until the next reset. It also
    // sets the count to one, so the new settings below answer with their second entry, 20.
    playOns.IncreasePlayOnsUsed({.cost = 1});
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());

    receive(R"({"playOnEntries": [{"cost": 10}, {"cost": 20}]})");  // the count stays
    receive(R"({"playOnEntries": "broken"})");                      // and so do the last good settings
    EXPECT_EQ(playOns.TryGetPlayOnEntry()->cost, 20);
}

namespace {
std::string Text(int moves) { return fmt::format(R"({{"mode":{{"type":"MoveCount","moves":{}}}}})", moves); }
}

// The current level has to survive each failed choice. A file that is missing and an unknown ID
// give false, while text that does not parse throws DataError; level 2 is still there after both.
TEST(LevelConfiguration, FindsLevelsAndWhatTookTheirPlace) {
    std::map<std::string, std::string> files = {{"A", Text(1)}, {"B", Text(2)}, {"C", "{"}, {"Debug", Text(9)}};
    LevelLibrary library;
    library.Load(R"([{"id":"a","filename":"A"},{"id":"b","filename":"B"},{"id":"c","filename":"C"},
                     {"id":"d","filename":"nowhere"},{"id":"a2","filename":"A"}])");
    LevelConfigurationDataProvider levels(library, [&](const std::string& name) -> std::optional<std::string> {
        auto found = files.find(name);
        return found == files.end() ? std::nullopt : std::optional(found->second);
    });
    auto expect = [&](int index, const std::string& id, int moves, const std::string& pack = "") {
        EXPECT_EQ(levels.LevelIndex(), index);
        EXPECT_EQ(levels.LevelID(), id);
        EXPECT_EQ(levels.Data().mode.moves, moves);
        EXPECT_EQ(levels.OtaPackCurrentLevelOverrideLoadedFrom(), pack);
    };
    EXPECT_TRUE(levels.SetLevelIndex(2));
    EXPECT_FALSE(levels.SetLevelIndex(0));
    EXPECT_FALSE(levels.SetLevelIndex(4));
    EXPECT_FALSE(levels.SetLevelID("x"));
    EXPECT_THROW(levels.SetLevelIndex(3), DataError);
    expect(2, "b", 2);
    // Past the end means the last level, here the fifth, which shares file A with the first and so
    // has 1 move.
    EXPECT_TRUE(levels.SetLevelIndex(100));
    expect(5, "a2", 1);

    EXPECT_TRUE(levels.SetDebugLevelFileName("Debug"));
    EXPECT_TRUE(levels.IsDebugLevel());
    expect(5, "", 9);
    levels.SetMainProgressionLevelFileName();
    expect(5, "a2", 1);

    // The process ID in the name keeps test runs at the same time out of each other's folders.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("brevlin-packs-{}", getpid());
    auto write = [&](const char* file, const std::string& text) {
        // An ofstream creates the file but not its folders.
        std::filesystem::create_directories((folder / file).parent_path());
        std::ofstream(folder / file) << text;
    };
    write("winter/levels/a2.json", Text(5));
    write("empty/levels/a2.json", "");
    write("spring/levels/a2.json", Text(7));
    write("spring/tutorials/a2.json", "hello");
    write("summer/levels/b.json", Text(8));
    OtaLevelFileOverrideProvider packs;
    levels.SetOverrides(&packs);
    // Tried in this order for "a2": winter's condition says no, away has no folder, empty has no
    // text, so spring gives 7 moves. The current level changes with the list, without being chosen
    // again.
    packs.SetPacks({{"winter", folder / "winter", [] { return false; }},
                    {"away", ""},
                    {"empty", folder / "empty"},
                    {"spring", folder / "spring"},
                    {"summer", folder / "summer"}});
    EXPECT_EQ(packs.TryLoadTutorialForLevelFileOverride("a2", "spring"), "hello");
    EXPECT_FALSE(packs.TryLoadTutorialForLevelFileOverride("a2", "summer"));
    EXPECT_FALSE(packs.TryLoadLevelFileOverride("../../spring/levels/a2"));
    expect(5, "a2", 7, "spring");
    // Summer holds level 2. Peeking at it must leave the current level and its pack alone.
    EXPECT_EQ(levels.GetLevelSelectionUIForLevelIndex(2), LevelSelectionUI::Default);
    expect(5, "a2", 7, "spring");

    RawLevelData remote{
        .mode = {.type = "MoveCount"}, .starValues = {1, 2, 3}, .levelSelectionUI = LevelSelectionUI::Hard};
    // Laid over the pack's level, part by part: the mode is skipped, so summer's 8 moves stay,
    // while the star values and the selection UI are replaced.
    levels.levelOverrides.levelOverrides["B"] = remote;
    levels.SetLevelIndex(2);
    expect(2, "b", 8, "summer");  // a mode without moves is none
    EXPECT_EQ(levels.Data().starValues, remote.starValues);
    EXPECT_EQ(levels.GetLevelSelectionUI(), LevelSelectionUI::Hard);
    std::filesystem::remove_all(folder);
}
