// What a paint stroke across a full board costs, with its undo frame.
#include "game/startup/Game.h"
#include "game/tools/editor/EditorBench.h"
#include "game/tools/editor/LevelEditorSceneController.h"

#include <benchmark/benchmark.h>

static void PaintStroke(benchmark::State& state) {
    EditorBench bench;
    bench.FillWithCubes();
    bench.Choose("Crate");
    for (auto _ : state) bench.Drag({0, 4}, {8, 4});
}
BENCHMARK(PaintStroke)->Unit(benchmark::kMillisecond)->Iterations(500);

// The same in the editor's scene, with the frame that makes the board's views anew.
static void PaintStrokeAndFrame(benchmark::State& state) {
    EditorBench bench;
    bench.FillWithCubes();
    bench.Choose("Crate");
    Game game;
    game.StartEditor();
    LevelEditor& editor = game.engine.Root().GetInChildren<LevelEditorSceneController>()->Editor();
    editor.SetLevel(bench.editor.Level());
    editor.UpdatePaletteSelection(*bench.editor.PieceToPaint(), "Crate");
    game.engine.Step();
    for (auto _ : state) {
        editor.HandleTouchBeganEvent({0, {0, 4}});
        editor.HandleTouchEndedEvent({0, {8, 4}});
        game.engine.Step();
    }
}
BENCHMARK(PaintStrokeAndFrame)->Unit(benchmark::kMillisecond)->Iterations(200);
