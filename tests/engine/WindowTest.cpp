/*
 * Draws painters into a hidden window and compares the pixels read back from it, and feeds SDL
 * events to the same window to see which Input they become. One window serves the whole suite and
 * keeps textures, layers and the last frame from one photograph to the next, while the painter is
 * new for each test. Tests that need a frame drawn from nothing therefore photograph an empty
 * Painter first. SlowMotion and ChangedAreas are tested without a window, on the shapes and
 * rectangles they return.
 */
#include "HiddenWindow.h"
#include "ScratchFolder.h"
#include "engine/ChangedAreas.h"
#include "engine/Pictures.h"
#include "engine/SlowMotion.h"

#include <SDL.h>
#include <gtest/gtest.h>

static constexpr int size = 256;  // of the window, and of what it shows of the canvas

class WindowTest : public testing::Test {
protected:
    static void SetUpTestSuite() { window = OpenHidden(size, size); }
    static void TearDownTestSuite() { window = nullptr; }

    void SetUp() override {
        // Stops a test here when no window could be opened, before anything uses the null pointer.
        ASSERT_TRUE(window);
        painter.Clear({0, 0, size, size});
    }

    // The colours at some places, as a text.
    std::string Look(std::initializer_list<Vec2> places) {
        // Places count y upwards while the photo's rows run from the top, so the row is turned
        // over: {16, 16} reads row 239, index 239 * 256 + 16 = 61200. The mask drops alpha and
        // leaves red, green and blue as six hex digits. A place must lie within 0 to 255 both
        // ways, as the index is not checked.
        auto photo = window->Photograph(painter);
        std::string result;
        for (Vec2 place : places)
            result += fmt::format("{:06x} ", photo->pixels[std::size_t((size - 1 - int(place.y)) * size + int(place.x))]
                                                 & 0xFFFFFF);
        return result;
    }

    static inline std::unique_ptr<Window> window;
    Painter painter;
};

// Red and green above, blue and white below.
static std::shared_ptr<Texture> FourColors(int side) {
    // Pixels are 0xAARRGGBB, row by row from the top. With a side of 64, a cut of {40, 40, 16, 16}
    // therefore lies wholly in the white quarter, which other tests use as a plain white picture.
    auto texture = std::make_shared<Texture>(Texture{.width = side, .height = side});
    for (int i = 0; i < side * side; ++i)
        texture->pixels.push_back(i / side < side / 2 ? (i % side < side / 2 ? 0xFFFF0000 : 0xFF00FF00)
                                                      : (i % side < side / 2 ? 0xFF0000FF : 0xFFFFFFFF));
    return texture;
}

TEST_F(WindowTest, DrawsWhatAPainterHolds) {
    Picture picture = CutPicture("colors", FourColors(size), {0, 0, size, size});
    painter.Draw(picture, {0, 0, size, size});
    EXPECT_EQ(Look({{70, 200}, {200, 200}, {70, 70}, {200, 70}}), "ff0000 00ff00 0000ff ffffff ") << "in its own size";

    painter.Clear({0, 0, size, size});
    painter.Draw(picture, {0, 0, 64, 64}, {255, 255, 255, 128});
    // A quarter turn to the left about {128, 0} takes a point {x, y} of the picture to {128 - y,
    // x}. So {80, 16} on the screen shows the picture's {16, 48}, which is red, and {112, 48}
    // shows {48, 16}, which is white.
    painter.transform = Transform::Of({128, 0}, 90);
    painter.Draw(picture, {0, 0, 64, 64});
    EXPECT_EQ(Look({{16, 16}, {80, 16}, {80, 48}, {112, 48}}), "000080 ff0000 00ff00 ffffff ") << "half seen, turned";

    painter.Clear({0, 0, size, size});
    painter.Fill({0, 0, 100, 100}, {200, 0, 0, 255});
    // The clip starts at x = 50, so {40, 40} keeps its plain red. At {60, 40} the tinted white is
    // added: red 200 + 100 stops at 255, green becomes 50, which is 32 in hex.
    painter.BeginClip({50, 0, 100, 100});
    painter.Draw(CutPicture("white", FourColors(64), {40, 40, 16, 16}), {0, 0, 100, 100}, {100, 50, 0, 255},
                 Blend::Add);
    painter.EndClip();
    EXPECT_EQ(Look({{40, 40}, {60, 40}}), "c80000 ff3200 ") << "clipped, added";
}

