/*
 * Fills the page for the level's main rules: how it is lost, its goals, the points for stars and
 * its difficulty. The kind of limit decides which rows follow it, so they change when the page is
 * built again. Star points and dish counts are lists in the record, edited one number at a time by
 * the same helper.
 */
#include "EditorPanels.h"
#include "game/level/LevelContent.h"

static constexpr int mostPoints = 9'999'999;

// One number of a list.  A list that is too short grows when a missing number is set.
static void ShowListedNumber(EditorForm& form, LevelEditor& editor, std::vector<int> RawLevelData::* list,
                             std::size_t index, const std::string& caption) {
    // This reference serves for building the row; the setter finds the list again in the level
    // that Edit hands it.
    const std::vector<int>& numbers = editor.Level().record.*list;
    auto set = [&editor, list, index](int number) {
        editor.Edit([&](LevelData& level) {
            std::vector<int>& changed = level.record.*list;
            // Taking the larger size keeps a longer list whole. Setting index 2 of an empty list
            // makes three numbers, the first two 0, while setting index 0 of a list of three
            // leaves its size alone.
            changed.resize(std::max(changed.size(), index + 1));
            changed[index] = number;
        });
    };
    // A number that the list lacks is shown as 0, and is not stored until it is changed.
    form.Line(caption).Number({index < numbers.size() ? numbers[index] : 0, set}, 0, mostPoints);
}

static void ShowTimeAttackRows(EditorForm& form, LevelEditor& editor, const ObjectiveViewSettings& views) {
    std::vector<std::string> dishes;
    for (auto& view : views.timeAttackObjectiveViews) dishes.push_back(view.name);
    form.Line("Seconds").Stepper(LEVEL_FIELD(record.mode.timeLimitSeconds), 1, 3600);
    // A stored dish that is not among the views is still listed, as the first choice.
    form.Line("Dish").Choice(dishes, LEVEL_FIELD(record.timeAttackViewId));
    form.Line("Pieces for a layer").Stepper(LEVEL_FIELD(record.timeAttackObjectivesForLayer), 0, 99);
    ShowListedNumber(form, editor, &RawLevelData::timeAttackDishObjectives, 0, "Dishes to win (bronze)");
    ShowListedNumber(form, editor, &RawLevelData::timeAttackDishObjectives, 1, "More for silver");
    ShowListedNumber(form, editor, &RawLevelData::timeAttackDishObjectives, 2, "More for gold");
    form.Line("Description")
        .Choice(editor.content.settings.timeAttackDescriptions, LEVEL_FIELD(record.timeAttackObjectiveDescriptionLoc));
}

void ShowLevelPanel(EditorForm& form, LevelEditor& editor, const ObjectiveViewSettings& views) {
    LossConditionType loss = editor.Level().LossCondition();
    form.Heading("Limit");
    // The index is cast to and from LossConditionType, so these texts must stay in the order of
    // its values.
    form.Line("The player has")
        .Choice({"A number of moves", "No limit", "A time limit"},
                {int(loss), [&editor](int index) { editor.SetLossCondition(LossConditionType(index)); }});
    if (loss == LossConditionType::MoveCount) form.Line("Moves").Stepper(LEVEL_FIELD(record.mode.moves), 1, 999);
    if (loss == LossConditionType::TimeLimit) ShowTimeAttackRows(form, editor, views);

    form.Heading("Goals");
    ShowGoalRows(form, editor, GoalList::OfLevel);

    form.Heading("Points for the stars");
    ShowListedNumber(form, editor, &RawLevelData::starValues, 0, "One star");
    ShowListedNumber(form, editor, &RawLevelData::starValues, 1, "Two stars");
    // Joins the line of the two stars because that was begun last; it has to stay before the next
    // row.
    form.Button("60 % of three", [&editor] { editor.HandleResetSecondValuePressed(); });
    ShowListedNumber(form, editor, &RawLevelData::starValues, 2, "Three stars");

    form.Heading("Difficulty");
    form.Line("Rated as").EnumChoice(LEVEL_FIELD(record.difficulty));
    form.Line("Shown to players as").EnumChoice(LEVEL_FIELD(record.levelSelectionUI));
}
