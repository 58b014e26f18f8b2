/*
 * Counts a shown score up towards the real one and turns it into a bar fill and lit stars.
 * onScoreIncrease queues points in totalScoreToAdd; Update moves them into shownScore, tries to
 * light one star and redraws the fill if something changed. Initialize has to run first, since it
 * sets the star scores and places on which the rest depends. Without usable star scores
 * scoreController stays null and Update does nothing.
 */
#include "StarBarController.h"

static constexpr float framesPerSecond = 60, fullest = 0.99f, lastStarPosition = 0.98f;
static constexpr float roomOfStar = 1.2f;  // in its widths: it is larger when lit

// ---- A new level ----

void StarBarController::Initialize(Level& level) {
    shownScore = realCurrentScore = totalScoreToAdd = 0;
    currentStarValue = 0;
    needsBurst = levelEnded = false;
    auto& values = level.scoreController.StarValues;
    // A first score above 0 in a sorted list makes the divisors in PlaceStars and FillRatio
    // positive. Equal neighbours pass this test; FillRatio deals with them.
    bool canBeShown = values.size() >= 3 && values[0] > 0 && std::ranges::is_sorted(values);
    scoreController = canBeShown ? &level.scoreController : nullptr;
    Object().SetActive(canBeShown);
    if (!canBeShown) return;
    level.events.OnLevelCompleteEvent.Add(this, &StarBarController::OnLevelComplete);
    std::copy_n(values.begin(), 3, starValues.begin());
    PlaceStars();
    for (auto& star : Stars()) star->Play("Star_Off");
    // With speed 0 the fill clip stands still at the point that ShowFill picks, instead of running
    // by itself.
    StarBar_Fill->speed = 0;
    ShowFill();
}

// Each stands at its score, unless it would then touch the next one: the bar is filled by the places that they get.
void StarBarController::PlaceStars() {
    float length = BG->Size().x, starWidth = Star_off->Size().x, least = roomOfStar * starWidth / length;
    // For a bar of 600 and a star of 50, least is 0.1. Scores of 1000, 9800 and 10000 would put
    // the second star at 0.98; it is held at 0.9, while the first stays at 0.1.
    float second = std::min(std::max(starValues[1] / starValues[2], 1.5f * least), 1 - least);
    float first = std::min(std::max(starValues[0] / starValues[2], 0.5f * least), second - least);
    relativeStarPosition = {first, second, lastStarPosition};
    starBarGrowthOffset = starWidth * (1 - starOutOffset) / length;
    // Positions count from the middle of the bar: 0.1 on a bar of 600 gives -240, before the
    // offset.
    star1->Object().x = length * (first - 0.5f) + starWidth * starInOffset;
    star2->Object().x = length * (second - 0.5f) + starWidth * starInOffset;
    star3->Object().x = length / 2;
}

// ---- Counting ----

void StarBarController::onScoreIncrease(int currentScore, int scoreIncrease) {
    realCurrentScore = std::max(realCurrentScore, float(currentScore));
    // Once the shown score has reached the third star, further points are not queued.
    if (shownScore >= starValues[2]) return;
    totalScoreToAdd += float(scoreIncrease);
    // At the default 6 points a frame the usual speed is 360 a second. A queue of 720 would take 2
    // seconds, more than the 1 allowed, so burstSpeed becomes 720 / 0.6 = 1200.
    needsBurst = totalScoreToAdd / (defaultSpeed * framesPerSecond) > maxDefaultSpeedTime;
    if (needsBurst) burstSpeed = totalScoreToAdd / maxBurstSpeedTime;
}

void StarBarController::Update(float seconds) {
    if (!scoreController) return;
    std::pair before = {shownScore, currentStarValue};
    // The level's own score is taken over when the queue is empty, so the end of the level doesn't
    // cut the counting short.
    if (totalScoreToAdd > 0)
        CountUp(seconds);
    else if (levelEnded)
        shownScore = float(scoreController->score);
    TryGainStar();
    if (before != std::pair(shownScore, currentStarValue)) ShowFill();
}

void StarBarController::CountUp(float seconds) {
    float step = Speed(seconds) * seconds;
    totalScoreToAdd -= step;
    shownScore += step;
    // A step can overshoot, so when the queue runs out or the real score is passed, the shown
    // score is set to exactly the real one.
    if (totalScoreToAdd > 0 && shownScore <= realCurrentScore) return;
    totalScoreToAdd = 0;
    shownScore = realCurrentScore;
}

float StarBarController::Speed(float seconds) {
    float usual = defaultSpeed * framesPerSecond;
    if (!needsBurst) return usual;
    lerpStartTime += seconds;
    return std::lerp(usual, burstSpeed, lerpTime > 0 ? std::min(lerpStartTime / lerpTime, 1.0f) : 0);
}

void StarBarController::TryGainStar() {  // one a frame
    auto next = std::size_t(currentStarValue);
    // A jump past two star scores lights the second star a frame later. Update compares the star
    // count as well as the score, so that frame is redrawn too.
    if (next == starValues.size() || shownScore < starValues[next]) return;
    if (++currentStarValue == 3) totalScoreToAdd = 0;
    OnStarGained.Raise(currentStarValue);
    AnimateStar(*Stars()[next]);
}

// ---- The fill ----

float StarBarController::FillRatio() const {
    auto stars = std::size_t(currentStarValue);
    if (stars > 2) return 1;
    if (stars == 0) return shownScore / starValues[0] * relativeStarPosition[0];
    float last = starValues[stars - 1], span = starValues[stars] - last;
    // With one star, 5400 points between scores of 1000 and 9800 make part 0.5, halfway between
    // the two stars' places. Equal scores would divide by zero, hence the test of span.
    float part = span > 0 ? (shownScore - last) / span : 0;
    return std::lerp(relativeStarPosition[stars - 1], relativeStarPosition[stars], part) + starBarGrowthOffset;
}

void StarBarController::ShowFill() { StarBar_Fill->PlayFrom("Starbar_Fill", std::clamp(FillRatio(), 0.0f, fullest)); }

void StarBarController::Describe(Fields& fields) {
    fields("BG", BG).Required();
    fields("StarBar_Fill", StarBar_Fill).Required();
    fields("Star_off", Star_off).Required();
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
