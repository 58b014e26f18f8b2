// Any text as catalog.data and as inventory.data: read, repaired, changed, merged and written again.
#include "packages/InventoryRuntime/InventoryRules.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/InventoryRuntime/OfflineInventoryProvider.h"

#include <cstdlib>

namespace {
// Reads one text as a catalogue and as an inventory, repairs the inventory, gives and takes each
// defined item through an ItemManager, and checks that the merged, changed and catalogue states
// can be stored. MustReadBack returns only if the text read back prints the same; a DataError is
// caught just to reach the same abort, since a state the program wrote itself may not be refused.
template<class State> void MustReadBack(const State& state) {
    const std::string written = PrintJson(ToJson(state));
    try {
        if (PrintJson(ToJson(OfflineInventoryProvider::Parse<State>(written))) == written) return;
    } catch (const DataError&) {}
    std::abort();
}

// Loading hands out copies and saving keeps nothing, so the inventory here stays as it was
// repaired while the manager's state moves on. That gives MergeState two different states.
struct ProviderInMemory : IInventoryProvider {
    CatalogState catalog;
    InventoryState inventory;

    CatalogState LoadCatalog() override { return catalog; }
    InventoryState LoadInventory() override { return inventory; }
    bool SaveInventory(const InventoryState&) override { return true; }
    void UpdatePlayerId(const std::string&) override {}
};
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    SetLogSink([](LogLevel, const std::string&) {});
    ProviderInMemory provider;
    // A fixed time makes an input give the same result on each run.
    provider.deviceTime = [] { return DateTime::FromEpochSeconds(1'800'000'000); };
    try {
        // If the catalogue is refused, the inventory is not read either and both stay at their
        // defaults; if only the inventory is refused, the catalogue is kept. The run goes on in
        // both cases.
        provider.catalog = OfflineInventoryProvider::Parse<CatalogState>({data, size});
        provider.inventory = OfflineInventoryProvider::Parse<InventoryState>({data, size});
    } catch (const DataError&) {}

    const InventoryRules rules{provider.catalog, provider.deviceTime(), {"Endless"}};
    rules.ValidateAndFixState(provider.inventory);
    ItemManager items(provider);
    items.LoadStoredData();
    for (const ItemDefinition& definition : provider.catalog.DefinitionList) {
        (void)items.NewTransaction().Give(definition.ID, definition.InitialAllocation).TryPerform();
        (void)items.NewTransaction().Take(definition.ID, 1).TryPerform();
    }
    InventoryState changed = items.GetInventoryState();
    // The merge comes before ConfirmLastPatch, so the changed state is tried both before and after
    // that call.
    MustReadBack(rules.MergeState(provider.inventory.ItemList, changed));
    changed.ConfirmLastPatch();
    MustReadBack(changed);
    MustReadBack(provider.catalog);
    return 0;
}
