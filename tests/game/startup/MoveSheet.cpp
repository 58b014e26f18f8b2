// MoveSheet OUT.png LEVEL MOVE[:MOVE...] [EVERY [FRAMES [TOP [FROM]]]]
// Films moves of a level: every fourth frame since the last tap, side by side.  The level is a file, or drawn in
// letters as in PlayedLevel.h with "/" after each row; a move is a cell, or a tool and a cell:
// "InGameBoostDamageRow@4,6".  Each waits for the board, but "4,6+20" comes 20 frames after the one before.
#include "../playback/PlayedLevel.h"
#include "PictureSheet.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"

#include <SDL.h>

static constexpr int width = 540, height = 960, bottom = 790;
static constexpr int patience = 60 * 60;         // frames
static constexpr std::int64_t seed = 5'000'015;  // a small one would draw only two colours

int main(int count, char** words) {
    if (count < 4)
        return fmt::print(stderr, "MoveSheet OUT.png LEVEL MOVE[:MOVE...] [EVERY [FRAMES [TOP [FROM]]]]\n"), 1;
    int every = count > 4 ? std::atoi(words[4]) : 4, frames = count > 5 ? std::atoi(words[5]) : 24;
    const int top = count > 6 ? std::atoi(words[6]) : 190;
    const int from = count > 7 ? std::atoi(words[7]) : 0;
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody reads the events that they would become
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Game game({.data = "data", .art = "build/play/art"});
    game.StartServices();
    Engine& engine = game.engine;
    engine.SetScreen({width, height});
    auto scene = LoadObject("Assets/Scenes/MatchGameScene")->Get<MatchGameSceneController>();
    std::string level = words[2];
    scene->Play(level.ends_with(".json") ? LevelSetup{.data = ReadLevelFile(level), .seed = seed}
                                         : DrawLevel(level.contains('\n') ? level : Replaced(level, "/", "\n"), seed));
    scene->StopAllRoutines();  // the goals are not shown first
    scene->Controller().OnIntroHeraldFinished();
    auto window = Window::Open("film", width, height);
    auto step = [&](int steps) {
        for (int i = 0; i < steps; ++i) engine.Step();
    };
    auto settle = [&] {  // false: a popup waits for a player who is not there
        for (int i = 0; i < patience; ++i) {
            engine.Step();
            if (scene->IsReadyForGameplay() && scene->Controller().InputEnabled) return step(10), true;
        }
        return false;
    };
    for (const std::string& text : Split(words[3], ":")) {
        if (text == "start") break;  // before the first one
        auto plus = text.find('+');
        std::string move = text.substr(0, plus);
        auto at = move.find('@');
        GridIndex cell = CellList::FromText(at == move.npos ? move : move.substr(at + 1)).cells.at(0);
        if (plus != text.npos)
            step(std::stoi(text.substr(plus + 1)));
        else if (!settle())
            return fmt::print(stderr, "the level is over before the tap on {}\n", cell.ToString()), 1;
        if (at != move.npos) scene->Controller().selectedInGameBoost = move.substr(0, at);
        if (!scene->Controller().OnTapped(cell)) fmt::print("the tap on {} was not taken\n", cell.ToString());
        while (scene->Controller().IsResolving()) scene->Controller().Update();
    }
    step(from);
    PictureSheet sheet{.firstRow = top, .rows = bottom - top};
    for (int i = 0; i < frames; ++i) {
        Painter painter;
        engine.Draw(painter);
        sheet.pictures.push_back(window->Photograph(painter));
        step(every);
    }
    return sheet.Save(words[1]);
}
