/*
 * Measures how long it takes to build all settings models from the shipped text, to rebuild them
 * when a server sends ten large blocks, and to ask targeting rules in two forms. What stands
 * before a loop over the state is preparation and isn't timed. The replaced operator new counts
 * allocations in the whole program, and AskRules reports how many of them one question costs.
 */
#include "TestSettings.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/settings/targeting/ValidationCriteriaFactory.h"

#include <benchmark/benchmark.h>

// A plain number, so it is exact only while a single thread allocates.
static std::int64_t allocations = 0;
// The array form is counted too, as it calls this one by default. Memory comes from malloc, so
// both forms of delete below must give it to free.
void* operator new(std::size_t size) { return ++allocations, std::malloc(size); }
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

static void ReadShippedFileAndBuildAllModels(benchmark::State& state) {
    const auto text = Resources("data").ReadText(embeddedGameSettingsFilePath, ".json");
    ServedSettings served;
    // The text was loaded before, so the disk isn't measured. The service is a temporary, and its
    // destruction is part of the time.
    for (auto _ : state)
        RemoteSettingsService(&served, TestSettings::Models(),
                              EmbeddedSettings::Read(embeddedGameSettingsFilePath, text, TestSettings::Models()));
    state.counters["models"] = double(TestSettings::Models().size());
}
BENCHMARK(ReadShippedFileAndBuildAllModels)->Unit(benchmark::kMillisecond);

// The server sends the ten largest of the shipped blocks.
static void RebuildWithTenServedBlocks(benchmark::State& state) {
    Json shipped = ParseJson(*Resources("data").ReadText(embeddedGameSettingsFilePath, ".json"))["DataModels"];
    std::vector<std::pair<std::string, Json>> blocks;
    // The shipped file names its blocks by class, while the server names them by key.
    for (const SettingsModelType& type : TestSettings::Models()) blocks.emplace_back(type.key, shipped[type.className]);
    std::ranges::sort(blocks, std::greater(), [](const auto& block) { return PrintJson(block.second).size(); });
    // The smaller number, because resize would otherwise fill up with empty blocks.
    blocks.resize(std::min<std::size_t>(blocks.size(), 10));
    TestSettings settings;
    settings.Serve(blocks);
    for (auto _ : state) settings.service.RefreshSettingsFromContentEngine();
}
BENCHMARK(RebuildWithTenServedBlocks)->Unit(benchmark::kMillisecond);

// Twelve rules that all fit, so that none is skipped.
static void AskRules(benchmark::State& state, bool isConverted) {
    IPlayerFacts facts;
    facts.appVersion = {1, 5, 0};
    facts.storeVendor = StoreVendor::GooglePlay;
    facts.now = Always(2'000'000'000);
    PlayerTargeting targeting(facts);
    targeting.IsInitialised = true;
    ValidationCriteria rules;
    FromJson(ParseJson(R"({"VersionRange": "1.4.0-1.6.2", "StoreVendors": ["Apple", "GooglePlay"], "StartTime": 1,
        "MinSessions": 1, "MinLevelReached": 1, "MaxCoins": 500, "MaxPregameBoostsChilli": 3, "MustBeNonSpender": true,
        "MaxDaysSinceInstall": 7, "DeviceRegionBlacklist": ["BE", "NL"], "MustNotHaveSaleOn": true,
        "ForbiddenPurchases": ["com.vantrel.starter.bundle"]})"),
             rules);
    auto converted = ValidationCriteriaFactory(facts).Create(rules);
    auto fits = [&] { return isConverted ? converted->IsMet() : targeting.IsValid(rules, true); };
    // A rule that fails could end the check early, and the time would then be that of fewer rules.
    if (!fits()) return state.SkipWithError("the rules must fit");
    std::int64_t allocated = 0;
    for (auto _ : state) {
        std::int64_t before = allocations;
        benchmark::DoNotOptimize(fits());
        allocated += allocations - before;
    }
    // Divided by the number of rounds: 3000 allocations in 1000 rounds are shown as 3.
    state.counters["allocations"] = benchmark::Counter(double(allocated), benchmark::Counter::kAvgIterations);
}
BENCHMARK_CAPTURE(AskRules, Record, false);
BENCHMARK_CAPTURE(AskRules, Converted, true);
