#pragma once
#include "GridEntityRuleID.h"
#include "game/board/rules/TokenGroups.h"

// The board at one moment: its entities by ascending id and by cell, their properties, and which rules they have now.
// Copying one is cheap and complete: every stage of a move has its own.
//
// While a stage is current its entities neither come, go nor move, so pointers and references to them stay good until
// it is closed.
class GridEntityModel {
    struct Row {
        GridEntity entity;
        GridEntityProperties properties;
        GridEntityRuleSet rules;
        bool isRemoved = false;
    };
    using CellList = Few<int, 6>;  // rows

public:
    explicit GridEntityModel(const GridLayout& layout) : layout(layout), cells(layout.Width * layout.Height) {}
    GridEntityModel(const GridEntityModel& other);

    class Range;
    class CellRange;
    Range Entities() const;
    Range EntitiesWithRule(GridEntityRuleID rule) const;
    CellRange At(GridIndex cell) const;  // in the order in which they came there; tiles lie below tokens

    const GridEntity* TryGet(NumericID id) const;
    const GridEntity* FindAt(GridIndex cell, GridEntityRuleID rule) const;  // the first one with the rule
    const GridEntity* FindAt(GridIndex cell, Name templateID) const;
    const GridEntity* FindAtWithProperty(GridIndex cell, int type) const;

    // ---- Properties: absent where an entity has no value.  An entity that is not here has none and takes none. ----
    template<class T> std::optional<T> TryGetProperty(PropertyKey<T> key, NumericID id) const {
        auto* row = Find(id);
        return row ? row->properties.TryGet(key) : std::nullopt;
    }
    template<class T> T GetProperty(PropertyKey<T> key, NumericID id) const {
        return TryGetProperty(key, id).value_or(T());
    }
    template<class T> void SetProperty(PropertyKey<T> key, NumericID id, std::type_identity_t<T> value) {
        if (auto* row = Find(id)) row->properties.Set(key, value);
    }
    bool HasProperty(auto key, NumericID id) const { return Properties(id).Has(key.number); }
    void TryCopyProperty(auto key, NumericID id, std::vector<GridEntityPropertyData>& to) const {
        if (auto value = TryGetProperty(key, id)) to.push_back({key, *value});
    }
    void SetProperties(NumericID id, std::span<const GridEntityPropertyData> properties);
    void UnsetProperty(int type);  // of every entity
    const GridEntityProperties& Properties(NumericID id) const;
    bool Matches(const GridEntity& entity, std::span<const GridEntityPropertyData> properties) const;

    // ---- Rules: those of an entity's template, without the ones that are switched off ----
    bool HasRule(NumericID id, GridEntityRuleID rule) const {
        auto* row = Find(id);
        return row && row->rules.Has(rule);
    }
    bool AnyEntityHasRule(GridEntityRuleID rule) const { return anyRules.Has(rule); }  // or had it in this stage
    void DisableRule(NumericID id, GridEntityRuleID rule);
    template<class Find> void IndexRules(Find definitionOf) {  // by template id
        anyRules = {};
        for (Row& row : rows)
            if (auto* definition = row.isRemoved ? nullptr : definitionOf(row.entity.GridEntityTemplateID)) {
                row.rules = definition->ids;
                row.entity.blockingOffset = definition->yOffset;
                anyRules.bits |= row.rules.bits;
            }
    }

    // ---- Changes, when a board is built and when a stage opens.  The entity must exist, or a warning is all. ----
    const GridEntity& AddEntity(GridEntity entity);  // its id is greater than all others
    void RemoveEntity(NumericID id);
    void MoveEntity(NumericID id, CoordinateOffset offset);
    void ShrinkEntity(NumericID id, std::span<const GridIndex> removed);
    void TransformEntity(NumericID id, const GridEntityData& into);
    void ChangeTemplate(NumericID id, Name templateID);  // it keeps its properties

    TokenGroupContainer SpecialTokenIconGroups, SpecialsGlowGroups;

private:
    const Row* Find(NumericID id) const;
    Row* Find(NumericID id) { return const_cast<Row*>(std::as_const(*this).Find(id)); }
    Row* Expect(NumericID id, const char* change);
    CellList* ListAt(GridIndex cell) {
        return layout.IsValidCoordinate(cell) ? &cells[cell.x * layout.Height + cell.y] : nullptr;
    }
    void EnterLastRow();
    void Enter(GridIndex cell, int row);
    void Leave(GridIndex cell, int row);

    GridLayout layout;
    std::vector<Row> rows;                         // by ascending id
    std::array<std::uint16_t, 1024> rowGuesses{};  // by an id's last digits; a search is slower, and seldom needed
    std::vector<CellList> cells;
    GridEntityRuleSet anyRules;
};

class GridEntityModel::Range {
public:
    struct Iterator {
        const Row *row, *last;
        std::uint64_t rule;
        const GridEntity& operator*() const { return row->entity; }
        bool operator==(const Iterator& other) const { return row == other.row; }
        Iterator& operator++() {
            ++row;
            return Skip();
        }
        Iterator& Skip() {
            while (row != last && (row->isRemoved || (row->rules.bits & rule) != rule)) ++row;
            return *this;
        }
    };
    Iterator begin() const { return Iterator{first, last, rule}.Skip(); }
    Iterator end() const { return {last, last, rule}; }
    bool empty() const { return begin() == end(); }

private:
    friend GridEntityModel;
    Range(const std::vector<Row>& rows, std::uint64_t rule)
        : first(rows.data()),
          last(rows.data() + rows.size()),
          rule(rule) {}
    const Row *first, *last;
    std::uint64_t rule;
};

class GridEntityModel::CellRange {
public:
    struct Iterator {
        const Row* rows;
        const int* place;
        const GridEntity& operator*() const { return rows[*place].entity; }
        bool operator==(const Iterator& other) const { return place == other.place; }
        Iterator& operator++() {
            ++place;
            return *this;
        }
    };
    Iterator begin() const { return {rows, first}; }
    Iterator end() const { return {rows, last}; }
    bool empty() const { return first == last; }

private:
    friend GridEntityModel;
    const Row* rows = nullptr;
    const int *first = nullptr, *last = nullptr;
};

inline GridEntityModel::Range GridEntityModel::Entities() const { return {rows, 0}; }
inline GridEntityModel::Range GridEntityModel::EntitiesWithRule(GridEntityRuleID rule) const {
    return {rows, GridEntityRuleSet::Bit(rule)};
}

// Whether an entity is what a description names.  Numbers, flags and directions in a description match nothing.
bool MatchesEntity(const GridEntityData& description, const GridEntity& entity, const GridEntityModel& model);
// The same, where "SpecialLineBomb", "SpecialAreaBomb", "SpecialColorBomb" and "SpecialWildcard" stand for families.
bool MatchesEntitySpecials(const GridEntityData& description, const GridEntity& entity, const GridEntityModel& model);
