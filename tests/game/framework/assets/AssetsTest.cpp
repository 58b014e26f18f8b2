/*
 * Checks pictures read from a folder and the service that watches downloads for events. The first
 * test writes picture files and applies them to a loaded screen, and the second asks whether small
 * drawn textures suit the borders they would be stretched by. The third feeds the service time and
 * changing answers and counts how often it asks for a refresh.
 */
#include "../FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Pictures.h"
#include "engine/Screen.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/assets/EventDownloadableAssetsMonitorService.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>

TEST(DiskAssets, TakeThePlaceOfBuiltInPictures) {
    RegisterTypesOnce();
    Engine engine;
    TemporaryFolder folder;
    // 40 x 20 makes the 800 pixels. The size tells this picture from any other when the screen is
    // checked.
    Texture texture{.width = 40, .height = 20, .pixels = std::vector<std::uint32_t>(800, 0xFF00FF00)};
    ASSERT_TRUE(SavePicture(texture, folder.path + "/banner.png"));
    // A file with a picture's name but no picture in it: loading must fail quietly, leaving its
    // image without a sprite and hidden.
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

TEST(DiskAssets, AreDrawnForTheirBorders) {
    // Blanks are a colour too, as each pixel gets the same high byte and differs by its letter's
    // code. X and V are 88 and 86, so the gradient below changes in small steps.
    auto fits = [](std::initializer_list<std::string_view> rows, SpriteBorder border) {  // each letter is a colour
        Texture texture{.width = int(rows.begin()->size()), .height = int(rows.size())};
        for (std::string_view row : rows)
            for (char letter : row) texture.pixels.push_back(0xFF000000 | std::uint32_t(letter) << 16);
        return border.Fits({.texture = std::make_shared<Texture>(std::move(texture))});
    };
    EXPECT_TRUE(fits({" ZZ ", "ZZZZ", "ZZZZ", " ZZ "}, {1, 1, 1, 1}));
    EXPECT_TRUE(fits({" ZZZ ", "ZXXXZ", "ZVVVZ", " ZZZ "}, {1, 1, 1, 1})) << "a gradient";
    EXPECT_TRUE(fits({" ZZZ ", "ZZZZZ", "ZZZZZ", "  Z  "}, {1, 1, 1, 1})) << "a tail";
    EXPECT_TRUE(fits({" Z Z"}, {})) << "it is not stretched";
    // The corners of this shape take two pixels each way. A border of 1 on either axis leaves part
    // of the curve in the stretched middle.
    EXPECT_FALSE(fits({"  ZZ  ", " ZZZZ ", "ZZZZZZ", "ZZZZZZ", " ZZZZ ", "  ZZ  "}, {1, 2, 1, 2})) << "wide corners";
    EXPECT_FALSE(fits({"  ZZ  ", " ZZZZ ", "ZZZZZZ", "ZZZZZZ", " ZZZZ ", "  ZZ  "}, {2, 1, 2, 1})) << "high corners";
    // Borders of 1 on both sides use up the width of 2, so no column is left between them.
    EXPECT_FALSE(fits({"ZZ", "ZZ", "ZZ"}, {1, 1, 1, 1})) << "nothing to stretch";
}

TEST(EventAssets, RefreshTheEventsWhenOneIsComplete) {
    std::vector<std::string> ids = {"bingo", "race"};
    std::set<std::string> installed;
    int refreshed = 0;
    // The service asks through these functions, so changing the local lists changes what it sees
    // on its next look.
    EventDownloadableAssetsMonitorService service({.eventIds = [&] { return ids; },
                                                   .areInstalled = [&](auto& id) { return installed.contains(id); },
                                                   .refreshEvents = [&] { ++refreshed; }});
    // Time passes in half seconds, and the result is the running total of refreshes, not those of
    // this pass.
    auto pass = [&](float seconds) {
        for (float time = 0; time < seconds; time += 0.5f) service.HandleUpdate(0.5f);
        return refreshed;
    };
    installed = {"bingo"};
    EXPECT_EQ(pass(10), 0) << "there is no catalogue";
    service.OnContentEngineDataUpdated();
    EXPECT_EQ(pass(1.5f), 0);
    // Bingo is complete and gives one refresh, not one per look. Race is still missing, so the
    // service goes on looking and finds it later.
    EXPECT_EQ(pass(10), 1);
    installed = {"bingo", "race"};
    EXPECT_EQ(pass(2), 2);
    ids.push_back("new");
    installed.insert("new");
    EXPECT_EQ(pass(10), 2) << "all was there: it looks no more";
    // New data makes it look again, and the event added meanwhile brings the third refresh.
    service.OnContentEngineDataUpdated();
    EXPECT_EQ(pass(10), 3);
}