TEST_F(WindowTest, StretchesAndRepeatsPictures) {
    Picture framed = CutPicture("framed", FourColors(32), {0, 0, 32, 32});
    // The borders keep their 10 pixels and the 12 between them stretch. The colours still meet in
    // the middle, at 10 + 236 / 2 = 128 across and 10 + 180 / 2 = 100 up.
    framed.left = framed.right = framed.top = framed.bottom = 10;
    painter.Draw(framed, {0, 0, 256, 200});
    EXPECT_EQ(Look({{5, 5}, {5, 195}, {100, 150}, {160, 50}, {250, 195}}), "0000ff ff0000 ff0000 ffffff 00ff00 ");

    painter.Clear({0, 0, size, size});
    Picture tile = CutPicture("tile", FourColors(64), {0, 0, 64, 64});
    tile.repeatsAcross = tile.repeatsDown = true;
    painter.Draw(tile, {0, 0, 128 + 64, 64});  // a whole copy in the middle, and one at each side
    // Repeats are laid out from the middle here too: the whole copy covers 16 to 80, with half a
    // copy on each side. So x = 8 falls at 56 of the left copy, which is green, and x = 90 at 10
    // of the right one, which is red.
    painter.Draw(tile, {0, 100, 64 + 32, 64});
    EXPECT_EQ(Look({{16, 48}, {48, 48}, {80, 48}, {180, 16}, {8, 148}, {24, 148}, {90, 148}}),
              "ff0000 00ff00 ff0000 ffffff 00ff00 ff0000 ff0000 ");
}

TEST_F(WindowTest, ErasesWhatALayerHolds) {
    painter.Fill({0, 0, size, size}, {0, 0, 100, 255});
    painter.BeginLayer({});
    painter.Fill({0, 0, size, size}, {200, 0, 0, 255});
    Picture hole = CutPicture("white", FourColors(64), {40, 40, 16, 16});
    painter.Draw(hole, {50, 50, 100, 100}, {}, Blend::Erase);
    // Erasing takes away from the layer only, never from the blue below it. With alpha 128 about
    // half of the red is left, 200 to 100, and half of the blue shows through, 100 to 50: 640032.
    painter.Draw(hole, {150, 50, 50, 100}, {255, 255, 255, 128}, Blend::Erase);
    painter.EndLayer();
    EXPECT_EQ(Look({{20, 20}, {100, 100}, {170, 100}}), "c80000 000064 640032 ");
}

TEST_F(WindowTest, AnAlphaCutoffMakesASolidSilhouetteThatCanErase) {
    for (Blend blend : {Blend::Normal, Blend::Erase}) {
        painter.Clear({0, 0, size, size});
        painter.Fill({0, 0, size, size}, {0, 0, 100, 255});
        painter.BeginLayer({});
        painter.Fill({0, 0, size, size}, {200, 0, 0, 255});
        // Alpha 100 is 0.39 and falls below the cutoff, so it leaves nothing. Alpha 200 is 0.78
        // and becomes fully solid. The silhouette is white whatever colour was filled, and with
        // Erase it cuts a clean hole into the red layer around it.
        painter.BeginLayer({.alphaCutoff = 0.5f, .blend = blend});
        painter.Fill({0, 0, 100, 100}, {0, 200, 0, 100});
        painter.Fill({100, 0, 100, 100}, {0, 200, 0, 200});
        painter.EndLayer();
        painter.EndLayer();
        EXPECT_EQ(Look({{50, 50}, {150, 50}}), blend == Blend::Erase ? "c80000 000064 " : "c80000 ffffff ");
    }
}

