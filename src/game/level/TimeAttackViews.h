#pragma once
// What levels against the clock show in the place of moves, goals and stars.
#include "engine/Widgets.h"
#include "game/framework/AnimatedGameComponent.h"
#include "game/match/MatchGameController.h"

// The seconds that are left.
class TimeRemainingInGame : public AnimatedGameComponent {
public:
    void Setup(MatchGameController& match);
    void StartCountdown();
    void Stop() { isPaused = true; }
    void AddBonusTime(float seconds);

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void ShowTime();
    Ref<Label> secondsRemainingText;
    Ref<Image> timeRing;
    std::string lowTimeWarningSound = "gameplay/time_remaining_urgent";
    float lowTimeWarningSeconds = 10;
    MatchGameController* match = nullptr;
    bool isPaused = true;
};

// What was collected, in dishes.  A level has either one goal, or three medals to reach one after another.
class TimeAttackProgressBar : public AnimatedGameComponent {
public:
    Event<> OnFinalRankAchieved;  // once, when the bar is full

    void Setup(const RawLevelData& level);
    void OnScoreIncrease(int scoreToAdd);

    bool IsMet() const { return shownTokens >= float(total); }
    bool IsBronzeTargetMet() const;  // of a single goal: all of it
    bool IsSilverTargetMet() const { return Target(2) > 0 && tokens >= Target(0) + Target(1); }
    bool IsGoldTargetMet() const { return Target(1) > 0 && tokens >= total; }
    int Medal() const;                                       // 3 is gold, 0 none
    Vec2 CollectTarget() const { return dish->Position(); }  // on the canvas: where things fly to

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    int Target(std::size_t medal) const { return medal < targets.size() ? targets[medal] : 0; }
    void Show();

    Ref<Image> progressFill, medal;
    Ref<Label> progressText;
    Ref<SceneObject> dish;
    float progressAnimationMaxDeltaPerSecond = 0.003f;  // of the whole bar, a frame
    std::vector<std::string> medalPictures;

    std::vector<int> targets;  // in tokens, of which a dish takes several
    int tokensOfDish = 5, total = 1, tokens = 0;
    float shownTokens = 0;
};
