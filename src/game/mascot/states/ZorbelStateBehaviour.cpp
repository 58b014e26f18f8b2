/*
 * Passes the Animator's left and entered events on to the behaviours whose state bears the same
 * name.
 */
#include "ZorbelStateBehaviour.h"

int ZorbelStateBehaviour::Random(int count) { return RandomNumberProvider().Next(count); }

template<class Function> void ZorbelStates::Tell(const std::string& state, Function function) {
    Ref<Animator> states = Object().Get<Animator>();
    for (auto& behaviour : Object().GetAll<ZorbelStateBehaviour>())
        if (behaviour && behaviour->state == state)
            Guard("a state of Zorbel", [&] { ((*behaviour).*function)(*states); });
}

void ZorbelStates::Created() {
    Ref<Animator> states = Object().Get<Animator>();
    // Nothing is subscribed without an Animator, and Tell, which is called only from these
    // handlers, relies on that when it dereferences its own.
    if (!states) return;
    states->left.Add(this, [this](const std::string& state) { Tell(state, &ZorbelStateBehaviour::OnStateExit); });
    states->entered.Add(this, [this](const std::string& state) { Tell(state, &ZorbelStateBehaviour::OnStateEnter); });
}