TEST_F(WindowTest, SavesMemoryByLessSharpPictures) {
    // The pixels of the smaller level follow those of the full one: four white, then a single
    // green that stands for the whole picture. The colour seen tells which level was read.
    auto texture = std::make_shared<Texture>(
        Texture{.width = 2, .height = 2, .pixels = {~0u, ~0u, ~0u, ~0u, 0xFF00FF00}, .levels = 2});
    for (bool isHD : {true, false, true}) {
        painter.Clear({0, 0, size, size});
        painter.isHD = isHD;
        painter.Draw(CutPicture("any", texture, {0, 0, 2, 2}), {0, 0, size, size});
        EXPECT_EQ(Look({{100, 100}}), isHD ? "ffffff " : "00ff00 ");
    }
}

TEST_F(WindowTest, ReadsTheLargestPicturesOnASmallScreenOnlyForWhatIsDrawnLarge) {
    auto texture = std::make_shared<Texture>(Texture{.width = 64, .height = 64, .levels = 2});
    texture->pixels.assign(64 * 64, ~0u);
    texture->pixels.insert(texture->pixels.end(), 32 * 32, 0xFF00FF00);
    // The canvas is twice as wide as the window, so a side of 64 covers 32 pixels and the
    // half-size green level is enough. A side of 256 covers 128 pixels and needs the white one,
    // unless margins keep the borders small and only the middle grows. The last case checks the
    // way back, after the large level has been in use.
    for (auto [side, margin] : {std::pair{64.0f, 0.0f}, {256.0f, 16.0f}, {256.0f, 0.0f}, {64.0f, 0.0f}}) {
        painter.Clear({0, 0, 2 * size, 2 * size});
        Picture picture = CutPicture("any", texture, {0, 0, 64, 64});
        picture.left = picture.top = picture.right = picture.bottom = margin;  // only its middle is drawn larger
        painter.Draw(picture, {0, 0, side, side});
        EXPECT_EQ(Look({{28, 28}, {4, 4}}), side > 64 && margin == 0 ? "ffffff ffffff " : "00ff00 00ff00 ") << side;
    }
}

TEST_F(WindowTest, ReadsNoPictureThatLiesBelowAPlainCover) {
    for (int alpha : {255, 254}) {
        painter.Clear({0, 0, size, size});
        Look({});  // drops the pictures of earlier frames
        const std::size_t before = window->TextureBytes();
        // FourColors makes a new texture in each round, so it cannot be in memory already.
        painter.Draw(CutPicture("hidden", FourColors(64), {0, 0, 64, 64}), {0, 0, size, size});
        painter.Fill({0, 0, size, size}, {200, 0, 0, std::uint8_t(alpha)});
        painter.Fill({0, 0, 32, 32}, {0, 200, 0, 255});
        // Taking the photo is what loads textures, so this has to come before the bytes are
        // compared. An alpha of 254 lets the picture shine through and must make it load.
        const std::string look = Look({{16, 16}, {70, 70}});
        EXPECT_EQ(window->TextureBytes() > before, alpha < 255);
        if (alpha == 255) EXPECT_EQ(look, "00c800 c80000 ");
    }
}

