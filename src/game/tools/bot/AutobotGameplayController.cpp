/*
 * Plays the level that is on the screen. The signal for entering a level marks it as the bot's and
 * prepares it; then each action asked for by the service first passes SceneReadyForAction, which
 * finds out whether the board can take it. The signal for leaving, or the service's stop, clears
 * the level's state. In balancing, a clock started on entry also lets the bot give up a level that
 * takes too long.
 */
#include "AutobotGameplayController.h"

#include "game/framework/Refs.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/level/Match3UIController.h"
#include "game/level/MatchGameSceneController.h"
#include "game/match/AutobotMove.h"
#include "game/playback/GridInputListener.h"

AutobotGameplayController::AutobotGameplayController(AutobotGameplaySettings settings, AutobotService& autobotService,
                                                     const AutobotSlots& slots, LevelServices& services,
                                                     Console& console)
    : settings(std::move(settings)),
      autobotService(autobotService),
      slots(slots),
      services(services),
      console(console) {
    Project().SignalBus->Subscribe<MatchGameEnteredSignal>(this, &AutobotGameplayController::OnGameplayStarted);
    Project().SignalBus->Subscribe<MatchGameExitingSignal>(this, &AutobotGameplayController::OnGameplayFinished);
    autobotService.stopped.Add(this, &AutobotGameplayController::OnServiceStopped);
}

// ---- A level's beginning and end ----

// A level that was on its way before the bot chose one is not the bot's: the next step leaves it.
void AutobotGameplayController::OnGameplayStarted() {
    // A repeated signal for a level already in hand is ignored as well, so it doesn't restart the
    // clock for stuck levels.
    if (!autobotService.Enabled() || !autobotService.HasSetInitialLevel() || inGameplay) return;
    inGameplay = true;
    // The clock runs from the entry into the level, not from the first move, so waiting for the
    // board counts too.
    lastTimeLevelStarted = MainLoop::Current().realTime;
    MatchGameSceneController& scene = *services.matchGame.MatchGameSceneController;
    if (autobotService.IsBalancing() && settings.OverridesMoves()) {
        scene.Controller().level.SetMoveCount(settings.maxMovesAllowed);
        scene.Interface().RefreshMovesUI();
    }
    if (autobotService.IsBalancing() || autobotService.Settings().minimiseTimings) MinimiseTimings(scene);
    slots.completeAllTutorials();
    slots.skipFirstTimeUserFlow();
}

void AutobotGameplayController::MinimiseTimings(MatchGameSceneController& scene) {
    // Made at the first level that needs it and kept until the service stops. The log level is
    // therefore fixed for the run, while the playback is sped up for each level's scene anew.
    if (!minimisedTimings)
        minimisedTimings.emplace(console, autobotService.Settings().shouldLog ? LogLevel::Info : LogLevel::Warn);
    minimisedTimings->SpeedUpPlayback(scene);
}

void AutobotGameplayController::OnGameplayFinished() {
    if (!inGameplay) return;
    // The state is cleared before the service is told, so a second call for the same level returns
    // above, even one that comes from within the service.
    ForgetLevel();
    autobotService.OnGameplayEnded();
}

void AutobotGameplayController::OnServiceStopped() {
    ForgetLevel();
    minimisedTimings.reset();
}

// The start time is left alone here; the next level's start overwrites it.
void AutobotGameplayController::ForgetLevel() {
    startCalled = inGameplay = false;
    lastMoveDescription.clear();
}

std::optional<AutobotLevelAttempt> AutobotGameplayController::GetLastAttempt() const {
    MatchGameController* match = services.matchGame.MatchGameController();
    if (!match) return {};
    const LevelAccountData& account = match->level.account;
    if (!match->IsOver())
        return {};  // a loss is counted only once no offer to play on is taken, and the bot takes none
    // In balancing, an override of 50 moves with 12 remaining gives 38 used. A level whose
    // MovesStarting is 0 reports 0 used, whatever the override.
    int moves =
        settings.OverridesMoves() && account.MovesStarting > 0 ? settings.maxMovesAllowed : account.MovesStarting;
    // Can be null for a level that the library doesn't know; the attempt then has an empty
    // filename.
    auto* description = services.levels.Library().GetLevelDescription(account.LevelId);
    return AutobotLevelAttempt{.levelID = account.LevelId,
                               .movesUsed = moves > 0 ? moves - account.MovesRemaining : 0,
                               .movesRemaining = account.MovesRemaining,
                               .passed = account.Outcome == LevelOutcome::Won,
                               .score = match->level.scoreController.score,
                               .filename = description ? description->filename : "",
                               .stars = match->level.scoreController.GetNumberOfStars()};
}

