/*
 * Holds one board as a list of entities with ids, taken out of the raw record and put back by
 * ToRaw. The record keeps the size and the token sets, while its own tiles and tokens stay empty
 * after construction. Adding gives ascending ids, and removal keeps the order, so the list stays
 * sorted by id. Changes to token sets also update the spawner sets and entities that name them.
 */
#include "GridData.h"

GridData::GridData(RawGridData raw) : record(std::move(raw)) {
    RawGridData cropped = record;
    cropped.Crop();
    // Holds reads the record's size, so at this point it tests the cells against the size that the
    // file states.
    auto fits = [&](const GridEntityData& entity) { return Holds(entity.GridIndices); };
    // The stated size is kept only if every entity lies inside it and neither side exceeds the
    // limit. A single cell outside is enough to fall back to the cropped copy.
    bool isSizeTrue = std::ranges::all_of(record.tiles, fits) && std::ranges::all_of(record.tokens, fits)
                      && std::max(record.width, record.height) <= RawGridData::mostCells;
    if (!isSizeTrue) record = std::move(cropped);  // the game goes by the cells, too
    record.width = std::max(record.width, 1);
    record.height = std::max(record.height, 1);
    // Exchange empties the record's lists, so that ToRaw can copy the record and append without
    // doubling anything. Tiles come first: two tiles and three tokens get the ids 0, 1 and 2 to 4.
    for (GridEntityData& tile : std::exchange(record.tiles, {})) Add(std::move(tile), false);
    for (GridEntityData& token : std::exchange(record.tokens, {})) Add(std::move(token), true);
}

RawGridData GridData::ToRaw() const {
    RawGridData raw = record;
    // Pushing into the raw lists copies just the GridEntityData part; id and isToken do not reach
    // the file. Gaps are skipped, since a cell without a tile says the same.
    for (const PlacedEntity& entity : entities)
        if (entity.TemplateID != GapID) (entity.isToken ? raw.tokens : raw.tiles).push_back(entity);
    return raw;
}

GridEntityModel GridData::BuildEntityModel() const {
    GridEntityModel model(Layout());
    for (const PlacedEntity& entity : entities)
        if (entity.TemplateID != GapID)
            model.SetProperties(model.AddEntity({entity.id, entity.TemplateID, entity.GridIndices}), entity.Properties);
    return model;
}

// An empty list of cells counts as held.
bool GridData::Holds(const GridIndexList& cells) const {
    return std::ranges::all_of(cells, [&](GridIndex cell) { return Layout().IsValidCoordinate(cell); });
}

void GridData::Resize(int width, int height) {
    record.width = width;
    record.height = height;
    // The new size must be set before this, because Holds tests against it. An entity of several
    // cells goes as a whole when one of them falls outside.
    RemoveIf([&](const PlacedEntity& entity) { return !Holds(entity.GridIndices); });
}

GridIndex GridData::UsedCorner() const {
    // The start lies one past the last cell in both directions, and a board without entities
    // returns it unchanged. The minimum is taken per axis: cells (2,5) and (4,1) give (2,1).
    GridIndex corner = {record.width, record.height};
    for (const PlacedEntity& entity : entities)
        for (GridIndex cell : entity.GridIndices) corner = {std::min(corner.x, cell.x), std::min(corner.y, cell.y)};
    return corner;
}

// The pointer goes into the vector, so adding or removing entities can make it invalid.
const PlacedEntity* GridData::Find(NumericID id) const {
    auto found = std::ranges::find(entities, id, &PlacedEntity::id);
    return found == entities.end() ? nullptr : &*found;
}

bool GridData::HasTileAt(GridIndex cell) const {
    return std::ranges::any_of(
        entities, [&](const PlacedEntity& entity) { return entity.Covers(cell) && entity.TemplateID == BoardTileID; });
}

NumericID GridData::Add(GridEntityData entity, bool isToken) {
    // The counter only goes up, so a removed entity's id is not given out again on this board.
    entities.push_back({std::move(entity), {nextID++}, isToken});
    return entities.back().id;
}

