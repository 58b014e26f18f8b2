/*
 * Holds the level under edit and applies each change to it. Changes from the panels alter the
 * level at once, record a frame in the history and notify the listeners. A stroke of the pointer
 * instead alters the board cell by cell and redraws it, and FinishGesture records a single frame
 * for the whole stroke. Undo and redo come back through OnHistoryFrameChanged, which replaces the
 * level. The selection and the hidden entities are ids on the current board, so they are pruned
 * after removals and cleared when another board is shown.
 */
#include "LevelEditor.h"

#include "game/board/model/BoardQueries.h"
#include "game/tools/editor/model/LevelEditorUtils.h"

// ---- A new level ----

static RawGridData CreateEmptyRawGridData(const LevelEditorContent& content) {
    // One id serves the token set, the spawner configuration and the default set, so the
    // references below have to follow it. The four colours get equal weights.
    GridEntityDistributionSetModel set{.id = "default"};
    for (const char* colour : {"Blue", "Green", "Red", "Yellow"})
        set.randomItems.push_back({.entity = {"Token", {}, {{Property::MatchCategory, colour}}}, .probability = 1});
    return {.width = content.playback.gridViewSettings.maximumWidth,
            .height = content.playback.gridViewSettings.maximumHeight,
            .distributionSets = {set},
            .spawnerConfigurationSets = {{set.id, set.id, {{set.id, 1}}}},
            .defaultDistributionSet = set.id};
}

// Uses the first removal objective in the library that has an option, and of it only the first
// option. A library without one gives a level without objectives.
static std::vector<RawObjectiveData> CreateDefaultObjectivesData(const ObjectiveTypeLibrary& library) {
    for (const ObjectivesData::Objective& type : library.Objectives)
        if (type.Type == ObjectiveType::RemoveEntities && !type.Options.empty())
            return {LevelEditorUtils::CreateRawObjectiveDataFromObjective(
                {type.Name, type.Type, {type.Options[0]}, /*Quota=*/10, /*AdditionalTimeSeconds=*/5})};
    return {};
}

static LevelData CreateEmptyLevel(const LevelEditorContent& content) {
    RawLevelData raw;
    raw.mode = {.type = "MoveCount",
                .moves = content.settings.defaultMovesCount,
                .timeLimitSeconds = content.settings.defaultTimeLimitSeconds};
    raw.objectives = CreateDefaultObjectivesData(content.match->objectiveTypes);
    raw.starValues = content.match->settings.scoreSettings.defaultStarValues;
    raw.timeAttackDishObjectives = content.settings.defaultDishObjectiveValues;
    raw.gameplay.data.grids = {CreateEmptyRawGridData(content)};
    return LevelData(std::move(raw));
}

LevelEditor::LevelEditor(const LevelEditorContent& content)
    : content(content),
      level(CreateEmptyLevel(content)),
      history(level) {
    history.HistoryChangedEvent.Add(this, &LevelEditor::OnHistoryFrameChanged);
    SetUpNewLevel();
}

void LevelEditor::SetUpNewLevel() {
    LevelData empty = CreateEmptyLevel(content);
    // The new level keeps the type of limit of the one before; everything else comes from the
    // defaults.
    empty.record.mode.type = level.record.mode.type;
    SetLevel(std::move(empty));
    history.RecordFrame(level);  // it is in no file yet, so it counts as changed
}

// ---- The level ----

void LevelEditor::SetLevel(LevelData loaded) {
    level = std::move(loaded);
    history.ResetAll(level);
    ShowOtherBoard();
}

// Undo and redo arrive here. The frame is taken over without being recorded again, since it comes
// from the history itself.
void LevelEditor::OnHistoryFrameChanged(const LevelData& frame) {
    level = frame;
    ShowOtherBoard();
}

void LevelEditor::ShowOtherBoard() {
    // A stroke still under way belonged to the board that has just been replaced, so FinishGesture
    // must not record a frame for it.
    anyChangesMadeByCurrentInput = false;
    hidden.clear();
    SetSelection({});
    NotifyOfChanges();
}

void LevelEditor::NotifyOfChanges() {
    OnGridContentChangedDelegate.Raise();
    OnLevelDataChangedEvent.Raise();
}

