#pragma once
// The pages of the panel on the right.  Each fills a form with the level as it is now, and is built anew after a
// change.
#include "EditorForm.h"
#include "game/tools/editor/LevelEditor.h"

struct ObjectiveViewSettings;

void ShowLevelPanel(EditorForm& form, LevelEditor& editor, const ObjectiveViewSettings& views);
void ShowPiecePanel(EditorForm& form, LevelEditor& editor, const std::function<void(std::string)>& complain);
void ShowBoardPanel(EditorForm& form, LevelEditor& editor);
void ShowRefillPanel(EditorForm& form, LevelEditor& editor);
void ShowExtrasPanel(EditorForm& form, LevelEditor& editor);

// The level's own goals, or those that lead from the current board to the next.
enum class GoalList { OfLevel, OfBoard };
void ShowGoalRows(EditorForm& form, LevelEditor& editor, GoalList list);

// A field of the level for a control; changing it is one step of the history.  It needs an `editor` in scope:
//     form.Line("Moves").Stepper(LEVEL_FIELD(record.mode.moves), 1, 999);
#define LEVEL_FIELD(path) BindLevelField(editor, [=](auto& level) -> auto& { return level.path; })

template<class Get> auto BindLevelField(LevelEditor& editor, Get get) {
    using T = std::remove_cvref_t<decltype(get(editor.Level()))>;
    return FormValue<T>{get(editor.Level()), [&editor, get](T value) {
                            editor.Edit([&](LevelData& level) { get(level) = std::move(value); });
                        }};
}
