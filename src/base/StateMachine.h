#pragma once
// States named by text.  Entering one runs its actions; then the first of its rules that holds leads on, until none
// does.
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

struct StateTransitionRule {
    std::function<bool()> predicate;
    std::string nextStateID;
    const struct State* nextState = nullptr;  // found by Start
};

struct State {
    std::string ID;
    std::vector<std::function<void()>> actions = {};
    std::vector<StateTransitionRule> TransitionRules = {};  // asked in this order
};

class StateMachine {
public:
    StateMachine() = default;
    StateMachine(const StateMachine&) = delete;  // rules point to states

    void RegisterStates(std::vector<State> states);  // throws when an id is there already
    void Start(const std::string& initialStateID);   // runs no action; throws when a state that is named is missing

    void InvokeStateActionsUntilSettled();  // throws after `mostTransitions`: the rules run in a circle
    bool ResolveTransitionRulesOnce();      // takes at most one transition; false when no rule holds

    const std::string& CurrentStateID() const;  // "" before the start

    int mostTransitions = 10'000;

private:
    const State& Find(const std::string& id, const std::string& user) const;
    void InvokeStateActions() const;
    std::unordered_map<std::string, State> states;
    const State* currentState = nullptr;
};
