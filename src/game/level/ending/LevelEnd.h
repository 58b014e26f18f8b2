#pragma once
#include "PlayOnOffers.h"
#include "game/framework/scenes/TransitionService.h"

class MusicTriggers;
class TimeAttackLosePopup;

// What happens when a level is won, lost or left: the popups at its end, what the rest of the game is told, and the way
// to the next scene.  This base holds what all modes share; each mode has a subclass for the rest.
class LevelEnd : public Tracked {
public:
    static std::unique_ptr<LevelEnd> Create(MatchGameSceneController& scene);
    ~LevelEnd() override = default;

    void AllowOptions() { canOpenOptionsMenu = true; }
    bool IsLeft() const { return isLeft; }
    void Update();  // every frame
    bool skipsHeroMode = false;

protected:
    explicit LevelEnd(MatchGameSceneController& scene);

    virtual void OnLevelWon() = 0;                     // the goals are met,
    virtual void OnLevelComplete(bool isSkipped) = 0;  // and the celebration is over
    virtual void OnOutOfMoves() { offers.Begin(); }
    virtual void OnOutOfTime();
    virtual void OnChosenLevelLost();  // no offer was taken, or the player gives up
    virtual void TellOfLoss();         // whoever counts results; also when the player leaves
    virtual void TryRestartLevel();
    virtual bool IsLevelAutoPlayable() const { return false; }  // there is no way home from it

    void Celebrate();
    Ref<TimeAttackLosePopup> ShowTimeAttackLosePopup();
    void OnLevelCompletePopupComplete();
    void ReloadScene();
    void LoadHomeScene(TransitionViewType loadingScreen = TransitionViewType::Standard);
    static void Music(void (MusicTriggers::*trigger)());

    MatchGameSceneController& scene;
    MatchGameController& match;
    LevelServices& services;

private:
    void OnLevelLost();
    void LaunchOptionsPopup();
    void LaunchQuitPopup();
    void OnQuitButtonPressed();
    void OnQuitConfirmed();
    bool CostsLife() const;
    void Leave();
    void TakeLife();

    Routine RunHeroMode();
    Routine RunTimeAttackWinFlow();
    void OnCelebrationOver(bool isSkipped);

    void ShowLevelLostPopup(bool showHeartBreakAnim);
    void LaunchLivesPopup(bool showHeartBreakAnim);  // the level-lost popup returns when it closes

    PlayOnOffers offers;
    bool canOpenOptionsMenu = false;
    bool isLeft = false;  // what the board still does no longer counts
};
