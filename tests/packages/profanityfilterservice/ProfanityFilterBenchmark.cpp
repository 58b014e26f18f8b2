// What checking a message costs, and loading the word lists.
#include "packages/profanityfilterservice/ProfanityFilterService.h"

#include <fstream>
#include <thread>

#include <benchmark/benchmark.h>

namespace {
// The path is relative, so the benchmark has to be started where the data folder lies.
template<class T> T Read(const std::string& file) {
    std::ifstream stream("data/VantrelPlugins/" + file);
    T record;
    FromJson(ParseJson(std::string(std::istreambuf_iterator(stream), {})), record);
    return record;
}

struct Filter {
    // Japanese is a language in which words are also sought within others.
    Filter() { Await(service.InitialiseAsync("ja")); }
    ~Filter() { loop.Stop(); }
    // Yields instead of sleeping, since this wait is part of what LoadWordLists measures.
    void Await(Task<> task) {
        while (!task.IsEnded()) std::this_thread::yield(), loop.Update(0.016), loop.EndFrame();
    }
    MainLoop loop;
    ProfanityFilterService service{Read<BadWordLists>("BadWordFilter/PRD.json"),
                                   Read<BadWordFilterSettings>("BadWordFilterSettings.json")};
};

void Check500Bytes(benchmark::State& state) {
    Filter filter;
    // The argument 1 leaves only the check of whole words; 0 keeps the aggressive one.
    if (state.range(0)) filter.service.DisableAggressiveCheck();
    std::string text;
    while (text.size() < 500) text += "Grate the 3 carrots & añade dulce de leche, ケーキを焼く! ";
    // The sentence takes 65 bytes in UTF-8. Seven of them make 455, and the remaining 45 end just
    // after "leche, ", so the cut splits no character.
    text.resize(500);
    for (auto _ : state) benchmark::DoNotOptimize(filter.service.Contains(FilterMode::Chat, text));
}
BENCHMARK(Check500Bytes)->ArgName("wholeWords")->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond);

void LoadWordLists(benchmark::State& state) {
    Filter filter;
    for (auto _ : state) filter.Await(filter.service.ResetSourcesAsync());
}
// Loading may go on outside this thread, whose CPU time alone would then say too little.
BENCHMARK(LoadWordLists)->Unit(benchmark::kMillisecond)->UseRealTime();
}
