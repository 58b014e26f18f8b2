/*
 * Checks the dialogue files against each other, the known variables, the texts and the clips found
 * in the screens, and gathers complaints instead of stopping at the first. The separate checks run
 * first; then a model loads the same data as a trial, and the complaints of parsing and loading
 * are added at the end. An empty result means that none of these steps had anything to report.
 */
#include "DialogueCheck.h"

#include "DialogueConditionsController.h"
#include "engine/Engine.h"
#include "game/framework/text/LocalisationUtils.h"

namespace {
// Holds references to the files and the variables, so it must not outlive them; the complaints
// pile up here across the checks.
struct DialogueCheck {
    const DialogueFiles& files;
    const std::set<std::string>& variables;
    const std::string screens;  // the texts of all
    std::vector<std::string> complaints = {};

    // The folder is put in front here, so the format begins with the file name.
    template<class... Args> void Complain(fmt::format_string<Args...> complaint, Args&&... args) {
        complaints.push_back("DialogueData/" + fmt::format(complaint, std::forward<Args>(args)...));
    }

    void CheckDialogue(const DialogueData& dialogue) {
        const std::string& id = dialogue.DialogueId;
        // A lookup that gives the key back unchanged is taken to mean that there is no text.
        if (LocalisationUtils::GetLocalisedTextFromKey(id) == id)
            Complain("dialogues.json: {}: there is no English text", id);
        if (id.contains(',')) Complain("dialogues.json: {}: an id has no comma", id);
        // An empty animation name is allowed and means that there is nothing to look up.
        if (!dialogue.IntroAnim.empty() && !files.introAnimMapping.contains(dialogue.IntroAnim))
            Complain("dialogues.json: {}: introAnimMapping.json has no {}", id, dialogue.IntroAnim);
        if (!dialogue.LoopAnim.empty() && !files.loopAnimMapping.contains(dialogue.LoopAnim))
            Complain("dialogues.json: {}: loopAnimMapping.json has no {}", id, dialogue.LoopAnim);
    }
    void CheckDialogues() {
        // One set serves all groups, so an id used in two different groups is found too. An id
        // that occurs three times brings two complaints, one for each repetition.
        std::set<std::string> ids;
        for (const DialogueGroupData& group : files.dialogues)
            for (const DialogueData& dialogue : group.Dialogues) {
                CheckDialogue(dialogue);
                if (!ids.insert(dialogue.DialogueId).second)
                    Complain("dialogues.json: there are two dialogues {}", dialogue.DialogueId);
            }
    }
    void CheckCondition(const DialogueCondition& condition) {
        // UpdateAllConditions skips these conditions as well, so their variables and comparators
        // do not matter.
        if (condition.IgnoreForResolving) return;
        if (!variables.contains(condition.Key))
            Complain("requiredConditions.json: {}: nobody sets the variable {}", condition.ConditionId, condition.Key);
        const auto& comparators = DialogueConditionsController::Comparators;
        // A text condition is only ever tested for equality and needs no comparator. For a number
        // an unknown comparator would go unnoticed in the game, since EvaluateComparison then
        // answers false.
        if (!condition.IsStringValue && !std::ranges::count(comparators, condition.Comparator))
            Complain("requiredConditions.json: {}: there is no comparator \"{}\"", condition.ConditionId,
                     condition.Comparator);
        // For such a condition StringValue is not a text to compare with but the name of the
        // variable on the right-hand side.
        if (condition.IsValueVariable && !files.dialogueVariableValues.contains(condition.StringValue))
            Complain("requiredConditions.json: {}: dialogueVariableValues.json has no {}", condition.ConditionId,
                     condition.StringValue);
    }
    void CheckMappings(const char* file, const DialogueAnimationMappings& mappings) {
        for (const auto& [name, mapping] : mappings)
            for (const ZorbelAnimationInfo& animation : mapping.AnimationInfoList)
                if (!screens.contains("<Clip name=\"" + animation.animName + "\""))
                    Complain("{}.json: {}: the mascot has no animation {}", file, name, animation.animName);
    }
};
}

static std::string TextsOfScreens(const Resources& resources) {
    std::string texts;
    // A screen that cannot be read adds nothing, so its clips count as absent.
    for (const std::string& screen : resources.List("", ".xml"))
        texts += resources.ReadText(screen, ".xml").value_or("");
    return texts;
}

std::vector<std::string> CheckDialogues(const Resources& resources, const std::set<std::string>& variables) {
    DialogueFiles files = DialogueFiles::Parse(DialogueFiles::Read(resources));
    // The texts of the screens are read once here and then searched for every animation.
    DialogueCheck check{files, variables, TextsOfScreens(resources)};
    check.CheckDialogues();
    for (const DialogueCondition& condition : files.requiredConditions) check.CheckCondition(condition);
    check.CheckMappings("introAnimMapping", files.introAnimMapping);
    check.CheckMappings("loopAnimMapping", files.loopAnimMapping);

    // This model serves only for the trial load. It gets the conditions of the files before the
    // dialogues.
    DialogueModel model([] { return false; });
    model.Conditions = files.requiredConditions;
    std::ranges::move(files.complaints, std::back_inserter(check.complaints));
    std::ranges::move(model.LoadDialoguesFromList(files.dialogues), std::back_inserter(check.complaints));
    // A member of a local object is not moved by a plain return, so without std::move the list
    // would be copied.
    return std::move(check.complaints);
}
