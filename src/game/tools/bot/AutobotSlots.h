#pragma once
#include "BlockingUI.h"

// What the bot asks of features that may be missing.  A feature fills its slots in its start-up step, through
// Project().autobotController, which is empty for players.  An unfilled slot does nothing.
struct AutobotSlots {
    std::function<void()> acceptTermsOfService = [] {};           // if their popup is there
    std::function<bool()> isHomeFlowBusy = [] { return false; };  // false in other scenes
    std::function<bool()> tryBypassBlockingUI = TryBypassBlockingUI;
    std::function<void()> completeAllTutorials = [] {};
    std::function<void()> skipFirstTimeUserFlow = [] {};
    std::function<void()> resetWinStreak = [] {};
    std::function<std::optional<int>()> endOfContentBarrier = [] { return std::nullopt; };  // the first level beyond it
};
