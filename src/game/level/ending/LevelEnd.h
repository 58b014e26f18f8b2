#pragma once
#include "PlayOnOffers.h"
#include "ProgressListeners.h"
#include "game/framework/scenes/TransitionService.h"

class LevelLostPopup;
class MusicTriggers;
class TimeAttackLosePopup;

// What happens when a level is won, lost or left: what the rest of the game is told, the popups at its end, and the way
// to the next scene.  Each outcome has one function that calls all who count it by name, in order; the events of the
// level are for what is only seen and heard.  This base holds what all modes share; each has a subclass for the rest.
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

    virtual void CountWin() {}                         // in what only this mode has
    virtual void Celebrate();                          // begins with it
    virtual void OnLevelComplete(bool isSkipped) = 0;  // it is over
    virtual void OnOutOfMoves() { offers.Begin(); }
    virtual void OnOutOfTime();
    void CountLoss(LevelOutcome outcome);         // once for each attempt that is not won, however it has ended
    virtual void TellOfLoss();                    // the features and events
    virtual void TryRestartLevel(bool isChosen);  // false: the player would rather leave, but there is no way home
    virtual bool IsLevelAutoPlayable() const { return false; }  // it leads straight to the next attempt
    virtual void SendAccount();                                 // of the attempt, once it is over

    Ref<TimeAttackLosePopup> OpenTimeAttackLosePopup();
    void OnLevelCompletePopupComplete();
    void ReloadScene();
    void GiveLevelUp();
    void LoadHomeScene(SceneTransition transition = {});  // whose target is set here
    static void Music(void (MusicTriggers::*trigger)());

    MatchGameSceneController& scene;
    MatchGameController& match;
    LevelServices& services;

private:
    void OnLevelWon();
    void TellFeaturesOfWin();
    void OnNoMovesLeft();  // or no time
    void CloseAccount();
    void Record(LevelOutcome outcome);
    void OnGivenUp();  // no offer was taken, or the player has quit
    void LaunchOptionsPopup();
    void GoOnPlaying();
    void LaunchQuitPopup();
    void OnQuitButtonPressed();
    void OnQuitConfirmed();
    bool CostsLife() const;
    void Leave();
    void TakeLife();

    Routine RunHeroMode();
    Routine RunTimeAttackWinFlow();
    void OnCelebrationOver(bool isSkipped);

    void TakeBoostsAway();
    void ShowLevelLostPopup(bool showHeartBreakAnim);
    void OpenLivesPopup();  // the level-lost popup returns when it closes
    void RetryLevel(bool isChosen);
    Task<> RetryForAd(Ref<LevelLostPopup> popup);
    bool IsOutOfLives() const;

    std::unique_ptr<IMatchTwoProgressListener> progress;
    PlayOnOffers offers;
    bool canOpenOptionsMenu = false;
    bool isLeft = false;  // the level no longer counts, even if the board still moves
};
