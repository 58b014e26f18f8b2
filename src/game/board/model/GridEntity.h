#pragma once
// What stands on a board, and how data names it.
#include "GridEntityProperties.h"
#include "GridLayout.h"

struct NumericID {
    std::uint32_t Value = UINT32_MAX;

    bool IsValid() const { return Value != UINT32_MAX; }
    auto operator<=>(const NumericID&) const = default;
    std::string ToString() const { return IsValid() ? std::to_string(Value) : "Invalid"; }
};

// An entity without its properties, which the GridEntityModel holds by its id.  Records keep it by value: as it was
// when they were made.  Entities are the same when their ids are.
struct GridEntity {
    NumericID ID;
    Name GridEntityTemplateID;
    GridIndexList GridIndices;
    int blockingOffset = 0;  // rows between its cells and the cells that it blocks

    explicit operator bool() const { return ID.IsValid(); }  // false: none
    operator NumericID() const { return ID; }
    bool operator==(const GridEntity& other) const { return ID == other.ID; }
    GridIndex Origin() const { return GridIndices.empty() ? GridIndex() : GridIndices.front(); }
    bool MultiCell() const { return GridIndices.size() > 1; }
    CoordinateOffset BlockingOffset() const { return {0, blockingOffset}; }
    GridIndexList BlockingIndices(const GridLayout& layout, bool includeOffGrid = false) const;
};

bool IsAdjacent(const GridEntity& entity, GridIndex cell);  // to some cell of the entity
bool IsAdjacent(const GridEntity& a, const GridEntity& b);

// "An entity of this template, on these cells, with these properties": in board records, spawns, transformations and
// objectives.
struct GridEntityData {
    Name TemplateID;
    GridIndexList GridIndices;
    std::vector<GridEntityPropertyData> Properties;

    const GridEntityPropertyData* Find(int type) const {  // the first such property
        auto found = std::ranges::find(Properties, type, &GridEntityPropertyData::type);
        return found == Properties.end() ? nullptr : &*found;
    }
    template<class T> std::optional<T> TryGet(PropertyKey<T> key) const {
        auto* found = Find(key.number);
        return found ? std::optional(found->value.template As<T>()) : std::nullopt;
    }
    GridEntityData CloneWithCoordinates(const GridIndexList& cells) const { return {TemplateID, cells, Properties}; }

    // Whether the other one has all that this one asks for; it may have more.
    bool Equals(const GridEntityData& other) const;

    void Describe(Fields& fields) {
        fields("id", TemplateID);
        fields("gridIndices", GridIndices);
        fields("properties", Properties);
    }
};

// The entity as it is, but for its properties: what a transformation makes of it.
GridEntityData BuildEntityDataWithProperties(const GridEntity& entity, std::vector<GridEntityPropertyData> properties);
