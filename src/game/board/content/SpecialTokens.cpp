/*
 * Holds two tables that are sorted once on reading, so that each lookup can take the first entry
 * that fits. One finds the special for a group by its size, the other the combination for a set of
 * entities by what it requires. Reading runs inside Complaints::Collect.
 */
#include "SpecialTokens.h"

SpecialTokenSpawnData::SpecialTokenSpawnData(const Json& json, Complaints& complaints) {
    complaints.Collect("SpecialTokenSpawnData", [&] {
        FromJson(json, entries, complaints.Style("SpecialTokenSpawnData"));
        for (auto& entry : entries)
            if (entry.entitySpawnIDs.empty())
                throw DataError(fmt::format("the entry for {} tokens names no entity", entry.matchSize));
        // The lookup and MinimumSpecialMatchSize both depend on this order. With sizes 7, 5 and 4,
        // a group of 6 skips 7 and gets the entry for 5; a group of 3 gets none.
        std::ranges::sort(entries, std::greater(), &SpecialTokenSpawnEntry::matchSize);
    });
}

const SpecialTokenSpawnEntry* SpecialTokenSpawnData::TryGetSpecialEntityID(int groupSize) const {
    auto found = std::ranges::find_if(entries, [&](auto& entry) { return entry.matchSize <= groupSize; });
    return found == entries.end() ? nullptr : &*found;
}

SpecialTokenCombinationData::SpecialTokenCombinationData(const Json& json, Complaints& complaints) {
    complaints.Collect("SpecialTokenCombinations", [&] {
        FromJson(json, entries, complaints.Style("SpecialTokenCombinations"));
        std::ranges::sort(entries, {}, &SpecialTokenCombinationEntry::priority);
    });
}

std::vector<GridEntity> SpecialTokenCombinationEntry::Choose(std::span<const GridEntity> entities) const {
    std::vector<GridEntity> chosen;
    for (Name required : requiredEntityTypes) {
        auto found = std::ranges::find_if(entities, [&](const GridEntity& entity) {
            // An entity already chosen is passed over, so a type that is listed twice needs two
            // different entities.
            return entity.GridEntityTemplateID == required && !Contains(chosen, entity);
        });
        if (found == entities.end()) return {};
        chosen.push_back(*found);
    }
    return chosen;
}

const SpecialTokenCombinationEntry*
SpecialTokenCombinationData::TryGetCombination(std::span<const GridEntity> entities) const {
    // An entry that requires nothing also chooses nothing, and so is not found here.
    auto found = std::ranges::find_if(entries, [&](auto& entry) { return !entry.Choose(entities).empty(); });
    return found == entries.end() ? nullptr : &*found;
}
