#pragma once
#include "Startup.h"
#include "StartupRow.h"
#include "game/framework/application/LaunchCodeHandler.h"

// Runs the start-up: it walks the rows of StartupOrder.cpp, records their launch codes and calls their bodies.  It
// knows no feature.
class InitializationController : public Tracked {
public:
    InitializationController(GameSetup setup, Ref<Console> console);

    // All services, then the first scene.  An exception ends it and is logged, which brings up the error screen.
    Task<> ExecuteStartupFlowRoutine();
    Task<> ExecuteEditorFlowRoutine();      // the level editor's services and its scene; throws what a body throws
    Task<> Run(Ref<const StartupRow> row);  // one part of the order; throws what a body throws
    Task<> RunGuarded(Ref<const StartupRow> group);  // a row that fails is logged, and the next one follows
    bool HasBegun() const { return hasBegun; }

    Event<std::string> TransitionCompleteEvent;  // once, with the name of the first scene
    void NotifyTransitionComplete(const std::string& sceneName) { TransitionCompleteEvent.Raise(sceneName); }
    void OnNextSceneLoaded(const std::string& sceneName);  // the same, as a listener that then removes itself
    void SetCriticalErrorCode(LaunchErrorCodes code) { launchCodeHandler.SetCriticalErrorCode(code); }

    std::vector<std::string> RowsWithoutBody() const;
    std::vector<std::string> BodiesWithoutRow() const;  // misspelt names: they would never run

    StartupBodies bodies = ShippedStartupBodies();  // a test may replace some
    LaunchCodeHandler launchCodeHandler;
    const std::shared_ptr<IBenchmarker> benchmarker;
    Startup startup;

private:
    Task<> RunRow(Ref<const StartupRow> row, BenchmarkRunner runner);
    Task<> RunContents(Ref<const StartupRow> row, BenchmarkRunner runner);
    void RecordCode(LaunchErrorCodes code);

    std::map<std::string, Task<>> inBackground;  // those that a later row waits for
    bool hasBegun = false;
};
