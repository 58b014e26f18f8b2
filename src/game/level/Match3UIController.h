#pragma once
#include "InGameBoostButton.h"
#include "ObjectivesDisplay.h"
#include "StarBarController.h"
#include "TimeAttackViews.h"
#include "game/playback/MatchInterface.h"

// The interface round the board: moves, goals and stars above it, boosts and options below.
class Match3UIController : public Component, public Match3UI {
public:
    Event<> OnOptionsPressedAction, OnQuitPressed;

    void SetUp(MatchGameController& match, const LevelContent& content);  // of a new level
    void RefreshMovesUI();
    void SetInGameBoostButtonsEnabled(bool enabled);
    void OnGamePlayable();  // the clock runs, where there is one
    void HaltGameCountdown() { timeRemaining->Stop(); }
    TimeAttackProgressBar& TimeAttackProgress() { return *timeAttackProgress; }

    void ClaimObjective(NumericID objective, int score, float timeToAdd) override;
    void UnclaimObjective(NumericID objective) override;
    void onScoreIncrease(int scoreToAdd) override { starBar->onScoreIncrease(scoreToAdd); }
    void AddBonusTime(float seconds) override { timeRemaining->AddBonusTime(seconds); }
    void ShowDarkenLayer(bool isShown) override;
    void OnHeroMoveShown() override { match->DecrementMoveForHeroMode(); }
    std::optional<Vec2> GetLocationOfObjectiveView(NumericID objective) const override;
    std::optional<Vec2> GetLocationOfMoveCounter() const override { return moveCounter->Object().Position(); }

    StarBarController& GetStarBarController() { return *starBar; }
    SceneObject& ToastPlaceholder() { return *MovesRemainingToastPlaceholder; }

    void Describe(Fields& fields) override;

private:
    void OnOptionsButtonPressed() { OnOptionsPressedAction.Raise(); }
    void TryToQuitLevel() { OnQuitPressed.Raise(); }

    Ref<Label> moveCounter;
    Ref<SceneObject> infinitySymbol, MovesRemainingToastPlaceholder;
    Ref<DarkenLayerController> boardDarkenLayer;
    Ref<Image> moveRing;  // the part of the moves that is left
    Ref<ObjectivesDisplay> objectivesDisplay;
    Ref<StarBarController> starBar;
    Ref<SceneObject> normalGameElementsRoot, timeAttackElementsRoot;
    Ref<TimeRemainingInGame> timeRemaining;
    Ref<TimeAttackProgressBar> timeAttackProgress;
    MatchGameController* match = nullptr;
    int mostMoves = 0;
};
