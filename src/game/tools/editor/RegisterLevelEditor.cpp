/*
 * Enters the editor's components, the test runner among them, into the type registry under fixed
 * names. Data that refers to a component by such a name depends on it, so the texts must stay as
 * they are.
 */
#include "RegisterLevelEditor.h"

#include "LevelEditorSceneController.h"
#include "MatchThreeTestRunner.h"
#include "game/tools/editor/panels/EditorBoardView.h"
#include "game/tools/editor/panels/EditorDialogs.h"
#include "game/tools/editor/panels/PalettePanel.h"

void RegisterLevelEditor(Types& types) {
    types.Add<EditorBoardView>("Vantrel.LevelEditor.EditorBoardView");
    types.Add<EditorDialogs>("Vantrel.LevelEditor.EditorDialogs");
    types.Add<EditorForm>("Vantrel.LevelEditor.EditorForm");
    types.Add<LevelEditorSceneController>("Vantrel.LevelEditor.LevelEditorSceneController");
    types.Add<MatchThreeTestRunner>("Vantrel.LevelEditor.MatchThreeTestRunner");
    types.Add<PalettePanel>("Vantrel.LevelEditor.PalettePanel");
}
