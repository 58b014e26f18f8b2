#pragma once
#include "game/level/MatchGameSceneController.h"

// Records one attempt at a level in the player's models and in the level's account.  The attempt counts from the moment
// the listener is made.  Each way of playing has a listener of its own.
class IMatchTwoProgressListener : public Tracked {
public:
    static std::unique_ptr<IMatchTwoProgressListener> Create(Level& level, WayOfPlaying way, LevelServices& services);
    ~IMatchTwoProgressListener() override = default;

protected:
    IMatchTwoProgressListener(Level& level, LevelServices& services);
    virtual void Record(LevelOutcome outcome) = 0;

    Level& level;
    LevelServices& services;
};
