// Where the text of a level comes from, and what is changed in it from afar.
#include "game/content/ArchivesOnDevice.h"
#include "game/framework/Refs.h"
#include "game/level/LevelConfigurationDataProvider.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"
#include "game/settings/TestSettings.h"
#include "game/settings/models/level/LevelOverrideSettingsModel.h"
#include "game/settings/models/level/LocalSegmentationServiceSettingsModel.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace {
std::string Text(int moves) {
    return fmt::format(R"({{"mode": {{"type": "MoveCount", "moves": {}}}, "starValues": [7, 8, 9]}})", moves);
}

struct Downloads : IDLCService {
    TemporaryFolder folder;
    std::map<std::string, DLCFileState> files;
    std::vector<std::string> GetAllOtaFileIds() const override {
        auto ids = std::views::keys(files);
        return {ids.begin(), ids.end()};
    }
    std::string GetDLCFileName(const std::string& id) const override { return id; }
    DLCFileState GetDLCFileState(const std::string& id) const override { return files.at(id); }
    fs::path GetDLCFileInstallationPath(const std::string& id) const override { return fs::path(folder.path) / id; }
    void SetDLCFileDownloadPriority(const std::string& id, float) override {
        if (id == "throws") throw std::runtime_error("the disk is gone");
    }
    void Put(const std::string& id, const std::string& file, const std::string& text) {
        files.emplace(id, DLCFileState::Installed);
        fs::create_directories((GetDLCFileInstallationPath(id) / file).parent_path());
        std::ofstream(GetDLCFileInstallationPath(id) / file) << text;
    }
};

struct LevelSource : testing::Test {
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
    void ListPacks(const std::vector<std::string>& names) {  // "winter" is for players from level 5 on
        Json rules = {{"MinLevelReached", 5}};
        Json entries = Json::array();
        for (auto& name : names)
            entries.push_back(
                {{"OtaZipContentFileName", name}, {"ValidationCriteria", name == "winter" ? rules : Json()}});
        settings.Serve({{LevelFileOverrideSettingsModel::key, {{"OtaZipContentFileEntries", entries}}}});
    }
    std::string Current() {
        return fmt::format("{} {}: {} moves {}", levels.LevelIndex(), levels.LevelID(), levels.Data().mode.moves,
                           levels.OtaPackCurrentLevelOverrideLoadedFrom());
    }

    MainLoop loop;
    GameRefs refs;
    TestSettings settings;
    LevelConfigurationDataProvider levels{Library(), Read, settings.provider};
    Downloads downloads;
};
}

TEST_F(LevelSource, KeepsItsLevelWhereAnotherCannotBeHad) {
    EXPECT_TRUE(levels.SetLevelIndex(2));
    EXPECT_FALSE(levels.SetLevelIndex(0));
    EXPECT_FALSE(levels.SetLevelIndex(4));
    EXPECT_FALSE(levels.SetLevelID("x"));
    EXPECT_THROW(levels.SetLevelIndex(3), DataError);
    EXPECT_EQ(Current(), "2 b: 2 moves ");
    EXPECT_TRUE(levels.SetLevelIndex(100));
    EXPECT_EQ(Current(), "5 Picnic: 1 moves ");

    EXPECT_TRUE(levels.SetDebugLevelFileName("Debug"));
    EXPECT_TRUE(levels.IsDebugLevel());
    EXPECT_EQ(Current(), "5 : 9 moves ");
    levels.SetMainProgressionLevelFileName();
    EXPECT_EQ(Current(), "5 Picnic: 1 moves ");
}

