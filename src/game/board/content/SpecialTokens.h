#pragma once
// Which special a group of tokens becomes, and which one touching specials merge into.
#include "Complaints.h"
#include "game/board/model/GridEntity.h"

struct SpecialTokenSpawnEntry {
    int matchSize = 0;                 // the smallest group that earns it
    bool hasMatchCategory = false;     // the special keeps the colour of its group
    std::vector<Name> entitySpawnIDs;  // one of them is drawn
    std::string audioEventName;
    void Describe(Fields& fields) {
        fields("matchSize", matchSize);
        fields("hasMatchCategory", hasMatchCategory);
        fields("entitySpawnIDs", entitySpawnIDs);
        fields("audioEventName", audioEventName);
    }
};

class SpecialTokenSpawnData {
public:
    SpecialTokenSpawnData() = default;
    SpecialTokenSpawnData(const Json& json, Complaints& complaints);
    const SpecialTokenSpawnEntry* TryGetSpecialEntityID(int groupSize) const;  // of the largest size that fits
    int MinimumSpecialMatchSize() const {
        return entries.empty() ? std::numeric_limits<int>::max() : entries.back().matchSize;
    }

private:
    std::vector<SpecialTokenSpawnEntry> entries;  // largest first
};

struct SpecialTokenCombinationEntry {
    std::vector<Name> requiredEntityTypes;  // each needs an entity of its own
    int priority = 0;
    std::string audioEventName;
    GridEntityData combinedEntity;
    void Describe(Fields& fields) {
        fields("requiredEntityTypes", requiredEntityTypes);
        fields("priority", priority);
        fields("audioEventName", audioEventName);
        fields("combinedEntity", combinedEntity);
    }
    // The entities that fulfil the requirements, in their order; empty when some requirement is not met.
    std::vector<GridEntity> Choose(std::span<const GridEntity> entities) const;
};

class SpecialTokenCombinationData {
public:
    SpecialTokenCombinationData() = default;
    SpecialTokenCombinationData(const Json& json, Complaints& complaints);
    const SpecialTokenCombinationEntry* TryGetCombination(std::span<const GridEntity> entities) const;

private:
    std::vector<SpecialTokenCombinationEntry> entries;  // lowest priority value first
};
