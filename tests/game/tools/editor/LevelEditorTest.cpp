/*
 * Paints, erases, selects and undoes in a level editor through simulated strokes and its button
 * handlers, then compares the result as text, cell by cell or for the whole level. The fixture is
 * built anew for each test, so grid, mode, selection and history carry nothing over. Within a test
 * the mode and the chosen piece last from one stroke to the next, which makes the order of the
 * calls matter.
 */
#include "EditorBench.h"

#include <gtest/gtest.h>

struct Editing : testing::Test, EditorBench {
    // Presses undo until nothing is left and returns the number of presses, so a stroke that was
    // stored as several steps shows up as a count above 1. The level ends in the oldest state of
    // the history.
    int UndoAll() {
        int steps = 0;
        for (; editor.CanUndo(); ++steps) editor.HandleUndoHistoryPressed();
        return steps;
    }
    // A click is a drag that ends in the cell where it began. The editor stays in Select mode
    // afterwards.
    void Select(GridIndex cell) {
        editor.SetMode(LevelEditorMode::Select);
        Drag(cell, cell);
    }
    // Setting the level that is already open makes the present state the start of the history, so
    // UndoAll counts only what follows.
    void StartHistoryHere() { editor.SetLevel(editor.Level()); }
};

TEST_F(Editing, PaintingReplacesItsOwnLayerAndLaysATile) {
    // The pieces of a case go into one cell in the order given. A crate pushes out the cube, while
    // in the fourth case the spawner pushes out only the ice and the cube stays. The text has an
    // order of its own: the spawner stands before the cube although it was painted later.
    const std::pair<std::vector<std::string>, std::string> cases[] = {
        {{"Red cube"}, "Empty cell + Red cube"},
        {{"Red cube", "Crate"}, "Empty cell + Crate"},
        {{"Empty cell", "Empty cell"}, "Empty cell"},
        {{"Red cube", "Ice", "Spawner", "Bubble"}, "Empty cell + Spawner + Red cube + Bubble"},
        {{"Napkin", "Red cube", "Hole"}, ""}};
    int x = 0;
    for (auto& [pieces, expected] : cases) {
        for (const std::string& piece : pieces) Paint(piece, {x, 0});
        // The column moves on here, once for each case, so that no case paints over another.
        EXPECT_EQ(At({x++, 0}), expected);
    }
}

TEST_F(Editing, ALargePieceGetsATileUnderEachCellAndNeverSticksOut) {
    // This cube lies under the lower right corner of the two by two piece that follows and has to
    // give way to it.
    Paint("Red cube", {1, 1});
    Paint("Beef Wellington", {0, 0});
    for (GridIndex cell : {GridIndex{0, 0}, {1, 0}, {0, 1}, {1, 1}})
        EXPECT_EQ(At(cell), "Empty cell + Beef Wellington");
    // Column 8 is the last one, so a piece two cells wide would need column 9 and is not laid at
    // all.
    Paint("Beef Wellington", {8, 0});
    EXPECT_EQ(At({8, 0}), "");
    // Taking one cell of a large piece removes the whole piece; its other cells keep their tiles.
    Paint("Onion", {1, 0});
    EXPECT_EQ(At({0, 1}), "Empty cell");
}

TEST_F(Editing, ASpreadingPieceStaysOneAndLosesOnlyTheCellsThatAreTaken) {
    // One stroke covers the cells 0 to 4. Cell 1 is then erased, 2 goes to the crate and 3 to the
    // hole, which leaves 0 and 4.
    Paint("Pizza", {0, 0}, GridIndex{4, 0});
    Drag({1, 0}, {1, 0}, LevelEditor::rightButton);
    Paint("Crate", {2, 0});
    Paint("Hole", {3, 0});
    std::vector<GridIndexList> pizzas;
    // The entities are counted because the text of a cell can't tell one pizza with a gap from two
    // separate ones.
    for (const PlacedEntity& entity : editor.Grid().Entities())
        if (entity.TemplateID == GridData::SpreadingTileID) pizzas.push_back(entity.GridIndices);
    ASSERT_EQ(pizzas.size(), 1u);
    EXPECT_EQ(pizzas[0], (GridIndexList{{0, 0}, {4, 0}}));
    EXPECT_EQ(At({1, 0}), "Empty cell");
    EXPECT_EQ(At({2, 0}), "Empty cell + Crate");
    EXPECT_EQ(At({4, 0}), "Empty cell + Pizza");
}

