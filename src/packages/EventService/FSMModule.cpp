/*
 * Runs a state machine whose states are given as data and callbacks. Initialise checks the states
 * and enters the first; each Update then follows the rules that hold until none does, and updates
 * the state it has reached. Initialise has to come first, since Update reads the current state.
 */
#include "FSMModule.h"

#include "InboxModule.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.EventService.FSMModule");
static constexpr int mostTransitions = 100;  // of one update: more are a circle

void FSMModule::Initialise(std::vector<FSMState> given) {
    states = std::move(given);
    for (const FSMState& state : states) {
        // Find returns the first state with an id, so a different address means a duplicate.
        // Looking up the destinations makes a missing one fail here and not in the middle of a
        // run.
        if (&Find(state.Id) != &state) throw std::logic_error(fmt::format("the state {} is there twice", state.Id));
        for (const FSMTransition& transition : state.Transitions) (void)Find(transition.DestinationStateId);
    }
    TransitionTo(states.at(0));
}

const FSMState& FSMModule::Find(const std::string& stateId) const {
    auto found = std::ranges::find(states, stateId, &FSMState::Id);
    if (found == states.end()) throw std::logic_error(fmt::format("there is no state {}", stateId));
    return *found;
}

void FSMModule::TransitionTo(const FSMState& next) {
    // The state's id serves as the notification's id, so walking through the states again after a
    // restart brings no old news. Terminated has an empty type, which the inbox ignores.
    if (!current || current->Category != next.Category)
        inbox.AddNotification({.Id = next.Id, .Type = Notification::GetTypeFromEventStateCategory(next.Category)});
    if (current && current->OnExit) current->OnExit();
    // Set before OnEnter runs, so that CurrentState already gives the new state there.
    current = &next;
    if (next.OnEnter) next.OnEnter();
}

void FSMModule::Update() {
    for (int count = 0; count < mostTransitions; ++count) {
        auto taken = std::ranges::find_if(current->Transitions,
                                          [](const FSMTransition& transition) { return transition.TransitionRule(); });
        if (taken == current->Transitions.end()) {
            if (current->OnUpdate) current->OnUpdate();
            return;
        }
        debug.Verbose("[EventService - FSM '{}'] State transition: '{} > {}'.", id, current->Id,
                      taken->DestinationStateId);
        TransitionTo(Find(taken->DestinationStateId));
    }
    throw std::logic_error(fmt::format("the states lead in a circle through {}", current->Id));
}
