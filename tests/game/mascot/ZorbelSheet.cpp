// ZorbelSheet OUT.png SAMPLE CLIP...
// Films Zorbel's clips, a row of ten frames for each, on one of the samples: ZorbelAtHome, ZorbelInLevel, ZorbelCheers.
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/level/RegisterLevel.h"
#include "game/mascot/RegisterMascot.h"
#include "game/mascot/figure/ZorbelAnimationController.h"

// The number of columns; main makes the sheet this many cuts wide, and Paste derives the width of
// a cut from it.
static constexpr int frames = 10;

// The part of the picture around the figure, at its place in the sheet.
static void Paste(const Texture& photo, const Rect& around, Texture& sheet, int column, int row) {
    const int width = sheet.width / frames, height = int(around.height);
    // The rectangle counts upwards from the bottom and the pixel rows downwards from the top: in a
    // photo 480 high, a cut at y 100 that is 200 high begins in row 180.
    const int left = int(around.x), top = photo.height - int(around.y) - height;
    // Parts of the cut that lie outside the photo are skipped and keep the zeros the sheet was
    // filled with.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (left + x >= 0 && left + x < photo.width && top + y >= 0 && top + y < photo.height)
                sheet.pixels[std::size_t((row * height + y) * sheet.width + column * width + x)] =
                    photo.pixels[std::size_t((top + y) * photo.width + left + x)];
}

int main(int count, char** words) {
    if (count < 4) return fmt::print(stderr, "ZorbelSheet OUT.png SAMPLE CLIP...\n"), 1;
    // The last argument, 0, keeps a video driver that the environment already names.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    RegisterEngineTypes(Types::All());
    RegisterLevel(Types::All());
    RegisterMascot(Types::All());
    Engine engine({.data = "data", .art = "build/play/art"});
    engine.SetScreen({540, 960});
    auto zorbel =
        LoadObject(std::string("Prefabs/Debug/Samples/") + words[2])->GetInChildren<ZorbelAnimationController>();
    auto run = [&](float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) engine.Step();
    };
    // Lets the sample settle before the figure is measured, since one cut serves all the frames.
    run(0.5f);
    const Rect head = zorbel->Object().Bounds();
    // Positions are halved but the size is not. With two units to a pixel, the cut is therefore
    // twice as wide as the figure and leaves half its width free on either side.
    const Rect around =
        Rect{(head.x - head.width * 0.5f) / 2, (head.y - head.height * 0.8f) / 2, head.width, head.height * 1.2f};
    // The program's name, the output and the sample come before the clips, so five words make two
    // rows.
    const int rows = count - 3;
    Texture sheet(int(around.width) * frames, int(around.height) * rows,
                  std::vector<std::uint32_t>(std::size_t(int(around.width) * frames * int(around.height) * rows)));
    for (int row = 0; row < rows; ++row) {
        zorbel->PlayAnimation(words[row + 3], false, false, 0);
        // Read right after the start, because there is no active track once a clip has ended.
        const float length = zorbel->ActiveTrackInfo()->Duration();
        // The clip advances after each picture, so the first frame shows its start and the last
        // about nine tenths of it: a clip of 2 seconds is filmed at about 0, 0.2 and so on up to
        // 1.8.
        for (int column = 0; column < frames; ++column, run(length / frames))
            Paste(*engine.Screenshot(), around, sheet, column, row);
    }
    return SavePicture(sheet, words[1]) ? 0 : 1;
}
