// MoveSheet OUT.png LEVEL MOVE[:MOVE...] [EVERY [FRAMES [TOP [FROM]]]]
// Films moves of a level: every fourth frame since the last tap, side by side.  The level is a file, or drawn in
// letters as in PlayedLevel.h with "/" after each row; a move is a cell, or a tool and a cell:
// "InGameBoostDamageRow@4,6".
#include "../playback/PlayedLevel.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"

#include <SDL.h>
#include <SDL_image.h>

static constexpr int width = 540, height = 960, bottom = 790, columns = 6;

int main(int count, char** words) {
    if (count < 4)
        return fmt::print(stderr, "MoveSheet OUT.png LEVEL MOVE[:MOVE...] [EVERY [FRAMES [TOP [FROM]]]]\n"), 1;
    int every = count > 4 ? std::atoi(words[4]) : 4, frames = count > 5 ? std::atoi(words[5]) : 24;
    const int top = count > 6 ? std::atoi(words[6]) : 190, rows = bottom - top;
    const int from = count > 7 ? std::atoi(words[7]) : 0;
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Game game({.data = "data", .art = "build/play/art"});
    Engine& engine = game.engine;
    engine.SetScreen({width, height});
    auto scene = LoadObject("Assets/Scenes/MatchGameScene")->Get<MatchGameSceneController>();
    std::string level = words[2];
    scene->Play(level.ends_with(".json") ? LevelSetup{.data = ReadLevelFile(level), .seed = 5}
                                         : DrawLevel(level.contains('\n') ? level : Replaced(level, "/", "\n"), 5));
    scene->StopAllRoutines();  // the goals are not shown first
    scene->Controller().OnIntroHeraldFinished();
    auto window = Window::Open("film", width, height);
    auto settle = [&] {
        do engine.Step();
        while (!scene->IsReadyForGameplay() || !scene->Controller().InputEnabled);
    };
    for (const std::string& move : Split(words[3], ":")) {
        if (move == "start") break;  // before the first one
        auto at = move.find('@');
        auto cells = CellList::FromText(at == move.npos ? move : move.substr(at + 1)).cells;
        GridIndex cell = cells.at(0);
        settle();
        for (int i = 0; i < 10; ++i) engine.Step();
        if (at != move.npos) scene->Controller().SelectedInGameBoost = move.substr(0, at);
        if (!scene->Controller().OnTapped(cell)) fmt::print("the tap on {} was not taken\n", cell.ToString());
        while (scene->Controller().IsResolving()) scene->Controller().Update();
    }
    for (int i = 0; i < from; ++i) engine.Step();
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
