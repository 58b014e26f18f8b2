/*
 * Drives one level frame by frame. A tap or another request sets isResolutionRequested; Update
 * then starts the worker, takes its result and passes it to playback, and CheckLevelEnd reports
 * the outcome once nothing is left to resolve or show. While the worker runs, it works on the
 * level's resolver and states, so OnTapped and the checks for the end first make sure that it is
 * idle. InvokedLevelWonOrLost and InvokedLevelComplete keep an outcome from being told twice;
 * playing on clears the first.
 */
#include "MatchGameController.h"

#include "MatchGameStates.h"
#include <filesystem>

MatchGameController::MatchGameController(std::shared_ptr<const MatchContent> content, LevelSetup setup,
                                         IPlayback& playback, bool isResolvedBesideTheGame)
    : level(std::move(content), std::move(setup)),
      playback(playback),
      worker(isResolvedBesideTheGame) {
    playback.ShowBoard(*level.resolver);
    if (level.setup.provider) level.setup.provider->SetCurrent(this);
    level.events.Post(level.events.OnNewGridEvent);
}

std::string MatchGameController::LevelFileName() const { return std::filesystem::path(level.setup.fileName).stem(); }

// ---- Every frame ----

void MatchGameController::Update() {
    if (level.isAbandoned) return;
    // A request made while the worker is busy stays set and is started in a later frame.
    if (isResolutionRequested && !worker.IsResolving()) StartResolution();
    if (auto move = worker.TryTake()) OnResolved(*move);
    level.events.Deliver();
    if (isFinalRankAchieved && OnTimeLimitExpired()) isFinalRankAchieved = false;
    // The start waits for the intro, for the first resolution to be shown, and for the StartGame
    // state to set canGameStart, in whatever order they come.
    if (!hasGameStarted && isIntroFinished && IsIdle() && level.canGameStart) {
        hasGameStarted = true;
        level.events.OnGameCanBeStarted.Raise();
    }
    TryApplyForcedOutcome();
}

void MatchGameController::StartResolution() {
    isResolutionRequested = false;
    // Copied before the worker starts, because the win conditions run there and read these copies
    // instead of asking playback.
    level.isTimeAttackTargetMet = playback.IsTimeAttackTargetMet();
    level.isBronzeTargetMet = playback.IsBronzeTargetMet();
    level.resolver->DiscardResolutionHistory();
    worker.Start(*level.resolver, [this] { ResolveOnce(); });
}

void MatchGameController::OnResolved(const ResolutionWorker::Move& move) {
    if (move) Guard("playback", [&] { playback.Show(*move); });  // it keeps what it still needs
    // Done after a failure too, so that the next resolution starts from a renewed stage without
    // old history.
    level.resolver->RenewCurrentStage();
    level.resolver->DiscardResolutionHistory();  // and their memory
    // The boost is deselected only if the resolver has used it up and the player has not chosen
    // another meanwhile: tapped with "a", then switched to "b", "b" stays selected.
    if (level.resolver->CurrentSelectedInGameBoost.empty() && selectedInGameBoost == std::exchange(boostOfMove, ""))
        selectedInGameBoost.clear();
    if (move) return;
    playback.OnResolutionFailed(move.error());
    GridEntityModel& model = level.resolver->CurrentResolutionStage().model;
    // A move that stopped halfway may leave these marks on entities, so they go before the board
    // is shown again.
    model.UnsetProperty(Property::Activated.number);
    model.UnsetProperty(Property::SingleStageVolatileActivated.number);
    playback.ShowBoard(*level.resolver);
    GoOnAfterFailure();
}

// The state machine stopped in the middle of a move that may have been the last or the winning one, so it gets one
// retry.
void MatchGameController::GoOnAfterFailure() {
    if (!hasFailed)
        RequestResolution();
    else if (level.HeroModeRequested)
        level.AreAllHeroModeActionsScheduled = true;
    // Must come last, as RequestResolution clears the flag. Otherwise every failure would look
    // like the first and be retried without end. After a second failure in hero mode, its actions
    // count as done, so that the level can still complete.
    hasFailed = true;
}

