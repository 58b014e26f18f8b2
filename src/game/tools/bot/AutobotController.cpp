#include "AutobotController.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/level/MatchGameSceneController.h"
#include "game/level/popups/LevelCompletePopup.h"
#include "game/level/popups/LevelLostPopup.h"
#include "game/level/popups/OutOfMovesPopupView.h"
#include "game/level/popups/TimeAttackLosePopup.h"
#include "packages/BuildManager/Build.h"
#include "packages/DebugMenuSystem/DebugFolders.h"

static void SaveAutobotScreenshot(const std::string& name) {
    std::string file = DebugFolders::Current().player.parent_path() / name;
    auto picture = Engine::Current().Screenshot();
    if (!picture || !SavePicture(*picture, file)) Log(LogLevel::Error, "Could not save the screen to " + file);
}

AutobotController::AutobotController(AutobotGameplaySettings settings, LevelServices& services, Console& console)
    : services(services),
      autobotService([this] { return GetLevelCount(); }),
      progression(services),
      autobotTransitionController([this] { return TryBypassBlockingUI(); }, autobotService, slots),
      autobotBootFlowController(slots),
      autobotGameplayController(
          std::move(settings), [this] { return TryBypassBlockingUI(); }, autobotService, slots, services, console) {
    ServiceManager::Add(autobotService);
    if (!Build::IsProduction()) autobotService.saveScreenshot = SaveAutobotScreenshot;
    autobotService.started.Add(this, &AutobotController::OnStarted);
    autobotService.stopped.Add(this, &AutobotController::OnStopped);
    AddRegularProgressionModel();
}

void AutobotController::AddRegularProgressionModel() {
    using enum AutobotGameplayMode;
    AutobotGameplayController& gameplay = autobotGameplayController;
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
    if (scene && scene->IsActive() && scene->IsPlaying() && scene->Controller().IsOver())
        autobotTransitionController.LeaveForMainMenuScene();
}

static bool EndsAnAttempt(Ref<AbstractPopupController> popup) {
    return popup.As<LevelCompletePopup>() || popup.As<OutOfMovesPopupView>() || popup.As<TimeAttackLosePopup>()
           || popup.As<LevelLostPopup>();  // comes first where no extra moves are on offer
}

bool AutobotController::TryBypassBlockingUI() {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    Ref<AbstractPopupController> popup = popups ? popups->CurrentPopup() : nullptr;
    if (!popup) return !slots.tryDismissTutorial();
    if (popup->IsClosing()) return false;
    if (EndsAnAttempt(popup)) autobotGameplayController.OnGameplayFinished();
    if (!slots.tryPressPopup(*popup)) popup->OnCloseButtonPressed();
    return false;
}

// Balancing stays in the level's scene; the other modes pass through the home screen, as a player does.
void AutobotController::TryProgressToGameplay() {
    bool isBalancing = autobotService.IsBalancing();
    if (!isBalancing && !autobotTransitionController.TryMoveToMainMenuScene()) return;
    slots.resetWinStreak();
    TryBypassBlockingUI();
    Ref<MatchGameSceneController> scene = services.matchGame.MatchGameSceneController;
    if (isBalancing && scene && !Project().TransitionService->IsTransitioning()) return scene->ReInitScene();
    autobotTransitionController.TryProgressToGameScene();
}