TEST_F(WindowTest, LayersGoThroughTheirFilter) {
    auto draw = [&](Color color, const Filter& filter, const Filter& inner = {}) {
        painter.Clear({0, 0, size, size});
        painter.Fill({0, 0, size, size}, {0, 0, 100, 255});
        painter.BeginLayer(filter);
        painter.Fill({50, 50, 100, 100}, {0, 0, 0, 255});
        painter.BeginLayer(inner);
        painter.Fill({60, 60, 80, 80}, color);
        painter.EndLayer();
        painter.EndLayer();
    };
    // The layer is drawn first and faded afterwards: half of red 200 over half of blue 100 gives
    // 640032. If each shape were faded by itself, the black square would darken the blue once
    // more, to 640019.
    draw({200, 0, 0, 255}, {.alpha = 0.5f});
    EXPECT_EQ(Look({{100, 100}, {55, 55}, {40, 100}}), "640032 000032 000064 ") << "faded as a whole";
    // The nine numbers are three rows, one for each resulting colour, each weighing red, green and
    // blue. From red 200 they make red 0, green 1 * 200 and blue 0.5 * 200.
    draw({200, 0, 0, 255}, {.colors = {0, 0, 0, 1, 0, 0, 0.5f, 0, 0}});
    EXPECT_EQ(Look({{100, 100}}), "00c864 ");

    draw({200, 0, 0, 255}, {});
    std::string red = Look({{100, 100}});
    EXPECT_EQ(red, Look({{100, 100}}));
    draw({0, 200, 0, 255}, {});
    std::string green = Look({{100, 100}});
    // Only the filter of the inner layer differs from the call before, and the outer layer must
    // still be drawn anew.
    draw({0, 200, 0, 255}, {}, {.alpha = 0.5f});
    EXPECT_EQ(red + green + Look({{100, 100}}), "c80000 00c800 006400 ") << "kept until it changes";

    // What moves is shown where it is, also beside its equal.
    for (float x : {0.0f, 40.0f, 40.0f, 40.0f, 40.0f, 40.0f, 40.0f, 40.0f, 80.5f, 80.5f}) {
        painter.Clear({0, 0, size, size});
        // Both layers hold the same square in the same colour, and only the place tells them
        // apart. The first one moves, rests for several frames and then stands between two pixels,
        // so a kept image must neither stay behind nor take the place of its twin.
        for (Rect where : {Rect(x, 0, 20, 20), Rect(150, 100, 20, 20)}) {
            painter.BeginLayer({});
            painter.Fill(where, {200, 0, 0, 255});
            painter.EndLayer();
        }
        EXPECT_EQ(Look({{x + 2, 10}, {x + 18, 10}, {x + 22, 10}, {152, 110}}), "c80000 c80000 000000 c80000 ") << x;
    }

    draw({200, 0, 0, 255}, {.outline = 10, .outlineColor = {255, 255, 255, 255}});
    EXPECT_EQ(Look({{100, 100}, {49, 100}, {20, 100}}), "c80000 ffffff 000064 ");
    // Everything in the layer is black, so only blue is left in the number that stoi reads. At the
    // edge, x = 50, the blur covers half of the blue 100 and leaves about 50. Well inside it is
    // nearly black.
    draw({0, 0, 0, 255}, {.blur = 40});
    int edge = std::stoi(Look({{50, 100}}), nullptr, 16), inside = std::stoi(Look({{100, 100}}), nullptr, 16);
    EXPECT_NEAR(edge, 50, 8);
    EXPECT_LT(inside, 15);
}

