#include "InventoryModels.h"

void InventoryDefinitionModel::Item::Describe(Fields& fields) {
    fields("initial", initial);
    fields("itemId", itemId).Required();
    fields("minValue", minValue);
    fields("maxValue", maxValue);
    fields("componentView", componentView);
    fields("accumulation", accumulation);
}

CatalogState InventoryDefinitionModel::ToCatalog() const {
    CatalogState catalog;
    for (const Item& item : items) {
        ItemDefinition::ModuleList modules;
        if (item.minValue) modules.push_back(std::make_shared<MinValueModule>(*item.minValue));
        if (item.maxValue) modules.push_back(std::make_shared<MaxValueModule>(*item.maxValue));
        if (!item.componentView.is_null()) modules.push_back(std::make_shared<ComponentViewModule>(item.componentView));
        if (item.accumulation) modules.push_back(std::make_shared<AccumulationModule>(item.accumulation->rate));
        catalog.DefinitionList.emplace_back(item.itemId, item.initial, std::move(modules));
    }
    return catalog;
}

void InventoryModel::Item::Describe(Fields& fields) {
    fields("itemId", itemId).Required();
    fields("quantity", quantity);
    fields("accumulationTimerStart", accumulationTimerStart);
}

InventoryModel InventoryModel::Of(const InventoryState& state, const CatalogState& catalog, int version) {
    InventoryModel model{.version = version};
    for (const ItemInstance& item : state.ItemList) {
        const ItemDefinition* definition = catalog.Find(item.DefinitionID);
        if (!definition || state.Find(item.DefinitionID) != &item) continue;  // of two instances the first counts
        auto timerStart = definition->Accumulation() ? std::optional(item.TimerStart()) : std::nullopt;
        model.items.push_back({item.DefinitionID, item.RawQuantity, timerStart});
    }
    return model;
}

std::vector<ItemInstance> InventoryModel::ToInstances() const {
    std::vector<ItemInstance> instances;
    for (const Item& item : items) {
        ItemInstance& instance = instances.emplace_back(ItemInstance{item.itemId, item.quantity});
        if (item.accumulationTimerStart) instance.modulesMeta = {{*item.accumulationTimerStart}};
    }
    return instances;
}

bool InventoryModel::HasDuplicates() const {
    std::set<std::string_view> ids;
    return !std::ranges::all_of(items, [&](const Item& item) { return ids.insert(item.itemId).second; });
}

void InventoryModel::Describe(Fields& fields) {
    fields("version", version).Required();
    fields("items", items).Required();
}

void InventoryData::Describe(Fields& fields) {
    fields("InventoryVersion", InventoryVersion);
    fields("LastSyncTime", LastSyncTime);
    fields("HasBeenFetched", HasBeenFetched);
    fields("PlayerID", PlayerID);
}
