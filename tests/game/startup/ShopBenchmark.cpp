// What the shop costs: from the tap to the list with all items, laid out; and a frame of scrolling it, without drawing.
#include "game/shop/ShopBench.h"

#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

static double MillisecondsNow() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

static void OpenAndScroll(benchmark::State& state) {
    Bot bot({.data = "data", .art = "build/play/art"});
    bot.game.Start();
    EXPECT_TRUE(bot.ComesTo("MainMenuScene"));
    const ShopOf shop(bot.game);
    EXPECT_TRUE(bot.WaitFor([&] { return shop.purchases.IsReady(); }));
    bot.Wait(2);
    ShopSamples samples;
    samples.FillEmptySlots(Made<Shop>());
    // Laying out is part of the measured time; otherwise that work would fall into a later frame
    // and the opening would look cheaper than it is. No frame runs between OpenShop and the search
    // for the view, so the view has to be there as soon as the call returns.
    auto open = [&] {
        const double start = MillisecondsNow();
        MenuServices::Current().OpenShop("CoinsButton", "HomeScreen");
        Ref<ShopView> shop = Engine::Current().Root().GetInChildren<ShopView>();
        shop->SetCurated(false);
        Engine::Current().Root().LayOut();
        return MillisecondsNow() - start;
    };
    for (auto _ : state) {
        state.counters["first opening, ms"] = open();
        bot.Wait(1);
        state.counters["items"] = double(Engine::Current().Root().GetAll<ShopItemView>().size());

        auto scroll = Engine::Current().Root().GetInChildren<ShopView>()->Object().GetInChildren<ScrollView>();
        std::vector<double> frames;
        for (int frame = 0; frame < 200; ++frame) {
            // The 200 frames pass through the list twice: frames 50 and 150 stand at half the
            // range, frame 99 at 99 percent, and frame 100 jumps back to the top.
            scroll->SetOffset({0, scroll->Range().y * float(frame % 100) / 100});
            const double start = MillisecondsNow();
            bot.game.engine.Step();
            frames.push_back(MillisecondsNow() - start);
        }
        std::ranges::sort(frames);
        // Of 200 sorted times, index 100 is the upper of the two middle ones.
        state.counters["scrolling median, ms"] = frames[100];
        state.counters["scrolling slowest, ms"] = frames.back();

        bot.Press("CloseButton");
        bot.Wait(1);
        state.counters["next opening, ms"] = open();
    }
}
// More iterations would spoil the numbers: the loop leaves the shop open, and an opening is the
// first only once in a game.
BENCHMARK(OpenAndScroll)->Unit(benchmark::kMillisecond)->Iterations(1);
