/*
 * Checks how pictures are found by name, drawn by a Painter, and saved to and decoded from PNG
 * files. Baked and added pictures share one set of names, in which a later one hides an earlier
 * one. The log sink is swapped to count complaints and has to be put back before the test ends.
 */
#include "engine/Pictures.h"
#include "HiddenWindow.h"

#include <SDL.h>
#include <fstream>
#include <gtest/gtest.h>

static std::string ArtFolder() {
    std::unique_ptr<char, void (*)(void*)> folder(SDL_GetBasePath(), SDL_free);
    return std::string(folder.get()) + "art";
}

TEST(Pictures, AreFoundByName) {
    Pictures pictures;
    pictures.AddBaked(ArtFolder());
    auto panel = pictures.TryFind("panel"), cat = pictures.TryFind("cat-glad");
    ASSERT_TRUE(panel && cat);
    EXPECT_EQ(panel->size, Vec2(160, 168));
    EXPECT_EQ(panel->bottom, 64);
    Painter painter;
    painter.Draw(*panel, painter.Canvas());
    // Row 48, column 27 is the middle of the 54 x 96 photograph. To exceed 0xFFF00000, a pixel
    // needs 0xFF in its highest byte and at least 0xF0 in the next.
    EXPECT_GT(OpenHidden(54, 96)->Photograph(painter)->pixels[48 * 54 + 27], 0xFFF00000) << "cream, from its file";

    pictures.Add(CutPicture("panel", cat->texture, {0, 0, 10, 20}));
    EXPECT_EQ(pictures.Find("panel")->size, Vec2(10, 20)) << "the later one counts";
}

TEST(Pictures, CornersWithoutRoomKeepTheirProportions) {
    const Picture round = {.texture = std::make_shared<Texture>(Texture{.width = 50, .height = 50}),
                           .uv = {0, 0, 1, 1},
                           .size = {50, 50},
                           .left = 20,
                           .top = 20,
                           .right = 20,
                           .bottom = 20};
    // Two corners of 20 need 40. A height of 20 allows half of that, so both directions shrink to
    // 10 x 10; in 10 x 20 the width allows a quarter, which gives 5 x 5.
    for (Vec2 room : {Vec2(100, 20), Vec2(20, 100), Vec2(10, 20)}) {
        Painter painter;
        painter.Draw(round, {0, 0, room.x, room.y});
        const Vec2 corner = painter.vertices.at(2).position - painter.vertices.at(0).position;
        EXPECT_FLOAT_EQ(corner.x, corner.y) << room.x << " x " << room.y;
        EXPECT_FLOAT_EQ(corner.x, std::min(room.x, room.y) / 2);
    }
}

TEST(Pictures, MissingOnesAreSaidOnce) {
    std::vector<std::string> said;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { said.push_back(text); });
    Pictures pictures;
    pictures.AddBaked("nowhere");
    auto box = pictures.Find("dragon");
    EXPECT_EQ(box, pictures.Find("dragon"));
    SetLogSink(before);
    EXPECT_EQ(said.size(), 2u) << "the folder and the picture";
    EXPECT_FALSE(pictures.TryFind("dragon"));
}

TEST(Pictures, FilesFromOutside) {
    Texture picture = {.width = 2, .height = 2, .pixels = {0xFF804020, 0x80FFFFFF, 0xFF804020, 0x80FFFFFF}};
    std::string name = testing::TempDir() + "picture.png";
    ASSERT_TRUE(SavePicture(picture, name));
    std::ifstream stream(name, std::ios::binary);
    std::string file((std::istreambuf_iterator<char>(stream)), {});
    auto read = DecodePicture(file);
    ASSERT_TRUE(read);
    // White at alpha 0x80 becomes 0x80808080. The fifth pixel is the mean of the other four: its
    // alpha, (255 + 128) / 2, is cut to 191, which is 0xBF.
    EXPECT_EQ(read->pixels, (std::vector<std::uint32_t>{0xFF804020, 0x80808080, 0xFF804020, 0x80808080, 0xBF806050}))
        << "multiplied by alpha, and once more at half the size";
    EXPECT_FALSE(DecodePicture(file.substr(0, 40)));
    EXPECT_FALSE(DecodePicture("not a picture"));
    EXPECT_FALSE(DecodePicture(""));
}

TEST(Pictures, AFullDiskIsReported) {
    // On Linux this device opens like a file but refuses what is written, so a successful opening
    // proves nothing.
    EXPECT_FALSE(SavePicture({.width = 1, .height = 1, .pixels = {0xFF804020}}, "/dev/full"));
}
