/*
 * Checks how objectives are turned into raw data and back, how raw data finds its objective type,
 * and which types are offered for a level. The shipped library of types serves as the reference,
 * so a change to that content can change the expected texts. Results are flattened into one line
 * of text, so that a mismatch shows name, options and numbers together.
 */
#include "game/tools/editor/model/LevelEditorUtils.h"

#include "EditorBench.h"

#include <gtest/gtest.h>

static const ObjectiveTypeLibrary& ShippedGoals() { return EditorBench::Content().match->objectiveTypes; }

// Gives for example "Remove Blue 4 +0": the name, the options, the quota and the extra seconds.
// The type itself is not in the text.
static std::string Summary(const std::optional<LevelEditorUtils::Objective>& goal) {
    if (!goal) return "unmatched";
    std::string text = goal->Name;
    for (auto& option : goal->Options) text += " " + option.Name;
    return fmt::format("{} {} +{}", text, goal->Quota, goal->AdditionalTimeSeconds);
}

TEST(EditorObjectives, EveryOptionOfEveryTypeIsReadAsItWasWritten) {
    using namespace LevelEditorUtils;
    for (const Objective& type : ShippedGoals().Objectives)
        for (const Option& option : type.Options) {
            // Quota 7 and 1.5 seconds are set only for types that have them. The others get 0, as
            // their raw data has no such number to bring back.
            Objective goal{
                type.Name, type.Type, {option}, HasQuota(type.Type) ? 7 : 0, HasAdditionalTime(type.Type) ? 1.5f : 0};
            EXPECT_EQ(Summary(CreateObjectiveFromRawData(ShippedGoals(), CreateRawObjectiveDataFromObjective(goal))),
                      Summary(goal));
        }
}

TEST(EditorObjectives, AreMatchedByTheirEntries) {
    auto cube = [](const char* colour) {
        // Doubled braces are how fmt writes a single brace.
        return fmt::format(R"({{"id":"Token","properties":[{{"name":"MatchCategory","value":"{}"}}]}})", colour);
    };
    // Red comes twice on purpose: the three entries have to be read as the two options Red and
    // Blue.
    const std::string redAndBlue = R"({"entries":[)" + cube("Red") + "," + cube("Blue") + "," + cube("Red") + "]}";
    using enum ObjectiveType;
    // The same two colours fit "Against the clock" but no removal goal. Data that is null has to
    // end as unmatched too, not as an exception.
    const std::tuple<ObjectiveType, std::string, std::string> cases[] = {
        {RemoveEntities, R"({"goal":4,"entries":[)" + cube("Blue") + "]}", "Remove Blue 4 +0"},
        {RemoveEntities, redAndBlue, "unmatched"},
        {TimeAttackScore, redAndBlue, "Against the clock Red Blue 0 +0"},
        {SpreadEntity, R"({"goal":4,"entity":{"id":"Chain"}})", "unmatched"},
        {FindAllHiddenObjects, "null", "unmatched"}};
    for (auto& [type, data, expected] : cases)
        EXPECT_EQ(Summary(LevelEditorUtils::CreateObjectiveFromRawData(ShippedGoals(), {type, ParseJson(data)})),
                  expected);
}

TEST(EditorObjectives, AreOfferedWhenTheySuitTheLevelAndCountSomethingNew) {
    auto offered = [](std::vector<LevelEditorUtils::Objective> existing, LossConditionType loss) {
        std::string names;
        for (auto& type : ShippedGoals().Objectives)
            if (LevelEditorUtils::IsAvailableObjective(type, existing, loss)) names += type.Name + ";";
        return names;
    };
    EXPECT_EQ(offered({}, LossConditionType::TimeLimit), "Remove;Collect;Against the clock;");
    // The result is dereferenced unchecked, so the library must contain a type that spreads.
    auto spread =
        *std::ranges::find(ShippedGoals().Objectives, ObjectiveType::SpreadEntity, &LevelEditorUtils::Objective::Type);
    // "Against the clock" is offered under the time limit but not here, where moves are counted.
    EXPECT_EQ(offered({spread}, LossConditionType::MoveCount), "Hand in;Remove;Remove all;Uncover;Collect;Set off;");
}
