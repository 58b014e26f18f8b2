/*
 * Counts the score up towards three star marks on a bar and announces stars as the bar gets to
 * them. Initialize must come first, since it supplies the marks and the score source.
 * onScoreIncrease only adds to a backlog and picks the pace; Update pays the backlog out frame by
 * frame, redraws the bar and lights the stars. Once the level has ended and the backlog is empty,
 * the bar takes over the real score.
 */
#include "StarBarController.h"

static constexpr float framesPerSecond = 60, fullest = 0.99f;

void StarBarController::Initialize(Level& level) {
    scores = &level.scoreController;
    level.events.OnLevelCompleteEvent.Add(this, &StarBarController::OnLevelComplete);
    currentScore = totalScoreToAdd = lerpStartTime = 0;
    currentStarValue = 0;
    needsBurst = levelEnded = false;
    auto& values = scores->StarValues;
    // A first value above zero keeps the divisions in PlaceStars and FillRatio valid; equal
    // neighbours pass, and FillRatio allows for them.
    bool canBeShown = values.size() >= 3 && values[0] > 0 && std::ranges::is_sorted(values);
    Object().SetActive(canBeShown);
    if (!canBeShown) return;
    std::copy_n(values.begin(), 3, starValues.begin());
    PlaceStars();
    Show();
}

void StarBarController::PlaceStars() {
    // Star scores of 1000, 2000 and 4000 give 0.25, 0.5 and 0.98.
    relativeStarPosition = {starValues[0] / starValues[2], starValues[1] / starValues[2], 0.98f};
    float length = BG->Size().x, starWidth = star1->Object().Size().x;
    starBarGrowthOffset = starWidth * (1 - starOutOffset) / length;
    star1->Object().x = length * (relativeStarPosition[0] - 0.5f) + starWidth * starInOffset;
    star2->Object().x = length * (relativeStarPosition[1] - 0.5f) + starWidth * starInOffset;
    star3->Object().x = length / 2;
}

void StarBarController::onScoreIncrease(int scoreIncrease) {
    if (currentScore >= starValues[2]) return;
    totalScoreToAdd += float(scoreIncrease);
    // At 60 frames a second and a speed of 6, a backlog of 600 would take 1.67 seconds, more than
    // 1, so it bursts towards about 16.7 points a frame.
    needsBurst = totalScoreToAdd / defaultSpeed * deltaTime > maxDefaultSpeedTime;
    if (needsBurst) stepSize = totalScoreToAdd * deltaTime / maxBurstSpeedTime;
}

float StarBarController::Step(float seconds) {
    float step = defaultSpeed * seconds * framesPerSecond;
    if (!needsBurst) return step;
    lerpStartTime += seconds;
    return std::lerp(step, stepSize, lerpTime > 0 ? std::min(lerpStartTime / lerpTime, 1.0f) : 0);
}

void StarBarController::Update(float seconds) {
    if (!scores) return;
    deltaTime = seconds;
    if (totalScoreToAdd > 0) {
        // The cap lets the backlog end on exactly zero, which opens the branch below.
        float step = std::min(Step(seconds), totalScoreToAdd);
        totalScoreToAdd -= step;
        currentScore += step;
    } else if (levelEnded) {
        currentScore = float(scores->score);
    } else {
        return;
    }
    Show();
    // At most one star lights up per call; after the level's end the calls still get here, so
    // stars passed in one leap follow one another.
    if (currentStarValue > 2 || currentScore < starValues[std::size_t(currentStarValue)]) return;
    Ref<Animator> stars[] = {star1, star2, star3};
    stars[currentStarValue++]->SetTrigger("Star_Reward");
    OnStarGained.Raise(currentStarValue);
}

float StarBarController::FillRatio() const {
    auto stars = std::size_t(currentStarValue);
    if (stars > 2) return 1;
    if (stars == 0) return currentScore / starValues[0] * relativeStarPosition[0];
    float last = starValues[stars - 1], span = starValues[stars] - last;
    // With star scores of 1000 and 2000, a score of 1500 gives a part of 0.5.
    float part = span > 0 ? (currentScore - last) / span : 0;
    return std::lerp(relativeStarPosition[stars - 1], relativeStarPosition[stars], part) + starBarGrowthOffset;
}

void StarBarController::Show() {
    float room = StarBar_Fill->Parent()->Size().x;
    StarBar_Fill->width = room * std::clamp(FillRatio(), 0.0f, fullest);
}

void StarBarController::Describe(Fields& fields) {
    fields("BG", BG).Required();
    fields("StarBar_Fill", StarBar_Fill).Required();
    fields("star1", star1).Required();
    fields("star2", star2).Required();
    fields("star3", star3).Required();
    fields("defaultSpeed", defaultSpeed);
    fields("maxDefaultSpeedTime", maxDefaultSpeedTime);
    fields("maxBurstSpeedTime", maxBurstSpeedTime);
    fields("lerpTime", lerpTime);
    fields("starInOffset", starInOffset);
    fields("starOutOffset", starOutOffset);
}
