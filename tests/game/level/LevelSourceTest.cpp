// Where the text of a level comes from, and what is changed in it from afar.
#include "game/framework/Refs.h"
#include "game/level/LevelConfigurationDataProvider.h"
#include "game/level/overrides/LevelOverrideSettingsModel.h"
#include "game/level/overrides/LocalSegmentationServiceSettingsModel.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"
#include "game/settings/TestSettings.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "packages/DLCService/DLCService.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/FileManagement/ZipArchive.h"

#include <gtest/gtest.h>
#include <thread>

namespace fs = std::filesystem;

namespace {
// The doubled braces are fmt's way to write a single one; the single pair takes the moves. The
// star values are fixed at 7, 8, 9 so that a test can tell the file's own values from those of an
// override.
std::string Text(int moves) {
    return fmt::format(R"({{"mode": {{"type": "MoveCount", "moves": {}}}, "starValues": [7, 8, 9]}})", moves);
}

// Archives that arrive without a network: as copies that ship.
struct Packs {
    // The order of these members counts: the service is built from the provider and both folders,
    // so they come before it, and they are destroyed after it.
    TemporaryFolder device, shipped;
    KavonHttpRequestProvider provider{{.offline = true}};
    DLCService service{{.folder = device.path, .requestProvider = &provider, .builtInFolder = shipped.path}};
    std::map<std::string, std::map<std::string, std::string>> files;

    void Put(const std::string& pack, const std::string& file, const std::string& text) { files[pack][file] = text; }
    // A name without an entry in files still goes into the manifest, but no archive is written for
    // it. As the provider is offline, such a pack cannot be had, which is how the tests get their
    // "away". The archives are written before the manifest is loaded, so that the service finds
    // them in the shipped folder.
    void List(const std::set<std::string>& names) {
        DLCManifest manifest{.type = ManifestType::OTAContent};
        for (const std::string& name : names) {
            manifest.files.push_back({.assetId = name, .sourceURL = "/" + name + ".zip", .type = DLCFileType::Zip});
            if (auto pack = files.find(name); pack != files.end())
                EXPECT_TRUE(UnencryptedFileSystem(shipped.path).SaveFile(name + ".zip", MakeZipArchive(pack->second)));
        }
        (void)service.LoadDLCManifest(manifest);
    }
};

struct LevelSource : testing::Test {
    // Levels count from 1 in this order. The third has a file that does not parse, the fourth
    // names a file that Read does not know, and the fifth shares its file with the first.
    static LevelLibrary Library() {
        LevelLibrary library;
        library.Load(R"([{"id": "a", "filename": "A"}, {"id": "b", "filename": "B"}, {"id": "c", "filename": "C"},
                         {"id": "d", "filename": "nowhere"}, {"id": "Picnic", "filename": "A"}])");
        return library;
    }
    static std::optional<std::string> Read(const std::string& name) {
        std::map<std::string, std::string> files = {{"A", Text(1)}, {"B", Text(2)}, {"C", "{"}, {"Debug", Text(9)}};
        return files.contains(name) ? std::optional(files[name]) : std::nullopt;
    }
    // The order of the names is the order in which the packs are tried. Packs other than "winter"
    // get null for their criteria, so nothing limits them to certain players.
    void ListPacks(const std::vector<std::string>& names) {  // "winter" is for players from level 5 on
        Json rules = {{"MinLevelReached", 5}};
        Json entries = Json::array();
        for (auto& name : names)
            entries.push_back(
                {{"OtaZipContentFileName", name}, {"ValidationCriteria", name == "winter" ? rules : Json()}});
        settings.Serve({{LevelFileOverrideSettingsModel::key, {{"OtaZipContentFileEntries", entries}}}});
    }
    // The pack's name is empty when the level comes from the library's own file. The text then
    // ends in a space, and the expected strings must keep it.
    std::string Current() {
        return fmt::format("{} {}: {} moves {}", levels.LevelIndex(), levels.LevelID(), levels.Data().mode.moves,
                           levels.OtaPackCurrentLevelOverrideLoadedFrom());
    }

    // Waits by count, so each pack put so far has to be one that can be installed. Tests with a
    // pack that cannot arrive call List and Frame themselves.
    void Install() {  // all that the packs hold
        auto names = std::views::keys(packs.files);
        packs.List({names.begin(), names.end()});
        while (packs.service.GetAllDLCFileIds({.state = DLCFileState::Installed}).size() < packs.files.size()) Frame();
    }
    void Frame() {
        packs.service.HandleUpdate(0);
        loop.Update(10);  // seconds: what has failed is tried again at once
        std::this_thread::sleep_for(100us);
    }
    // Runs before the members are destroyed, so the loop has stopped by the time the packs and the
    // provider that it served go away.
    void TearDown() override { loop.Stop(); }