void MatchGameController::RequestResolution() {
    playback.ResetForNewGridResolving();
    isResolutionRequested = true;
    hasFailed = false;
}

void MatchGameController::CheckLevelEnd() {
    if (!IsIdle()) return;
    CheckForGameOver();
    CheckLevelComplete(false);
}

bool MatchGameController::CheckForGameOver() {
    if (InvokedLevelWonOrLost) return true;
    const std::string& state = level.states.CurrentStateID();
    if (state == MatchGameStates::LevelWon) {
        InvokedLevelWonOrLost = true;
        level.account.MovesRemaining = level.lossCondition.MovesRemaining().value_or(0);
        // LevelWon leads on only when this is set, so it comes before ResolveOnce. In time attack
        // it is false and the state stays LevelWon. Both callers have checked IsIdle, so the state
        // machine may run on this thread.
        level.ReadyForHeroMode = !level.IsTimeAttackMode();
        level.events.OnLevelWonEvent.Raise();
        ResolveOnce();  // on to waiting for hero mode
    } else if (state == MatchGameStates::LevelLost || state == MatchGameStates::LevelLostPlayOn) {
        InvokedLevelWonOrLost = true;
        level.events.OnLevelLostEvent.Raise();
    }
    // Read again rather than returned as true: a handler that calls ContinueGameWithMoves has
    // cleared it.
    return InvokedLevelWonOrLost;
}

bool MatchGameController::CanPlayOn() const {
    return !IsResolving() && level.states.CurrentStateID() == MatchGameStates::LevelLostPlayOn;
}

bool MatchGameController::IsWaitingForMove() const {
    return !IsResolving() && level.states.CurrentStateID() == MatchGameStates::WaitForPlayerInput;
}

void MatchGameController::CheckLevelComplete(bool skip) {
    // The exchange stands last, so the flag is set only when the event really goes out. A skip
    // that comes before all actions are scheduled changes nothing here; CheckLevelEnd then
    // completes the level later.
    if (IsResolving() || !level.AreAllHeroModeActionsScheduled || std::exchange(InvokedLevelComplete, true)) return;
    level.events.OnLevelCompleteEvent.Raise(skip);
}

// ---- The player ----

bool MatchGameController::OnTapped(GridIndex cell) {
    if (!InputEnabled || IsResolving()) return false;
    if (level.HeroModeRequested) {
        if (!hasSkippedHeroMode) SkipHeroMode();
        return false;
    }
    // Levels that do not count moves read as 1 and pass, while a count of 0 refuses the tap.
    if (!hasGameStarted || forcedOutcome || level.lossCondition.MovesRemaining().value_or(1) < 1) return false;
    if (level.states.CurrentStateID() == MatchGameStates::LevelWon) return false;  // a tap would put off its end
    if (!level.resolver->Layout.IsValidCoordinate(cell) || !playback.IsMoreGridResolvingEnabled()) return false;
    if (level.IsTimeAttackMode() && playback.IsTimeAttackTargetMet()) return false;

    // The worker is idle here, so the resolver may be written to. boostOfMove remembers the choice
    // for OnResolved to compare.
    level.resolver->tapActionData = cell;
    level.resolver->CurrentSelectedInGameBoost = boostOfMove = selectedInGameBoost;
    RequestResolution();
    return true;
}

void MatchGameController::OnIntroHeraldFinished() {
    isIntroFinished = true;
    level.events.onIntroHeraldFinished.Raise();
}

void MatchGameController::ContinueGameWithMoves(int extraMoves, std::map<std::string, int> boosts) {
    // The state machine rests in LevelLostPlayOn until the loss condition no longer holds: 0 moves
    // plus 5 lets it go on. Moves and boosts must be set before the request, as the worker reads
    // both.
    level.RequestLose = false;
    level.lossCondition.AddMoves(extraMoves);
    level.playOnBoosts = std::move(boosts);
    InvokedLevelWonOrLost = false;
    RequestResolution();
    level.events.OnContinueGameWithMoves.Raise();
}

