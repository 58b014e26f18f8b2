#pragma once
#include "game/level/LevelServices.h"
#include "game/save/models/events/MiniGamesProgressModel.h"

struct HomeServices;

// Decides what the play button says: a level of the game, a stage of the side map or of a league, a mini-game, or that
// more levels are coming.
class PlayCaptions {
public:
    struct Caption {
        std::string key;
        std::optional<int> number = {};
        LevelSelectionUI difficulty = LevelSelectionUI::Default;
        bool operator==(const Caption&) const = default;
    };

    PlayCaptions(LevelServices& services, const HomeServices& home, std::string levelKey, std::string unlockKey)
        : services(services),
          home(home),
          levelKey(std::move(levelKey)),
          unlockKey(std::move(unlockKey)) {}

    Caption Now() const;
    Caption BeforeWin() const;  // what it said before the last level, if that was won; else as Now
    MiniGameProgressModel* AvailableMiniGameProgress() const;  // null: no mini-game is available

private:
    Caption OfLevel(int level) const;
    std::string MiniGameKey() const;

    LevelServices& services;
    const HomeServices& home;
    const std::string levelKey, unlockKey;
};