// One thing changes from frame to frame, and the picture must be that of a frame that is drawn from nothing.
TEST_F(WindowTest, DrawingOnlyWhatChangedLeavesNoTraces) {
    struct Scene {
        float x = 10, degrees = 0, clipWidth = 60, hole = 150, bar = -40;
        Color color = {200, 0, 0, 160};
        bool isSwapped = false, isShown = true;
        Filter filter;
        std::shared_ptr<Texture> texture = FourColors(32);
    } scene;
    // Describes the whole scene every time. What may be left standing from the last frame is for
    // the window to find out.
    auto photograph = [&] {
        painter.Clear({0, 0, size, size});
        painter.Fill({0, 0, size, size}, {0, 0, 100, 255});
        // Runs true, false, or false, true when swapped. The two squares overlap from 15 to 25 and
        // one is half transparent, so their order can be seen.
        for (bool isFirst : {!scene.isSwapped, scene.isSwapped})
            painter.Fill({isFirst ? 5.0f : 15.0f, 200, 20, 20}, isFirst ? scene.color : Color{0, 200, 0, 255});
        painter.BeginClip({100, 200, scene.clipWidth, 40});
        if (scene.isShown) painter.Fill({100, 200, 150, 40}, {});
        painter.EndClip();
        painter.Fill({scene.bar, 0, 40, size}, {0, 200, 0, 100});
        painter.BeginLayer(scene.filter);
        painter.Fill({130, 70, 90, 56}, scene.color);
        painter.Draw(CutPicture("", scene.texture, {0, 0, 32, 32}), {scene.hole, 80, 32, 32}, {}, Blend::Erase);
        painter.EndLayer();
        painter.transform = Transform::Of({scene.x, 32}, scene.degrees);
        painter.Draw(CutPicture("", scene.texture, {0, 0, 32, 32}), {0, 0, 32, 32});
        return window->Photograph(painter)->pixels;
    };
    // The changes add up, each starting from the scene the last one left. New pixels are written
    // into the same texture object, so its version must be raised along with them. The next entry
    // brings back the old pixels in a new object, which looks different only because of that
    // reversal.
    std::pair<const char*, std::function<void()>> changes[] = {
        {"moved", [&] { scene.x = 96; }},
        {"moved by less than a pixel", [&] { scene.x += 0.3f; }},
        {"turned", [&] { scene.degrees = 30; }},
        {"coloured", [&] { scene.color.blue = 90; }},
        {"in another order", [&] { scene.isSwapped = true; }},
        {"clipped", [&] { scene.clipWidth = 130; }},
        {"gone", [&] { scene.isShown = false; }},
        {"new pixels", [&] { std::ranges::reverse(scene.texture->pixels), ++scene.texture->version; }},
        {"another texture", [&] { scene.texture = FourColors(32); }},
        {"inside a layer", [&] { scene.hole = 170; }},
        {"faded", [&] { scene.filter.alpha = 0.5f; }},
        {"outlined", [&] { scene.filter.outline = 20; }},
        {"blurred", [&] { scene.filter = {.blur = 30}; }},
        {"sharp again", [&] { scene.filter = {}; }},
    };
    auto before = photograph();
    for (auto& [name, change] : changes) {
        change();
        auto changed = photograph();
        // An empty frame leaves nothing to build upon, so the photograph after it is drawn in full
        // and serves as the measure.
        window->Photograph(Painter());
        EXPECT_TRUE(changed == photograph()) << name;
        // Makes sure that the change can be seen at all, as equal pictures would prove nothing.
        // The exchange also keeps this picture for the next round.
        EXPECT_TRUE(changed != std::exchange(before, changed)) << name << ": nothing to see";

        std::map<float, std::vector<std::uint32_t>> crossed;  // by something that moves while the rest stands still
        // All crossings are photographed in a row, so each one builds on the frame before it. The
        // empty frames of the second loop would spoil that, which is why the two loops are apart.
        // The row ends at -40, where the bar has just left the screen.
        for (float bar : {10, 60, 110, 140, 200, -40}) scene.bar = bar, crossed[bar] = photograph();
        for (auto& [bar, seen] : crossed) {
            scene.bar = bar;
            window->Photograph(Painter());
            EXPECT_TRUE(seen == photograph()) << name << ", then crossed at " << bar;
        }
        // The map runs in rising order and leaves the bar at 200. Back outside, the next round
        // compares only its own change.
        scene.bar = -40;
    }
}

TEST_F(WindowTest, ALayerThatReachesBeyondTheScreenCanShake) {
    auto photograph = [&](float x) {
        painter.Clear({0, 0, size, size});
        painter.BeginLayer({});
        // The stripes reach from x - 32 to x + 288, so they cover the screen for every shift used
        // here. A kept layer that was cut off at the screen's edge would lack what slides into
        // view.
        for (int i = 0; i < 16; ++i)
            painter.Fill({x - 32 + 20 * float(i), 0, 20, size}, {std::uint8_t(15 * i), 90, 0, 255});
        painter.EndLayer();
        return window->Photograph(painter)->pixels;
    };
    std::map<float, std::vector<std::uint32_t>> shaken;
    for (float x : {0, 4, -4, 9, -12}) shaken[x] = photograph(x);
    for (auto& [x, seen] : shaken) {
        window->Photograph(Painter());
        EXPECT_TRUE(seen == photograph(x)) << x;
    }
}

TEST(SlowMotion, IsShownInEveryThirdFrameOnly) {
    SlowMotion motion;
    Painter painter;
    std::vector<float> slow, fast;
    for (int frame = 0; frame < 9; ++frame) {
        painter.Clear({0, 0, size, size});
        if (frame % 2) painter.Fill({0, 0, 5, 5}, {0, 0, 0, 9});  // others come and go
        for (float speed : {0.05f, 2.0f}) painter.Fill({speed * float(frame), 50 * speed, 10, 10}, {});
        const auto& shapes = motion.Hold(painter, 1).shapes;
        // The shapes are counted from the end, because every odd frame has one more at the front.
        slow.push_back(shapes[shapes.size() - 2].bounds.x), fast.push_back(shapes.back().bounds.x);
    }
    std::ranges::sort(slow);
    EXPECT_EQ(std::ranges::unique(slow).begin() - slow.begin(), 4);
    // In the last frame the slow shape would stand at 8 * 0.05 = 0.4. The tolerance lets it lag by
    // up to two frames, 0.1, while the fast one may not lag at all.
    EXPECT_NEAR(slow.back(), 0.4f, 0.11f);
    for (int frame = 0; frame < 9; ++frame) EXPECT_EQ(fast[std::size_t(frame)], 2 * float(frame));
}

