#pragma once
#include "InGameBoostButton.h"
#include "ObjectivesDisplay.h"
#include "StarBarController.h"
#include "game/playback/MatchInterface.h"

// The interface round the board: moves, goals and stars above it, boosts and options below.
class Match3UIController : public Component, public Match3UI {
public:
    Event<> OnOptionsPressedAction, OnQuitPressed;

    void SetUp(MatchGameController& match, const LevelContent& content);  // of a new level
    void RefreshMovesUI();
    void SetInGameBoostButtonsEnabled(bool enabled);

    void ClaimObjective(NumericID objective, int score, float timeToAdd) override;
    void UnclaimObjective(NumericID objective) override;
    std::optional<Vec2> GetLocationOfObjectiveView(NumericID objective) const override;
    void onScoreIncrease(int scoreToAdd) override { starBar->onScoreIncrease(scoreToAdd); }

    Vec2 MoveCounterPosition() const { return moveCounter->Object().Position(); }  // on the canvas
    StarBarController& GetStarBarController() { return *starBar; }
    SceneObject& ToastPlaceholder() { return *MovesRemainingToastPlaceholder; }

    void Describe(Fields& fields) override;

private:
    void OnOptionsButtonPressed() { OnOptionsPressedAction.Raise(); }
    void TryToQuitLevel() { OnQuitPressed.Raise(); }

    Ref<Label> moveCounter;
    Ref<SceneObject> infinitySymbol, MovesRemainingToastPlaceholder;
    Ref<Image> moveRing;  // the part of the moves that is left
    Ref<ObjectivesDisplay> objectivesDisplay;
    Ref<StarBarController> starBar;
    MatchGameController* match = nullptr;
    int mostMoves = 0;
};
