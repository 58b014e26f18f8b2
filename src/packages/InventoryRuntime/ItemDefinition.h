#pragma once
#include "ItemInstance.h"
#include "Modules.h"

// One item of the catalogue, and the rules for its quantity.  `now` is the device's time.
class ItemDefinition {
public:
    using ModuleList = std::vector<std::shared_ptr<const BaseModule>>;

    ItemDefinition() = default;
    // Throws DataError for two accumulation modules.  One whose rate is not positive is reported and left out.
    ItemDefinition(std::string id, int initialAllocation, ModuleList modules = {});

    std::string ID;
    int InitialAllocation = 0;  // given once, to a player who has no instance of the item

    template<class T> const T* GetModule() const {
        for (const auto& module : Modules)
            if (auto* found = dynamic_cast<const T*>(module.get())) return found;
        return nullptr;
    }
    std::optional<int> MaxValue() const;
    const AccumulationModule* Accumulation() const { return GetModule<AccumulationModule>(); }

    int GetModifiedQuantity(const ItemInstance& item, DateTime now) const;   // with what has grown
    void SetQuantity(ItemInstance& item, int quantity, DateTime now) const;  // keeps the progress of the growth
    // Nothing for an item that doesn't grow, or is at its maximum.
    std::optional<std::chrono::seconds> TimeToNextIncrement(const ItemInstance& item, DateTime now) const;

    bool InitializeItem(ItemInstance& item, DateTime now) const;  // true if it changed the item
    std::vector<std::string> ValidateAmountChange(std::int64_t current, std::int64_t change) const;  // the errors
    int EnsureQuantityConstraints(int quantity) const;

    Json ToJson() const;
    static ItemDefinition FromJson(const Json& json);

private:
    ModuleList Modules;
};

struct CatalogState {
    std::vector<ItemDefinition> DefinitionList;

    const ItemDefinition* Find(std::string_view id) const;
    // An item without a definition is a plain counter.
    int QuantityOf(const ItemInstance& item, DateTime now) const;
    void SetQuantity(ItemInstance& item, int quantity, DateTime now) const;

    void Describe(Fields& fields) { fields("DefinitionList", DefinitionList).Required(); }
};

int ClampToInt(std::int64_t quantity);
