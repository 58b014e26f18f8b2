/*
 * Builds a small asset pack on disk, registers it and loads screens and pictures from it. A path
 * is looked up in the pack's virtual map, which names a file and its bundle; the bundles that this
 * one depends on are loaded with it. The pictures of loaded bundles can be found in the engine
 * until nobody holds an asset that needs them and a clean-up has run. The other tests cover two
 * packs with the same paths, each way in which a load can fail, and removal.
 */
#include "packages/AssetBundles/AssetManager.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace fs = std::filesystem;
using enum LoadAssetResultCode;

// A pack with the bundles ui.ab and icons.ab, of which the first needs the second.
struct AssetPacks : testing::Test {
    AssetPacks() {
        Write("AssetBundles/ui.ab/Offers/Soup.xml", "<Object width='7'/>");
        fs::create_directories(folder.path + "/AssetBundles/icons.ab/Offers");
        SavePicture({.width = 1, .height = 1, .pixels = {0xFFFFFFFF}},
                    folder.path + "/AssetBundles/icons.ab/Offers/soup.png");
        // The bundle of gone.png exists but has no such file, and the bundle of lost.png does not
        // exist. The two real bundles need each other, so loading must cope with a circle of
        // dependencies.
        Write("Info.json", R"({"Name": "offers", "VirtualMap": {"VirtualSubFolders": {"Offers": {"VirtualResources": {
            "Soup.xml": {"FileSystemPath": "Offers/Soup.xml", "Type": 1, "AssetBundle": {"Name": "ui.ab"}},
            "soup.png": {"FileSystemPath": "Offers/soup.png", "Type": 1, "AssetBundle": {"Name": "icons.ab"}},
            "gone.png": {"FileSystemPath": "Offers/gone.png", "Type": 1, "AssetBundle": {"Name": "icons.ab"}},
            "lost.png": {"FileSystemPath": "Offers/lost.png", "Type": 1, "AssetBundle": {"Name": "lost.ab"}}}}}},
            "AssetBundles": {"ui.ab": {"Dependencies": ["icons.ab"]}, "icons.ab": {"Dependencies": ["ui.ab"]}}})");
        EXPECT_TRUE(manager.CreateAndRegisterPack(folder.path, "offers"));
    }
    void Write(const std::string& name, const std::string& text) {
        EXPECT_TRUE(UnencryptedFileSystem(folder.path).SaveFile(name, text));
    }
    bool HasPicture() const { return engine.pictures.TryFind("Offers/soup") != nullptr; }

    // Declared before the manager and so destroyed after it.
    Engine engine;
    TemporaryFolder folder;
    AssetManager manager;
};

TEST_F(AssetPacks, GiveScreensWithTheirPicturesForAsLongAsSomebodyHoldsThem) {
    EXPECT_FALSE(HasPicture());
    {
        auto screen = manager.LoadAsset<ScreenAsset>("offers", "Offers/Soup.xml");
        ASSERT_TRUE(screen.Value);
        EXPECT_EQ(LoadObject(screen.Value->path)->width, 7);
        // The picture was never asked for, but its bundle is needed by the screen that is still
        // held, so the clean-up has to spare it.
        manager.UnloadUnusedAssets();
        EXPECT_TRUE(HasPicture());
    }
    // Letting go of the screen frees nothing by itself; only the clean-up does.
    EXPECT_TRUE(HasPicture());  // until the next clean-up
    manager.UnloadUnusedAssets();
    EXPECT_FALSE(HasPicture());
    EXPECT_TRUE(manager.LoadAsset<Picture>("offers", "Offers/soup.png").Value);
}

TEST_F(AssetPacks, AreReadByPathsAsPeopleWriteThem) {
    // Case, a leading Assets/AssetBundles, and extra slashes make no difference.
    for (const char* path : {"offers/SOUP.xml", "Assets/AssetBundles/Offers/Soup.xml", "/Offers//Soup.xml"})
        EXPECT_TRUE(manager.LoadAsset<ScreenAsset>("offers", path)) << path;
}

