#pragma once
#include "MatchGameSceneController.h"

class LevelLostPopup;

// What happens when a level is won, lost or left: the offers to play on, the popups at its end, and the way to the next
// scene.
class LevelEnd : public Tracked {
public:
    explicit LevelEnd(MatchGameSceneController& scene);

    void AllowOptions() { canOpenOptionsMenu = true; }
    void LaunchOptionsPopup();
    void LaunchQuitPopup();

private:
    // ---- Leaving ----
    void OnQuitButtonPressed();
    void OnQuitConfirmed();

    // ---- Won ----
    void OnLevelWon();
    Routine StartHeroMode();
    Routine CompleteTimeAttack();
    void OnLevelComplete(bool isSkipped);

    // ---- Lost ----
    void OnLevelLost();
    template<class T> Ref<T> OfferToPlayOn();
    void TryShowLevelEndPopup();
    void TryContinueGameWithMoves(const PlayOnEntry& entry);
    void OnChosenLevelLost();
    Ref<LevelLostPopup> ShowLevelLostPopup(const char* path);

    // ---- Away from here ----
    void RestartLevel();
    void LoadHomeScene();

    void DeselectBoost() { match.SelectedInGameBoost.clear(); }
    bool IsNearlyWon() const;
    bool HasItemsToLose() const;

    MatchGameSceneController& scene;
    MatchGameController& match;
    LevelServices& services;
    bool canOpenOptionsMenu = false;
    bool isLeft = false;  // what the board still does no longer counts
};