void LevelEditor::HandleLevelDataChanged() {
    // The ids of removed entities go before the listeners are told, so that none of them looks up
    // an entity that has left the board.
    history.RecordFrame(level);
    ForgetRemovedEntities();
    NotifyOfChanges();
}

// One call makes one frame, so changes that should be undone together belong in one function.
void LevelEditor::Edit(const std::function<void(LevelData&)>& change) {
    change(level);
    HandleLevelDataChanged();
}

// Fills in only what is missing, so values that the designer has set outlast a switch to another
// limit and back.
static void AddTimeAttackDefaults(RawLevelData& record, const LevelEditorSettings& settings) {
    if (record.mode.timeLimitSeconds < 1) record.mode.timeLimitSeconds = settings.defaultTimeLimitSeconds;
    if (record.timeAttackDishObjectives.empty()) record.timeAttackDishObjectives = settings.defaultDishObjectiveValues;
    if (record.timeAttackViewId.empty()) record.timeAttackViewId = settings.defaultTimeAttackViewId;
    if (record.timeAttackObjectiveDescriptionLoc.empty() && !settings.timeAttackDescriptions.empty())
        record.timeAttackObjectiveDescriptionLoc = settings.timeAttackDescriptions.front();
}

void LevelEditor::SetLossCondition(LossConditionType type) {
    RawLevelData& record = level.record;
    record.mode.type = fmt::format("{}", type);
    if (type == LossConditionType::MoveCount && record.mode.moves < 1)
        record.mode.moves = content.settings.defaultMovesCount;
    if (type == LossConditionType::TimeLimit) AddTimeAttackDefaults(record, content.settings);
    HandleLevelDataChanged();
}

void LevelEditor::HandleResetSecondValuePressed() {
    std::vector<int>& stars = level.record.starValues;
    if (stars.size() < 3) return;
    // The second value becomes 60 percent of the third, rounded down: 1001 gives 6006 / 10 = 600.
    // The product is taken in 64 bits, since six times a large int would overflow.
    stars[1] = int(std::int64_t(stars[2]) * 6 / 10);
    HandleLevelDataChanged();
}

// ---- Boards ----

void LevelEditor::SetCurrentGridIndex(int index) {
    // The current index and one outside the list are both ignored, and neither leaves a frame
    // behind.
    if (index == level.CurrentGridIndex || index < 0 || index >= std::ssize(level.Grids)) return;
    level.CurrentGridIndex = index;
    // The index is part of the level, so undo also leads back to the board that was on view.
    history.RecordFrame(level);
    ShowOtherBoard();
}

void LevelEditor::HandleAddGridPressed() {
    // The new board goes right behind the current one: with board 1 of 0 to 2 on view, it becomes
    // board 2. SetCurrentGridIndex then records the addition and the move as one frame; its early
    // return can't apply, as the index is new and within the list.
    level.Grids.emplace(level.Grids.begin() + level.CurrentGridIndex + 1, CreateEmptyRawGridData(content));
    SetCurrentGridIndex(level.CurrentGridIndex + 1);
}

void LevelEditor::HandleDeleteGridPressed() {
    level.Grids.erase(level.Grids.begin() + level.CurrentGridIndex);
    if (level.Grids.empty()) level.Grids.emplace_back(CreateEmptyRawGridData(content));
    // The next board moves up into the same index. Only after the last one is deleted does the
    // index fall, as from 2 to 1 when two boards remain.
    level.CurrentGridIndex = std::min(level.CurrentGridIndex, int(level.Grids.size()) - 1);
    history.RecordFrame(level);
    ShowOtherBoard();
}

// ---- The mode and the palette ----

void LevelEditor::SetMode(LevelEditorMode newMode) {
    mode = newMode;
    // Painting starts with nothing selected; the other modes keep the selection.
    if (mode == LevelEditorMode::Add) SetSelection({});
}

void LevelEditor::UpdatePaletteSelection(GridEntityData entity, std::string name) {
    paletteSelection = {std::move(entity), std::move(name)};
    SetMode(LevelEditorMode::Add);
    OnForceSelectedEntityChangeDelegate.Raise();
}

