#pragma once
#include "base/Base.h"

// The end-of-content event: the league for players who have won all levels.
class IHomeLeague : public Tracked {
public:
    struct State {
        bool isActive = false, isVisible = false;
        bool needsIntro = false, willEnterEoc = false, showUnlockSoon = false;
        std::optional<int> stage = {}, stageBeforeWin = {};
    };
    virtual std::optional<State> LeagueState() const = 0;  // empty: no such event is running
    virtual void ResetHidden() {}                          // the rewards that were waiting have been handed out
};
