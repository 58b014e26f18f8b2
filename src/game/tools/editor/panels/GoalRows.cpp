/*
 * Lists the goals of the level or of the current board, with controls to change, remove and add
 * them. A raw goal is turned into an Objective for display; a change reads it anew, alters that
 * copy and writes back the one entry. Goals that the library cannot turn into an Objective are
 * left untouched and can merely be removed. The callbacks copy the GoalRows value, which is just a
 * reference to the editor and the kind of list, so they see the level as it is when they run.
 */
#include "EditorPanels.h"
#include "PiecePicture.h"
#include "game/tools/editor/model/LevelEditorUtils.h"

namespace {
using LevelEditorUtils::Objective, LevelEditorUtils::Option;

// A value that the controls' callbacks copy.  Only the goal that is changed is written anew.
struct GoalRows {
    LevelEditor& editor;
    GoalList list;

    // The template takes the level both for reading and inside an edit. For a board's goals, the
    // current board is looked up at each call.
    auto& RawGoals(auto& level) const {
        return list == GoalList::OfLevel ? level.record.objectives : level.CurrentGrid().record.transitionObjectives;
    }
    std::size_t Count() const { return RawGoals(editor.Level()).size(); }
    const ObjectiveTypeLibrary& Library() const { return editor.content.match->objectiveTypes; }
    std::optional<Objective> Goal(std::size_t index) const {
        return LevelEditorUtils::CreateObjectiveFromRawData(Library(), RawGoals(editor.Level()).at(index));
    }
    // Goals that cannot be converted are left out, so a position in this result need not be the
    // index of the raw goal.
    std::vector<Objective> AllGoals() const {
        std::vector<Objective> goals;
        for (std::size_t i = 0; i < Count(); ++i)
            if (auto goal = Goal(i)) goals.push_back(*goal);
        return goals;
    }
    std::vector<Option> AvailableOptions(const std::string& typeName) const {
        // The name must be that of an objective in the library, since the search result is used
        // without a check.
        std::vector<Option> options = std::ranges::find(Library().Objectives, typeName, &Objective::Name)->Options;
        // The goals are gathered once, in the capture, and not again for each option.
        std::erase_if(options, [goals = AllGoals()](const Option& option) {
            return !LevelEditorUtils::IsAvailableOption(option, goals);
        });
        return options;
    }

    void Change(std::size_t index, const std::function<void(Objective&)>& change) const {
        Objective goal = Goal(index).value();
        change(goal);
        // A goal without options is removed altogether, so taking away its last piece deletes the
        // goal. Either way it is one edit.
        if (goal.Options.empty()) return Remove(index);
        editor.Edit([&](LevelData& level) {
            RawGoals(level).at(index) = LevelEditorUtils::CreateRawObjectiveDataFromObjective(goal);
        });
    }
    void Remove(std::size_t index) const {
        editor.Edit([&](LevelData& level) { RawGoals(level).erase(RawGoals(level).begin() + std::ptrdiff_t(index)); });
    }
    void Add(const Objective& type) const {
        // Starts with the first option still available, so there must be at least one. ShowAddLine
        // offers just the types that pass IsAvailableObjective.
        Objective goal{type.Name, type.Type, {AvailableOptions(type.Name).at(0)}, /*Quota=*/10};
        editor.Edit([&](LevelData& level) {
            RawGoals(level).push_back(LevelEditorUtils::CreateRawObjectiveDataFromObjective(goal));
        });
    }

