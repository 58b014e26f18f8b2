#pragma once
#include "DailyEventController.h"
#include "game/framework/progress/RadialProgressBar.h"
#include "game/framework/time/TimerLabel.h"

// The medallion of the daily event: today's dish with a ring that fills, or tomorrow's and when it begins.
class DailyEventHUD : public Component {
public:
    SceneObject& VfxTarget() const { return *icon->Object().Parent(); }
    Routine FillRing();  // up to what is collected now

    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void Setup();
    void Show();
    void OnPressed();

    Ref<DailyEventController> event;
    Ref<RadialProgressBar> progressBar;
    Ref<Image> icon;
    Ref<TimerLabel> timeLabel;
    std::optional<std::pair<bool, const DailyEventSettings*>> shown;  // whether it can be played, and its day
};
