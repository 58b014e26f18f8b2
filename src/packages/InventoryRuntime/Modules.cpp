/*
 * Turns catalogue modules into JSON and back, and checks quantity changes against a minimum or
 * maximum. The stored type decides which class is created on reading.
 */
#include "Modules.h"

namespace {
struct ModuleHeader {
    ModuleType Type = ModuleType::Undefined;
    void Describe(Fields& fields) { fields("Type", Type); }
};

std::shared_ptr<BaseModule> NewModule(ModuleType type) {
    switch (type) {
    case ModuleType::Min: return std::make_shared<MinValueModule>();
    case ModuleType::Max: return std::make_shared<MaxValueModule>();
    case ModuleType::ComponentView: return std::make_shared<ComponentViewModule>();
    case ModuleType::Accumulation: return std::make_shared<AccumulationModule>();
    default: throw DataError("unknown type of module");
    }
}
}

Json BaseModule::Write() const {
    Json json = ToJson(*this);
    // The type is not a field of the module itself, so it is added here; Read can't choose a class
    // without it.
    json["Type"] = ToJson(Type());
    return json;
}

std::shared_ptr<const BaseModule> BaseModule::Read(const Json& json) {
    // The same JSON is read twice: first for the type alone, then in full into the module made for
    // it.
    ModuleHeader header;
    FromJson(json, header, {.anyCase = true});
    auto module = NewModule(header.Type);
    FromJson(json, *module, {.anyCase = true});
    return module;
}

std::optional<std::string> MinValueModule::ValidateChange(std::int64_t current, std::int64_t change) const {
    // Taking 5 of 3 with a minimum of 0 gives -2 and is refused; landing exactly on the minimum is
    // allowed.
    if (current + change >= Value) return std::nullopt;
    return fmt::format("Player has {} of this item and taking {} would make it fall behind minimum allowed value of {}",
                       current, -change, Value);
}

std::optional<std::string> MaxValueModule::ValidateChange(std::int64_t current, std::int64_t change) const {
    // The sum is made in 64 bits, so two large int amounts can't wrap round and pass. 3 and 4 more
    // exceed a maximum of 5.
    if (current + change <= Value) return std::nullopt;
    return fmt::format("Player has {} of this item and adding {} would exceed maximum allowed value of {}", current,
                       change, Value);
}