TEST(ChangedAreas, AreOnlyWhereSomethingChanged) {
    ChangedAreas changes;
    auto frame = [&](std::uint64_t look, const Rect& within = {0, 0, 1000, 1000}) {
        // The large rectangle keeps the look 1, so after the first frame it adds no area, although
        // it covers everything.
        changes.Begin(1000, 1000);
        changes.Add({-50, -50, 2000, 2000}, 1);
        for (float place : {40.0f, 970.0f}) changes.Add({place, place, 50, 50}, look);
        return changes.End({within});
    };
    EXPECT_EQ(frame(2), (std::vector<Rect>{{0, 0, 1000, 1000}}));
    EXPECT_EQ(frame(2), std::vector<Rect>());
    // Areas are widened outwards and cut at the edge of the canvas: 40 to 90 becomes 32 to 96, and
    // 970 to 1020 becomes 960 to 1000.
    EXPECT_EQ(frame(3), (std::vector<Rect>{{32, 32, 64, 64}, {960, 960, 40, 40}}));
    // The far corner changes as well but lies outside the area asked for. It must still be
    // remembered as 4, or its return to 3 in the next frame would pass as no change.
    EXPECT_EQ(frame(4, {0, 0, 480, 480}), (std::vector<Rect>{{32, 32, 64, 64}}));
    EXPECT_EQ(frame(3), (std::vector<Rect>{{32, 32, 64, 64}, {960, 960, 40, 40}})) << "also what was not asked for";
}

TEST(ChangedAreas, NeverOverlap) {
    ChangedAreas changes;
    for (int frame = 0; frame < 200; ++frame) {
        changes.Begin(1000, 1000);
        for (int i = 0; i < 12; ++i) {
            auto place = [&](int seed) { return float((frame * 37 + i * seed) % 19 * 50); };
            // The look differs for each shape and frame, so everything counts as changed. Places
            // are multiples of 50 up to 900 and sides go from 40 to 265, which gives many overlaps
            // and some shapes beyond the edge, the same in every run.
            changes.Add({place(101), place(67), 40 + place(13) / 4, 40 + place(29) / 4}, std::uint64_t(frame * 12 + i));
        }
        std::vector<Rect> areas = changes.End();
        for (std::size_t i = 0; i < areas.size(); ++i)
            for (std::size_t j = 0; j < i; ++j) EXPECT_FALSE(areas[i].Intersection(areas[j]).Area() > 0);
    }
}

TEST_F(WindowTest, DrawsOnAfterTheContextWasLost) {
    auto texture = FourColors(64);
    painter.Draw(CutPicture("white", texture, {40, 40, 16, 16}), {0, 0, size, size});
    EXPECT_EQ(Look({{100, 100}}), "ffffff ");
    SDL_Event event = {.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&event);
    Input input;
    // The window learns of the reset only by reading its events. The texture still holds its
    // pixels, from which the same painter has to give the same picture again.
    window->Read(input);
    EXPECT_EQ(Look({{100, 100}}), "ffffff ");
}

