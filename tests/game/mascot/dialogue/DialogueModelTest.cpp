/*
 * Checks how the dialogue model picks the mascot's next speech and how conditions, cooldowns and
 * broken data limit the choice. Parse turns short JSON texts into the files the model installs,
 * and Says asks the model repeatedly and joins the ids it gives, with a dash where it has nothing.
 * A new visit lets groups speak again. The fixture is its own clock, so time moves only through
 * the debug offset.
 */
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"

#include <gtest/gtest.h>

namespace {
// The rules of the mascot's speeches, without a game.  Each speech is named by a letter.
struct Dialogues : testing::Test, ITimeProvider {
    // Runs after the members below are built, so the project it reaches through the references
    // already exists.
    Dialogues() { Project().GameTime.provider = this; }
    DateTime UtcNow() override { return DateTime::FromText("2040-01-01"); }  // more seconds than 31 bits hold

    // Supplies all five files, because a missing one is a complaint of its own. Tests vary the
    // groups and conditions; the one variable, Feast, is always 40.
    DialogueFiles Parse(const std::string& groups, const std::string& conditions = "{}") {
        return DialogueFiles::Parse({{"dialogues", groups},
                                     {"requiredConditions", conditions},
                                     {"introAnimMapping", "[]"},
                                     {"loopAnimMapping", "[]"},
                                     {"dialogueVariableValues", R"({"Feast": 40})"}});
    }
    std::string Says(int times = 1) {
        std::string said;
        for (int i = 0; i < times; ++i) {
            // Choosing a group and taking a speech from it are separate calls; it is the second
            // that uses the speech up.
            const DialogueGroupData* group = model.GetDialogueToShow();
            const DialogueData* dialogue = group ? model.TakeDialogueOf(*group) : nullptr;
            said += dialogue ? dialogue->DialogueId : "-";
        }
        return said;
    }
    std::string SaysInNextVisit(int times = 1) {
        model.NewHomeScreenSession();
        return Says(times);
    }

    GameRefs refs;
    Engine engine;
    bool isOnSideMap = false;
    // The callback reads the flag whenever the model asks, so a test can change screens without
    // installing again. The fixed seed makes the random choices repeatable.
    DialogueModel model{[this] { return isOnSideMap; }, RandomNumberProvider(7)};
    DialogueConditionsController conditions{model};
};
}

TEST_F(Dialogues, TheHighestPriorityGoesFirstAndEachGroupSpeaksOnceAVisit) {
    model.Install(Parse(R"([
        {"DialogueGroupId": "Jokes", "PriorityEnum": 1, "Dialogues": [{"DialogueId": "a", "Active": true}]},
        {"DialogueGroupId": "Rare", "PriorityEnum": 3, "Weight": 0, "Dialogues": [{"DialogueId": "b", "Active": true}]},
        {"DialogueGroupId": "News", "PriorityEnum": 3, "Weight": 1, "Cooldown": 60.9,
         "Dialogues": [{"DialogueId": "c", "Active": true}]},
        {"DialogueGroupId": "Script", "PriorityEnum": 9, "Dialogues": [{"DialogueId": "d"}]}])"));
    // Script has priority 9, but its only speech is not active, so the two groups at 3 lead.
    EXPECT_EQ(model.HighestPriorityAvailableToShow(), 3);
    EXPECT_EQ(Says(4), "cba-");  // without a weight one only wins when it is alone
    EXPECT_EQ(model.HighestPriorityAvailableToShow(), 0);
    // The new visit frees Jokes and Rare, while News is still on its cooldown.
    EXPECT_EQ(SaysInNextVisit(3), "ba-");
    // The cooldown of 60.9 is over after 60 seconds, so its fraction does not count.
    TimeUtils::SetDebugTimeOffset(60);
    EXPECT_EQ(SaysInNextVisit(3), "cba");
    // A speech that is not active can still be found by its id.
    EXPECT_TRUE(model.GetDialogueById("d"));
}

TEST_F(Dialogues, AGroupGivesAllItsSpeechesBeforeOneComesAgainAndTheyCanBeSwitchedFromAfar) {
    model.Install(Parse(R"([{"DialogueGroupId": "Jokes", "Dialogues": [
        {"DialogueId": "a", "Active": true}, {"DialogueId": "b", "Active": true}, {"DialogueId": "c"}]}])"));
    // The four visits run from left to right. Two active speeches make a round of two, so only the
    // visits within a round have to differ; the second and third may be the same.
    std::string first = SaysInNextVisit(), second = SaysInNextVisit(), third = SaysInNextVisit(),
                last = SaysInNextVisit();
    EXPECT_NE(first, second);
    EXPECT_NE(third, last);
    // The switches overrule the Active flags of the files, in both directions.
    model.UpdateDialogueFromABTest({{"a", false}, {"b", false}, {"c", true}});
    EXPECT_EQ(SaysInNextVisit(), "c");
    // Each call replaces the switches of the one before: b and c fall back to their files, which
    // leaves b alone, and the unknown x is ignored.
    model.UpdateDialogueFromABTest({{"a", false}, {"x", true}});
    EXPECT_EQ(SaysInNextVisit(), "b");
    model.UpdateDialogueFromABTest({});
    // Without switches both a and b are active again, and b has just had its turn.
    EXPECT_EQ(SaysInNextVisit(), "a");
}

