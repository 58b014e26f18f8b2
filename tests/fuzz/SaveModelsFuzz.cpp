// Any JSON as a save, in the current form or the old: it is read, merged with a full save both ways and with itself,
// played on, and written.  A save may be refused; what was read must be readable again once it is written.
#include "../game/save/SampleSave.h"
#include "engine/Engine.h"
#include "game/economy/lives/GiftsInventoryModel.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/framework/Refs.h"
#include "game/framework/signals/AppSignals.h"
#include "game/kitchen/recipes/RecipeModel.h"
#include "game/save/document/SerializationService.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/sales/SalesDataModel.h"
#include "game/startup/Game.h"

namespace {
ModelSet Read(const Json& save) {
    if (save.contains("Data"))
        return SerializationService::ConvertFromSaveModels(SaveDictionary::FromJson(save["Data"]));
    if (!save.contains("m_data") || !save["m_data"].is_string()) throw DataError("no save");
    return SerializationService::Deserialize(save["m_data"]);
}

void CalculateWithStoredValues(const ModelSet& set) {
    if (auto* behaviour = set.Find<PlayerBehaviour>()) {
        behaviour->DaysSinceInstall();
        behaviour->GetUpdatedDaysInARowReturned();
        behaviour->TakeFtueStep("InboxOpened", 1);
    }
    if (auto* depot = set.Find<RewardDepotModel>()) depot->GenerateNextId();
    if (auto* gifts = set.Find<GiftsInventoryModel>()) gifts->ClaimAllPendingGifts();
    if (auto* recipes = set.Find<RecipeModel>()) recipes->HasRecentlyUnlockedRecipe(3);
    if (auto* sales = set.Find<SalesDataModel>()) sales->IncrementPurchasesForSale("sale-8");
}

void MergeAndWrite(const Json& local, const Json& server) {
    ModelSet set = Read(local);
    set.Merge(Read(server));
    CalculateWithStoredValues(set);
    const std::size_t models = set.models.size();
    const std::string written = PrintJson(SerializationService::ConvertToSaveModels(std::move(set)).ToJson());
    if (Read({{"Data", Json::parse(written)}}).models.size() != models) std::abort();
}
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    SetLogSink([](LogLevel, const std::string&) {});
    Game::RegisterTypesOnce();
    static const Json full = ParseJson(SampleSave("full-save"));
    static Engine engine;  // these two are there for the clock
    static GameRefs refs;
    Json save;
    try {
        save = ParseJson({data, size});
        Read(save);
    } catch (const DataError&) { return 0; }
    MergeAndWrite(save, save);
    MergeAndWrite(save, full);
    MergeAndWrite(full, save);
    return 0;
}