// ---- Hero mode ----

void MatchGameController::RequestHeroMode() {
    // Two copies of one number: the state machine uses up the first, and the second keeps the
    // value from the start.
    level.NumHeroMovesRemaining = numMovesRemainingWhenHeroModeStarted =
        level.lossCondition.MovesRemaining().value_or(0);
    level.HeroModeRequested = true;
    RequestResolution();
}

void MatchGameController::SkipHeroMode() {
    hasSkippedHeroMode = true;
    playback.SkipHeroMode();
    CheckLevelComplete(true);
}

void MatchGameController::DecrementMoveForHeroMode() {
    level.TryDecrementMoves();
    level.events.OnHeroMoveExecuted.Raise();
}

// ---- Timed levels ----

bool MatchGameController::OnTimeLimitExpired() {
    if (!IsIdle()) return false;
    bool isOver = CheckForGameOver();
    // While the level is not over, another resolution lets the state machine notice that the time
    // is up. The caller asks again in later frames.
    isResolutionRequested = !isOver;
    return isOver;
}

// ---- For testers and bots ----

void MatchGameController::ForceLevelWin(int stars, bool skipHeroMode) {
    // The first forced outcome stands; a later call only tries again to apply it.
    if (!forcedOutcome) forcedOutcome = ForcedOutcome{true, stars, skipHeroMode};
    TryApplyForcedOutcome();
}

void MatchGameController::ForceLevelLose() {
    if (!forcedOutcome) forcedOutcome = ForcedOutcome{};
    TryApplyForcedOutcome();
}

void MatchGameController::TryApplyForcedOutcome() {
    if (!forcedOutcome || !IsBoardReady()) return;
    const std::string& state = level.states.CurrentStateID();
    bool isWin = forcedOutcome->isWin;
    if (isWin && CanPlayOn() && IsOver()) return;  // moves are on offer: it wins if the player takes them
    // Taken out before the next check, so an outcome that comes after the level's own end is
    // dropped instead of tried every frame.
    ForcedOutcome outcome = *std::exchange(forcedOutcome, {});
    if (state != MatchGameStates::WaitForPlayerInput && !(isWin && CanPlayOn()))
        return;  // the level has ended by itself
    isWin ? ApplyForcedWin(outcome.stars, outcome.skipHeroMode) : ApplyForcedLoss();
    // RequestWin and RequestLose take effect only when the state machine runs again.
    isResolutionRequested = true;
}

void MatchGameController::ApplyForcedWin(int stars, bool skipHeroMode) {
    for (GameObjective& objective : level.resolver->CurrentResolutionStage().objectives.Objectives)
        objective.ForceInstantComplete();
    // A fixed number of stars also leaves no moves for hero mode. Requirements are looked up from
    // 0, so 3 stars ask for 2.
    if (stars > 0) {
        level.lossCondition.SetMoveCount(0);
        if (level.scoreController.SetScoreToStarRequirement(stars - 1))
            level.events.onScoreAdded.Raise(level.scoreController.score, 0);
    }
    level.RequestWin = true;
    if (skipHeroMode) SkipHeroMode();
}

void MatchGameController::ApplyForcedLoss() {
    level.lossCondition.SetRemainingTimeToZero();
    // The event goes out only where moves are counted. RequestLose is what ends an unlimited
    // level.
    if (level.lossCondition.SetMoveCount(0)) level.events.OnMovesDecremented.Raise();
    level.RequestLose = true;
}

void MatchGameController::Shutdown() {
    // Only the first call gets through, so the destructor may follow an explicit Shutdown.
    if (level.isAbandoned.exchange(true)) return;
    InputEnabled = false;
    // The worker must have ended before the events close and the trackers are reset, since its
    // steps post events.
    worker.Join();
    level.events.Close();
    // Another controller may have registered by now, and its entry must stay.
    if (auto& provider = level.setup.provider; provider && provider->Current() == this) provider->SetCurrent(nullptr);
    for (IObjectiveTracker* tracker : level.setup.trackers) tracker->Reset();
}
