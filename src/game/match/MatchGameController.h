#pragma once
#include "Level.h"
#include "ResolutionWorker.h"

// Shows what happens on the board.  As it stands here it shows nothing and takes no time, which suits tools.
struct IPlayback {
    virtual ~IPlayback() = default;

    virtual void ShowBoard(const GridResolver&) {}  // as it is, at once
    virtual void OnResolutionFailed(std::exception_ptr error) { LogError(error, "the resolution of a move"); }

    virtual void Show(const ResolutionWorker::Stages&) {}  // of one move: they no longer change

    virtual bool HasIncompleteActions() const { return false; }
    virtual bool IsMoreGridResolvingEnabled() const { return true; }  // the player may tap while the rest is shown
    virtual void ResetForNewGridResolving() {}
    virtual void SkipHeroMode() {}

    // In levels against the clock: what the progress bar has reached.
    virtual bool IsTimeAttackTargetMet() const { return false; }
    virtual bool IsBronzeTargetMet() const { return false; }
};

// Plays one level: takes the player's taps, has them resolved on a worker thread, hands the stages to playback, and
// reports how the level ends.  It belongs to the main thread.
class MatchGameController {
public:
    MatchGameController(std::shared_ptr<const MatchContent> content, LevelSetup setup, IPlayback& playback,
                        bool isResolvedBesideTheGame = true);  // throws DataError: the level is refused
    ~MatchGameController() { Shutdown(); }

    Level level;
    std::string LevelFileName() const;  // without folder and extension

    // ---- Every frame ----
    void Update();
    void CheckLevelEnd();  // tells that the level is won, lost or complete, once all of it was shown

    // ---- The player ----
    bool OnTapped(GridIndex cell);    // whether it was taken as a move
    std::string selectedInGameBoost;  // for the next tap; "" again when it was used
    void DisableAnySelectedInGameBoost() { selectedInGameBoost.clear(); }
    bool InputEnabled = true;
    void OnIntroHeraldFinished();
    bool IsIntroFinished() const { return isIntroFinished; }
    void ContinueGameWithMoves(int extraMoves, std::map<std::string, int> boosts);  // after a loss

    // ---- Hero mode ----
    void RequestHeroMode();
    void SkipHeroMode();
    void DecrementMoveForHeroMode();  // for each that is shown
    bool IsHeroModeRunning() const { return level.HeroModeRequested && !InvokedLevelComplete; }
    int NumMovesRemainingOnStartHeroMode() const { return numMovesRemainingWhenHeroModeStarted; }

    // ---- Timed levels ----
    bool OnTimeLimitExpired();  // every frame until it is true: the level is over
    void OnFinalTimeAttackRankAchieved() { isFinalRankAchieved = true; }

    // ---- For testers and bots.  A forced outcome waits until the board is at rest. ----
    void ForceLevelWin(int stars, bool skipHeroMode = false);  // 0 stars: as many as the score is worth
    void ForceLevelLose();                                     // uses up the moves or the time
    void DebugAddMoves(int moves) { level.lossCondition.AddMoves(moves); }

    bool IsOver() const { return InvokedLevelWonOrLost; }  // unless it is played on
    bool CanPlayOn() const;                                // it is lost, and more moves would let it go on
    bool IsResolving() const { return isResolutionRequested || worker.IsResolving(); }
    bool IsBoardReady() const { return hasGameStarted && IsIdle(); }
    bool IsWaitingForMove() const;  // false as soon as the level is decided, before anybody is told
    void Shutdown();                // nothing is called afterwards

private:
    // Everything is resolved and shown.
    bool IsIdle() const { return !level.isAbandoned && !IsResolving() && !playback.HasIncompleteActions(); }
    void StartResolution();
    void OnResolved(const ResolutionWorker::Move& move);
    void ResolveOnce() { level.states.InvokeStateActionsUntilSettled(); }
    void RequestResolution();
    void GoOnAfterFailure();
    void TryApplyForcedOutcome();
    void ApplyForcedWin(int stars, bool skipHeroMode);
    void ApplyForcedLoss();
    bool CheckForGameOver();
    void CheckLevelComplete(bool skip);

    IPlayback& playback;
    ResolutionWorker worker;
    struct ForcedOutcome {
        bool isWin = false;
        int stars = 0;
        bool skipHeroMode = false;
    };
    std::optional<ForcedOutcome> forcedOutcome;  // asked for, and not yet applied
    std::string boostOfMove;
    bool isResolutionRequested = true;  // the first one fills the board
    bool isIntroFinished = false, hasGameStarted = false, hasSkippedHeroMode = false;
    bool isFinalRankAchieved = false, InvokedLevelWonOrLost = false, InvokedLevelComplete = false;
    bool hasFailed = false;  // since the player last did something
    int numMovesRemainingWhenHeroModeStarted = 0;
};
