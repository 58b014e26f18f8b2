/*
 * Times moves on one board that is built once and then played on, so each iteration starts from
 * what the last one left. The possible taps are gathered and one is drawn while the clock stands
 * still; only the tap and the settling after it are measured. The fixed seed keeps the choices
 * repeatable.
 */
#include "Moves.h"
#include "base/KeepMemory.h"
#include "game/board/content/BoardBuilder.h"
#include "game/board/content/BoardContent.h"
#include "game/board/rules/GroupMatchers.h"

#include <fstream>

#include <benchmark/benchmark.h>

static RawGridData FullBoard() {
    RawGridData raw{.width = 9, .height = 9, .defaultDistributionSet = "colors"};
    raw.distributionSets.push_back({"colors", {}, {}});
    // Each colour has the same probability, 1, so a draw from the set favours none of them.
    for (const char* color : {"Red", "Green", "Blue", "Yellow"})
        raw.distributionSets[0].randomItems.push_back({{"Token", {}, {{Property::MatchCategory, color}}}, 1});
    raw.spawnerConfigurationSets.emplace_back();
    for (GridIndex cell : GridLayout(9, 9).GridIndices()) {
        raw.tiles.push_back({"BoardTile", {cell}, {}});
        // y grows upwards, so 8 is the top row: nine cells get a spawner beside their tile, and
        // each refers to the set "colors" by its name.
        if (cell.y == 8) raw.tiles.push_back({"SpawnerTile", {cell}, {{Property::SpawnerConfigurationSet, "colors"}}});
        raw.tokens.push_back({"Token", {cell}, {{Property::MatchCategory, "Random"}}});
    }
    return raw;
}

// One cell stands for a whole group, so a group of ten is no likelier to be drawn than a group of
// two. Entities that can be activated add their own origin.
static std::vector<GridIndex> Taps(const GridResolver& resolver) {
    std::vector<GridIndex> taps;
    for (const EntityGroup& group : GetValidPlayerMatchActions(resolver)) taps.push_back(group[0].Origin());
    for (const GridEntity& special :
         resolver.CurrentResolutionStage().model.EntitiesWithRule(GridEntityRuleID::Activatable))
        taps.push_back(special.Origin());
    return taps;
}

// A tap with all that follows, until the board rests; on a full board of four colours.
static void Move(benchmark::State& state) {
    KeepFreedMemory();
    auto content = std::make_shared<BoardContent>([](const std::string& name) {
        std::ifstream file("data/" + name + ".json");
        std::string text(std::istreambuf_iterator<char>(file), {});
        // A file that can't be opened gives no value, which differs from the empty text of an
        // empty file.
        return file.is_open() ? std::optional(text) : std::nullopt;
    });
    ILevel level;
    RandomNumberProvider random(7);
    auto resolver = CreateGrid(content, FullBoard(), {}, random, level);
    std::size_t stages = 0;
    for (auto _ : state) {
        state.PauseTiming();
        auto taps = Taps(*resolver);
        // The index runs from 0 to size - 1, so the board has to offer at least one tap.
        GridIndex cell = taps[random.Next((int)taps.size())];
        state.ResumeTiming();
        PlayTap(*resolver, cell);
        Settle(*resolver);
        stages += resolver->AllResolutionStages().size();
    }
    // Divides by the number of iterations: 30 stages in 10 iterations are shown as 3.
    state.counters["stages"] = benchmark::Counter(stages, benchmark::Counter::kAvgIterations);
}
BENCHMARK(Move)->Unit(benchmark::kMicrosecond);
