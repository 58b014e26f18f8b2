/*
 * Checks the virtual tree that content packs are merged into: which pack's file is seen, how texts
 * and screens are read from it, and how long a bundle stays loaded. The tests on VirtualTree write
 * small packs to a temporary folder, add and remove them through packs, and look at the outcome
 * through CAS or the engine's resources. The last test does the same in a running game, where a
 * pack replaces a shipped level for as long as it is present.
 */
#include "game/content/packs/CASK.h"

#include "game/RunningGame.h"
#include "game/content/QJContentSystem.h"
#include "packages/FileManagement/FileSystem.h"

#include <gtest/gtest.h>

// All packs written here offer the same virtual paths, so they compete as soon as two are added.
// The members depend on their order: CAS is built on packs and has to be destroyed before it.
struct VirtualTree : testing::Test {
    // A pack whose file "Levels/One.json" holds the pack's name, and with the picture "Levels/one" in a bundle.
    std::string Write(const std::string& name, int priority, const std::string& retention = "Unspecified") {
        UnencryptedFileSystem files(folder.path);
        EXPECT_TRUE(files.SaveFile(name + "/Data/One.json", name));
        EXPECT_TRUE(files.SaveFile(name + "/AssetBundles/" + name + ".ab/Levels/Popup.xml", "<Object/>"));
        Json info = {{"Name", name}, {"AssetBundles", {{name + ".ab", {{"RetentionMode", retention}}}}}};
        // One entry for each place a resource can lie in: the pack's Data folder, its bundle, and
        // the game's own resources. The first names no type, and each path is relative to its own
        // place.
        info["VirtualMap"]["VirtualSubFolders"]["Levels"]["VirtualResources"] = {
            {"One.json", {{"Name", "One.json"}, {"FileSystemPath", "One.json"}, {"Priority", priority}}},
            {"Popup.xml",
             {{"Name", "Popup.xml"},
              {"FileSystemPath", "Levels/Popup.xml"},
              {"Type", "AssetBundleResource"},
              {"AssetBundle", {{"Name", name + ".ab"}}}}},
            {"Shipped.json",
             {{"Name", "Shipped.json"}, {"FileSystemPath", "Match/Data/LevelLibrary.json"}, {"Type", "Resources"}}}};
        EXPECT_TRUE(files.SaveFile(name + "/Info.json", PrintJson(info)));
        return folder.path + "/" + name;
    }
    std::string One() { return CAS.LoadAllText("Levels/One.json").value_or("none"); }
    bool HasScreen() const { return engine.resources.Find("Levels/Popup", ".xml").has_value(); }

    Engine engine;
    TemporaryFolder folder;
    ContentPackManager packs;
    ContentAbstractionSystem CAS{packs};
};

TEST_F(VirtualTree, ShowsTheFileOfTheHighestPriorityAndOfTheLatestPack) {
    LoggedLines logged;
    std::string low = Write("low", 3), high = Write("high", 5), hidden = Write("hidden", 3), last = Write("last", 5);
    packs.AddPackWithPath(low);
    EXPECT_EQ(One(), "low");
    packs.AddPackWithPath(high);
    // Its 3 does not beat the 5 already there, so the file is refused and the refusal logged.
    packs.AddPackWithPath(hidden);
    EXPECT_EQ(logged.Take(),
              "Failed to merge One.json into Levels because of existing resource One.json with equal priority 5\n");
    EXPECT_EQ(One(), "high");
    // Equal to the 5 of "high", and here the pack added later wins.
    packs.AddPackWithPath(last);
    EXPECT_EQ(One(), "last");
    packs.RemovePackWithPath(last);
    EXPECT_EQ(One(), "high");
    packs.RemovePackWithPath(high);
    // "low" returns and not "hidden", though both have 3 and "hidden" came later: its file was
    // refused when it was added.
    EXPECT_EQ(One(), "low");
    packs.RemovePackWithPath(hidden);
    packs.RemovePackWithPath(low);
    EXPECT_EQ(One(), "none");
}

