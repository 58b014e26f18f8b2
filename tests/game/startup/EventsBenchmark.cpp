// What fourteen running events cost in a frame at home, what a refresh of the catalogue costs, and how long a popup
// takes whose pictures are not loaded yet.
#include "game/events/EventBench.h"
#include "game/events/bingo/BingoEventPopup.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/chainoffer/ChainOfferEventPopup.h"
#include "game/events/home/EventsViewController.h"

#include <benchmark/benchmark.h>

namespace {
// A test fixture that the benchmarks build by hand: it offers the same chain offer count times,
// takes up each copy under an id of its own and ends with home open and idle.
struct ManyEvents : EventBench {
    explicit ManyEvents(int count) {
        for (int i = 0; i < count; ++i) {
            Offer<ChainOfferEvent>("chain-offer-midnight", [&](EventModel& entry) { entries.push_back(entry); });
            // The number behind the id sets the copies apart, 0 to 12 for a count of 13. Without
            // it all entries would carry one ContentId.
            entries.back().ContentId += std::to_string(i);
            events.TakeUp(entries.back());
        }
        // Stamped before home opens, so that home finds the popup time of each event already set
        // to now.
        for (const auto& event : events.GetAllEvents())
            event->GetSavedDataOfType<ChainOfferEventSaveData>().AutomaticPopupTimestamp = event->Now();
        OpenIdleHome();
    }
    // GoogleTest leaves this body open in its fixtures. Without one the struct could not be made
    // outside of a test.
    void TestBody() override {}
    std::vector<EventModel> entries;
};
}

static void HomeFrameWithFourteenEvents(benchmark::State& state) {
    ManyEvents bench(13);
    EventsViewController home(bench.events);
    for (auto _ : state) home.UpdateInMenu();
}
BENCHMARK(HomeFrameWithFourteenEvents)->Unit(benchmark::kMicrosecond);

static void RefreshOfThirtyEntries(benchmark::State& state) {
    ManyEvents bench(30);
    // The constructor took up these same entries, so a round repeats known ones. The time shown is
    // that of all thirty together.
    for (auto _ : state)
        for (const EventModel& entry : bench.entries) bench.events.TakeUp(entry);
}
BENCHMARK(RefreshOfThirtyEntries)->Unit(benchmark::kMillisecond);

static void PopupWithoutLoadedPictures(benchmark::State& state) {
    ManyEvents bench(1);
    auto& chain = *bench.events.GetAllEvents()[0].As<ChainOfferEvent>();
    for (auto _ : state) {
        // Released in each round, as the popup of the round before has loaded them. The release
        // and the destruction at the end are within the measured time.
        chain.ReleasePictures();
        auto popup = LoadScreen<ChainOfferEventPopup>(ChainOfferEventPopup::PopupPath);
        popup->Setup(&chain, "Benchmark");
        popup->Object().Destroy();
    }
}
BENCHMARK(PopupWithoutLoadedPictures)->Unit(benchmark::kMillisecond);

static void BingoCardWithoutLoadedPictures(benchmark::State& state) {
    ManyEvents bench(1);
    auto& bingo = bench.Offer<BingoEvent>("bingo");
    for (auto _ : state) {
        bingo.ReleasePictures();
        auto popup = LoadScreen<BingoEventPopup>(BingoEventPopup::PopupPath);
        popup->Setup(&bingo, "Benchmark");
        popup->Object().Destroy();
    }
}
BENCHMARK(BingoCardWithoutLoadedPictures)->Unit(benchmark::kMillisecond);
