/*
 * Works out and limits item quantities from the modules of a definition. A growing item stores a
 * raw quantity and the time its timer started; what the game sees is computed from both on each
 * reading, and nothing is written as time passes. SetQuantity folds the growth into the raw
 * quantity and moves the timer, so the two must change together. CatalogState applies the same
 * rules by item id.
 */
#include "ItemDefinition.h"

namespace {
struct StoredDefinition {
    std::vector<Json> Modules;
    std::string ID;
    int InitialAllocation = 0;
    void Describe(Fields& fields) {
        fields("Modules", Modules);
        fields("ID", ID).Required();
        fields("InitialAllocation", InitialAllocation);
    }
};

// Times before 1970 become 0, which also means a timer that has not started.
std::uint64_t UnixSeconds(DateTime time) { return std::max<std::int64_t>(time.ToEpochSeconds(), 0); }

// Never negative, so that an item doesn't shrink when the device's clock is set back.
std::chrono::seconds TimeGrown(const ItemInstance& item, DateTime now) {
    const std::uint64_t start = item.TimerStart(), end = UnixSeconds(now);
    return std::chrono::seconds(start == 0 || start > end ? 0 : end - start);
}
}

int ClampToInt(std::int64_t quantity) {
    return int(std::clamp<std::int64_t>(quantity, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

ItemDefinition::ItemDefinition(std::string id, int initialAllocation, ModuleList modules)
    : ID(std::move(id)),
      InitialAllocation(initialAllocation),
      Modules(std::move(modules)) {
    auto accumulates = [](const auto& module) { return module->Type() == ModuleType::Accumulation; };
    // MaxValue and Accumulation use the first module of their kind, so a second accumulation
    // module would have no effect on the growth.
    if (std::ranges::count_if(Modules, accumulates) > 1)
        throw DataError("More than 1 QuantityModifier modules simultaneously is not supported");
    if (Accumulation() && Accumulation()->Rate < 1) {
        Log(LogLevel::Error, fmt::format("Item {} does not accumulate: its Rate must be positive", Json(ID).dump()));
        std::erase_if(Modules, accumulates);
    }
}

std::optional<int> ItemDefinition::MaxValue() const {
    auto* module = GetModule<MaxValueModule>();
    return module ? std::optional(module->Value) : std::nullopt;
}

int ItemDefinition::GetModifiedQuantity(const ItemInstance& item, DateTime now) const {
    if (!Accumulation()) return item.RawQuantity;
    // Whole periods count: raw 2, a period of 60 seconds and 150 seconds grown give 2 + 2 = 4.
    // With a maximum of 3 the result is 3.
    int grown = ClampToInt(item.RawQuantity + TimeGrown(item, now) / Accumulation()->Period());
    return std::min(grown, MaxValue().value_or(grown));
}

// Expects the quantity with its growth included, as GetModifiedQuantity returns it, since the time
// behind that growth is taken off the timer here.
void ItemDefinition::SetQuantity(ItemInstance& item, int quantity, DateTime now) const {
    if (Accumulation()) {
        const bool wasFull = GetModifiedQuantity(item, now) == MaxValue();
        // With 150 seconds grown and a period of 60, 30 seconds of progress are kept and the timer
        // starts at now - 30. Time spent at the maximum earns nothing, so a full item starts a new
        // period. Both values must be read before the timer and the raw quantity change.
        const auto progress = wasFull ? 0s : TimeGrown(item, now) % Accumulation()->Period();
        item.AccumulationMeta().TimerStartTimestamp = UnixSeconds(now - progress);
    }
    item.RawQuantity = quantity;
}

std::optional<std::chrono::seconds> ItemDefinition::TimeToNextIncrement(const ItemInstance& item, DateTime now) const {
    if (!Accumulation() || GetModifiedQuantity(item, now) == MaxValue()) return std::nullopt;
    // After 150 seconds with a period of 60, 30 are left. Exactly on an increment it is a whole
    // period, not zero.
    return Accumulation()->Period() - TimeGrown(item, now) % Accumulation()->Period();
}

bool ItemDefinition::InitializeItem(ItemInstance& item, DateTime now) const {
    // A running timer is left alone, as a restart would lose what has grown.
    if (!Accumulation() || item.TimerStart() != 0) return false;
    item.AccumulationMeta().TimerStartTimestamp = UnixSeconds(now);
    return true;
}

std::vector<std::string> ItemDefinition::ValidateAmountChange(std::int64_t current, std::int64_t change) const {
    std::vector<std::string> errors;
    auto ask = [&](const BaseModule& module) {
        if (auto error = module.ValidateChange(current, change))
            errors.push_back(fmt::format("Error changing {} amount: {}", ID, *error));
    };
    // Every module is asked, so the caller gets all the reasons at once and not just the first.
    for (const auto& module : Modules) ask(*module);
    if (!MaxValue()) ask(MaxValueModule());  // the files hold 32 bits
    return errors;
}

int ItemDefinition::EnsureQuantityConstraints(int quantity) const {
    // Each module gets the result of the one before, so the last one has the final say.
    for (const auto& module : Modules) quantity = module->EnsureQuantityConstraints(quantity);
    return quantity;
}

Json ItemDefinition::ToJson() const {
    StoredDefinition stored{.ID = ID, .InitialAllocation = InitialAllocation};
    for (const auto& module : Modules) stored.Modules.push_back(module->Write());
    return ::ToJson(stored);
}

ItemDefinition ItemDefinition::FromJson(const Json& json) {
    StoredDefinition stored;
    ::FromJson(json, stored, {.anyCase = true});
    ModuleList modules;
    for (const Json& module : stored.Modules) modules.push_back(BaseModule::Read(module));
    // Goes through the constructor, so its checks on accumulation modules hold for loaded
    // definitions too.
    return {stored.ID, stored.InitialAllocation, std::move(modules)};
}

// The pointer leads into DefinitionList and is valid only as long as that list is unchanged.
const ItemDefinition* CatalogState::Find(std::string_view id) const {
    auto found = std::ranges::find(DefinitionList, id, &ItemDefinition::ID);
    return found == DefinitionList.end() ? nullptr : &*found;
}

int CatalogState::QuantityOf(const ItemInstance& item, DateTime now) const {
    const ItemDefinition* definition = Find(item.DefinitionID);
    return definition ? definition->GetModifiedQuantity(item, now) : item.RawQuantity;
}

void CatalogState::SetQuantity(ItemInstance& item, int quantity, DateTime now) const {
    if (const ItemDefinition* definition = Find(item.DefinitionID))
        definition->SetQuantity(item, quantity, now);
    else
        item.RawQuantity = quantity;
}
