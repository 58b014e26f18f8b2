/*
 * Walks the tree of rows: RunRow decides whether a row runs and whether it is waited for, and
 * RunContents does what its kind asks, going back to RunRow for the rows inside. The launch code
 * is recorded before a row's work, so that a failure can be traced to its step. Background tasks
 * that a later row waits for are kept in inBackground until then.
 */
#include "InitializationController.h"

#include "game/framework/scenes/TransitionService.h"
#include "game/startup/StartupOrder.h"

using RowKind = StartupRow::Kind;

InitializationController::InitializationController(GameSetup setup, Ref<Console> console)
    : benchmarker(setup.createBenchmarker("ExecuteStartupFlowRoutine")),
      startup(std::move(setup), console) {
    launchCodeHandler.Init();
}

Task<> InitializationController::ExecuteStartupFlowRoutine() {
    hasBegun = true;
    co_await NextFrame();  // the launcher is drawn before the work begins
    try {
        co_await Run(&StartupOrder::Get().services);
        co_await Run(&StartupOrder::Get().firstScene);
    } catch (...) { LogError(std::current_exception(), "the start-up"); }
}

Task<> InitializationController::ExecuteEditorFlowRoutine() { return Run(&StartupOrder::Get().editor); }

Task<> InitializationController::Run(Ref<const StartupRow> row) {
    hasBegun = true;
    benchmarker->Start();
    return RunRow(row, BenchmarkRunner(benchmarker, startup.setup.createBenchmarker));
}

Task<> InitializationController::RunGuarded(Ref<const StartupRow> group) {
    for (const StartupRow& row : group->rows) try {
            co_await RunRow(&row, BenchmarkRunner(benchmarker, startup.setup.createBenchmarker));
        } catch (...) { LogError(std::current_exception(), row.name); }
}

// Removes itself first, so that later transitions do not announce the first scene again.
void InitializationController::OnNextSceneLoaded(const std::string& sceneName) {
    Project().TransitionService->TransitionCompleteEvent.Remove(this, &InitializationController::OnNextSceneLoaded);
    Engine::Current().Root().alpha = 1;
    NotifyTransitionComplete(sceneName);
}

// Searches the groups at any depth. A WaitFor row bears the name of the row that it waits for.
static bool IsWaitedFor(const std::string& name, const StartupRow& within) {
    if (within.kind == RowKind::WaitFor) return within.name == name;
    return std::ranges::any_of(within.rows, [&](const StartupRow& row) { return IsWaitedFor(name, row); });
}

Task<> InitializationController::RunRow(Ref<const StartupRow> row, BenchmarkRunner runner) {
    // Asked anew for each row, so a step that sets isOver also stops the rest of the groups around
    // it.
    if (startup.isOver) co_return;
    RecordCode(row->code);
    if (row->kind == RowKind::Step && !bodies.contains(row->name)) co_return;
    Task<> task = runner.RunBenchmark(row->label, [this, row](auto inner) { return RunContents(row, inner); });
    if (!row->isInBackground)
        co_await task;
    else if (IsWaitedFor(row->name, StartupOrder::Get().services))
        inBackground[row->name] = task;  // a task that nobody holds logs its own failure
}

Task<> InitializationController::RunContents(Ref<const StartupRow> row, BenchmarkRunner runner) {
    switch (row->kind) {
    case RowKind::Step: co_await bodies.at(row->name)(startup); break;
    case RowKind::Frame: co_await NextFrame(); break;
    case RowKind::WaitFor:
        // The row may have been passed over for want of a body, and then there is no task to wait
        // for. A failure in the background is thrown here.
        if (inBackground.contains(row->name)) co_await inBackground[row->name];
        break;
    case RowKind::InOrder:
        for (const StartupRow& inner : row->rows) co_await RunRow(&inner, runner);
        break;
    case RowKind::Together:
        std::vector<Task<>> tasks;
        // Every row is begun before the first is waited for.
        for (const StartupRow& inner : row->rows) tasks.push_back(RunRow(&inner, runner));
        co_await WhenAll(tasks);
    }
}

// The codes of the shared-tech services are steps inside CreateSharedTechServices, and shown in its place.
void InitializationController::RecordCode(LaunchErrorCodes code) {
    // Codes 300 to 399 divide to 3 and go to the shared-tech code; 299 gives 2 and 400 gives 4,
    // which are critical codes. None sets nothing, so the code of an earlier row stays.
    if (int(code) / 100 == 3)
        launchCodeHandler.SetSharedTechCode(code);
    else if (code != LaunchErrorCodes::None)
        SetCriticalErrorCode(code);
}

// The binding must name every part of the order, so a part added there does not compile until it
// is listed here too.
static std::vector<std::string> AllStepNames() {
    const auto& [services, firstScene, connect, afterLogin, postConnect, reload, editor] = StartupOrder::Get();
    return StartupRows::InOrder("All", {services, firstScene, connect, afterLogin, postConnect, reload, editor})
        .StepNames();
}

std::vector<std::string> InitializationController::RowsWithoutBody() const {
    auto names = AllStepNames();
    std::erase_if(names, [&](const std::string& name) { return bodies.contains(name); });
    return names;
}

std::vector<std::string> InitializationController::BodiesWithoutRow() const {
    std::vector<std::string> names, rows = AllStepNames();
    for (const auto& [name, body] : bodies)
        if (std::ranges::count(rows, name) == 0) names.push_back(name);
    return names;
}
