#pragma once
#include "game/framework/progress/RadialProgressBar.h"

class AbstractPopupController;
class Animator;

// The medallion of the gift that comes every few levels.  Its ring shows the way there and its label the level to win;
// while a gift waits, it hops, and a tap opens that.
class LevelRewardHUD : public Component {
public:
    void Setup();
    void MoveTo(float progress, std::function<void()> onFillComplete);  // calls back once
    void OnLevelUp();                                                   // the ring is full, and the gift is there
    Ref<AbstractPopupController> CreateHamperPopup(int rewardId);

    void Created() override;
    void Enabled() override;
    void Describe(Fields& fields) override;

private:
    void OnClicked();
    void ShowOutsideLeague();
    void OnFillComplete();

    Ref<Label> unlockLevelText;
    std::string unlockLevelLocKey, beyondLastLevelLocKey, openLocKey;
    Ref<Animator> animator;
    std::string idleAnimation = "Idle", triggerAnimation = "Trigger", attractAnimation = "Attract";
    std::string triggerSound;
    Ref<RadialProgressBar> progressBar;
    std::function<void()> onFillComplete;
};
