#pragma once
#include "base/Base.h"

// The end-of-content event: the league for players who have won all levels.
class IEndOfContentAtHome {
public:
    virtual ~IEndOfContentAtHome() = default;
    struct State {
        bool isActive = false, isVisible = false;
        bool needsIntro = false, willEnterEoc = false, showUnlockSoon = false;
        std::optional<int> stage = {}, stageBeforeWin = {};
    };
    virtual std::optional<State> LeagueState() const = 0;  // empty: no such event is running
    virtual void ResetHidden() {}                          // the rewards that were waiting have been handed out

    // The player begins to furnish.  If the league's own scenery hides the kitchen, it goes behind a curtain, and
    // `onGone` is called once that has closed.  False: nothing is in the way, and `onGone` is never called.
    virtual bool MakeWayForKitchen(std::function<void()> /*onGone*/) { return false; }
    virtual bool ReturnAfterKitchen() { return false; }  // true: it comes back, behind the same curtain
};
