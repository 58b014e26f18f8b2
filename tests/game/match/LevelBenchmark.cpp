/*
 * Measures how fast whole levels are loaded and played by the automatic player, and reports moves
 * per second.
 */
#include "DrawnLevel.h"
#include "LevelRunner.h"
#include "game/match/AutoPlayController.h"

#include <benchmark/benchmark.h>

static int PlayLevel(const std::shared_ptr<const MatchContent>& content, const RawLevelData& data, std::int64_t seed) {
    IPlayback playback;
    MatchGameController controller(content, {.data = data, .seed = seed}, playback, false);
    AutoPlayController player(controller);
    controller.OnIntroHeraldFinished();
    int moves = 0;
    // Each move is followed by an Update before the next one. The game ends after 25 moves, or
    // sooner if the player finds none.
    for (controller.Update(); controller.level.account.MovesUsed < 25 && player.PerformMove(); ++moves)
        controller.Update();
    return moves;
}

// A level of 25 moves on a full board, loaded and played.  With several threads each plays levels of its own.
static void Level(benchmark::State& state) {
    // Both are read once, before the timed loop, and shared by all threads.
    static auto content = ReadMatchContent();
    static auto data = FullLevel();
    std::int64_t seed = 1, moves = 0;
    for (auto _ : state) moves += PlayLevel(content, data, seed++);
    state.counters["moves"] = benchmark::Counter((double)moves, benchmark::Counter::kIsRate);
}
BENCHMARK(Level)->Unit(benchmark::kMillisecond);
BENCHMARK(Level)->Unit(benchmark::kMillisecond)->Threads(8)->UseRealTime();
