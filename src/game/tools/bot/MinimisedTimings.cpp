/*
 * Swaps the global timings for fast ones on construction and puts the saved values back on
 * destruction. The playback of a level belongs to its scene, so SpeedUpPlayback handles it apart,
 * once the scene exists.
 */
#include "MinimisedTimings.h"

#include "engine/Engine.h"
#include "game/level/MatchGameSceneController.h"
#include "packages/CoreDebugLayer/Console.h"

MinimisedTimings::MinimisedTimings(Console& console, LogLevel leastLogged)
    : console(console),
      logLevelBefore(console.GetLogLevel()),
      timeScaleBefore(std::exchange(MainLoop::Current().timeScale, timeScale)),
      frameRateBefore(std::exchange(Engine::Current().frameRate, 0)) {
    // This only ever raises the level: a console whose own level is higher keeps it.
    console.SetLogLevel(std::max(logLevelBefore, leastLogged));
}

MinimisedTimings::~MinimisedTimings() {
    console.SetLogLevel(logLevelBefore);
    Engine::Current().loop.timeScale = timeScaleBefore;
    Engine::Current().frameRate = frameRateBefore;
    if (!scene || !scene->IsPlaying()) return;
    scene->BoardsPlayback().settings = playbackBefore;
    scene->BoardsPlayback().director.minimiseTimings = false;
}

void MinimisedTimings::SpeedUpPlayback(MatchGameSceneController& newScene) {
    scene = &newScene;
    PlaybackSettings& settings = scene->BoardsPlayback().settings;
    // Saved before the first change. A further scene replaces the copy, so the destructor restores
    // the latest scene only.
    playbackBefore = settings;
    settings.playbackSpeed = 500;
    settings.claimObjectiveDuration = settings.heroMode.timeBetweenSpawns = settings.heroMode.beamParticleDuration = 0;
}