    MainLoop loop;
    GameRefs refs;
    TestSettings settings;
    // Built from the settings' provider, and therefore declared after settings.
    LevelConfigurationDataProvider levels{Library(), Read, settings.provider};
    Packs packs;
};
}

// Index 0 lies before the first level, 4 has no file and 3 does not parse. Each is refused with
// false, and level 2 stays with its index, ID and data. An index past the end, such as 100, is no
// failure but gives the last level, the fifth.
TEST_F(LevelSource, KeepsItsLevelWhereAnotherCannotBeHad) {
    EXPECT_TRUE(levels.SetLevelIndex(2));
    EXPECT_FALSE(levels.SetLevelIndex(0));
    EXPECT_FALSE(levels.SetLevelIndex(4));
    EXPECT_FALSE(levels.SetLevelIndex(3));
    EXPECT_EQ(Current(), "2 b: 2 moves ");
    EXPECT_TRUE(levels.SetLevelIndex(100));
    EXPECT_EQ(Current(), "5 Picnic: 1 moves ");

    // A debug level replaces the data and empties the ID but leaves the index at 5, which is how
    // the way back to the main progression knows its level.
    EXPECT_TRUE(levels.SetDebugLevelFileName("Debug"));
    EXPECT_TRUE(levels.IsDebugLevel());
    EXPECT_EQ(Current(), "5 : 9 moves ");
    levels.SetMainProgressionLevelFileName();
    EXPECT_EQ(Current(), "5 Picnic: 1 moves ");
}

// The walk for level "a" goes by the order in the settings: winter has rules that no player here
// meets, away is not installed, empty holds no text and broken does not parse. So spring is the
// first that serves, with 7 moves, and summer is not reached although it has the level too.
TEST_F(LevelSource, TakesALevelFromTheFirstValidPackThatHasIt) {
    packs.Put("winter", "levels/a.json", Text(5));
    packs.Put("empty", "levels/a.json", "");
    packs.Put("broken", "levels/a.json", "{");
    // Stored in capitals but listed as "spring" below: the pack is found regardless of case, and
    // is then known by the name in the settings.
    packs.Put("SPRING", "levels/a.json", Text(7));
    packs.Put("SPRING", "tutorials/a.json", "hello");
    packs.Put("summer", "levels/a.json", Text(8));
    packs.Put("summer", "levels/b.json", Text(8));
    Install();
    OtaLevelFileOverrideProvider overrides(packs.service, settings.provider, &ParseLevelData);
    levels.SetOverrides(&overrides);
    levels.SetLevelIndex(1);
    ListPacks({"winter", "away", "empty", "broken", "spring", "summer"});
    EXPECT_EQ(Current(), "1 a: 7 moves spring");
    // Looking at level 2 reads summer's file for "b". That must not change which pack the current
    // level is said to come from.
    levels.GetLevelSelectionUIForLevelIndex(2);  // which another pack has
    EXPECT_EQ(Current(), "1 a: 7 moves spring");
    EXPECT_EQ(overrides.TryLoadTutorialForLevelFileOverride("a", "spring"), "hello");
    // The tutorial is asked for by the pack's name as the settings spell it, so "Spring" finds
    // nothing. An ID with path steps in it finds no level either, though summer does hold
    // levels/a.json.
    EXPECT_FALSE(overrides.TryLoadTutorialForLevelFileOverride("a", "Spring"));
    EXPECT_FALSE(overrides.TryLoadTutorialForLevelFileOverride("a", "summer"));
    EXPECT_FALSE(overrides.TryLoadLevelFileOverride("../../summer/levels/a"));

    int updates = 0;
    overrides.OnOverrideDataUpdated.Add(&overrides, [&updates] { ++updates; });
    // Serving the same list again is no change and raises no event. The shorter list raises one,
    // and the current level follows to summer without being chosen again.
    ListPacks({"winter", "away", "empty", "broken", "spring", "summer"});
    EXPECT_EQ(updates, 0);
    ListPacks({"winter", "summer"});
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(Current(), "1 a: 8 moves summer");
}

