#pragma once
#include "base/Base.h"

// The event that takes over after the last level, as the player's progress sees it.
class IEndOfContent {
public:
    virtual ~IEndOfContent() = default;
    struct State {
        std::optional<int> levelIndex;  // the level that the event has chosen, without a win offset
        int barrierLevel = 0;           // the main progression goes no further
        bool isActiveAndVisible = false;
    };
    virtual std::optional<State> EndOfContentState() const = 0;  // of the event, active or not; empty: there is none
};
