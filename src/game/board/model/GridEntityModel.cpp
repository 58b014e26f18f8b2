/*
 * Stores the entities of a board in rows sorted by id, with a list of row numbers for each cell.
 * Lookups by id go through Find, and lookups by place through At, which walks the list of a cell.
 * A removed entity keeps its row and is just marked, because the cell lists refer to rows by
 * number and the search needs their order. Each change to an entity's cells must therefore update
 * the lists along with it. Matching against descriptions is built on these lookups.
 */
#include "GridEntityModel.h"

GridEntityModel::GridEntityModel(const GridEntityModel& other)
    : SpecialTokenIconGroups(other.SpecialTokenIconGroups),
      SpecialsGlowGroups(other.SpecialsGlowGroups),
      layout(other.layout),
      cells(other.cells.size()),
      anyRules(other.anyRules) {
    // The spare 16 rows let a copy take some new entities before its rows have to move in memory.
    rows.reserve(other.rows.size() + 16);
    for (const Row& row : other.rows) {
        // Removed rows are left behind, so later rows get new numbers. That is why the cell lists
        // and guesses are built anew by EnterLastRow and not copied.
        if (row.isRemoved) continue;
        rows.push_back(row);
        EnterLastRow();
    }
}

void GridEntityModel::EnterLastRow() {
    const int row = int(rows.size()) - 1;
    const GridEntity& entity = rows.back().entity;
    // This is just a hint: ids that share a slot overwrite each other, and a row number above
    // 65535 is cut to 16 bits. Find compares the id before it relies on the hint.
    rowGuesses[entity.ID.Value % rowGuesses.size()] = std::uint16_t(row);
    for (GridIndex cell : entity.GridIndices) Enter(cell, row);
}

void GridEntityModel::Enter(GridIndex cell, int row) {
    if (auto* list = ListAt(cell)) list->push_back(row);
}

void GridEntityModel::Leave(GridIndex cell, int row) {
    if (auto* list = ListAt(cell)) EraseFirst(*list, row);
}

// ---- Finding ----

const GridEntityModel::Row* GridEntityModel::Find(NumericID id) const {
    auto idOf = [](const Row& row) { return row.entity.ID; };
    std::size_t index = rowGuesses[id.Value % rowGuesses.size()];
    // When the guess is out of range or names another entity, a binary search takes over. It needs
    // the rows in ascending order of id, which AddEntity enforces and the copy constructor
    // preserves.
    if (index >= rows.size() || idOf(rows[index]) != id)
        index = std::ranges::lower_bound(rows, id, {}, idOf) - rows.begin();
    // A removed row is still found by its id, so the mark has to be checked as well.
    return index < rows.size() && idOf(rows[index]) == id && !rows[index].isRemoved ? &rows[index] : nullptr;
}

// For changes that expect the entity to exist: a missing one is logged and gives null, and the
// callers then do nothing.
GridEntityModel::Row* GridEntityModel::Expect(NumericID id, const char* change) {
    Row* row = Find(id);
    if (!row) LogOnce(LogLevel::Warn, fmt::format("an entity that is gone was to be {}", change));
    return row;
}

const GridEntity* GridEntityModel::TryGet(NumericID id) const {
    auto* row = Find(id);
    return row ? &row->entity : nullptr;
}

GridEntityModel::CellRange GridEntityModel::At(GridIndex cell) const {
    CellRange range;
    // Without a list for the cell, the range stays as it was constructed. Otherwise it points
    // straight into the rows and the list, so adding, moving or removing entities while walking it
    // can invalidate it.
    if (auto* list = const_cast<GridEntityModel*>(this)->ListAt(cell)) {
        range.rows = rows.data();
        range.first = std::as_const(*list).begin();
        range.last = std::as_const(*list).end();
    }
    return range;
}

const GridEntity* GridEntityModel::FindAt(GridIndex cell, GridEntityRuleID rule) const {
    CellRange range = At(cell);
    for (auto row = range.first; row != range.last; ++row)
        if (rows[*row].rules.Has(rule)) return &rows[*row].entity;
    return nullptr;
}

const GridEntity* GridEntityModel::FindAt(GridIndex cell, Name templateID) const {
    for (const GridEntity& entity : At(cell))
        if (entity.GridEntityTemplateID == templateID) return &entity;
    return nullptr;
}

const GridEntity* GridEntityModel::FindAtWithProperty(GridIndex cell, int type) const {
    for (const GridEntity& entity : At(cell))
        if (Properties(entity).Has(type)) return &entity;
    return nullptr;
}

// ---- Properties and rules ----

void GridEntityModel::SetProperties(NumericID id, std::span<const GridEntityPropertyData> properties) {
    if (auto* row = Find(id))
        for (auto& property : properties) row->properties.Set(property);
}

void GridEntityModel::UnsetProperty(int type) {
    for (Row& row : rows) row.properties.Unset(type);
}

const GridEntityProperties& GridEntityModel::Properties(NumericID id) const {
    // The function returns a reference, so an entity that is gone needs a lasting empty object to
    // refer to.
    static const GridEntityProperties none;
    auto* row = Find(id);
    return row ? row->properties : none;
}

