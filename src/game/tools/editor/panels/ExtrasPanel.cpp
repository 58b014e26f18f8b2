/*
 * Fills the page for a level's rarer settings: free boosts, the tutorial, cells that boosts avoid,
 * groups of cells with fixed rockets, and the goals' view. Most controls are bound straight to a
 * field of the record, so a change goes through the editor's history. Lists of cells are not typed
 * but taken from the board's selection.
 */
#include "EditorPanels.h"

static void ShowCellList(EditorForm& form, LevelEditor& editor, const std::string& caption,
                         FormValue<std::vector<GridIndex>> cells) {
    // The selection is read when the button is clicked, so the designer can go on selecting after
    // the page is built.
    form.Line(caption)
        .Button("Use selection", [&editor, cells] { cells.set(editor.SelectedCellsInPlay()); })
        .Button("Clear", [cells] { cells.set({}); }, "grey");
    if (!cells.value.empty()) form.Note(Replaced(CellList{cells.value}.ToText(), ":", "   "));
}

static void ShowRocketGroup(EditorForm& form, LevelEditor& editor, std::size_t group) {
    // The group is found by its index at each edit. Removing an earlier group shifts the later
    // ones down, so the rows must then be built again.
    ShowCellList(form, editor, fmt::format("Group {}", group + 1),
                 LEVEL_FIELD(record.rocketOrientationGroups.at(group).GridPositions));
    auto rotations = LEVEL_FIELD(record.rocketOrientationGroups.at(group).Rotations);
    std::string digits;
    // Turns the flags into digits for typing: true, false, false becomes "122".
    for (bool isFirstKind : rotations.value) digits += isFirstKind ? '1' : '2';
    form.Line("In turn (1 across, 2 upright)").Text({digits, [rotations](const std::string& typed) {
                                                         Few<bool, 8> kinds;
                                                         // Characters other than 1 and 2 are dropped, so "1,
                                                         // 2" is read as true, false. The typed order is the
                                                         // order of the list.
                                                         for (char digit : typed)
                                                             if (digit == '1' || digit == '2')
                                                                 kinds.push_back(digit == '1');
                                                         rotations.set(kinds);
                                                     }});
    form.Remove([&editor, group] {
        editor.Edit([&](LevelData& level) {
            auto& groups = level.record.rocketOrientationGroups;
            groups.erase(groups.begin() + std::ptrdiff_t(group));
        });
    });
}

void ShowExtrasPanel(EditorForm& form, LevelEditor& editor) {
    form.Heading("Boosts that are free in this level");
    form.Line("Hammers").Switch(LEVEL_FIELD(record.mode.hasUnlimitedHammers));
    // The empty caption is a gap of 60 that sets the second switch apart from the first on the
    // same line.
    form.Caption("", 60).Caption("Peelers", 300).Switch(LEVEL_FIELD(record.mode.hasUnlimitedPeelers));
    form.Line("Knives").Switch(LEVEL_FIELD(record.mode.hasUnlimitedKnifes));
    form.Caption("", 60).Caption("Whisks", 300).Switch(LEVEL_FIELD(record.mode.hasUnlimitedWhiskers));

    form.Heading("Tutorial");
    form.Line("Has a tutorial").Switch(LEVEL_FIELD(record.hasTutorial));
    form.Line("No boosts on its cells").Switch(LEVEL_FIELD(record.blacklistHighlightedTiles));
    // The index of the choice is what the field stores, so the order of these texts must match its
    // values: 0 is either way.
    form.Line("Rockets as boosts")
        .Choice({"Either way", "Always across", "Always upright"}, LEVEL_FIELD(record.mode.forcefulRocketOrientation));

    form.Heading("Cells that starting boosts avoid");
    form.Note("Select the cells on the board first.");
    ShowCellList(form, editor, "All boosts", LEVEL_FIELD(record.specificBlacklistedTiles.cells));
    ShowCellList(form, editor, "Rockets", LEVEL_FIELD(record.mode.rocketBlackListedPositions.cells));

    form.Heading("Cells that make a fixed kind of rocket");
    for (std::size_t i = 0; i < editor.Level().record.rocketOrientationGroups.size(); ++i)
        ShowRocketGroup(form, editor, i);
    form.Line().Button("Add a group of the selected cells", [&editor] {
        editor.Edit([&](LevelData& level) {
            // A new group takes the cells selected at the click and starts with a single rotation,
            // shown as "1".
            level.record.rocketOrientationGroups.push_back({editor.SelectedCellsInPlay(), {true}});
        });
    });

    form.Heading("Looks");
    form.Line("Id of the goals' view").Text(LEVEL_FIELD(record.objectiveViewId));
}