TEST_F(LevelSource, TakesAPackWithRulesOnlyForThePlayersWhomTheyFit) {
    IPlayerFacts facts;
    facts.now = Always(1000);
    PlayerTargeting targeting(facts);
    // The targeting is marked as ready by hand, since nothing here starts it up.
    targeting.IsInitialised = true;
    Project().PlayerTargeting = &targeting;
    packs.Put("winter", "levels/a.json", Text(5));
    Install();
    ListPacks({"winter"});
    OtaLevelFileOverrideProvider overrides(packs.service, settings.provider, &ParseLevelData);
    levels.SetOverrides(&overrides);
    // Winter asks for level 5: a player at 4 keeps the file's 1 move, one at 5 gets the pack's 5
    // moves.
    for (auto [level, expected] : {std::pair(4, "1 a: 1 moves "), {5, "1 a: 5 moves winter"}}) {
        facts.level = Always(level);
        facts.now = Always(1000 + level);  // a second later, so that the snapshot is renewed
        levels.SetLevelIndex(1);
        EXPECT_EQ(Current(), expected);
    }
}

// Four packs in four states: late is in the settings but not yet in the manifest, away is in the
// manifest but cannot be fetched, here can be installed, and dropped leaves the settings before it
// has arrived. Waiting ends once away has failed for good; late does not hold it up.
TEST_F(LevelSource, WaitsForPacksButNotForEver) {
    packs.Put("here", "levels/a.json", Text(3));
    packs.List({"here", "away", "dropped"});
    ListPacks({"late", "away", "here", "dropped"});
    OtaLevelFileOverrideProvider overrides(packs.service, settings.provider, &ParseLevelData);
    levels.SetOverrides(&overrides);
    levels.SetLevelIndex(1);
    ListPacks({"late", "away", "here"});
    EXPECT_FALSE(overrides.AreAllPacksInitialised());
    while (!overrides.AreAllPacksInitialised()) Frame();  // there is no network for the second
    EXPECT_EQ(packs.service.GetDLCFileState("/away.zip"), DLCFileState::CriticalError);
    EXPECT_EQ(Current(), "1 a: 3 moves here");

    packs.Put("late", "levels/a.json", Text(4));
    // Late stands before here in the settings, so once installed it takes over the current level,
    // with no new call to SetLevelIndex.
    packs.List({"here", "late"});
    while (levels.OtaPackCurrentLevelOverrideLoadedFrom() != "late") Frame();
    EXPECT_EQ(Current(), "1 a: 4 moves late");

    // The level falls back to the next pack at once, before any frame has run. The manifest still
    // lists late, so the frames that follow install it again and the level returns to it.
    packs.service.RequestDLCFileUninstall("/late.zip");
    EXPECT_EQ(Current(), "1 a: 3 moves here");
    while (levels.OtaPackCurrentLevelOverrideLoadedFrom() != "late") Frame();
}

// Overrides are filed under the level's file name, "B", not its ID. Unsegmented, the served entry
// counts and the player's own is ignored; of half, the mode without moves and the two star values
// are dropped, so 2 and [7,8,9] stay, and "Hard" is taken. Segmented, the served entry is ignored.
// The player's own then gives its mode and stars as they stand, 0 moves and [1,2], but not its
// selection UI.
TEST_F(LevelSource, ChangesValuesForAllPlayersOrForThisOne) {
    struct Case {
        const char* entry;
        bool isSegmented, hasOwn;
        const char* expected;
    };
    const char* whole =
        R"({"mode": {"type": "MoveCount", "moves": 30}, "starValues": [1, 2, 3], "levelSelectionUI": "Hard"})";
    const char* half = R"({"mode": {"type": "MoveCount"}, "starValues": [1, 2], "levelSelectionUI": "Hard"})";
    for (auto [entry, isSegmented, hasOwn, expected] : {Case{whole, false, false, "30 [1,2,3] \"Hard\""},
                                                        {half, false, true, "2 [7,8,9] \"Hard\""},
                                                        {whole, true, false, "2 [7,8,9] \"Default\""},
                                                        {half, true, true, "0 [1,2] \"Default\""}}) {
        settings.Serve({{LevelOverrideSettingsModel::key, {{"levelOverrides", {{"B", ParseJson(entry)}}}}},
                        {LocalSegmentationServiceSettingsModel::key, {{"enabled", isSegmented}}}});
        // Made anew for each case, so that an entry of the player's own cannot reach the next one.
        GameSettingsDataModelProvider own;
        levels.playerSettings = &own;
        if (hasOwn) FromJson(ParseJson(entry), own.levelOverrides.emplace().levelOverrides["B"]);
        levels.SetLevelIndex(2);
        const RawLevelData& level = levels.Data();
        EXPECT_EQ(fmt::format("{} {} {}", level.mode.moves, Json(level.starValues).dump(),
                              ToJson(level.levelSelectionUI).dump()),
                  expected);
    }
}