NumericID GridData::AddOrSpread(const GridEntityData& entity, bool isToken) {
    auto present = std::ranges::find(entities, entity.TemplateID, &PlacedEntity::TemplateID);
    if (entity.TemplateID != SpreadingTileID || present == entities.end()) return Add(entity, isToken);
    // Only cells that are new are appended; the properties and isToken of the argument are ignored
    // here. If (1,1) and (2,1) are present, adding (2,1) and (3,1) leaves three cells under the
    // old id.
    for (GridIndex cell : entity.GridIndices)
        if (!present->Covers(cell)) present->GridIndices.push_back(cell);
    return present->id;
}

void GridData::RemoveAt(GridIndex cell, const std::function<bool(const PlacedEntity&)>& isRemoved) {
    auto isHit = [&](const PlacedEntity& entity) { return entity.Covers(cell) && isRemoved(entity); };
    // This pass must come before RemoveIf. A spreading tile that gives up the cell here no longer
    // covers it, so isHit is false for it afterwards and the rest survives. With one cell left it
    // is skipped here and removed whole below.
    for (PlacedEntity& entity : entities)
        if (entity.TemplateID == SpreadingTileID && entity.GridIndices.size() > 1 && isHit(entity))
            EraseFirst(entity.GridIndices, cell);
    RemoveIf(isHit);
}

// ---- Token sets ----

bool GridData::HasDistributionSet(Name id) const {
    return std::ranges::count(record.distributionSets, id, &GridEntityDistributionSetModel::id) > 0;
}

void GridData::AddDistributionSet() {
    auto set = record.distributionSets.empty() ? GridEntityDistributionSetModel() : record.distributionSets.back();
    int number = 1;
    // The number rises before its first use, so the search begins at set2 and goes on to set3 if
    // that is taken.
    do set.id = fmt::format("set{}", ++number);
    while (HasDistributionSet(set.id));
    record.distributionSets.push_back(set);
    record.spawnerConfigurationSets.push_back({set.id, set.id, {{set.id, 1}}});
}

void GridData::RemoveDistributionSet(Name id) {
    // The default set has to stay, because every reference to a removed set is turned to it below.
    if (id == record.defaultDistributionSet) return;
    std::erase_if(record.distributionSets, [&](auto& set) { return set.id == id; });
    for (SpawnerConfigurationSetModel& configuration : record.spawnerConfigurationSets) {
        std::erase_if(configuration.distributionSets, [&](auto& entry) { return entry.id == id; });
        if (configuration.defaultDistributionSet == id)
            configuration.defaultDistributionSet = record.defaultDistributionSet;
    }
    // Spawner sets that drew on the removed set alone are now empty and go too.
    std::erase_if(record.spawnerConfigurationSets, [](auto& set) { return set.distributionSets.empty(); });
    if (Name rest = record.defaultDistributionSet; record.spawnerConfigurationSets.empty())
        record.spawnerConfigurationSets.push_back({rest, rest, {{rest, 1}}});  // without any, spawners bring nothing
    for (PlacedEntity& entity : entities)
        if (entity.TryGet(Property::SpawnerConfigurationSet) == id)
            SetEntityProperty(entity, {Property::SpawnerConfigurationSet, record.defaultDistributionSet});
}

// ---- Single entities ----

void SetEntityProperty(GridEntityData& entity, const GridEntityPropertyData& property) {
    // An existing property is overwritten where it stands, which keeps the order of the list.
    auto found = std::ranges::find(entity.Properties, property.type, &GridEntityPropertyData::type);
    if (found == entity.Properties.end())
        entity.Properties.push_back(property);
    else
        *found = property;
}

GridIndexList ShapeOf(const GridEntityData& entity, GridIndex origin) {
    // Zero and negative sizes count as 1, and large ones stop at the board's limit. Width 2 and
    // Height 3 from (4,1) give six cells, from (4,1) and (5,1) up to (5,3).
    auto extent = [&](auto key) { return std::clamp(entity.TryGet(key).value_or(1), 1, RawGridData::mostCells); };
    GridIndexList cells;
    for (int y = 0; y < extent(Property::Height); ++y)
        for (int x = 0; x < extent(Property::Width); ++x) cells.push_back(origin + CoordinateOffset{x, y});
    return cells;
}
