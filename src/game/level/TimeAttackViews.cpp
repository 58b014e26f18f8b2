/*
 * Runs the countdown of a timed level and the bar of collected tokens. The clock takes time off
 * the match's own loss condition, so bonus time, display and expiry all work on one value; it
 * stands still from Setup until StartCountdown. The bar keeps two counts: tokens is what was
 * collected, while shownTokens trails it and moves the picture. Medal targets are stretches laid
 * end to end, and their sum is the length of the whole bar.
 */
#include "TimeAttackViews.h"

#include "engine/Engine.h"

#include <numeric>

static constexpr float framesPerSecond = 60;
static constexpr int tokensOfLayer = 5;

// ---- The clock ----

static float ToSeconds(Duration time) { return std::chrono::duration<float>(time).count(); }

static Duration ToDuration(float seconds) {
    return std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds));
}

void TimeRemainingInGame::Setup(MatchGameController& newMatch) {
    match = &newMatch;
    isPaused = true;
    ShowTime();
}

void TimeRemainingInGame::StartCountdown() {
    isPaused = false;
    TriggerAnimation("Begin");
}

void TimeRemainingInGame::ShowTime() {
    const LossCondition& time = match->level.lossCondition;
    float seconds = ToSeconds(time.TimeRemaining()), most = ToSeconds(time.StartingTime);
    // A remainder of 9.2 becomes 9.7 and shows 10, while 0 becomes 0.5 and shows 0.
    secondsRemainingText->text = std::to_string(std::lrint(seconds + 0.5f));  // halves to the even neighbour
    timeRing->fill = most > 0 ? std::min(seconds / most, 1.0f) : 0;
}

void TimeRemainingInGame::Update(float seconds) {
    if (!match) return;
    ShowTime();
    if (isPaused) return;
    LossCondition& time = match->level.lossCondition;
    // Taken before the time is cut, so the warning goes off once per crossing: with a limit of 10,
    // a step from 10.01 to 9.99 sets it off, and bonus time above 10 arms it again.
    bool wasEnough = ToSeconds(time.TimeRemaining()) > lowTimeWarningSeconds;
    time.DecrementRemainingTime(ToDuration(seconds));
    if (wasEnough && ToSeconds(time.TimeRemaining()) <= lowTimeWarningSeconds) {
        Engine::Current().sounds.Play(lowTimeWarningSound);
        TriggerAnimation("Urgent");
    }
    // While the match answers false, the clock runs on and asks again next frame.
    if (time.IsMet() && match->OnTimeLimitExpired()) Stop();
}

void TimeRemainingInGame::AddBonusTime(float seconds) {
    if (seconds <= 0) return;
    match->level.lossCondition.AddTime(ToDuration(seconds));
    if (ToSeconds(match->level.lossCondition.TimeRemaining()) > lowTimeWarningSeconds) TriggerAnimation("TimeEarned");
}

void TimeRemainingInGame::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("secondsRemainingText", secondsRemainingText).Required();
    fields("timeRing", timeRing).Required();
    fields("lowTimeWarningSound", lowTimeWarningSound);
    fields("lowTimeWarningSeconds", lowTimeWarningSeconds);
}

// ---- The progress ----

void TimeAttackProgressBar::Setup(const RawLevelData& level) {
    bool hasMedals =
        std::ranges::any_of(level.objectives, [](auto& goal) { return goal.type == ObjectiveType::TimeAttackScore; });
    // With timeAttackObjectivesForLayer at 2, a dish is 10 tokens, and dish goals of 3, 2 and 1
    // make targets of 30, 20 and 10, in all 60.
    tokensOfDish = std::max(level.timeAttackObjectivesForLayer, 1) * tokensOfLayer;
    targets.assign(hasMedals ? 3 : 1, 0);
    for (std::size_t i = 0; i < std::min(targets.size(), level.timeAttackDishObjectives.size()); ++i)
        targets[i] = std::max(level.timeAttackDishObjectives[i], 0) * tokensOfDish;
    // At least 1, so that a level without targets does not count as met from the start.
    total = std::max(std::accumulate(targets.begin(), targets.end(), 0), 1);
    tokens = 0;
    shownTokens = 0;
    Show();
}

void TimeAttackProgressBar::OnScoreIncrease(int scoreToAdd) {
    if (scoreToAdd == 0) return;
    tokens = std::min(tokens + scoreToAdd, total);
    Engine::Current().sounds.Play("gameplay/objective_collect");
    TriggerAnimation("ObjectiveBounce");
}

// Goes by what was collected, so it can be true before the bar has caught up.
bool TimeAttackProgressBar::IsBronzeTargetMet() const { return Target(0) > 0 && tokens >= Target(0); }

int TimeAttackProgressBar::Medal() const {
    if (targets.size() < 3) return 0;
    return IsGoldTargetMet() ? 3 : IsSilverTargetMet() ? 2 : IsBronzeTargetMet() ? 1 : 0;
}

void TimeAttackProgressBar::Update(float seconds) {
    // Equality is reached exactly because the step is capped at tokens; this return then keeps
    // OnFinalRankAchieved from being raised again.
    if (shownTokens == float(tokens)) return;
    float step = progressAnimationMaxDeltaPerSecond * float(total) * seconds * framesPerSecond;
    shownTokens = std::min(shownTokens + step, float(tokens));
    Show();
    if (IsMet()) OnFinalRankAchieved.Raise();
}

// The bar shows the way to the next medal.
void TimeAttackProgressBar::Show() {
    // With targets of 30, 20 and 10, 35 shown tokens lie in the second stretch: before is 30 and
    // the bar stands at 5 of 20. The last stretch is never left, so a full bar stays full.
    std::size_t next = 0;
    int before = 0;
    while (next + 1 < targets.size() && shownTokens >= float(before + targets[next])) before += targets[next++];
    int target = std::max(targets[next], 1);
    progressFill->fill = std::clamp((shownTokens - float(before)) / float(target), 0.0f, 1.0f);
    // The text uses the collected count in whole dishes: 15 of 20 tokens at 10 a dish reads 1/2.
    progressText->text =
        fmt::format("{}/{}", std::clamp(tokens - before, 0, target) / tokensOfDish, targets[next] / tokensOfDish);
    bool hasMedal = targets.size() > 1 && next < medalPictures.size();
    medal->Object().SetActive(hasMedal);
    // NextMedal plays only when the picture changes, not on each redraw.
    if (!hasMedal || medal->picture == medalPictures[next]) return;
    medal->picture = medalPictures[next];
    TriggerAnimation("NextMedal");
}

void TimeAttackProgressBar::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("progressFill", progressFill).Required();
    fields("progressText", progressText).Required();
    fields("medal", medal).Required();
    fields("dish", dish).Required();
    fields("medalPictures", medalPictures);
    fields("progressAnimationMaxDeltaPerSecond", progressAnimationMaxDeltaPerSecond);
}