TEST_F(LevelSource, TakesALevelFromTheFirstValidPackThatHasIt) {
    downloads.Put("winter", "levels/a.json", Text(5));
    downloads.Put("empty", "levels/a.json", "");
    downloads.Put("SPRING", "levels/a.json", Text(7));
    downloads.Put("SPRING", "tutorials/a.json", "hello");
    downloads.Put("summer", "levels/a.json", Text(8));
    downloads.Put("summer", "levels/b.json", Text(8));
    OtaLevelFileOverrideProvider packs(downloads, settings.provider);
    levels.SetOverrides(&packs);
    levels.SetLevelIndex(1);
    ListPacks({"winter", "away", "empty", "spring", "summer"});
    EXPECT_EQ(Current(), "1 a: 7 moves spring");
    levels.GetLevelSelectionUIForLevelIndex(2);  // which another pack has
    EXPECT_EQ(Current(), "1 a: 7 moves spring");
    EXPECT_EQ(packs.TryLoadTutorialForLevelFileOverride("a", "spring"), "hello");
    EXPECT_FALSE(packs.TryLoadTutorialForLevelFileOverride("a", "Spring"));
    EXPECT_FALSE(packs.TryLoadTutorialForLevelFileOverride("a", "summer"));
    EXPECT_FALSE(packs.TryLoadLevelFileOverride("../../summer/levels/a"));

    int updates = 0;
    packs.OnOverrideDataUpdated.Add(&packs, [&updates] { ++updates; });
    ListPacks({"winter", "away", "empty", "spring", "summer"});
    EXPECT_EQ(updates, 0);
    ListPacks({"winter", "summer"});
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(Current(), "1 a: 8 moves summer");
}

TEST_F(LevelSource, TakesAPackWithRulesOnlyForThePlayersWhomTheyFit) {
    IPlayerFacts facts;
    facts.now = Always(1000);
    PlayerTargeting targeting(facts);
    targeting.IsInitialised = true;
    Project().PlayerTargeting = &targeting;
    downloads.Put("winter", "levels/a.json", Text(5));
    ListPacks({"winter"});
    OtaLevelFileOverrideProvider packs(downloads, settings.provider);
    levels.SetOverrides(&packs);
    for (auto [level, expected] : {std::pair(4, "1 a: 1 moves "), {5, "1 a: 5 moves winter"}}) {
        facts.level = Always(level);
        facts.now = Always(1000 + level);  // a second later, so that the snapshot is renewed
        levels.SetLevelIndex(1);
        EXPECT_EQ(Current(), expected);
    }
}

TEST_F(LevelSource, WaitsForPacksButNotForEver) {
    downloads.files = {{"slow", DLCFileState::Downloading}, {"dropped", DLCFileState::Downloading}, {"throws", {}}};
    ListPacks({"late", "slow", "throws", "dropped"});
    OtaLevelFileOverrideProvider packs(downloads, settings.provider);
    levels.SetOverrides(&packs);
    levels.SetLevelIndex(1);
    ListPacks({"late", "slow", "throws"});
    loop.Update(0);
    EXPECT_FALSE(packs.AreAllPacksInitialised());
    downloads.files["slow"] = downloads.files["throws"] = DLCFileState::CriticalError;
    loop.Update(0);
    EXPECT_TRUE(packs.AreAllPacksInitialised());
    EXPECT_EQ(Current(), "1 a: 1 moves ");

    downloads.Put("slow", "levels/a.json", Text(3));
    downloads.files["slow"] = DLCFileState::Installed;
    EXPECT_TRUE(packs.UpdateAllPackValidities().IsEnded());
    EXPECT_EQ(Current(), "1 a: 3 moves slow");
    downloads.Put("late", "levels/a.json", Text(4));
    downloads.OnOtaManifestUpdated.Raise();
    EXPECT_EQ(Current(), "1 a: 4 moves late");
}

TEST_F(LevelSource, UnpacksLevelsFromArchivesAndNothingElse) {
    fs::path installed = fs::path(downloads.folder.path) / "installed";
    ListPacks({"Broken.zip", "Sly.zip", "SampleLevels.zip"});
    for (const char* folder : {"tests/game/level/data", "data/OtaContent"}) {
        ArchivesOnDevice archives(folder, installed);
        OtaLevelFileOverrideProvider packs(archives, settings.provider);
        levels.SetOverrides(&packs);
        levels.SetLevelIndex(5);
        while (!packs.AreAllPacksInitialised()) loop.Update(0);
    }
    EXPECT_EQ(Current(), "5 Picnic: 50 moves SampleLevels.zip");
    std::set<std::string> written;
    for (auto& file : fs::recursive_directory_iterator(downloads.folder.path))
        if (file.is_regular_file()) written.insert(fs::relative(file, installed));
    EXPECT_EQ(written, (std::set<std::string>{"SampleLevels.zip/levels/Picnic.json", "Sly.zip/levels/a.json"}));
}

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