// Works on a copy, so the palette keeps its own set and the replacement is chosen afresh for each
// board. Without a palette entry there is no piece.
std::optional<GridEntityData> LevelEditor::PieceToPaint() const {
    std::optional<GridEntityData> piece = paletteSelection.Entity;
    auto set = piece ? piece->TryGet(Property::SpawnerConfigurationSet) : std::nullopt;
    if (set && !Grid().HasDistributionSet(*set))
        SetEntityProperty(*piece, {Property::SpawnerConfigurationSet, Grid().record.defaultDistributionSet});
    return piece;
}

// ---- The pointer ----

void LevelEditor::HandleTouchBeganEvent(const Pointer& pointer) {
    // A gesture that never got its end is closed first. Otherwise its changes would run into this
    // stroke's frame, and a mode borrowed by the right button would be lost.
    FinishGesture();
    if (pointer.index == rightButton)
        previousEditorMode = std::exchange(mode, LevelEditorMode::Erase);
    else if (pointer.isShiftHeld)
        SetMode(LevelEditorMode::Select);
    lastCell = pointer.cell;
    ActAt(pointer.cell, pointer.isShiftHeld);
}

// Once in each cell on the way: a quick stroke leaves none out, and a slow one erases only one layer.
void LevelEditor::HandleTouchUpdatedEvent(const Pointer& pointer) {
    // No gesture is under way, for instance because it was cancelled while the button stayed down.
    if (!lastCell) return;
    GridIndex from = *std::exchange(lastCell, pointer.cell);
    CoordinateOffset way = pointer.cell - from;
    // The longer side gives the number of steps, so neighbouring cells on the way touch at least
    // at a corner. From (2, 3) to (6, 5) it is 4, and the cells are (3, 4), (4, 4), (5, 5) and (6,
    // 5), as halves round away from zero. Within one cell it is 0 and the loop, with its division,
    // is skipped.
    int steps = std::max(std::abs(way.x), std::abs(way.y));
    for (int step = 1; step <= steps; ++step) {
        auto partOf = [&](int length) { return int(std::lround(double(length) * step / steps)); };
        ActAt(from + CoordinateOffset{partOf(way.x), partOf(way.y)}, pointer.isShiftHeld);
    }
}

void LevelEditor::HandleTouchEndedEvent(const Pointer& pointer) {
    if (!lastCell) return;
    HandleTouchUpdatedEvent(pointer);
    // Both values are read before FinishGesture, which may restore the earlier mode and forgets
    // whether shift has changed the selection.
    LevelEditorMode modeAtRelease = mode;
    bool isPlainClick = !pointer.isShiftHeld && !shouldAddToSelection;
    FinishGesture();
    if (modeAtRelease == LevelEditorMode::Pick) SelectAllMatchingEntityAtIndex(pointer.cell);
    if (modeAtRelease != LevelEditorMode::Select || !isPlainClick) return;
    // A click beside the board clears the selection, while one on a cell of the board without a
    // visible entity leaves it as it is.
    if (!Grid().Holds({pointer.cell})) SetSelection({});
    if (const PlacedEntity* entity = TopMostEntityAt(pointer.cell)) SetSelection({entity->id});
}

// Serves the end, the cancellation and the start of a gesture. Each value is taken and reset at
// once, so a second call does nothing. A cancelled stroke keeps what it has painted.
void LevelEditor::FinishGesture() {
    if (previousEditorMode) SetMode(*std::exchange(previousEditorMode, {}));
    if (std::exchange(anyChangesMadeByCurrentInput, false)) history.RecordFrame(level);
    lastCell.reset();
    shouldAddToSelection.reset();
}

void LevelEditor::ActAt(GridIndex cell, bool isShiftHeld) {
    // A stroke may leave the board and come back: the cells outside are passed over, but the
    // gesture goes on.
    if (!Grid().Holds({cell})) return;
    // Pick has no action here, since it works on the cell of release only.
    if (mode == LevelEditorMode::Add) AddEntityAtIndex(cell);
    if (mode == LevelEditorMode::Erase) RemoveEntityAtIndex(cell);
    if (mode == LevelEditorMode::Select && isShiftHeld) UpdateSelectionAtIndex(cell);
}