TEST_F(Dialogues, ConditionsCompareWhatIsKnownAndFollowWhatHappens) {
    model.Install(Parse(R"([
        {"DialogueGroupId": "Win", "PriorityEnum": 5, "ValidityDuration": 2,
         "DialogueRequiredConditions": {"RequiredConditionIds": ["Won", "FewLives"]},
         "Dialogues": [{"DialogueId": "a", "Active": true}]},
        {"DialogueGroupId": "Feast", "PriorityEnum": 1, "DialogueRequiredConditions": {"RequiredConditionIds": ["Feast"]},
         "Dialogues": [{"DialogueId": "b", "Active": true}]},
        {"DialogueGroupId": "Map", "DialogueRequiredConditions": {"RequiredConditionIds": ["ON_SIDEMAP_SCREEN = TRUE"]},
         "Dialogues": [{"DialogueId": "m", "Active": true}]}])",
                        R"({"Won": {"Key": "Outcome", "IsStringValue": true, "StringValue": "Pass"},
                            "FewLives": {"key": "Lives", "comparator": "=<", "intValue": 1},
                            "Feast": {"Key": "Level", "Comparator": ">=", "IsValueVariable": true, "StringValue": "Feast"},
                            "Unset": {"Key": "Level", "Comparator": ">", "IsValueVariable": true, "StringValue": "Gone",
                                      "Completed": true},
                            "ON_SIDEMAP_SCREEN = TRUE": {"IgnoreForResolving": true}})"));
    std::string outcome;
    std::optional<std::int64_t> lives;
    // These callbacks read locals by reference, so the conditions must not be evaluated after this
    // test body returns. The optional number lets a value be unknown.
    conditions.AddText("Outcome", [&] { return outcome; });
    conditions.AddNumber("Lives", [&] { return lives; });
    conditions.Set("Level", 39);
    // Begins the visit and lets the conditions follow the current values before anything is asked.
    // Asking twice shows whether a second group had something to say.
    auto comesHome = [&] {
        model.NewHomeScreenSession();
        conditions.OnHomeScreenBootFlowComplete();
        return Says(2);
    };
    EXPECT_EQ(comesHome(), "--");
    // Win needs both of its conditions: the outcome has to match and 1 life satisfies "at most 1".
    std::tie(outcome, lives) = std::tuple("Pass", 1);
    EXPECT_EQ(comesHome(), "a-");
    // Outcome and lives are unchanged here, yet Win does not speak a second time.
    EXPECT_EQ(comesHome(), "--") << "it is no news any more";
    lives.reset();
    // The variable Feast stands for 40, so 39 was one short and 40 is just enough.
    conditions.Set("Level", 40);
    EXPECT_EQ(comesHome(), "b-");
    // The fourth condition compares with the variable Gone, which has no value, so it keeps the
    // Completed flag from its file.
    EXPECT_TRUE(model.Conditions[3].Completed) << "without its value a condition stays as it was";
    // The condition of Map has no key to compare; changing the flag behind the model's callback is
    // enough to let it speak.
    isOnSideMap = true;
    EXPECT_EQ(comesHome(), "m-");

    // Each row gives the results for a left side below, equal to and above 1. Both spellings of
    // the mixed comparators count, but a stray space makes one unknown, and that holds for
    // nothing.
    for (auto [comparator, whenLess, whenEqual, whenMore] : {std::tuple{">=", 0, 1, 1},
                                                             {"=>", 0, 1, 1},
                                                             {"<=", 1, 1, 0},
                                                             {"=<", 1, 1, 0},
                                                             {"=", 0, 1, 0},
                                                             {"==", 0, 1, 0},
                                                             {"!=", 1, 0, 1},
                                                             {"<", 1, 0, 0},
                                                             {">", 0, 0, 1},
                                                             {" >", 0, 0, 0},
                                                             {"", 0, 0, 0}}) {
        // The left side doubles as the index: 0 is less than 1, 1 is equal and 2 is more.
        const int expected[] = {whenLess, whenEqual, whenMore};
        for (int left : {0, 1, 2})
            EXPECT_EQ(DialogueConditionsController::EvaluateComparison(comparator, left, 1), expected[left])
                << left << comparator << 1;
    }
}

TEST_F(Dialogues, WhatIsBrokenCostsOnlyItself) {
    DialogueFiles files = Parse(R"([
        {"DialogueGroupId": "a", "Dialogues": [{"DialogueId": "a", "StyleEnum": 1}]},
        {"DialogueGroupId": "b", "Dialogues": [{"DialogueId": "b", "StyleEnum": "Loud"}]},
        {"DialogueGroupId": "a", "Dialogues": [{"DialogueId": "c"}]},
        {"DialogueGroupId": "d", "DialogueRequiredConditions": {"RequiredConditionIds": ["Odd"]}},
        {"DialogueGroupId": "e", "Dialogues": [{"DialogueId": "e"}]}])",
                                R"({"Odd": {"IntValue": "much"}})");
    // Reading and loading each find their own faults; the loader's complaints go after the
    // reader's, and the text below relies on that order.
    std::ranges::move(model.LoadDialoguesFromList(files.dialogues), std::back_inserter(files.complaints));
    EXPECT_EQ(fmt::format("{}", fmt::join(files.complaints, "\n")),
              "DialogueData/dialogues.json: 1: Dialogues[0].StyleEnum: expected one of Normal, Focused, FTUEFocused, "
              "DailyEventFocused, DailyEventFocusedTutorial, DailyEventZoomIn, DailyEventZoomOut, found \"Loud\"\n"
              "DialogueData/requiredConditions.json: Odd: IntValue: expected a whole number, found \"much\"\n"
              "There are two dialogue groups \"a\"\n"
              "The dialogue group \"d\" requires the condition \"Odd\", which is missing");
    // The first a and e are left. The group b falls to its style, the second a to its repeated id,
    // and d to a condition that could not be read.
    EXPECT_EQ(model.DialogueGroups().size(), 2u);
    // One complaint for the text that breaks off and one for each of the four files that are not
    // given.
    EXPECT_EQ(DialogueFiles::Parse({{"dialogues", "[{"}}).complaints.size(), 5u);
}
