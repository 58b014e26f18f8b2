/*
 * Wires the bot to the game. The constructor builds the helpers around one shared AutobotService,
 * registers it and gives it a map of callbacks, through which the service drives the progression,
 * boot-flow, transition and gameplay controllers. While the service runs, services.autobot tells
 * the rest of the game whether it is balancing or playing; stopping sets it to Off.
 */
#include "AutobotController.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/level/MatchGameSceneController.h"
#include "packages/BuildManager/Build.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/DebugMenuSystem/DebugFolders.h"

static void SaveAutobotScreenshot(const std::string& name) {
    std::string file = DebugFolders::Current().player.parent_path() / name;
    auto picture = Engine::Current().Screenshot();
    if (!picture || !SavePicture(*picture, file)) Log(LogLevel::Error, "Could not save the screen to " + file);
}

// The helpers keep references to slots, the service and services, so those members must stay
// declared before them. The level count goes in as a function because it depends on a slot that is
// filled only later.
AutobotController::AutobotController(AutobotGameplaySettings settings, LevelServices& services, Console& console)
    : services(services),
      autobotService([this] { return GetLevelCount(); }),
      progression(services),
      autobotTransitionController(autobotService, slots),
      autobotBootFlowController(slots),
      autobotGameplayController(std::move(settings), autobotService, slots, services, console) {
    ServiceManager::Add(autobotService);
    autobotService.writeToLog = console.Unfiltered();
    // Where this stays empty, the debug page offers no screenshot toggle.
    if (!Build::IsProduction()) autobotService.saveScreenshot = SaveAutobotScreenshot;
    autobotService.started.Add(this, &AutobotController::OnStarted);
    autobotService.stopped.Add(this, &AutobotController::OnStopped);
    AddRegularProgressionModel();
}

void AutobotController::AddRegularProgressionModel() {
    using enum AutobotGameplayMode;
    // A reference to the member, not a local object, so the lambdas that capture it still work
    // after this method has returned.
    AutobotGameplayController& gameplay = autobotGameplayController;
    // BestMove and Balancing share one action; the gameplay controller asks the service which of
    // the two is on.
    autobotService.AddClientActionMap({
        .id = "Main Progression",
        .description = "This bot will iterate through levels by skipping or playing simple moves",
        .modeToActionMap = {{Skip, [&gameplay] { gameplay.PerformDebugWin(); }},
                            {BestMove, [&gameplay] { gameplay.TryPerformBestMove(); }},
                            {Balancing, [&gameplay] { gameplay.TryPerformBestMove(); }}},
        .setLevel = [this](int level) { progression.SetLevel(level); },
        .tryProgressToGameplay = [this] { TryProgressToGameplay(); },
        .tryResolvebootflow = [this] { autobotBootFlowController.TryResolveBootFlow(); },
        .getCurrentLevel = [this] { return progression.GetLevel(); },
        .inGameplay = [&gameplay] { return gameplay.InGameplay(); },
        .inBootflow = [this] { return autobotBootFlowController.IsBooting(); },
        .getCurrentMoveDescriptor = [&gameplay] { return gameplay.GetLastMoveDescriptor(); },
        .captureLevelAttempt = [&gameplay] { return gameplay.GetLastAttempt(); },
        .canUpdateLevels = true,
    });
}

// The barrier is the first level that can't be played, hence the minus one: with 500 levels and a
// barrier at 301 the result is 300, with a barrier at 600 it stays 500.
int AutobotController::GetLevelCount() const {
    auto barrier = slots.endOfContentBarrier();
    return barrier ? std::min(services.levels.GetLevelCount(), *barrier - 1) : services.levels.GetLevelCount();
}

void AutobotController::OnStarted() {
    services.autobot = autobotService.IsBalancing() ? AutobotMode::Balancing : AutobotMode::Playing;
}

// The bot closes a level's last popup without choosing anything, which would leave the tester on a dead board.
void AutobotController::OnStopped() {
    services.autobot = AutobotMode::Off;
    Ref<MatchGameSceneController> scene = services.matchGame.MatchGameSceneController;
    // Only a level that is decided while its scene is still up is left. One in play stays as it
    // is, and the tester can go on with it.
    if (scene && scene->IsActive() && scene->IsPlaying() && scene->Controller().IsOver())
        autobotTransitionController.LeaveForMainMenuScene();
}

// Balancing stays in the level's scene; the other modes pass through the home screen, as a player does.
void AutobotController::TryProgressToGameplay() {
    bool isBalancing = autobotService.IsBalancing();
    // False also when this very call has begun the move home, so the rest waits for a later call.
    if (!isBalancing && !autobotTransitionController.TryMoveToMainMenuScene()) return;
    slots.resetWinStreak();
    slots.tryBypassBlockingUI();
    Ref<MatchGameSceneController> scene = services.matchGame.MatchGameSceneController;
    // A level's scene that is already there is set up afresh, without a transition. The first
    // balancing level has none yet and goes through the transition below, which does nothing while
    // another one is under way.
    if (isBalancing && scene && !Project().TransitionService->IsTransitioning()) return scene->ReInitScene();
    autobotTransitionController.TryProgressToGameScene();
}
