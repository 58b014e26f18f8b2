// What a frame costs, without drawing, while thirty coins fly over an open hamper on the home screen.
#include "engine/Screen.h"
#include "game/economy/hampers/LevelRewardHamperPopup.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/popups/PopupManager.h"
#include "game/startup/Game.h"

#include <benchmark/benchmark.h>

static void ThirtyPiecesOverAHamper(benchmark::State& state) {
    Game game({.data = "data", .art = "build/play/art"});
    game.StartServices();
    LoadObject("Assets/Scenes/MainMenuScene");
    auto popup = LoadScreen<LevelRewardHamperPopup>(LevelRewardHamperPopup::PopupPath);
    popup->InitWithSpoofData();
    CurrentScene().PopupManager->OpenAbove(popup);
    popup->Escape();
    for (int frame = 0; frame < 120; ++frame) game.engine.Step();

    Painter painter;
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 45 == 0)  // a flight takes so long; making the pieces counts, too
            for (int request = 0; request < 2; ++request)
                CurrentScene().CollectionManager->CollectItem(
                    {.type = "Coin", .startPos = {540, 1400}, .endPos = {370, 1750}, .vfxQuantity = 15}, true);
        game.engine.Step();
        game.engine.Draw(painter);
    }
}
BENCHMARK(ThirtyPiecesOverAHamper)->Unit(benchmark::kMillisecond)->Iterations(900);
