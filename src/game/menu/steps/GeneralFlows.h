/*
 * Two small flows to put into a sequence: one ends after a given time, the other after a single
 * call.
 */
#pragma once
#include "game/framework/Flow.h"

// Only waits.
class TimeOutFlow : public Flow {
public:
    explicit TimeOutFlow(float timeout) : timeout(timeout) {}
    std::string GetFlowName() const override { return "TimeOutFlow"; }
    Routine Run() override { co_await Seconds(timeout); }

private:
    const float timeout;
};

// Calls a function, and ends.
class SingleActionFlow : public Flow {
public:
    explicit SingleActionFlow(std::function<void()> singleAction) : singleAction(std::move(singleAction)) {}
    std::string GetFlowName() const override { return "SingleActionFlow"; }
    // The co_return makes this a coroutine, though it never waits for anything.
    Routine Run() override { co_return singleAction(); }

private:
    const std::function<void()> singleAction;
};