// One line a frame: what happened, and what the game sees of it.
TEST_F(WindowTest, TellsWhatHandsDo) {
    // SDL copies the event into its queue, so the address of a parameter is enough.
    auto push = [](SDL_Event event) { SDL_PushEvent(&event); };
    auto press = [&](bool isDown, int x, int y, Uint8 button = SDL_BUTTON_LEFT) {
        // The mouse counts in pixels from the top, so y = 56 becomes 256 - 56 = 200.
        push({.button = {
                  .type = Uint32(isDown ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP), .button = button, .x = x, .y = y}});
    };
    auto finger = [&](SDL_EventType type, SDL_FingerID id, float x) {
        // Fingers are given as fractions of the window, also from the top: y = 0.25 becomes 0.75 *
        // 256 = 192.
        push({.tfinger = {.type = type, .fingerId = id, .x = x, .y = 0.25f}});
    };
    Input input;
    auto read = [&] {
        window->Read(input);
        std::string result;
        for (const Touch& touch : input.touches)
            result += fmt::format("{}{} {} at {}", result.empty() ? "" : ", ", touch.finger, touch.phase,
                                  touch.position.ToText());
        return result;
    };
    // Takes what already waits in the queue, so that the first check sees only what is pushed
    // below.
    read();

    // A finger shows one phase per frame. The release and the second press wait their turn, and
    // the three events come out over three reads. The left button counts as finger -1, the right
    // one as -2.
    press(true, 10, 56), press(false, 10, 56), press(true, 20, 56);
    EXPECT_EQ(read(), "-1 Began at 10 200") << "a tap that is shorter than a frame";
    EXPECT_EQ(read(), "-1 Ended at 10 200");
    EXPECT_EQ(read(), "-1 Began at 20 200");
    EXPECT_EQ(read(), "-1 Stationary at 20 200");
    push({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
    EXPECT_EQ(read(), "-1 Canceled at 20 200") << "what is cancelled never ends";
    press(false, 20, 56);
    EXPECT_EQ(read(), "");
    press(true, 20, 56, SDL_BUTTON_RIGHT);
    EXPECT_EQ(read(), "-2 Began at 20 200");
    press(false, 20, 56, SDL_BUTTON_RIGHT);
    read();

    // SDL's ids are replaced by the lowest free numbers, 900 by 0 and 700 by 1. The motion comes
    // in the same frame as its finger's start, so it waits and Began still tells the first place.
    finger(SDL_FINGERDOWN, 900, 0.5f), finger(SDL_FINGERDOWN, 700, 0.25f), finger(SDL_FINGERMOTION, 900, 0.75f);
    EXPECT_EQ(read(), "0 Began at 128 192, 1 Began at 64 192");
    EXPECT_EQ(read(), "0 Moved at 192 192, 1 Stationary at 64 192");
    // Finger 800 takes over number 0, but only a frame after its former owner has ended, so that
    // the two are never mixed up.
    finger(SDL_FINGERUP, 900, 0.75f), finger(SDL_FINGERDOWN, 800, 0);
    EXPECT_EQ(read(), "0 Ended at 192 192, 1 Stationary at 64 192");
    EXPECT_EQ(read(), "1 Stationary at 64 192, 0 Began at 0 192");
    finger(SDL_FINGERUP, 800, 0), finger(SDL_FINGERUP, 700, 0);
    read(), read();

    push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_AC_BACK}}});
    // Escape and Backspace both arrive as repeats of a held key. The first is ignored, while the
    // second deletes again.
    push({.key = {.type = SDL_KEYDOWN, .repeat = 1, .keysym = {.sym = SDLK_ESCAPE}}});
    push({.key = {.type = SDL_KEYDOWN, .repeat = 1, .keysym = {.sym = SDLK_BACKSPACE}}});
    push({.text = {.type = SDL_TEXTINPUT, .text = "é"}});
    push({.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = 1.5f}});
    push({.type = SDL_QUIT});
    read();
    EXPECT_EQ(input.keys, (std::vector<Key>{Key::Back, Key::Delete})) << "a held Back goes back once";
    EXPECT_EQ(input.typed, "") << "a letter that follows a backspace waits for the next frame";
    read();
    EXPECT_EQ(input.typed, "é");
    EXPECT_EQ(input.wheel, 1.5f);
    EXPECT_TRUE(input.quits);
    read();
    EXPECT_TRUE(input.keys.empty() && input.typed.empty() && input.wheel == 0);

    push({.edit = {.type = SDL_TEXTEDITING, .text = "ㅎ"}});
    // While a letter is being composed, Enter belongs to the input method and must not reach the
    // game as a key.
    push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_RETURN}}});
    read();
    EXPECT_EQ(input.composed, "ㅎ");
    EXPECT_TRUE(input.keys.empty() && input.typed.empty()) << "that Enter only completes the letter";
    push({.text = {.type = SDL_TEXTINPUT, .text = "하"}});
    read();
    EXPECT_EQ(input.typed + "|" + input.composed, "하|");

    push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_a}}});
    // Ctrl with the right Alt is how some keyboards report AltGr, which types characters, so it is
    // no shortcut. Neither is a letter without Ctrl. Only z gets through, and Shift is told
    // separately and lasts until its key goes up.
    push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_q, .mod = KMOD_LCTRL | KMOD_RALT}}});
    push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_z, .mod = KMOD_LCTRL | KMOD_RSHIFT}}});
    read();
    EXPECT_EQ(input.shortcuts, "z");
    read();
    EXPECT_TRUE(input.shortcuts.empty() && input.isShiftHeld);
    push({.key = {.type = SDL_KEYUP, .keysym = {.sym = SDLK_RSHIFT}}});
    read();
    EXPECT_FALSE(input.isShiftHeld);
}

