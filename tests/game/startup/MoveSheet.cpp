// MoveSheet OUT.png LEVEL.json X,Y[:X,Y...] [EVERY [FRAMES]]
// Films moves of a level: every fourth frame since the last tap, side by side.
#include "engine/Screen.h"
#include "engine/Window.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"

#include <SDL.h>
#include <SDL_image.h>

static constexpr int width = 540, height = 960, top = 190, rows = 600, columns = 6;

int main(int count, char** words) {
    if (count < 4) return fmt::print(stderr, "MoveSheet OUT.png LEVEL.json X,Y[:X,Y...] [EVERY [FRAMES]]\n"), 1;
    int every = count > 4 ? std::atoi(words[4]) : 4, frames = count > 5 ? std::atoi(words[5]) : 24;
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Game game({.data = "data", .art = "build/play/art"});
    Engine& engine = game.engine;
    engine.SetScreen({width, height});
    auto scene = LoadObject("Assets/Scenes/MatchGameScene")->Get<MatchGameSceneController>();
    engine.Step();
    scene->Play(LevelSetup{.data = ReadLevelFile(words[2]), .seed = 5});
    auto window = Window::Open("film", width, height);
    auto settle = [&] {
        do engine.Step();
        while (!scene->IsIdle());
    };
    auto taps = CellList::FromText(words[3]).cells;
    for (GridIndex cell : taps) {
        settle();
        for (int i = 0; i < 10; ++i) engine.Step();
        if (!scene->Controller().OnTapped(cell)) fmt::print("the tap on {} was not taken\n", cell.ToString());
        while (scene->Controller().IsResolving()) scene->Controller().Update();
    }
    int lines = (frames + columns - 1) / columns;
    SDL_Surface* sheet = SDL_CreateRGBSurfaceWithFormat(0, width * columns, rows * lines, 32, SDL_PIXELFORMAT_ARGB8888);
    for (int i = 0; i < frames; ++i) {
        Painter painter;
        engine.Draw(painter);
        auto frame = window->Photograph(painter);
        for (int y = 0; y < rows; ++y)
            std::copy_n(frame->pixels.data() + (top + y) * width, width,
                        (std::uint32_t*)((char*)sheet->pixels + (i / columns * rows + y) * sheet->pitch)
                            + i % columns * width);
        for (int step = 0; step < every; ++step) engine.Step();
    }
    return IMG_SavePNG(sheet, words[1]);
}
