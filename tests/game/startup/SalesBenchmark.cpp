// What the sales cost in each frame, while twenty wait for a player whom their rules do not fit.
#include "game/shop/SalesBench.h"

#include <benchmark/benchmark.h>

namespace {
struct TwentySales : SalesBench {
    void TestBody() override {}
};
}

static void FrameWithTwentyWaitingSales(benchmark::State& state) {
    TwentySales bench;
    std::string sales;
    for (int i = 0; i < 20; ++i)
        sales += fmt::format(
            R"({}{{"saleID": "S{}", "saleType": "eTargeted", "validationCriteria": {{"MinLevelReached": 500}}}})",
            i == 0 ? "" : ",", i);
    bench.Serve(sales);
    for (auto _ : state) {
        ++Engine::Current().frame;
        bench.sales.UpdateSalesController();
    }
}
BENCHMARK(FrameWithTwentyWaitingSales)->Unit(benchmark::kMicrosecond);
