#include "base/StateMachine.h"

#include <gtest/gtest.h>

static bool Yes() { return true; }

TEST(StateMachine, RunsActionsAlongTheFirstRulesThatHold) {
    std::string ran;
    bool open = false;
    auto say = [&](const char* text) { return [&ran, text] { ran += text; }; };
    StateMachine machine;
    machine.RegisterStates({
        {"A", {say("a")}, {{[&] { return open; }, "C"}, {Yes, "B"}, {Yes, "A"}}},
        {"B", {say("b"), [&] { open = true; }}, {{[&] { return open; }, "C"}}},  // sees what its actions did
        {"C", {say("c")}, {{[&] { return !open; }, "A"}}},
    });
    EXPECT_EQ(machine.CurrentStateID(), "");
    machine.Start("A");
    EXPECT_EQ(ran, "");
    machine.InvokeStateActionsUntilSettled();
    EXPECT_EQ(ran, "abc");
    EXPECT_EQ(machine.CurrentStateID(), "C");
    machine.InvokeStateActionsUntilSettled();
    EXPECT_EQ(ran, "abcc");
}

TEST(StateMachine, NamesWhatIsWrong) {
    auto errorOf = [](std::vector<State> states) -> std::string {
        try {
            StateMachine machine;
            machine.RegisterStates(std::move(states));
            machine.Start("A");
            machine.InvokeStateActionsUntilSettled();
            return "";
        } catch (const std::exception& error) { return error.what(); }
    };
    EXPECT_EQ(errorOf({{"A"}, {"A"}}), "there are two states \"A\"");
    EXPECT_EQ(errorOf({{"A", {}, {{Yes, "B"}}}}), "state \"A\" leads to \"B\", which is no state");
    EXPECT_EQ(errorOf({{"A", {}, {{Yes, "A"}}}}), "the states run in a circle through \"A\"");
}
