#include "Semaphore.h"

Task<Semaphore::Slot> Semaphore::Acquire() {
    if (state->free == 0) return state->waiting.emplace_back().task;
    --state->free;
    TaskSource<Slot> source;
    source.Finish(Slot(state));
    return source.task;
}

void Semaphore::Slot::Release() {
    std::shared_ptr<State> owner = std::exchange(state, {}).lock();
    if (!owner) return;
    if (owner->waiting.empty()) {
        ++owner->free;
        return;
    }
    // When that waiter has given up, the slot is destroyed with its task, and so goes on to the next.
    TaskSource<Slot> next = std::move(owner->waiting.front());
    owner->waiting.pop_front();
    next.Finish(Slot(owner));
}
