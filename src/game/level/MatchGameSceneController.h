#pragma once
#include "LevelServices.h"
#include "game/playback/BoardPlayback.h"

class AutoPlayController;
class GridInputListener;
class LevelEnd;
class LevelPlayback;
class Match3UIController;
class MatchGameEnvironmentController;
class ToastViewController;

// Both throw DataError.
std::string ReadLevelText(const std::string& path);
RawLevelData ReadLevelFile(const std::string& path);

// One visit to the scene in which a level is played: it finds out which level that is, brings its rules, board and
// interface together, and shows the goals.  A LevelEnd handles winning, losing and leaving.
class MatchGameSceneController : public Component {
public:
    MatchGameSceneController();
    ~MatchGameSceneController() override;

    Event<MatchGameController*> OnMatchGameControllerCreated;
    Event<> OnPlayerSuccessfulMove;
    Event<> OnPlayerMadeMoveEvent;                     // and all of it was shown
    Event<int> OnMovesAdded;                           // by playing on: how many there are now
    Event<> OnQuitOptionLaunched, OnQuitOptionClosed;  // the options
    Event<> OnQuitOptionConfirmed;                     // the level is lost for good

    GameProgressionMode CurrentProgression{};
    WayOfPlaying Way() const { return way; }
    bool ShowingLevelCompletePopup = false;

    // At once, instead of the level that comes next; throws DataError: it is refused.
    void Play(LevelSetup setup);
    void ReInitScene() { isReInitRequested = true; }  // begins anew with the next frame, without a change of scene

    bool IsPlaying() const { return controller != nullptr; }  // else there are none of these:
    GridView& Board();
    BoardPlayback& BoardsPlayback();
    MatchGameController& Controller() { return *controller; }
    Match3UIController& Interface() { return *match3UI; }
    Ref<IPlayerLivesController> LivesAtStake() const;  // none in timed levels
    bool IsIdle() const;
    bool IsReadyForGameplay() const { return controller && !isReInitRequested && controller->IsBoardReady(); }
    void SetInputEnabled(bool isEnabled) { controller->InputEnabled = isEnabled; }

    // ---- For testers.  A forced outcome takes effect as soon as the board is at rest. ----
    void ForceLevelWin(int stars = 0, bool skipHeroMode = false);
    void ForceLevelLose();
    void DebugAddMoves(int movesToAdd);

    void Created() override;
    void Started() override;
    void Update(float seconds) override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    void OnLoaded(float seconds);
    void StartScene();
    std::optional<LevelSetup> TryGetLevel();  // logs why there is none
    Routine GoHome();
    void Begin(LevelSetup setup);
    void ListenToLevel();
    void ListenToPopups();
    void SetUpInterface();
    Routine ShowIntro();
    void OnGameCanBeStarted();
    void OnMovesDecremented();
    void OnBoostCharged(const std::string& boost, int quantity);
    void OnPlaybackComplete();
    void TryShowMovesLeftWarning();
    void End();

    std::string sampleLevel;  // played when no level was chosen, as with --show
    Ref<GridInputListener> boardArea;
    Ref<Match3UIController> match3UI;
    Ref<MatchGameEnvironmentController> environment;
    Ref<ToastViewController> movesLeftWarning;

    WayOfPlaying way{};
    std::unique_ptr<LevelPlayback> playback;
    std::unique_ptr<MatchGameController> controller;  // ends before it
    std::unique_ptr<AutoPlayController> autoPlayController;
    std::unique_ptr<LevelEnd> levelEnd;
    bool hasPlayerMoved = false, triggerMovesRemainingToast = false, isReInitRequested = false;
};