TEST_F(AssetPacks, KeepTheirOwnFilesThoughAnotherHasSomeOfTheSamePath) {
    TemporaryFolder autumn;
    // The second pack has the same paths throughout. Only the widths tell them apart: 7 and 1 for
    // offers, 9 and 2 for autumn.
    fs::copy(folder.path, autumn.path, fs::copy_options::recursive);
    EXPECT_TRUE(
        UnencryptedFileSystem(autumn.path).SaveFile("AssetBundles/ui.ab/Offers/Soup.xml", "<Object width='9'/>"));
    SavePicture({.width = 2, .height = 1, .pixels = {~0u, ~0u}},
                autumn.path + "/AssetBundles/icons.ab/Offers/soup.png");
    ASSERT_TRUE(manager.CreateAndRegisterPack(autumn.path, "autumn"));
    // Loads the screen and then looks up the picture by its path alone, as a screen does. The
    // answer must come from the pack loaded last, though both have a picture of that path.
    auto show = [&](const char* pack) {
        auto screen = manager.LoadAsset<ScreenAsset>(pack, "Offers/Soup.xml");
        return std::pair(LoadObject(screen.Value->path)->width, engine.pictures.TryFind("Offers/soup")->texture->width);
    };
    // The second round starts with both packs already used, so an answer kept from the first round
    // would show up as a wrong width.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(show("offers"), std::pair(7.0f, 1));
        EXPECT_EQ(manager.LoadAsset<Picture>("autumn", "Offers/soup.png").Value->texture->width, 2);
        EXPECT_EQ(show("autumn"), std::pair(9.0f, 2));
        EXPECT_EQ(manager.LoadAsset<Picture>("offers", "Offers/soup.png").Value->texture->width, 1);
    }
}

TEST_F(AssetPacks, SayWhatTheyCannotGive) {
    // One case for each stage at which a load can stop: finding the pack, the path, the bundle,
    // and the file within it.
    struct {
        const char *pack, *path;
        LoadAssetResultCode code;
        const char* message;
    } const cases[] = {
        {"sales", "Offers/soup.png", MissingAssetPack, "Asset pack sales is not registered in the asset manager"},
        {"offers", "soup.png", FailedToResolvePath, "[offers] asset pack: failed to resolve asset path soup.png"},
        {"offers", "Offers/lost.png", FailedToLoadBundle, "[offers] asset pack: failed to load asset bundle lost.ab"},
        {"offers", "Offers/gone.png", FailedToLoadAsset, "[offers] asset pack: failed to load asset Offers/gone.png"},
    };
    for (auto& [pack, path, code, message] : cases) {
        auto result = manager.LoadAsset<Picture>(pack, path);
        EXPECT_FALSE(result.Value);
        EXPECT_EQ(result.ResultCode, code);
        EXPECT_EQ(result.ErrorMessage, message);
    }
}

TEST_F(AssetPacks, GiveWhatTheyCanWithoutABundleThatItNeeds) {
    fs::remove_all(folder.path + "/AssetBundles/icons.ab");
    // A new manager, because the fixture's own has registered the pack while the bundle was still
    // there.
    AssetManager other;
    ASSERT_TRUE(other.CreateAndRegisterPack(folder.path, "offers"));
    auto screen = other.LoadAsset<ScreenAsset>("offers", "Offers/Soup.xml");
    EXPECT_TRUE(screen.Value);
    // The value and an error come together here. A caller who wants to know whether he got the
    // asset must look at Value, not at the code.
    EXPECT_EQ(screen.ResultCode, FailedToLoadDependencies);
    EXPECT_EQ(screen.ErrorMessage, "[offers] asset pack: failed to load asset bundle dependency icons.ab");
}

TEST_F(AssetPacks, AreRegisteredOnceUntilTheyAreRemoved) {
    EXPECT_FALSE(manager.CreateAndRegisterPack(folder.path, "offers"));
    // This folder has no Info.json, so it is refused, and the name stays free.
    EXPECT_FALSE(manager.CreateAndRegisterPack(folder.path + "/AssetBundles", "sales"));
    EXPECT_FALSE(manager.HasPack("sales"));

    // Still held when the pack is removed. The pictures go nevertheless, and the name can be
    // registered again at once.
    auto held = manager.LoadAsset<ScreenAsset>("offers", "Offers/Soup.xml");
    manager.RemovePack("offers");
    EXPECT_FALSE(HasPicture() || manager.HasPack("offers"));
    EXPECT_TRUE(manager.CreateAndRegisterPack(folder.path, "offers"));
}
