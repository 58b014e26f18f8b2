#pragma once
#include "game/debug/cheats/TestUtils.h"
#include "game/level/LevelServices.h"

// The bot's only access to the player's progress.
class AutobotRegularProgression {
public:
    explicit AutobotRegularProgression(LevelServices& services) : services(services) {}

    void SetLevel(int level) {
        TestUtils::LeaveEndOfContentEvent();
        services.player->SetLevelToPlay(level);
        services.levels.SetLevelIndex(level);
    }
    // The loaded level stays the last one when that is won: only the player's progress tells that the range is over.
    int GetLevel() const { return std::max(services.levels.LevelIndex(), services.player->ReachedLevel()); }

private:
    LevelServices& services;
};
