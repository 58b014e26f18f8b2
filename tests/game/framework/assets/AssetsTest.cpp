#include "../FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Pictures.h"
#include "engine/Screen.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/assets/EventDownloadableAssetsMonitorService.h"
#include "game/framework/assets/ResourceUtils.h"
#include "game/framework/assets/SpriteAssetCollection.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>

namespace {
struct Recipes : SpriteAssetCollection {
    std::string heard;
    bool fails = false;
    Task<> LoadAssetsInternalAsync() override {
        heard += fmt::format("begins with {}, ", Sprites.size());
        co_await Seconds(0.1);
        if (std::exchange(fails, false)) throw std::runtime_error("no pack");
        Sprites["soup"] = std::make_shared<Picture>(Picture{.name = "soup", .texture = {}, .uv = {}});
        heard += "ends, ";
    }
};

}

TEST(SpriteAssets, AreLoadedOneSetAfterAnother) {
    Engine engine;
    Recipes recipes;
    recipes.fails = true;
    Task<> first = recipes.LoadAssetsAsync(), second = recipes.LoadAssetsAsync(), third = recipes.LoadAssetsAsync();
    for (int i = 0; i < 40; ++i) engine.Step();
    EXPECT_TRUE(first.state->error && !second.state->error && third.IsEnded());
    first.state->seen = true;
    EXPECT_TRUE(recipes.Find("soup") && recipes.FinishedLoadingAssets());
    EXPECT_EQ(recipes.heard, "begins with 0, begins with 0, ends, begins with 0, ends, ");
    recipes.UnloadAssets();
    EXPECT_FALSE(recipes.Find("soup") || recipes.FinishedLoadingAssets());
}

TEST(DiskAssets, TakeThePlaceOfBuiltInPictures) {
    RegisterTypesOnce();
    Engine engine;
    TemporaryFolder folder;
    Texture texture{.width = 40, .height = 20, .pixels = std::vector<std::uint32_t>(800, 0xFF00FF00)};
    ASSERT_TRUE(SavePicture(texture, folder.path + "/banner.png"));
    std::ofstream(folder.path + "/broken.png") << "no picture";
    engine.Mount("tests/game/framework/data");
    Ref<SceneObject> screen = LoadObject("Season");
    DiskAssetContainer(folder.path).FindAndApplyToGameObjectHierarchy(screen);

    Ref<Image> banner = screen->Find("banner")->Get<Image>();
    EXPECT_EQ(banner->Shown()->size, (Vec2{40, 20}));
    EXPECT_EQ(banner->Shown()->left, 8);
    EXPECT_FALSE(screen->Find("usual")->IsActive());
    for (const char* without : {"missing", "broken", "outside"}) {
        EXPECT_FALSE(screen->Find(without)->Get<Image>()->sprite) << without;
        EXPECT_FALSE(screen->Find(without)->IsActive()) << without;
    }
}

TEST(EventAssets, RefreshTheEventsWhenOneIsComplete) {
    std::vector<std::string> ids = {"bingo", "race"};
    std::set<std::string> installed;
    int refreshed = 0;
    EventDownloadableAssetsMonitorService service({.eventIds = [&] { return ids; },
                                                   .areInstalled = [&](auto& id) { return installed.contains(id); },
                                                   .refreshEvents = [&] { ++refreshed; }});
    auto pass = [&](float seconds) {
        for (float time = 0; time < seconds; time += 0.5f) service.HandleUpdate(0.5f);
        return refreshed;
    };
    installed = {"bingo"};
    EXPECT_EQ(pass(10), 0) << "there is no catalogue";
    service.OnContentEngineDataUpdated();
    EXPECT_EQ(pass(1.5f), 0);
    EXPECT_EQ(pass(10), 1);
    installed = {"bingo", "race"};
    EXPECT_EQ(pass(2), 2);
    ids.push_back("new");
    installed.insert("new");
    EXPECT_EQ(pass(10), 2) << "all was there: it looks no more";
    service.OnContentEngineDataUpdated();
    EXPECT_EQ(pass(10), 3);
}

TEST(ResourceUtils, LoadsTakeAFrameAndTellWhatIsMissing) {
    RegisterTypesOnce();
    Engine engine;
    SceneObject& parent = SceneObject::Create("parent");
    Task<> loads = [](this auto, Ref<SceneObject> parent) -> Task<> {
        using namespace ResourceUtils;
        co_await LoadAndInstantiateGameObjectAsync("Prefabs/Effects/Sparkles", parent);
        EXPECT_THROW(co_await LoadAndInstantiateGameObjectAsync("NoSuchScreen"), DataError);
        EXPECT_TRUE(co_await LoadResourceAsync("Settings/SceneSettings"));
        EXPECT_FALSE(co_await LoadResourceAsync("NoSuchFile"));
    }(&parent);
    EXPECT_TRUE(parent.Children().empty());
    while (!loads.IsEnded()) engine.Step();
    EXPECT_FALSE(loads.state->error);
    EXPECT_EQ(parent.Children().size(), 1u);
}