TEST_F(Editing, AQuickStrokeLeavesNoCellOutAndIsOneStepOfTheHistory) {
    StartHistoryHere();
    // The stroke starts and ends outside the nine columns, with no stop in between, so the editor
    // has to fill in the cells it passed.
    Paint("Crate", {-2, 3}, GridIndex{12, 3});
    for (int x = 0; x < 9; ++x) EXPECT_EQ(At({x, 3}), "Empty cell + Crate");
    EXPECT_EQ(UndoAll(), 1);
    EXPECT_EQ(At({4, 3}), "");
}

TEST_F(Editing, TheRightButtonErasesOneLayerAndKeepsTheMode) {
    Paint("Red cube", {0, 0});
    Paint("Ice", {0, 0});
    // The first press takes the ice, the second the cube, and the third finds only the tile and
    // leaves it.
    for (auto [mode, left] : {std::pair{LevelEditorMode::Add, "Empty cell + Red cube"},
                              {LevelEditorMode::Erase, "Empty cell"},
                              {LevelEditorMode::Select, "Empty cell"}}) {
        editor.SetMode(mode);
        Drag({0, 0}, {0, 0}, LevelEditor::rightButton);
        EXPECT_EQ(At({0, 0}), left);
        EXPECT_EQ(editor.Mode(), mode);
    }
    // The tile goes only once the empty cell is itself the chosen piece.
    Choose("Empty cell");
    Drag({0, 0}, {0, 0}, LevelEditor::rightButton);
    EXPECT_EQ(At({0, 0}), "");
}

TEST_F(Editing, ASpawnerTakesATokenSetThatItsBoardHas) {
    editor.Edit([](LevelData& level) { level.CurrentGrid().AddDistributionSet(); });
    editor.UpdatePaletteSelection({"SpawnerTile", {}, {{Property::SpawnerConfigurationSet, "set2"}}}, "Spawner");
    auto setOfLastSpawner = [&] { return editor.Grid().ToRaw().tiles.at(0).TryGet(Property::SpawnerConfigurationSet); };
    Drag({0, 0}, {0, 0});
    EXPECT_EQ(setOfLastSpawner(), Name("set2"));
    // Removing a set has to clear it from the spawner that already uses it. The palette still asks
    // for set2, so the stroke after this checks that a new spawner doesn't bring the name back.
    editor.Edit([](LevelData& level) { level.CurrentGrid().RemoveDistributionSet("set2"); });
    EXPECT_FALSE(Text().contains("set2"));
    Drag({1, 0}, {1, 0});
    EXPECT_FALSE(Text().contains("set2"));
}

TEST_F(Editing, AShiftDragAddsOrRemovesAsItsFirstPieceDecides) {
    Paint("Red cube", {0, 0}, GridIndex{5, 0});
    // The drag begins on a piece that isn't selected, so it adds 0 to 3.
    Drag({0, 0}, {3, 0}, 0, true);
    EXPECT_EQ(editor.SelectedCellsInPlay(), (std::vector<GridIndex>{{0, 0}, {1, 0}, {2, 0}, {3, 0}}));
    // Cell 2 is selected, so this drag removes. It takes out 2 and 3, and passes over 4 and 5
    // without adding them.
    Drag({2, 0}, {5, 0}, 0, true);
    EXPECT_EQ(editor.SelectedCellsInPlay(), (std::vector<GridIndex>{{0, 0}, {1, 0}}));
    Drag({-1, 0}, {-1, 0});
    EXPECT_TRUE(editor.Selection().empty());
}

TEST_F(Editing, AClickSelectsTheTopmostPieceThatIsNotHidden) {
    Paint("Ice", {2, 2});
    Paint("Red cube", {2, 2});
    // The ice is on top, so the first click selects it and the toggle hides it. The second click
    // then reaches the cube, and only that is deleted.
    Select({2, 2});
    editor.HandleToggleVisibilityPressed();
    Select({2, 2});
    editor.HandleDeletePressed();
    EXPECT_EQ(At({2, 2}), "Empty cell + Ice");
}

TEST_F(Editing, PickingSelectsAllThatAreAlikeAndAPropertyChangesThemAll) {
    Paint("Red cube", {0, 0}, GridIndex{2, 0});
    Paint("Blue cube", {1, 0});
    editor.SetMode(LevelEditorMode::Pick);
    // The blue cube has replaced the middle red one, so the pick selects the cubes at 0 and 2.
    // Cell 2 turns green below without having been clicked.
    Drag({0, 0}, {0, 0});
    EXPECT_EQ(editor.Mode(), LevelEditorMode::Select);
    editor.SetPropertyOfSelection({Property::MatchCategory, "Green"});
    EXPECT_EQ(At({2, 0}), "Empty cell + Green cube");
    EXPECT_EQ(At({1, 0}), "Empty cell + Blue cube");
}

