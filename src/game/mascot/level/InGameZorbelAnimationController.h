/*
 * Holds the link between the events of a level and Zorbel's state machine, with the state it needs
 * between them. The handlers either set a trigger at once or leave a flag for Update or
 * OnPlaybackComplete to pick up. Flags and position belong to one level and are reset with each
 * new grid, while references, settings and the resting height last as long as the object.
 */
#pragma once
#include "QueuedAnimations.h"
#include "ZorbelInGameReferenceHelper.h"
#include "game/level/LevelServices.h"

// Zorbel watches a level from his window.  This tells his state machine, the animator on the same object, what happens:
// which states that leads to, and what he does there, is data.
class InGameZorbelAnimationController : public QueuedAnimations, public IInGameZorbel {
public:
    void TriggerTutorialAnimationChange(const std::string& parameter) override;  // of his state machine
    void ShowZorbel() override;
    void StopVoice() override;
    void MakeZorbelDisappear();
    void MoveZorbelPortraitForwards() { SortPortrait(orderInFront); }
    void MoveZorbelPortraitBackwards() { SortPortrait(orderBehind); }
    Ref<SceneObject> CensorBar() const { return censorBar; }

    void Created() override;
    void Started() override;
    void Update(float seconds) override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    enum class Joins { No, Yes };  // whether the background does the same when he is spicy
    // Every change to the state machine goes through here, as it also restarts the wait for an
    // antic.
    template<class Function> void Tell(Joins joins, Function function);
    void SetTrigger(const std::string& name, Joins joins = Joins::No);
    void ResetTrigger(const std::string& name, Joins joins = Joins::No);
    void SetInteger(const std::string& name, int value, Joins joins = Joins::No);

    void OnMatchGameControllerChanged(MatchGameController* controller);
    void OnNewGrid();
    void ForgetLastLevel();
    void ListenToLevel();
    void ListenToScene();
    void OnBoardLoaded() { SetTrigger("BoardLoaded"); }

    void OnSuccessfulMove();
    void OnScoreAdded(int before, int added);
    // Only noted: Update then reports the move and its whole score together.
    void OnLevelProcessed() { wasLevelProcessed = true; }
    // Kept until the board has shown the result; he must not react to what the player cannot see
    // yet.
    void OnMatchEnded() { hasValidMove = true; }
    void OnPlaybackComplete();
    void OnStarGained() { SetTrigger("StarGained"); }
    void OnLevelWon() { SetTrigger("Level Complete", Joins::Yes); }
    void OnLevelComplete(bool isSkipped);
    void OnMovesAdded(int moves);
    void OnQuitOptionLaunched() { SetTrigger("QuitOptionOpen", Joins::Yes); }
    void OnQuitOptionClosed();
    void PlayFailureReaction();
    void OnPlayTutorial();
    void OnTutorialComplete() { SetTrigger("Tutorial Ended"); }

    void TellOfMove();
    void WaitForAntic(float seconds);
    float RemainingPlaybackTime() const;

    void OnPopupLaunched();
    void OnOverlayHidden();
    void OnDarkenLayerShown();
    void OnDarkenLayerHidden();
    void SortPortrait(int newOrder);
    Routine Slide(bool isOut);

    // The background, like the portrait below, comes from a helper among the parents and may be
    // missing.
    Ref<Animator> animator, background;
    Ref<SceneObject> portrait, mascot, censorBar;
    Curve disappearCurve;
    // Seconds of quiet before an antic, drawn anew for each.
    float minTimeToPlayRandomAnitc = 2, maxTimeToPlayRandomAnitc = 5;
    // In percent, and only of use when he is spicy.
    int angryChance = 100;
    int orderBehind = 0, orderInFront = 0, orderAfterWin = 0;

    // Null until the provider has one, and again if it reports none.
    MatchGameController* match = nullptr;
    bool isSpicy = false;
    int lastMoveScore = 0;
    bool wasMoveSuccessful = false, wasScoreAdded = false, wasLevelProcessed = false, hasValidMove = false;
    // Empty when a new wait has to be drawn.
    std::optional<float> anticWait;
    float quietTime = 0;
    bool isLevelWon = false, isShowing = true;
    // The order he should have, which holds only while no layer darkens the screen.
    int order = 0, darkenLayers = 0;
    float restHeight = 0;
};
