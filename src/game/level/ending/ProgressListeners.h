#pragma once
#include "game/level/MatchGameSceneController.h"

// Records one attempt at a level in the player's models and in the level's account.  The attempt counts from the moment
// the listener is made.  Each way of playing has a listener of its own, and LevelEnd tells it how the level has ended.
class IMatchTwoProgressListener {
public:
    static std::unique_ptr<IMatchTwoProgressListener> Create(Level& level, WayOfPlaying way, LevelServices& services);
    virtual ~IMatchTwoProgressListener() = default;
    virtual void Record(LevelOutcome outcome) = 0;  // a win moves the player on, and asks for a save

protected:
    IMatchTwoProgressListener(Level& level, LevelServices& services) : level(level), services(services) {}

    Level& level;
    LevelServices& services;
};
