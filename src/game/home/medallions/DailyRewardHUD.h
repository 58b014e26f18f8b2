#pragma once
#include "engine/Widgets.h"

// The medallion of the daily reward: an ad to watch, or the time until the next.  Without that feature it hides.
class DailyRewardHUD : public Component {
public:
    void Update(float) override;
    void Created() override;
    void Describe(Fields& fields) override;

private:
    void OnPressed();
    Task<> WatchAd();

    Ref<SceneObject> canWatchAdState, cooldownState;
    Ref<Label> cooldownTimerText;
    Task<> watching;
};