TEST_F(VirtualTree, ReadsTextsWhereverTheyLie) {
    packs.AddPackWithPath(Write("pack", 0));
    EXPECT_EQ(CAS.LoadAllText("Levels/Popup.xml"), "<Object/>");
    EXPECT_EQ(CAS.LoadAllText("Levels/Shipped.json"), engine.resources.ReadText("Match/Data/LevelLibrary", ".json"));
    // A folder has no text, so the result is empty.
    EXPECT_FALSE(CAS.LoadAllText("Levels/"));
    EXPECT_EQ(CAS.List("Levels/", ".json"), (std::vector<std::string>{"Levels/One.json", "Levels/Shipped.json"}));
    LoggedLines logged;
    // A plain file gives no asset, but a null result and a log line.
    EXPECT_FALSE(CAS.LoadAsset<ScreenAsset>("Levels/One.json"));
    EXPECT_EQ(logged.Take(), "resource Levels/One.json is not an asset (type: ConventionalData)\n");
}

TEST_F(VirtualTree, HasABundlesScreensWhileItsPackIsThere) {
    std::string pack = Write("pack", 0);
    packs.AddPackWithPath(pack);
    EXPECT_TRUE(HasScreen());
    // Held on purpose while the pack goes away and comes back.
    auto screen = CAS.LoadAsset<ScreenAsset>("Levels/Popup.xml");
    packs.RemovePackWithPath(pack);
    EXPECT_FALSE(HasScreen());
    packs.AddPackWithPath(pack);
    EXPECT_TRUE(HasScreen());
    // Letting go of the old screen must not take away the one that the second adding has
    // registered under the same path.
    screen.reset();  // of the former one
    EXPECT_TRUE(HasScreen());
}

TEST_F(VirtualTree, LoadsAFrugalBundleOnlyForItsKeepers) {
    packs.AddPackWithPath(Write("pack", 0, "ReferenceCount"));
    CASK one(CAS), other(CAS);
    // With "ReferenceCount", adding the pack does not load the bundle; the first LoadAsset does.
    EXPECT_FALSE(HasScreen());
    EXPECT_EQ(one.LoadAsset<ScreenAsset>("Levels/Popup.xml")->path, "Levels/Popup");
    // The returned asset is dropped at once, so what keeps the bundle loaded is the CASK itself.
    EXPECT_TRUE(other.LoadAsset<ScreenAsset>("Levels/Popup.xml"));
    one.ReleaseAssets();
    // The other one still keeps the bundle; it goes only with the last release.
    EXPECT_TRUE(HasScreen());
    other.ReleaseAssets();
    EXPECT_FALSE(HasScreen());
}

TEST_F(RunningGame, PlaysTheLevelsOfItsPacks) {
    ContentAbstractionSystem& CAS = Project().ContentSystem->CAS;
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    for (const LevelDescription& level : levels.Library().GetLevelDescriptions())
        EXPECT_TRUE(CAS.Find(level.filename + ".json")) << level.id;

    // Sets the level anew on each call, so that its data are read from the tree as it is now; 0
    // means that the level could not be set.
    auto movesOfLevel1 = [&] { return levels.SetLevelIndex(1) ? levels.Data().mode.moves : 0; };
    const int shipped = movesOfLevel1();
    TemporaryFolder pack;
    UnencryptedFileSystem files(pack.path);
    ASSERT_TRUE(
        files.SaveFile("Data/One.json", R"({"mode": {"type": "MoveCount", "moves": 99}, "starValues": [1, 2, 3]})"));
    // Puts the pack's file at Match/Data/Levels/Picnic.json, in place of the shipped file of level
    // 1.
    ASSERT_TRUE(files.SaveFile("Info.json", R"({"Name": "P", "VirtualMap": {"VirtualSubFolders": {"Match": {
        "VirtualSubFolders": {"Data": {"VirtualSubFolders": {"Levels": {"VirtualResources": {
        "Picnic.json": {"FileSystemPath": "One.json"}}}}}}}}}})"));
    Project().ContentSystem->ContentPackManager.AddPackWithPath(pack.path);
    EXPECT_EQ(movesOfLevel1(), 99);
    Project().ContentSystem->ContentPackManager.RemovePackWithPath(pack.path);
    // With the pack gone, the shipped file must show again.
    EXPECT_EQ(movesOfLevel1(), shipped);
}
