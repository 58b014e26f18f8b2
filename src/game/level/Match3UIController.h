#pragma once
#include "game/level/boosts/InGameBoostButton.h"
#include "game/level/hud/ObjectiveWindowController.h"
#include "game/level/timeattack/TimeAttackProgressBar.h"
#include "game/level/timeattack/TimeRemainingInGame.h"
#include "game/playback/MatchInterface.h"

class DarkenLayerController;
class ISideMapEvent;

// The interface around the board; the scene, the rules and the playback reach it only through this class.  It shows
// moves, goals, stars and boosts, or in a timed level the clock, its progress bar and the dish that is being cooked.
class Match3UIController : public Component, public Match3UI {
public:
    Event<> OnOptionsPressedAction, OnQuitPressed;
    LossConditionType LossCondition{};

    // ---- A new level ----
    // Its goals, stars, boosts and moves.  The time that is won in a mini-game is added to that one's account.
    void SetUp(MatchGameController& match, const LevelContent& content, MinigameLevelAccountData* miniGame = nullptr);
    void SetUpObjectives(LossConditionType lossCondition, const GameObjectiveModel& objectives);
    void SetUpTimedScoreObjectives(const std::string& timeAttackViewId, int bronzeTargetScore, int silverTargetScore,
                                   int goldTargetScore, int objectivesForLayer);
    void SetUpTimedCollectionObjectives(const std::string& timeAttackViewId, int dishCollectionTarget,
                                        int objectivesForLayer);
    void SetupStarBar(Level& level) { objectiveWindow->SetupStarBar(level); }
    void SetUnlimitedBoosts(const RawLevelData& level);
    void ApplyDifficultyLevelSkin(LevelSelectionUI difficulty);
    void EnableSideMapElements(const ISideMapEvent* sideMap);  // nothing without one that is active

    // ---- While it is played ----
    void RefreshMovesUI();
    void SetMoveCounter(int count) { objectiveWindow->SetMoveCounter(count); }  // -1: they are not counted
    void SetInGameBoostButtonsEnabled(bool enabled);
    void ClaimObjective(NumericID objective, int scoreToAdd, float timeToAdd) override;
    void UnclaimObjective(NumericID objective) override { objectiveWindow->UnclaimObjective(objective); }
    void onScoreIncrease(int scoreToAdd) override;
    void ShowDarkenLayer(bool isShown) override;
    void OnHeroMoveShown() override { match->DecrementMoveForHeroMode(); }
    Ref<SceneObject> TryCreateInGameCollectedIcon(Name newEntity) override;
    Ref<SceneObject> TryCreateBonusTimeIcon() override;  // only in mini-games

    // ---- Timed levels ----
    void EnableTimeAttackUI(bool isOn);
    void BringMinigameCanvasForward();  // above what darkens the screen behind the first popup
    void BringMinigameCanvasBackward();
    void OnGamePlayable();  // the first plate comes, and with it the clock begins to run
    void MinigameFireworks() { timeAttackProgress->PlayFireworks(); }
    void AddBonusTime(float seconds) override { timeRemaining->AddBonusTime(seconds); }
    void HaltGameCountdown() { timeRemaining->Stop(); }
    TimeAttackProgressBar& TimeAttackProgress() { return *timeAttackProgress; }

    // ---- Where things are ----
    SceneObject& GetGridBounds(bool isTimeAttackLayout) const;
    std::optional<Vec2> GetLocationOfObjectiveView(NumericID objective) const override;
    std::optional<Vec2> GetLocationOfMoveCounter() const override { return MoveCounterTransform().Position(); }
    Vec2 GetObjectiveTargetFlyUpPosition() const { return timeAttackProgress->ProgressIconTransform().Position(); }
    SceneObject& MoveCounterTransform() const { return objectiveWindow->MoveCounterTransform(); }
    ObjectiveWindowController& ObjectiveWindow() { return *objectiveWindow; }
    StarBarController& GetStarBarController() { return objectiveWindow->StarBar(); }

    void OnOptionsButtonPressed() { OnOptionsPressedAction.Raise(); }
    void TryToQuitLevel() { OnQuitPressed.Raise(); }
    void Describe(Fields& fields) override;

private:
    void SetUpTimedObjectives(const RawLevelData& level);
    void SetUpCountdown();
    void StartShine();

    Ref<ObjectiveWindowController> objectiveWindow;
    std::vector<Ref<InGameBoostButton>> inGameBoostButtons;  // hammer, peeler, knife, whisk
    Ref<DarkenLayerController> boardDarkenLayer;
    Ref<SceneObject> normalGameElementsRoot, timeAttackElementsRoot, timeAttackCanvas, timeAttackObjectiveRoot;
    Ref<SceneObject> gridBounds, gridBoundsTimeAttack;
    Ref<SceneObject> inGameOptionsButton, quitButton;  // mini-games have no options
    Ref<TimeRemainingInGame> timeRemaining;
    Ref<TimeAttackProgressBar> timeAttackProgress;
    std::vector<Ref<SceneObject>> sideMapElementsToEnable, sideMapElementsToDisable;

    MatchGameController* match = nullptr;
    const LevelContent* content = nullptr;
    MinigameLevelAccountData* miniGame = nullptr;
    bool isTimeAttackMode = false;
    int scoreShown = 0;  // the rules are a whole move ahead of it
};
