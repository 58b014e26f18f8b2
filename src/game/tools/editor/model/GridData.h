#pragma once
#include "game/board/content/RawGridData.h"

// An entity on a board that is being edited.
struct PlacedEntity : GridEntityData {
    NumericID id;
    bool isToken = false;  // the file lists it under "tokens", not under "tiles"

    bool Covers(GridIndex cell) const { return Contains(GridIndices, cell); }
};

// One board of the level that is being edited, with everything that belongs to it.  It is a plain value, so a copy
// shares nothing.  Entities keep their order and that of their properties, and a gap is simply a cell without a tile.
class GridData {
public:
    static constexpr auto BoardTileID = "BoardTile", GapID = "Gap", SpawnerTileID = "SpawnerTile",
                          SpreadingTileID = "SpreadingTile";

    explicit GridData(RawGridData raw);  // throws DataError when an entity has no cells, or the board is too large
    RawGridData ToRaw() const;
    GridEntityModel BuildEntityModel() const;  // for views and for the board's queries; the ids are the same

    RawGridData record;  // its size, token sets, spawner sets and looks; `tiles` and `tokens` stay empty
    GridLayout Layout() const { return {record.width, record.height}; }
    bool Holds(const GridIndexList& cells) const;
    void Resize(int width, int height);  // drops the entities that no longer fit
    GridIndex UsedCorner() const;        // the game crops a board, and counts its cells from this one

    const std::vector<PlacedEntity>& Entities() const { return entities; }
    const PlacedEntity* Find(NumericID id) const;
    PlacedEntity* Find(NumericID id) { return const_cast<PlacedEntity*>(std::as_const(*this).Find(id)); }
    bool HasTileAt(GridIndex cell) const;
    NumericID Add(GridEntityData entity, bool isToken);
    // The spreading tiles of a board are one entity: goals that go by its size count them together.
    NumericID AddOrSpread(const GridEntityData& entity, bool isToken);
    // Those that cover the cell.  A spreading tile loses no more than that cell.
    void RemoveAt(GridIndex cell, const std::function<bool(const PlacedEntity&)>& isRemoved);
    void RemoveIf(const std::function<bool(const PlacedEntity&)>& isRemoved) { std::erase_if(entities, isRemoved); }

    // ---- Token sets.  Spawner tiles and spawner sets name them, and follow these changes. ----
    bool HasDistributionSet(Name id) const;
    void AddDistributionSet();            // a copy of the last one, with a spawner set of its own
    void RemoveDistributionSet(Name id);  // not the default set, which takes its place

private:
    std::vector<PlacedEntity> entities;  // by ascending id
    std::uint32_t nextID = 0;
};

// Replaces the entity's value of that property, or adds it.
void SetEntityProperty(GridEntityData& entity, const GridEntityPropertyData& property);
// Width x Height cells from that lower left one, row by row.  A property that is missing counts as 1.
GridIndexList ShapeOf(const GridEntityData& entity, GridIndex origin);
