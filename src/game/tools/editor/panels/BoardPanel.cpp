/*
 * Builds the panel for the current board's size and background, for switching, adding and deleting
 * boards, and for the goals that lead onwards. Values are read while the form is built, and
 * changes go back through the editor by callbacks.
 */
#include "EditorPanels.h"

void ShowBoardPanel(EditorForm& form, LevelEditor& editor) {
    const LevelData& level = editor.Level();
    // The callback captures the editor and not the level, and reads the other dimension when it
    // runs, so it works on the board that is current then. Resize does not check its arguments;
    // the stepper's range keeps them from 1 to the limit.
    auto setWidth = [&editor](int width) {
        editor.Edit([&](LevelData& level) { level.CurrentGrid().Resize(width, level.CurrentGrid().record.height); });
    };
    auto setHeight = [&editor](int height) {
        editor.Edit([&](LevelData& level) { level.CurrentGrid().Resize(level.CurrentGrid().record.width, height); });
    };
    const GridView::Settings& fitting = editor.content.playback.gridViewSettings;
    form.Heading("Size");
    form.Line("Columns").Stepper({editor.Grid().record.width, setWidth}, 1, RawGridData::mostCells);
    form.Line("Rows").Stepper({editor.Grid().record.height, setHeight}, 1, RawGridData::mostCells);
    form.Note(fmt::format("Columns come and go on the right, rows at the top. Beyond {} x {} the game draws the pieces "
                          "smaller. Empty columns and rows at the edges do not show in the game.",
                          fitting.maximumWidth, fitting.maximumHeight));
    form.Line("Background").Text(LEVEL_FIELD(CurrentGrid().record.gridBackground));

    std::vector<std::string> boards;
    // Labels count from 1, but their positions in the list from 0, as CurrentGridIndex does.
    for (std::size_t i = 1; i <= level.Grids.size(); ++i)
        boards.push_back(fmt::format("Board {} of {}", i, level.Grids.size()));
    form.Heading("Boards");
    form.Line().Choice(boards, {level.CurrentGridIndex, [&editor](int index) { editor.SetCurrentGridIndex(index); }});
    form.Line()
        .Button("Add a board", [&editor] { editor.HandleAddGridPressed(); })
        .Button("Delete this board", [&editor] { editor.HandleDeleteGridPressed(); }, "coral");
    form.Note("The game plays only the first board.");
    // A lone board leads nowhere, so the section is left out, unless the board still has such
    // goals; then they stay visible and can be edited.
    if (level.Grids.size() == 1 && editor.Grid().record.transitionObjectives.empty()) return;
    form.Heading("Goals that lead to the next board");
    ShowGoalRows(form, editor, GoalList::OfBoard);
}
