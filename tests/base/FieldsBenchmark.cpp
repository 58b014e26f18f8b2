// A megabyte of JSON: into a document, from there into the fields of a record, and back.
#include <benchmark/benchmark.h>

namespace {
struct Item {
    int id = 0;
    std::string title;
    double chance = 0;
    bool isNew = false;
    std::vector<int> levels;
    void Describe(Fields& fields) {
        fields("id", id);
        fields("title", title);
        fields("chance", chance);
        fields("isNew", isNew);
        fields("levels", levels);
    }
};
struct Catalogue {
    std::vector<Item> items;
    std::map<std::string, std::string> texts;
    void Describe(Fields& fields) {
        fields("items", items);
        fields("texts", texts);
    }
};

const std::string text = [] {
    Catalogue catalogue;
    for (int i = 0; i < 9000; ++i) {
        catalogue.items.push_back(
            {i, "Kitchen item number " + std::to_string(i), i / 7.0, i % 2 == 0, {i, i + 1, i + 2}});
        if (i % 6 == 0) catalogue.texts["item.title." + std::to_string(i)] = "A fine thing to have at home";
    }
    return ToJson(catalogue).dump();
}();

void Count(benchmark::State& state) { state.SetBytesProcessed(state.iterations() * text.size()); }

void Parse(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
    Count(state);
}
void ParseIntoFields(benchmark::State& state) {
    for (auto _ : state) {
        Catalogue catalogue;
        FromJson(Json::parse(text), catalogue);
        benchmark::DoNotOptimize(catalogue);
    }
    Count(state);
}
void WriteFields(benchmark::State& state) {
    Catalogue catalogue;
    FromJson(Json::parse(text), catalogue);
    for (auto _ : state) benchmark::DoNotOptimize(ToJson(catalogue).dump());
    Count(state);
}
}
BENCHMARK(Parse)->Unit(benchmark::kMillisecond);
BENCHMARK(ParseIntoFields)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteFields)->Unit(benchmark::kMillisecond);
