/*
 * Converts items and their growth timers to and from their stored form. A timer is stored with a
 * type tag, which is checked on reading.
 */
#include "ItemInstance.h"

namespace {
struct StoredMetaData {
    ModuleMetaDataType Type = ModuleMetaDataType::Undefined;
    std::uint64_t TimerStartTimestamp = 0;
    void Describe(Fields& fields) {
        fields("Type", Type);
        fields("TimerStartTimestamp", TimerStartTimestamp);
    }
};
}

Json AccumulationMetaData::ToJson() const {
    return ::ToJson(StoredMetaData{ModuleMetaDataType::Accumulation, TimerStartTimestamp});
}

AccumulationMetaData AccumulationMetaData::FromJson(const Json& json) {
    StoredMetaData stored;
    ::FromJson(json, stored, {.anyCase = true});
    // Undefined is refused as well, so metadata without a usable tag is not taken for a timer.
    if (stored.Type != ModuleMetaDataType::Accumulation) throw DataError("unknown type of module metadata");
    return {stored.TimerStartTimestamp};
}

AccumulationMetaData& ItemInstance::AccumulationMeta() {
    // A new entry has the timestamp 0, a timer that has not started, so the caller has to set it.
    return modulesMeta.empty() ? modulesMeta.emplace_back() : modulesMeta.front();
}

void ItemInstance::MergeMetaData(const ItemInstance& source, bool fullOverride) {
    // A source without metadata changes nothing, even with a full override, so a timer is not lost
    // to it.
    if (!source.modulesMeta.empty() && (fullOverride || modulesMeta.empty())) modulesMeta = source.modulesMeta;
}

void ItemInstance::Describe(Fields& fields) {
    fields("Quantity", RawQuantity);
    fields("modulesMeta", modulesMeta);
    fields("DefinitionID", DefinitionID).Required();
}
