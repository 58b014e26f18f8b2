#pragma once
#include "base/Base.h"

class MatchGameSceneController;

// Keeps the books of one attempt at a level: it hears from the match controller how that ends.
class IMatchTwoProgressListener : public Tracked {
public:
    ~IMatchTwoProgressListener() override = default;
};

// What the player has reached.
class ILevelProgress : public Tracked {
public:
    virtual int LevelToPlay() const = 0;
    virtual void SetLevelToPlay(int level) = 0;  // for testers

    // The one for the way in which the scene's level is played.
    virtual std::unique_ptr<IMatchTwoProgressListener> CreateProgressListener(MatchGameSceneController& scene) = 0;

    struct SaveRequest {
        std::string reason;
        bool immediate = false, forceOfflineSave = false;
    };
    virtual void RequestSave(const SaveRequest&) {}
};