TEST_F(Editing, AReshapedPieceTakesItsNewCellsOrStaysAsItIs) {
    Paint("Red cube", {8, 0});
    Paint("Beef Wellington", {6, 0});
    Select({6, 0});
    // The piece covers the columns 6 and 7. Width 3 adds column 8 in both rows and pushes out the
    // cube; width 4 would need column 9, so it is refused and nothing may change.
    EXPECT_TRUE(editor.SetPropertyOfSelection({Property::Width, 3}));
    EXPECT_EQ(At({8, 0}), "Empty cell + Beef Wellington");
    EXPECT_EQ(At({8, 1}), "Empty cell + Beef Wellington");
    std::string before = Text();
    EXPECT_FALSE(editor.SetPropertyOfSelection({Property::Width, 4}));
    EXPECT_EQ(Text(), before);
}

TEST_F(Editing, UndoAndRedoRestoreEverything) {
    // This crate lies outside the 4 by 4 board that one of the changes leaves, so undoing the
    // resize has to bring it back.
    Paint("Crate", {8, 9});
    const std::function<void(LevelData&)> changes[] = {
        [](LevelData& level) { level.record.starValues[2] = 999; },
        [](LevelData& level) { level.record.timeAttackDishObjectives[0] = 1; },
        [](LevelData& level) { level.record.rocketOrientationGroups.push_back({{{1, 1}}, {true}}); },
        [](LevelData& level) { level.CurrentGrid().Resize(4, 4); },
        [](LevelData& level) { level.CurrentGrid().record.distributionSets[0].randomItems[0].probability = 7; }};
    for (auto& change : changes) {
        std::string before = Text();
        editor.Edit(change);
        std::string after = Text();
        // Without a visible change the comparisons after undo and redo would prove nothing.
        ASSERT_NE(after, before);
        editor.HandleUndoHistoryPressed();
        EXPECT_EQ(Text(), before);
        // The redo leaves the change in place, so the changes pile up and the next one starts from
        // there.
        editor.HandleRedoHistoryPressed();
        EXPECT_EQ(Text(), after);
    }
    editor.HandleResetSecondValuePressed();
    EXPECT_EQ(editor.Level().record.starValues[1], 599);
}

TEST_F(Editing, OnlyTheFrameThatWasSavedCountsAsSaved) {
    EXPECT_TRUE(editor.HasUnsavedChanges());
    Paint("Crate", {0, 0});
    editor.MarkSaved();
    editor.HandleUndoHistoryPressed();
    EXPECT_TRUE(editor.HasUnsavedChanges());
    editor.HandleRedoHistoryPressed();
    EXPECT_FALSE(editor.HasUnsavedChanges());
    // The crate is undone and an onion painted instead. The history is as long as it was when
    // saved, but the saved frame is gone, so length alone must not count as saved.
    editor.HandleUndoHistoryPressed();
    Paint("Onion", {0, 0});
    EXPECT_TRUE(editor.HasUnsavedChanges());
    EXPECT_FALSE(editor.CanRedo());
}

TEST_F(Editing, BoardsKeepTheirOwnSettingsAndOneAlwaysStays) {
    auto addBoard = [&](const char* background) {
        editor.HandleAddGridPressed();
        editor.Edit([&](LevelData& level) { level.CurrentGrid().record.gridBackground = background; });
    };
    editor.HandleAddGridPressed();
    editor.HandleUndoHistoryPressed();
    EXPECT_EQ(editor.Level().Grids.size(), 1u) << "one press, one change";
    addBoard("last");
    // A new board goes in behind the current one and becomes current itself. Going back to board 0
    // therefore puts "middle" before "last".
    editor.SetCurrentGridIndex(0);
    addBoard("middle");
    editor.SetCurrentGridIndex(0);
    editor.HandleDeleteGridPressed();
    auto grids = editor.Level().ToRaw().gameplay.data.grids;
    ASSERT_EQ(grids.size(), 2u);
    EXPECT_EQ(grids[0].gridBackground + " " + grids[1].gridBackground, "middle last");
    // Two boards are left, so the second of these presses meets the only one, and there must still
    // be one afterwards.
    editor.HandleDeleteGridPressed();
    editor.HandleDeleteGridPressed();
    EXPECT_EQ(editor.Level().Grids.size(), 1u);
    EXPECT_EQ(editor.Grid().record.gridBackground, "");
}
