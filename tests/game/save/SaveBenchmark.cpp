// What saving and merging a late-game save cost.
#include "game/Bot.h"
#include "game/save/PlayerStateController.h"
#include "game/save/document/SerializationService.h"
#include "packages/gamemanager/GameManagerService.h"

#include <benchmark/benchmark.h>

namespace {
struct LateGame : Bot {
    // The body runs after player and text have been initialised, though both are declared further
    // down, so Read can already use the text.
    LateGame() { player.Models.SetDataModels(Read()); }
    // Parses the text anew on each call, so a benchmark that calls it measures the parsing too.
    ModelSet Read() const {
        return SerializationService::ConvertFromSaveModels(SaveDataObj::FromJson(ParseJson(text)).Data);
    }
    void Save() { player.RequestWriteProgressSaveDataToExternal("a benchmark", {.immediate = true}); }
    // Steps frames until the controller is available again, so that the next round's request
    // doesn't meet a save still under way.
    void FinishSave() {
        while (!Made<PlayerStateController>().IsAvailable()) Step();
    }
    Player& player = *Project().Player;
    const std::string text = *UnencryptedFileSystem(".").LoadFile("tests/game/save/data/full-save.json");
};
}

static void SaveRequestOnMainThread(benchmark::State& state) {
    LateGame late;
    for (auto _ : state) {
        late.Save();
        // The frames that finish the save run with the clock stopped, which leaves the request
        // alone in the result.
        state.PauseTiming();
        late.FinishSave();
        state.ResumeTiming();
    }
}
BENCHMARK(SaveRequestOnMainThread)->Unit(benchmark::kMillisecond)->Iterations(100)->UseRealTime();

static void SaveRequestToDisk(benchmark::State& state) {
    LateGame late;
    for (auto _ : state) {
        late.Save();
        ServiceManager::Get<GameManagerService>()->PlayerStateService.WaitForDisk();
        late.FinishSave();
    }
}
BENCHMARK(SaveRequestToDisk)->Unit(benchmark::kMillisecond)->Iterations(100)->UseRealTime();

static void ReadMergeAndInstallTwoCopies(benchmark::State& state) {
    LateGame late;
    for (auto _ : state) {
        // Both copies come from the same text, so this measures a merge of equal progress.
        ModelSet local = late.Read();
        local.Merge(late.Read());
        late.player.Models.SetDataModels(local);
        late.player.Models.FinishSettingNewDataModels();
    }
}
BENCHMARK(ReadMergeAndInstallTwoCopies)->Unit(benchmark::kMillisecond)->Iterations(100);
