#pragma once
#include "EventStateCategory.h"

class InboxModule;

struct FSMTransition {
    std::string DestinationStateId;
    std::function<bool()> TransitionRule;
};

struct FSMState {
    std::string Id;
    EventStateCategory Category = EventStateCategory::Loading;
    std::vector<FSMTransition> Transitions = {};  // the first whose rule holds is taken
    std::function<void()> OnEnter = {}, OnUpdate = {}, OnExit = {};
};

// Leads an event through its states.  Nothing of it is saved: each run begins at the first state and walks on by the
// rules.  Entering another category is news for the inbox.
class FSMModule {
public:
    FSMModule(std::string id, InboxModule& inbox) : id(std::move(id)), inbox(inbox) {}

    void Initialise(std::vector<FSMState> states);  // enters the first; throws when a state is missing or there twice
    void Update();  // goes on until no rule holds; only the state where that ends is updated

    const FSMState& CurrentState() const { return *current; }  // there is one after Initialise

private:
    const FSMState& Find(const std::string& stateId) const;
    void TransitionTo(const FSMState& next);

    const std::string id;  // for the log
    InboxModule& inbox;
    std::vector<FSMState> states;
    const FSMState* current = nullptr;
};
