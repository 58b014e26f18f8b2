#pragma once
#include "engine/Animator.h"

// The player's portrait and experience bar.  They leave as the home page goes, and make way for what the mascot says.
class PlayerHud {
public:
    explicit PlayerHud(Component& page) : page(page) {}
    bool isHeld = false;  // while the home page only passes by

    void FollowPage();  // each frame
    void AnimateIn();
    void AnimateOut(float normalisedTime);
    bool IsIn() const { return isIn; }
    Routine WaitAfterDialogue() { return Seconds(hudDelayAfterDialogue); }
    void Describe(Fields& fields);

private:
    Routine LetFollowSoon();

    Component& page;
    Ref<Animator> profileRoundAnimator;
    std::string profileRoundEnterAnim = "Enter", profileRoundExitAnim = "Exit";
    float hudDelayAfterDialogue = 0.3f, topHudScrollMaxDistance = 300, topHudScrollTolerance = 20;
    bool follows = true, isIn = true;
    Routine following;
};