// ---- Painting and erasing ----

void LevelEditor::AddEntityAtIndex(GridIndex cell) {
    if (!paletteSelection.Entity) return;
    GridData& grid = level.CurrentGrid();
    GridEntityData entity = *PieceToPaint();
    entity.GridIndices = ShapeOf(entity, cell);
    // The whole shape has to fit. A piece two cells wide on the last column is not placed at all,
    // and the board stays unchanged.
    if (!grid.Holds(entity.GridIndices)) return;

    // A gap is the absence of everything, so painting it empties the cell, tile included, and adds
    // no entity.
    if (entity.TemplateID == GridData::GapID)
        grid.RemoveAt(cell, [](const PlacedEntity&) { return true; });
    else
        MakeRoomFor(*grid.Find(grid.AddOrSpread(entity, content.layers.IsSavedAsToken(entity.TemplateID))));
    anyChangesMadeByCurrentInput = true;
    ForgetRemovedEntities();
    OnGridContentChangedDelegate.Raise();
}

// Removes the others of its layer from its cells, and lays the tiles that are missing there.
void LevelEditor::MakeRoomFor(PlacedEntity entity) {
    GridData& grid = level.CurrentGrid();
    for (GridIndex cell : entity.GridIndices) {
        grid.RemoveAt(cell, [&](const PlacedEntity& other) {
            // The id spares the entity just placed. The template is compared as well as the layer,
            // so two of a kind never share a cell.
            return other.id != entity.id
                   && (other.TemplateID == entity.TemplateID
                       || content.layers.InSameLayer(other.TemplateID, entity.TemplateID));
        });
        if (!grid.HasTileAt(cell)) grid.Add({GridData::BoardTileID, {cell}, {}}, false);
    }
}

void LevelEditor::RemoveEntityAtIndex(GridIndex cell) {
    Name chosen = paletteSelection.Entity ? paletteSelection.Entity->TemplateID : Name();
    GridEntityModel model = Grid().BuildEntityModel();
    // At most one entity goes with each call, which is why a stroke may act only once in a cell.
    // The template chosen in the palette is passed to the search, or an empty name without a
    // choice.
    if (auto* found =
            FindEntityWithTemplateID(model, cell, chosen, content.settings.notAutomaticallyRemovedTemplateIds))
        level.CurrentGrid().RemoveAt(cell, [&](const PlacedEntity& entity) { return entity.id == found->ID; });
    anyChangesMadeByCurrentInput = true;
    ForgetRemovedEntities();
    OnGridContentChangedDelegate.Raise();
}

// ---- The selection ----

void LevelEditor::SetSelection(std::vector<NumericID> entities) {
    // Ids that the current board lacks are dropped first, so the code that looks up selected
    // entities can rely on finding them. An unchanged selection raises no event.
    std::erase_if(entities, [&](NumericID id) { return !Grid().Find(id); });
    if (entities == selection) return;
    selection = std::move(entities);
    OnSelectionChangedDelegate.Raise();
}

void LevelEditor::ForgetRemovedEntities() {
    auto isRemoved = [&](NumericID id) { return !Grid().Find(id); };
    std::erase_if(hidden, isRemoved);
    if (std::erase_if(selection, isRemoved) > 0) OnSelectionChangedDelegate.Raise();
}

// Hidden entities are skipped, so that a click reaches what lies beneath them. At equal height the
// first in the list wins. The pointer leads into the board and holds only until the board changes.
const PlacedEntity* LevelEditor::TopMostEntityAt(GridIndex cell) const {
    const PlacedEntity* top = nullptr;
    for (const PlacedEntity& entity : Grid().Entities())
        if (entity.Covers(cell) && !hidden.contains(entity.id)
            && (!top || content.layers.HeightOf(entity.TemplateID) > content.layers.HeightOf(top->TemplateID)))
            top = &entity;
    return top;
}