TEST_F(WindowTest, AFileThatTheScreenNoLongerShowsLeavesMemoryAndComesBack) {
    ScratchFolder folder;
    // The text ends at its first zero byte, so the dark channels are 1 instead of 0.
    auto write = [&](const char* pixel) { return folder.Write("page.pixels", pixel); };  // blue, green, red, alpha
    auto page = std::make_shared<Texture>(Texture{.width = 1, .height = 1, .file = write("\1\1\xFF\xFF")});
    auto showFor = [&](bool isOnScreen, int frames) {
        painter.Clear({0, 0, size, size});
        painter.Draw(CutPicture("page", page, {0, 0, 1, 1}), {isOnScreen ? 0.0f : 2 * size, 0, size, size});
        // Off the screen the picture lies at x = 512, beyond the window's 256. Each Show counts as
        // one frame in which it is not needed.
        for (int i = 0; i < frames; ++i) window->Show(painter);
        return Look({{70, 70}});
    };
    EXPECT_EQ(showFor(true, 1), "ff0101 ");
    // The file now holds another colour, while the texture's version stays the same. The colour
    // seen later thus tells whether the picture came from memory or was read again.
    write("\xFF\1\1\xFF");
    showFor(false, 60);
    EXPECT_EQ(showFor(true, 1), "ff0101 ") << "still in memory";
    showFor(false, 1900);
    EXPECT_EQ(showFor(true, 1), "0101ff ") << "read again";
}

TEST_F(WindowTest, StaysMinimised) {
    painter.Fill({0, 0, size, size}, {});
    window->Show(painter);
    // The handle comes from SDL itself, as the window that the current OpenGL context draws into.
    SDL_Window* shown = SDL_GL_GetCurrentWindow();
    Input input;
    for (auto [event, isPaused] : {std::pair{SDL_WINDOWEVENT_MINIMIZED, true},
                                   {SDL_WINDOWEVENT_MAXIMIZED, true},  // as some desktops say of a maximised one
                                   {SDL_WINDOWEVENT_SHOWN, false}}) {
        SDL_Event told = {.window = {.type = SDL_WINDOWEVENT, .event = Uint8(event)}};
        SDL_PushEvent(&told);
        // Only the shown event ends the pause. The maximised one in between must leave it as it
        // is.
        window->Read(input);
        EXPECT_EQ(input.isPaused, isPaused) << event;
    }
    SDL_HideWindow(shown);
    // Drawing another frame must not bring a hidden window back up.
    window->Show(painter);
    EXPECT_TRUE(SDL_GetWindowFlags(shown) & SDL_WINDOW_HIDDEN);
}

TEST(WindowWithoutScreen, IsNone) {
    // SDL looks at this hint when it starts its video part, so it must be set before Open.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "dummy", SDL_HINT_OVERRIDE);  // has no OpenGL
    std::string said;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { said += text; });
    EXPECT_FALSE(Window::Open("test", size, size));
    // The sink writes into a local variable, so the former one must be back before the test
    // returns. The checks here are EXPECT, which go on after a failure and so cannot skip this.
    SetLogSink(before);
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    EXPECT_TRUE(said.starts_with("the game runs without a window: ")) << said;
}
