/*
 * Holds the palette's tree of folders and turns its entries into entities for the board, or finds
 * the entry that fits a given entity best. Find and the check at loading both go through
 * AllEntries and ToEntityData.
 */
#include "EntityLibraryData.h"

void EntityLibraryData::Entity::Describe(Fields& fields) {
    fields("id", id).Required();
    fields("name", name).Required();
    fields("properties", properties);
}

void EntityLibraryData::Folder::Describe(Fields& fields) {
    fields("name", name);
    fields("children", children);
    fields("entries", entries);
}

GridEntityData EntityLibraryData::Entity::ToEntityData() const {
    GridEntityData entity{id, {}, {}};
    for (auto& [property, value] : properties.items()) {
        entity.Properties.push_back(GridEntityPropertyData::FromJson({{"name", property}, {"value", value}}));
        // A negative type marks a property name that is not known.
        if (entity.Properties.back().type < 0) throw DataError(name + ": there is no property " + property);
    }
    return entity;
}

EntityLibraryData::EntityLibraryData(const Json& json) {
    FromJson(json, EntityData);
    // The results are thrown away: converting each entry once makes a bad property fail at
    // loading, not when the piece is first used.
    for (const Entity* entry : AllEntries()) (void)entry->ToEntityData();
}

static void CollectEntries(const EntityLibraryData::Folder& folder,
                           std::vector<const EntityLibraryData::Entity*>& all) {
    // A folder's own entries come before those of its children, which decides ties in Find. The
    // pointers lead into the tree and last only while it is unchanged.
    for (auto& entry : folder.entries) all.push_back(&entry);
    for (auto& child : folder.children) CollectEntries(child, all);
}

auto EntityLibraryData::AllEntries() const -> std::vector<const Entity*> {
    std::vector<const Entity*> all;
    CollectEntries(EntityData, all);
    return all;
}

auto EntityLibraryData::Find(const GridEntityData& entity) const -> const Entity* {
    const Entity* best = nullptr;
    // Starts below zero so that an entry sharing no property still wins over none. If three
    // entries share 0, 1 and 1 properties, the second is kept, as a tie does not replace it.
    std::ptrdiff_t mostShared = -1;
    for (const Entity* entry : AllEntries()) {
        if (entry->id != entity.TemplateID) continue;
        auto shared = std::ranges::count_if(entry->ToEntityData().Properties,
                                            [&](auto& property) { return Contains(entity.Properties, property); });
        if (shared > mostShared) best = entry, mostShared = shared;
    }
    return best;
}

std::string EntityLibraryData::NameOf(const GridEntityData& entity) const {
    const Entity* entry = Find(entity);
    return entry ? entry->name : entity.TemplateID.ToText();
}