void LevelEditor::UpdateSelectionAtIndex(GridIndex cell) {
    const PlacedEntity* entity = TopMostEntityAt(cell);
    if (!entity) return;
    bool isSelected = Contains(selection, entity->id);
    // The first entity touched decides for the whole stroke: if it was not selected, the stroke
    // only adds, otherwise it only removes. Crossing an entity twice therefore doesn't flip it
    // back.
    if (!shouldAddToSelection) shouldAddToSelection = !isSelected;
    if (isSelected == *shouldAddToSelection) return;
    if (!EraseFirst(selection, entity->id)) selection.push_back(entity->id);
    OnSelectionChangedDelegate.Raise();
}

void LevelEditor::SelectAllMatchingEntityAtIndex(GridIndex cell) {
    const PlacedEntity* reference = TopMostEntityAt(cell);
    if (!reference) return;
    std::vector<NumericID> matching;
    for (const PlacedEntity& entity : Grid().Entities())
        if (entity.TemplateID == reference->TemplateID
            && std::ranges::is_permutation(entity.Properties, reference->Properties))
            matching.push_back(entity.id);
    SetMode(LevelEditorMode::Select);
    SetSelection(std::move(matching));
}

void LevelEditor::HandleDeletePressed() {
    if (selection.empty()) return;
    level.CurrentGrid().RemoveIf([&](const PlacedEntity& entity) { return Contains(selection, entity.id); });
    HandleLevelDataChanged();
}

void LevelEditor::HandleToggleVisibilityPressed() {
    // A mixed selection is shown first: with one of three hidden, all three become visible, and
    // only the next press hides them. The level itself doesn't change, so no frame is recorded.
    bool areAllShown = std::ranges::none_of(selection, [&](NumericID id) { return hidden.contains(id); });
    for (NumericID id : selection)
        if (areAllShown)
            hidden.insert(id);
        else
            hidden.erase(id);
    NotifyOfChanges();
}

void LevelEditor::ShowAllEntities() {
    hidden.clear();
    NotifyOfChanges();
}

std::vector<GridIndex> LevelEditor::SelectedCellsInPlay() const {
    std::vector<GridIndex> cells;
    // The offset of the corner that is cropped away: with the used corner at (2, 1), cell (5, 4)
    // becomes (3, 3).
    CoordinateOffset cropped = Grid().UsedCorner() - GridIndex();
    for (NumericID id : selection)
        for (GridIndex cell : Grid().Find(id)->GridIndices)
            if (!Contains(cells, cell - cropped)) cells.push_back(cell - cropped);
    return cells;
}

std::vector<NumericID> LevelEditor::SelectedOfFirstKind() const {
    std::vector<NumericID> ids = selection;
    // The comparison uses the member and not the copy, whose elements move during the erasing.
    // With nothing selected the condition never runs, so the first element isn't touched.
    std::erase_if(ids,
                  [&](NumericID id) { return Grid().Find(id)->TemplateID != Grid().Find(selection[0])->TemplateID; });
    return ids;
}

bool LevelEditor::SetPropertyOfSelection(const GridEntityPropertyData& property) {
    std::vector<PlacedEntity> changed;
    bool isSize = property.Is(Property::Width) || property.Is(Property::Height);
    // The first pass changes copies only and checks that each of them fits. The board is written
    // in the second pass, so a false return leaves it as it was.
    for (NumericID id : SelectedOfFirstKind()) {
        PlacedEntity& entity = changed.emplace_back(*Grid().Find(id));
        SetEntityProperty(entity, property);
        // A new shape needs both sides. It is laid out again from the entity's first cell, which
        // stays in place as the anchor.
        if (isSize && entity.TryGet(Property::Width) && entity.TryGet(Property::Height))
            entity.GridIndices = ShapeOf(entity, entity.GridIndices.front());
        if (!Grid().Holds(entity.GridIndices)) return false;
    }
    for (const PlacedEntity& entity : changed) {
        PlacedEntity* placed = level.CurrentGrid().Find(entity.id);
        if (!placed) continue;  // one that grew before it has taken its place
        *placed = entity;
        if (isSize) MakeRoomFor(entity);
    }
    HandleLevelDataChanged();
    return true;
}

void LevelEditor::RemovePropertyOfSelection(int type) {
    for (NumericID id : SelectedOfFirstKind())
        std::erase_if(level.CurrentGrid().Find(id)->Properties, [&](auto& property) { return property.type == type; });
    HandleLevelDataChanged();
}
