// 20 answers that arrive in one frame: the longest frame of the main thread until all are typed results.
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/gamemanager/GMCAuthenticator.h"
#include "packages/gamemanager/RouteDispatcher.h"
#include "packages/gamemanager/ServiceBase.h"
#include "packages/serialisation/Serialisation.h"
#include "server/TestServer.h"

#include <benchmark/benchmark.h>

namespace {
struct Score {
    std::string player, name;
    int rank = 0;
    void Describe(Fields& fields) {
        fields("player", player);
        fields("name", name);
        fields("rank", rank);
    }
};
struct Scores : BaseResponse {
    std::vector<Score> scores;
    void Describe(Fields& fields) { fields("scores", scores); }
};
}

static double ThreadSeconds() {  // others may be using the machine
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// What is reported is the processor time of the longest frame in each iteration, not the time
// until the answers are in.
static void AnswersInAFrame(benchmark::State& state) {
    Scores scores;
    // Adds rows until the JSON has at least the number of bytes asked for, so the body exceeds it
    // by less than one row.
    while (Serialize(scores).size() < (std::size_t)state.range(0))
        scores.scores.push_back({"player-12345", "Top Chef", 7});
    MainLoop loop;
    TestServer server;
    KavonHttpRequestProvider provider(server.settings);
    ConnectivityService connectivity;
    GMCAuthenticator auth({"qj", server.domain, nullptr}, nullptr);
    Routes routes(server.domain);
    DataStore store;
    RouteDispatcher dispatcher(&auth, &connectivity, &provider);
    ServiceBase service(&dispatcher, &routes, &store);
    double longest = 0;
    auto frame = [&] {
        // Lets the answers gather on other threads, so that they meet in one frame. The wait lies
        // before the start of the measurement.
        std::this_thread::sleep_for(100ms);
        double start = ThreadSeconds();
        loop.Update(0.1), loop.EndFrame();
        longest = std::max(longest, ThreadSeconds() - start);
    };
    for (auto _ : state) {
        // One answer for each of the 20 requests below.
        server.Add({.times = 20, .status = 200, .body = Serialize(scores)});
        std::vector<Task<Scores>> tasks;
        for (int i = 0; i < 20; ++i)
            tasks.push_back(service.PerformManagedRoute<Scores>({.Url = routes.HttpDomain() + "/scores"}));
        // Forgets the frames of the iteration before.
        longest = 0;
        while (!std::ranges::all_of(tasks, &AnyTask::IsEnded)) frame();
        state.SetIterationTime(longest);
    }
    // Comes before the end of the function, while the server, provider and service are still
    // there.
    loop.Stop();
}
// The arguments are body sizes in bytes. Manual time makes the benchmark use the value set in each
// iteration instead of its own clock.
BENCHMARK(AnswersInAFrame)
    ->Arg(500)
    ->Arg(20'000)
    ->Arg(500'000)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);
