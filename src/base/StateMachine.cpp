#include "StateMachine.h"

void StateMachine::RegisterStates(std::vector<State> added) {
    for (State& state : added) {
        std::string id = state.ID;
        if (!states.emplace(id, std::move(state)).second)
            throw std::invalid_argument("there are two states \"" + id + "\"");
    }
}

const State& StateMachine::Find(const std::string& id, const std::string& user) const {
    auto found = states.find(id);
    if (found == states.end()) throw std::invalid_argument(user + " leads to \"" + id + "\", which is no state");
    return found->second;
}

void StateMachine::Start(const std::string& initialStateID) {
    for (auto& [id, state] : states)
        for (StateTransitionRule& rule : state.TransitionRules)
            rule.nextState = &Find(rule.nextStateID, "state \"" + id + "\"");
    currentState = &Find(initialStateID, "the start");
}

void StateMachine::InvokeStateActions() const {
    for (auto& action : currentState->actions) action();
}

bool StateMachine::ResolveTransitionRulesOnce() {
    for (const StateTransitionRule& rule : currentState->TransitionRules) {
        if (!rule.predicate()) continue;
        currentState = rule.nextState;
        InvokeStateActions();
        return true;
    }
    return false;
}

void StateMachine::InvokeStateActionsUntilSettled() {
    InvokeStateActions();
    for (int transitions = 0; ResolveTransitionRulesOnce(); ++transitions)
        if (transitions == mostTransitions)
            throw std::runtime_error("the states run in a circle through \"" + currentState->ID + "\"");
}

const std::string& StateMachine::CurrentStateID() const {
    static const std::string none;
    return currentState ? currentState->ID : none;
}
