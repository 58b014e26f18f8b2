#pragma once

ENUM(ModuleMetaDataType, Undefined, Accumulation);

// Since when an item has been growing.
struct AccumulationMetaData {
    std::uint64_t TimerStartTimestamp = 0;  // Unix seconds; 0 until the timer has started

    Json ToJson() const;
    static AccumulationMetaData FromJson(const Json& json);
    bool operator==(const AccumulationMetaData&) const = default;
};

// One item of the player, as it is stored.  The quantity that the game sees is worked out by the item's definition.
struct ItemInstance {
    std::string DefinitionID;
    int RawQuantity = 0;
    std::vector<AccumulationMetaData> modulesMeta = {};  // only the first entry counts

    AccumulationMetaData& AccumulationMeta();  // adds one if there is none
    std::uint64_t TimerStart() const { return modulesMeta.empty() ? 0 : modulesMeta.front().TimerStartTimestamp; }
    // Without `fullOverride` the source only supplies what this instance lacks.
    void MergeMetaData(const ItemInstance& source, bool fullOverride);

    void Describe(Fields& fields);
    bool operator==(const ItemInstance&) const = default;
};