// ---- Actions ----

// Empty while something covers the board, the board is busy or the level is decided.  The first action in a level is
// spent on telling the service.
Ref<MatchGameSceneController> AutobotGameplayController::SceneReadyForAction() {
    if (!slots.tryBypassBlockingUI()) return nullptr;
    Ref<MatchGameSceneController> scene = services.matchGame.MatchGameSceneController;
    if (!scene) {
        Log(LogLevel::Error, "AutobotGameplayController Cannot find MatchGameSceneController class to allow debug win");
        return nullptr;
    }
    if (!scene->IsReadyForGameplay() || !scene->Controller().IsWaitingForMove()) return nullptr;
    // The exchange returns the old value: false on the first ready call, which goes on to tell the
    // service and returns empty, and true on later ones, which get the scene. ForgetLevel sets it
    // back for the next level.
    if (std::exchange(startCalled, true)) return scene;
    autobotService.OnGameplayStarted();
    return nullptr;
}

void AutobotGameplayController::PerformDebugWin() {
    Ref<MatchGameSceneController> scene = SceneReadyForAction();
    if (!scene) return;
    scene->ForceLevelWin();
    lastMoveDescription = "Action: Debug Win";
}

static std::string DescribeMove(const AutobotMove& move, const GridResolver& board) {
    auto* entity = board.CurrentResolutionStage().model.FindAt(move.cell, GridEntityRuleID::Tappable);
    std::string tapped = entity ? fmt::format("{} {} {}", entity->GridEntityTemplateID.ToText(), entity->ID.ToString(),
                                              entity->Origin().ToString())
                                : "";
    return fmt::format("Tap {} Score: {}", tapped, move.score);
}

void AutobotGameplayController::TryPerformBestMove() {
    // Comes before the readiness check, because a board that never gets ready would end the method
    // there and never be given up.
    if (autobotService.IsBalancing()) GiveUpIfStuck();
    Ref<MatchGameSceneController> scene = SceneReadyForAction();
    if (!scene) return;
    if (!autobotService.IsBalancing()) scene->DebugAddMoves(1);  // so that it never runs out
    const GridResolver& board = *scene->Controller().level.resolver;
    AutobotMove move = FindBestMove(board, settings);
    // Described before the tap, while the tapped entity is still on the board to be looked up.
    lastMoveDescription = DescribeMove(move, board);
    scene->Board().Object().GetInParents<GridInputListener>()->OnAutobotTapped(move.cell);
}

void AutobotGameplayController::GiveUpIfStuck() {
    if (!lastTimeLevelStarted) return;
    // Both times are cut to whole seconds first. Started at 10.9 and asked at 71.1, this gives 71
    // - 10 = 61, so a limit of 60 is passed although 60.2 seconds went by.
    int seconds = int(MainLoop::Current().realTime) - int(*lastTimeLevelStarted);
    if (float(seconds) <= settings.maxSecondsWithoutLevelCompletitionToTerminate) return;
    // Makes giving up happen once per level: further calls return at the top until another level
    // starts the clock.
    lastTimeLevelStarted.reset();
    // Done before the loss is forced, so the service already has the raised iteration when the
    // level's end reaches it.
    autobotService.ForceIterationForCurrentLevelToMax();
    services.matchGame.MatchGameSceneController->ForceLevelLose();
    // A warning and not an error, because AutomatedBalancing ends its whole run at the first
    // error.
    Log(LogLevel::Warn, fmt::format("Autobot appears to have been stuck for {} seconds, Force losing level", seconds));
    levelStuck.Raise();
}
