/*
 * Runs the clock of a timed level on the loss condition of the match, so the time left is kept
 * there and not in this component. Setup leaves the clock paused; after StartCountdown each Update
 * first shows the time and then takes the seconds of the frame from it.
 */
#include "TimeRemainingInGame.h"

#include "engine/Engine.h"
#include "game/match/MinigameLevelAccountData.h"

static float ToSeconds(Duration time) { return std::chrono::duration<float>(time).count(); }

static Duration ToDuration(float seconds) {
    return std::chrono::duration_cast<Duration>(std::chrono::duration<float>(seconds));
}

void TimeRemainingInGame::Setup(MatchGameController& newMatch, MinigameLevelAccountData* newAccount) {
    match = &newMatch;
    account = newAccount;
    paused = true;
    ShowTime();
}

void TimeRemainingInGame::StartCountdown() {
    paused = false;
    TriggerAnimation("Begin");
}

float TimeRemainingInGame::SecondsLeft() const { return ToSeconds(match->level.lossCondition.TimeRemaining()); }

void TimeRemainingInGame::ShowTime() {
    // The added half makes a second that has begun count in full: 9.2 left gives 9.7 and shows 10,
    // while 0 gives 0.5 and shows 0.
    secondsRemainingText->text = std::to_string(std::lrint(SecondsLeft() + 0.5f));  // halves to the even neighbour
    float most = ToSeconds(match->level.lossCondition.StartingTime);
    // Bonus time can lift the rest above the starting time, so the ring is capped at full. A
    // starting time of 0 empties it instead of being divided by.
    timeRing->fill = most > 0 ? std::min(SecondsLeft() / most, 1.0f) : 0;
}

void TimeRemainingInGame::Update(float seconds) {
    if (!match) return;
    ShowTime();
    if (paused)
        Animator->SetBool("Urgent", false);
    else
        CountDown(seconds);
}

void TimeRemainingInGame::CountDown(float seconds) {
    LossCondition& time = match->level.lossCondition;
    // Only the step across the limit warns: with a limit of 10, going from 10.01 to 9.99 does,
    // from 9.99 to 9.97 does not. Once bonus time has lifted the clock above the limit, the next
    // crossing warns again.
    bool wasEnough = SecondsLeft() > lowTimeWarningSeconds;
    time.DecrementRemainingTime(ToDuration(seconds));
    if (wasEnough && SecondsLeft() <= lowTimeWarningSeconds) {
        Engine::Current().sounds.Play(lowTimeWarningSound);
        Animator->SetBool("Urgent", true);
    }
    // If the match answers false the clock runs on, and the match is asked again next frame if the
    // time is still up.
    if (time.IsMet() && match->OnTimeLimitExpired()) Stop();
}

void TimeRemainingInGame::AddBonusTime(float seconds) {
    if (seconds <= 0 || !match) return;
    match->level.lossCondition.AddTime(ToDuration(seconds));
    if (account) account->TimeAdded += seconds;
    if (SecondsLeft() > lowTimeWarningSeconds) TriggerAnimation("TimeEarned");
}

void TimeRemainingInGame::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("secondsRemainingText", secondsRemainingText).Required();
    fields("timeRing", timeRing).Required();
    fields("lowTimeWarningSound", lowTimeWarningSound);
    fields("lowTimeWarningSeconds", lowTimeWarningSeconds);
    fields.Operation("StartCountdown", &TimeRemainingInGame::StartCountdown).Required();
}
