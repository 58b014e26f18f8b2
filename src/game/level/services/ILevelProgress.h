#pragma once
#include "base/Base.h"

class MatchGameSceneController;

// Records one attempt at a level.  The match controller tells it the outcome.
class IMatchTwoProgressListener : public Tracked {
public:
    ~IMatchTwoProgressListener() override = default;
};

// The player's progress through the levels.
class ILevelProgress : public Tracked {
public:
    virtual int LevelToPlay() const = 0;
    virtual void SetLevelToPlay(int level) = 0;  // for testers

    // The listener for the mode in which the current level is played.
    virtual std::unique_ptr<IMatchTwoProgressListener> CreateProgressListener(MatchGameSceneController& scene) = 0;

    struct SaveRequest {
        std::string reason;
        bool immediate = false, forceOfflineSave = false;
    };
    virtual void RequestSave(const SaveRequest&) {}
};
