#pragma once
#include "AutobotBalanceReporter.h"

ENUM(AutobotGameplayMode, BestMove, Skip, MonteCarlo, Balancing);

// All that the bot knows of a game: how to tell where the game is, and how to move it one step on.
struct ClientActionMap {
    using Action = std::function<void()>;

    std::string id, description;
    std::vector<std::pair<AutobotGameplayMode, Action>> modeToActionMap;  // in the order in which testers see them
    std::function<void(int)> setLevel;                                    // makes it the level to play next
    Action tryProgressToGameplay, tryResolvebootflow;
    std::function<int()> getCurrentLevel;
    std::function<bool()> inGameplay, inBootflow;
    std::function<std::string()> getCurrentMoveDescriptor;                    // may be empty
    std::function<std::optional<AutobotLevelAttempt>()> captureLevelAttempt;  // of the level that has just ended
    bool canUpdateLevels = false;                                             // the bot may set levels and count passes

    Action GetActionForMode(AutobotGameplayMode mode) const {  // empty for a mode without one
        auto found = std::ranges::find_if(modeToActionMap, [&](auto& each) { return each.first == mode; });
        return found == modeToActionMap.end() ? nullptr : found->second;
    }
};
