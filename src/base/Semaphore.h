#pragma once
#include "Task.h"

#include <deque>

// Lets a limited number of coroutines into a section at a time, in the order in which they asked.  Main thread only.
//   Semaphore::Slot slot = co_await saving.Acquire();
// A slot is given back when it is destroyed, so also when its coroutine throws, is cancelled or is stopped.
class Semaphore {
    struct State;

public:
    class Slot {
    public:
        Slot(Slot&&) = default;
        ~Slot() { Release(); }
        void Release();  // before its end; harmless the second time

    private:
        friend Semaphore;
        explicit Slot(std::weak_ptr<State> state) : state(std::move(state)) {}
        std::weak_ptr<State> state;
    };

    explicit Semaphore(int slots = 1) : state(std::make_shared<State>(slots)) {}
    Semaphore(const Semaphore&) = delete;

    Task<Slot> Acquire();  // cancelled when the semaphore is destroyed first
    int FreeSlots() const { return state->free; }

private:
    struct State {
        int free;
        std::deque<TaskSource<Slot>> waiting = {};
    };
    std::shared_ptr<State> state;
};
