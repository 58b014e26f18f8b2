#pragma once
#include "engine/Animator.h"
#include "game/match/Level.h"

// Shows the score as a bar with three stars.  What the board brings in is counted up smoothly, the faster the more
// there is; a star lights up when the bar reaches it.
class StarBarController : public Component {
public:
    Event<int> OnStarGained;  // how many there are now

    void Initialize(Level& level);  // hides the bar unless there are three rising scores to reach
    void onScoreIncrease(int currentScore, int scoreIncrease);  // it never shows more than the highest current one
    void OnLevelComplete() { levelEnded = true; }               // from now on it shows the level's own score
    void AnimateStar(Animator& star) { star.Play("Star_Reward"); }
    int CurrentStarValue() const { return currentStarValue; }

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    std::array<Ref<Animator>, 3> Stars() const { return {star1, star2, star3}; }
    void PlaceStars();
    void CountUp(float seconds);
    float Speed(float seconds);  // points a second
    void TryGainStar();
    float FillRatio() const;
    void ShowFill();

    Ref<SceneObject> BG, Star_off;
    Ref<Animator> StarBar_Fill, star1, star2, star3;
    float defaultSpeed = 6;          // points a frame
    float maxDefaultSpeedTime = 1;   // what takes longer than that comes in a burst,
    float maxBurstSpeedTime = 0.6f;  // which takes so long
    float lerpTime = 0.3f;           // and reaches its speed in that time
    float starInOffset = 0;          // of the first two stars, in their widths
    float starOutOffset = 1;         // the part of a star's width that the bar does not leap when it lights up

    const ScoreController* scoreController = nullptr;  // none while the bar is hidden
    std::array<float, 3> starValues{}, relativeStarPosition{};
    float starBarGrowthOffset = 0;
    float shownScore = 0, realCurrentScore = 0, totalScoreToAdd = 0;
    float burstSpeed = 0, lerpStartTime = 0;
    int currentStarValue = 0;
    bool needsBurst = false, levelEnded = false;
};
