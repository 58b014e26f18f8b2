#pragma once
#include "LevelServices.h"
#include "game/playback/BoardPlayback.h"

class GridInputListener;
class LevelEnd;
class Match3UIController;
class MatchGameEnvironmentController;
class ObjectiveInfoPopup;
class ToastViewController;

RawLevelData ReadLevelFile(const std::string& path);  // throws DataError

// One visit to the scene in which a level is played: from the goals that are shown first to the change to another
// scene.
class MatchGameSceneController : public Component {
public:
    MatchGameSceneController();
    ~MatchGameSceneController() override;

    Event<> OnQuitOptionLaunched, OnQuitOptionClosed;  // the options
    Event<> OnQuitOptionConfirmed;                     // the level is lost for good
    Event<> OnPlayerMadeMoveEvent;                     // and all of it was shown
    Event<int> OnMovesAdded;                           // by playing on: how many there are now

    // At once, instead of the level that comes next; throws DataError: it is refused.
    void Play(LevelSetup setup);
    GameProgressionMode CurrentProgression{};

    bool IsPlaying() const { return controller != nullptr; }  // else there are none of these:
    GridView& Board();
    MatchGameController& Controller() { return *controller; }
    Match3UIController& Interface() { return *match3UI; }
    bool IsIdle() const;
    bool IsReadyForGameplay() const { return controller && controller->IsBoardReady(); }

    void Started() override;
    void Update(float seconds) override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    struct Playback;
    void PlayNextLevel();
    void Begin(LevelSetup setup);
    Routine ShowIntro();
    void OnGameCanBeStarted();
    void OnMovesDecremented();
    void OnBoostCharged(const std::string& boost, int quantity);
    void OnPlayerSuccessfulMove() { hasPlayerMoved = true; }
    void OnPlaybackComplete();
    void ShowMovesLeftWarning();

    std::string sampleLevel;  // where the game around the level is missing
    Ref<GridInputListener> boardArea;
    Ref<Match3UIController> match3UI;
    Ref<MatchGameEnvironmentController> environment;
    Ref<ToastViewController> movesLeftWarning;
    Ref<ObjectiveInfoPopup> intro;
    std::unique_ptr<Playback> playback;
    std::unique_ptr<MatchGameController> controller;  // ends before it
    std::unique_ptr<IMatchTwoProgressListener> matchTwoProgressListener;
    std::unique_ptr<LevelEnd> levelEnd;
    bool hasPlayerMoved = false;
};