void GridEntityModel::DisableRule(NumericID id, GridEntityRuleID rule) {
    if (auto* row = Find(id)) row->rules.Remove(rule);
}

// ---- Changes ----

const GridEntity& GridEntityModel::AddEntity(GridEntity entity) {
    // An id must be greater than that of the last row, even if that row has been removed: after 7,
    // both 7 and 5 throw. The binary search in Find depends on this.
    if (!rows.empty() && entity.ID <= rows.back().entity.ID)
        throw std::invalid_argument("entity " + entity.ID.ToString() + " comes after a later one");
    rows.push_back({.entity = std::move(entity)});
    EnterLastRow();
    // The reference lasts until the rows next grow beyond their capacity.
    return rows.back().entity;
}

void GridEntityModel::RemoveEntity(NumericID id) {
    Row* row = Expect(id, "removed");
    if (!row) return;
    // The row number must leave the cell lists first, since At does not look at the removal mark.
    for (GridIndex cell : row->entity.GridIndices) Leave(cell, int(row - rows.data()));
    row->isRemoved = true;
}

void GridEntityModel::MoveEntity(NumericID id, CoordinateOffset offset) {
    Row* row = Expect(id, "moved");
    if (!row) return;
    // Each cell is taken out and entered again in turn, which puts the entity at the end of the
    // list of its new cell. If (0,0) and (1,0) move right by one, the row is briefly listed twice
    // at (1,0); leaving the old (1,0) then takes away one of the two.
    for (GridIndex& cell : row->entity.GridIndices) {
        Leave(cell, int(row - rows.data()));
        cell = cell + offset;
        Enter(cell, int(row - rows.data()));
    }
}

void GridEntityModel::ShrinkEntity(NumericID id, std::span<const GridIndex> removed) {
    Row* row = Expect(id, "shrunk");
    if (!row) return;
    GridIndexList kept;
    for (GridIndex cell : row->entity.GridIndices) {
        Leave(cell, int(row - rows.data()));
        if (Contains(removed, cell)) continue;
        // A cell that is kept was left just above and is entered again, so the entity moves to the
        // end of that cell's list.
        Enter(cell, int(row - rows.data()));
        kept.push_back(cell);
    }
    row->entity.GridIndices = kept;
}

void GridEntityModel::TransformEntity(NumericID id, const GridEntityData& into) {
    Row* row = Expect(id, "transformed");
    if (!row) return;
    row->entity.GridEntityTemplateID = into.TemplateID;
    // The old properties go first, so none of them outlives the change. The id, the cells and the
    // rules of the row stay as they are; cells named in the description are not used.
    row->properties.Clear();
    for (auto& property : into.Properties) row->properties.Set(property);
}

void GridEntityModel::ChangeTemplate(NumericID id, Name templateID) {
    if (Row* row = Expect(id, "changed")) row->entity.GridEntityTemplateID = templateID;
}

// ---- Descriptions ----

bool GridEntityModel::Matches(const GridEntity& entity, std::span<const GridEntityPropertyData> wanted) const {
    auto& properties = Properties(entity);
    // A wanted property that is not text makes the match fail, whatever the entity holds. An empty
    // list of wanted properties fits every entity.
    return std::ranges::all_of(wanted, [&](auto& property) { return property.IsText() && properties.Holds(property); });
}

bool MatchesEntity(const GridEntityData& description, const GridEntity& entity, const GridEntityModel& model) {
    return description.TemplateID == entity.GridEntityTemplateID && model.Matches(entity, description.Properties);
}

static bool IsOfFamily(Name family, Name templateID) {
    static const Name lineVertical = "SpecialLineVerticalBomb", lineHorizontal = "SpecialLineHorizontalBomb",
                      volatileVertical = "VolatileLineVerticalBomb", volatileHorizontal = "VolatileLineHorizontalBomb",
                      area = "SpecialAreaBomb", volatileArea = "VolatileAreaBomb", color = "SpecialColorBomb",
                      volatileColor = "VolatileColorBomb";
    static const std::unordered_map<Name, std::vector<Name>> families = {
        {"SpecialLineBomb", {lineVertical, lineHorizontal, volatileHorizontal, volatileVertical}},
        {area, {volatileArea}},
        {color, {volatileColor}},
        {"SpecialWildcard",
         {lineVertical, lineHorizontal, area, color, volatileVertical, volatileHorizontal, volatileArea,
          volatileColor}}};
    // The relation runs one way: "SpecialAreaBomb" covers "VolatileAreaBomb", but not the reverse.
    // A family does not list its own name either, so the caller has to test for equal templates
    // itself.
    auto found = families.find(family);
    return found != families.end() && std::ranges::find(found->second, templateID) != found->second.end();
}

bool MatchesEntitySpecials(const GridEntityData& description, const GridEntity& entity, const GridEntityModel& model) {
    // A description of "SpecialLineBomb" fits a "VolatileLineVerticalBomb" through its family,
    // whereas MatchesEntity would refuse it. The properties have to match in both cases.
    bool fits = description.TemplateID == entity.GridEntityTemplateID
                || IsOfFamily(description.TemplateID, entity.GridEntityTemplateID);
    return fits && model.Matches(entity, description.Properties);
}
