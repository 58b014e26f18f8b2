#pragma once
#include "game/playback/PlaybackSettings.h"

class Console;
class MatchGameSceneController;

// While it lives, a level runs as fast as it can: ten times the time scale, instant playback, no frame cap and a quiet
// log.  It puts back what it found.  Warnings and errors are always logged, since they are what a test run is for.
class MinimisedTimings {
public:
    static constexpr double timeScale = 10;

    MinimisedTimings(Console& console, LogLevel leastLogged);
    ~MinimisedTimings();
    MinimisedTimings(const MinimisedTimings&) = delete;

    void SpeedUpPlayback(MatchGameSceneController& scene);  // for each level anew

private:
    Console& console;
    const LogLevel logLevelBefore;
    const double timeScaleBefore;
    const int frameRateBefore;
    Ref<MatchGameSceneController> scene;
    PlaybackSettings playbackBefore;
};
