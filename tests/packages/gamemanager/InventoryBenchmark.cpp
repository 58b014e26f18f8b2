// What a transaction costs the main thread with its file, and how many patches a burst of them makes.
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/TestServer.h"

#include <benchmark/benchmark.h>

namespace {
// A game that is logged in, and has as many receipts as its file ever holds.
struct LoggedInInventory : ITimeProvider {
    // Fills the receipts to their limit before any timing, so that each measured transaction works
    // on a file of full size. Settling and then dropping the server's calls keeps the requests of
    // this setup out of the patches that are counted later.
    explicit LoggedInInventory(const std::string& folder)
        : game({.config = {.GameCode = "qj"},
                .baseDomain = server.domain,
                .connectivityService = &connectivity,
                .timeService = this,
                .requestProvider = &provider,
                .fileSystem = UnencryptedFileSystem(folder),
                .encryptedFileSystem = EncryptedFileSystem(folder, "pass phrase")}) {
        RunUntilEnded(game.Connect());
        RunUntilEnded(game.InventoryService.BuildInventory());
        for (std::size_t count = 0; count < InventoryState::receiptsKept; ++count) Grant();
        Settle();
        server.TakeCalls();
    }
    // Runs before any member is destroyed, so the loop has stopped by the time the game, the
    // provider and the server go.
    ~LoggedInInventory() override { loop.Stop(); }
    DateTime UtcNow() override { return DateTime::UtcNow(); }

    // Plays the main thread, one frame per millisecond of sleep, until the task has ended. There
    // is no time limit: a task that never ends hangs the benchmark.
    void RunUntilEnded(AnyTask task) {
        while (!task.IsEnded()) std::this_thread::sleep_for(1ms), loop.Update(0.016), loop.EndFrame();
    }
    ItemManager& Items() { return game.InventoryService.Provider().Items; }
    void Settle() { RunUntilEnded(Items().WaitForPendingTransactionsCompleteAsync()); }
    // The counter gives every grant a receipt of its own, reward:1, reward:2 and so on, so none
    // repeats an earlier one.
    void Grant() {
        (void)Items().NewTransaction().Give("Coin", 1).WithReceipt(fmt::format("reward:{}", ++rewards)).TryPerform();
    }

    // The order of these members matters: the provider and the connectivity service are built from
    // the server's settings, and the game is given pointers to both.
    MainLoop loop;
    TestServer server;
    KavonHttpRequestProvider provider{server.settings};
    ConnectivityService connectivity{ReachabilityFor(server.settings)};
    GameManagerService game;
    int rewards = 0;
};

// The time includes waiting for the disk on which the build lies; the CPU time does not.
void InventoryTransaction(benchmark::State& state) {
    const std::string folder = "build/inventory-benchmark";
    {
        // The inner block destroys the game before its folder is removed.
        LoggedInInventory inventory(folder);
        for (auto _ : state) inventory.Grant();
    }
    std::filesystem::remove_all(folder);
}

void InventoryBurstOf100(benchmark::State& state) {
    TemporaryFolder folder;
    LoggedInInventory inventory(folder.path);
    for (auto _ : state) {
        for (int count = 0; count < 100; ++count) inventory.Grant();
        // Settling is part of the measured time, and it completes one burst before the next
        // begins.
        inventory.Settle();
    }
    // The constructor has already taken the calls of the setup, so these belong to the bursts
    // alone. The counter is divided by the iterations: 10 patches in 5 bursts show as 2.
    const auto patches = std::ranges::count(inventory.server.TakeCalls(), "PATCH", &Call::Method);
    state.counters["patches"] = benchmark::Counter(double(patches), benchmark::Counter::kAvgIterations);
}
}
BENCHMARK(InventoryTransaction)->Iterations(500)->Unit(benchmark::kMillisecond);
BENCHMARK(InventoryBurstOf100)->Iterations(5)->Unit(benchmark::kMillisecond);