    void ShowGoal(EditorForm& form, std::size_t index, const Objective& goal) const;
    void ShowOption(EditorForm& form, std::size_t index, const Objective& goal, std::size_t place) const;
    void ShowAddLine(EditorForm& form) const;
};

void GoalRows::ShowOption(EditorForm& form, std::size_t index, const Objective& goal, std::size_t place) const {
    std::vector<Option> options = AvailableOptions(goal.Name);
    // The current option goes in front so that index 0 stands for it, whether or not it still
    // counts as available. The callback copies this list, so the chosen index fits the names that
    // were shown.
    options.insert(options.begin(), goal.Options[place]);
    std::vector<std::string> names;
    for (const Option& option : options) names.push_back(option.Name);

    GridEntityData piece = goal.Options[place].Entries.at(0);
    // Prefers the library's version of the piece for the picture and falls back on the goal's own
    // data.
    if (auto* entry = editor.content.library.Find(piece)) piece = entry->ToEntityData();
    ShowPiecePicture(form.Line().Caption(place == 0 ? goal.Name : "or", 220).PictureRoom(), piece, editor.content);
    form.Choice(names, {0, [=, *this](int chosen) {
                            Change(index,
                                   [&](Objective& goal) { goal.Options.at(place) = options.at(std::size_t(chosen)); });
                        }});
    // The quota belongs to the whole goal, though it appears beside each of its options; changing
    // it in one row changes it for all.
    if (LevelEditorUtils::HasQuota(goal.Type))
        form.Number(
            {goal.Quota, [=, *this](int quota) { Change(index, [&](Objective& goal) { goal.Quota = quota; }); }}, 1,
            9999);
    form.Remove([=, *this] {
        Change(index, [&](Objective& goal) { goal.Options.erase(goal.Options.begin() + std::ptrdiff_t(place)); });
    });
}

void GoalRows::ShowGoal(EditorForm& form, std::size_t index, const Objective& goal) const {
    for (std::size_t place = 0; place < goal.Options.size(); ++place) ShowOption(form, index, goal, place);
    // The button adds the first option that was available when the form was built, and is not
    // shown once none is left.
    if (auto more = AvailableOptions(goal.Name); goal.Type == ObjectiveType::TimeAttackScore && !more.empty())
        form.Line().Button("Count another piece",
                           [=, *this] { Change(index, [&](Objective& goal) { goal.Options.push_back(more[0]); }); });
    if (editor.Level().LossCondition() != LossConditionType::TimeLimit
        || !LevelEditorUtils::HasAdditionalTime(goal.Type))
        return;
    form.Line("Seconds won by each")
        .Text({fmt::format("{}", goal.AdditionalTimeSeconds), [=, *this](const std::string& text) {
                   // Text without a number gives 0, and "2.5s" gives 2.5. The check below turns
                   // "inf" and "nan" into 0 too, so that they do not reach the record.
                   float seconds = std::strtof(text.c_str(), nullptr);
                   Change(index,
                          [&](Objective& goal) { goal.AdditionalTimeSeconds = std::isfinite(seconds) ? seconds : 0; });
               }});
}

void GoalRows::ShowAddLine(EditorForm& form) const {
    // The two lists run side by side. The prompt takes index 0 with a null type, so the first real
    // type is at 1 in both. The pointers lead into the library, which must outlive the form.
    std::vector<std::string> names = {"Add a goal..."};
    std::vector<const Objective*> types = {nullptr};
    for (const Objective& type : Library().Objectives)
        if (LevelEditorUtils::IsAvailableObjective(type, AllGoals(), editor.Level().LossCondition())) {
            names.push_back(type.Name);
            types.push_back(&type);
        }
    form.Line().Choice(names, {0, [=, *this](int chosen) { Add(*types.at(std::size_t(chosen))); }});
}
}

void ShowGoalRows(EditorForm& form, LevelEditor& editor, GoalList list) {
    GoalRows rows{editor, list};
    // The index counts raw goals, including those that cannot be converted, so the callbacks
    // change or remove the right entry.
    for (std::size_t i = 0; i < rows.Count(); ++i)
        if (auto goal = rows.Goal(i))
            rows.ShowGoal(form, i, *goal);
        else
            form.Line()
                .Caption(fmt::format("{}, kept as it is in the file", rows.RawGoals(editor.Level())[i].type), 1000)
                .Remove([=] { rows.Remove(i); });
    rows.ShowAddLine(form);
}
