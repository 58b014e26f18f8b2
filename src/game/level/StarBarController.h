#pragma once
#include "engine/Animator.h"
#include "game/match/Level.h"

// Shows the score as a bar with three stars.  What the board brings in is counted up smoothly, the faster the more
// there is; a star lights up when the bar reaches it.
class StarBarController : public Component {
public:
    Event<int> OnStarGained;  // how many there are now

    void Initialize(Level& level);  // hides the bar unless there are three rising scores to reach
    void onScoreIncrease(int scoreIncrease);
    int CurrentStarValue() const { return currentStarValue; }

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnLevelComplete() { levelEnded = true; }
    void PlaceStars();
    float Step(float seconds);
    float FillRatio() const;
    void Show();

    Ref<SceneObject> BG, StarBar_Fill;
    Ref<::Animator> star1, star2, star3;
    float defaultSpeed = 6;          // points a frame
    float maxDefaultSpeedTime = 1;   // what takes longer than that comes in a burst,
    float maxBurstSpeedTime = 0.6f;  // which takes so long
    float lerpTime = 0.3f;           // and reaches its speed in that time
    float starInOffset = 0;          // of the first two stars, in their widths
    float starOutOffset = 1;         // the part of a star's width that the bar does not leap when it lights up

    const ScoreController* scores = nullptr;
    std::array<float, 3> starValues{}, relativeStarPosition{};
    float starBarGrowthOffset = 0;
    float currentScore = 0, totalScoreToAdd = 0;  // shown, and still to be shown
    float stepSize = 0, lerpStartTime = 0, deltaTime = 0;
    int currentStarValue = 0;
    bool needsBurst = false, levelEnded = false;
};
