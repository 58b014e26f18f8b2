#pragma once
#include "engine/Widgets.h"
#include "game/framework/effects/AnimatedGameComponent.h"
#include "game/match/MatchGameController.h"

struct MinigameLevelAccountData;

// The clock of a level: it shows the seconds that are left, and it is what takes them.  It stands still until its clip
// "Shine" calls StartCountdown.
class TimeRemainingInGame : public AnimatedGameComponent {
public:
    void Setup(MatchGameController& match, MinigameLevelAccountData* account = nullptr);
    void StartCountdown();
    void Stop() { paused = true; }
    void AddBonusTime(float seconds);
    void PlayShineAnimation() { TriggerAnimation("Shine"); }

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    float SecondsLeft() const;
    void ShowTime();
    void CountDown(float seconds);

    Ref<Label> secondsRemainingText;
    Ref<Image> timeRing;
    std::string lowTimeWarningSound = "gameplay/time_remaining_urgent";
    float lowTimeWarningSeconds = 10;

    MatchGameController* match = nullptr;
    MinigameLevelAccountData* account = nullptr;
    bool paused = true;
};
