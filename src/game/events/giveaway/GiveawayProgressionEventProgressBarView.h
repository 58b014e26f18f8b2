#pragma once
#include "GiveawayProgressionEvent.h"
#include "engine/Animator.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/level/popups/LevelCompletePopup.h"

// How far the next ticket is, in the popups around a level.  After a win it shows the step that the level has brought.
class GiveawayProgressionEventProgressBarView : public Component, public ILevelCompleteAnimatedMetaInfo {
public:
    static constexpr auto path = "Prefabs/UI/Events/GiveawayProgressBar";
    void Setup(Ref<GiveawayProgressionEvent> shown, bool waitForAnimation);
    void OnShow() override;
    void Describe(Fields& fields) override;

private:
    void OnInfoButtonPressed();
    Routine Fill();

    Ref<GiveawayProgressionEvent> event;
    Ref<GoalBar> bar;
    Ref<AnimatedTimerLabel> timeLeft;
    Ref<::Animator> ticket;
    float pauseBeforeFilling = 0.5f;
};
