/*
 * Shows remaining time in two ways. TimerLabel asks a getter in each update and rewrites its label
 * only when the whole second differs from the cached one. CountdownTimerView compares a fixed
 * target with the game's clock, and raises its event once the target is reached.
 */
#include "TimerLabel.h"

#include "TimeUtils.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/framework/text/LocalisationUtils.h"

void TimerLabel::SetupTimer(TimeSpanGetter getter, TimeFormatType format, const std::string& endedKey) {
    timeSpanGetter = std::move(getter);
    formatType = format;
    endedLocKey = endedKey;
    // Forgets the old second, so the new timer writes its text even if it starts at the same one.
    cachedSeconds.reset();
    Update(0);
}

void TimerLabel::SetupTimerVerbose(TimeSpanGetter getter, TimeFormatType format, const std::string& endedKey,
                                   const std::string& timerKey) {
    // Must come first, because SetupTimer already writes the text.
    timerLocKey = timerKey;
    SetupTimer(std::move(getter), format, endedKey);
}

void TimerLabel::Update(float) {
    if (!timeSpanGetter) return;
    Duration span = timeSpanGetter();
    // Cuts towards zero, so -0.9 seconds still counts as 0 and the final text comes only from -1
    // on.
    std::int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(span).count();
    if (std::exchange(cachedSeconds, seconds) == seconds) return;
    std::string text = seconds < 0 ? endedLocKey : LocalizationManager::LocalizeTimeSpan(span, formatType);
    if (seconds >= 0 && !timerLocKey.empty())
        text = LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(timerLocKey, text);
    Object().Get<Label>()->LocaliseWithKey(text);
    UpdateInternal(seconds);
}

void AnimatedTimerLabel::UpdateInternal(std::int64_t seconds) {
    if (seconds < 0 && timerAnimator) timerAnimator->SetTrigger("Stop");
}

void AnimatedTimerLabel::Describe(Fields& fields) {
    TimerLabel::Describe(fields);
    fields("timerAnimator", timerAnimator);
}

void CountdownTimerView::StartTimer(std::int64_t time, TimeFormatType timeFormat) {
    targetTime = time;
    format = timeFormat;
    isRunning = true;
}

void CountdownTimerView::Update() {
    if (!isRunning) return;
    std::int64_t remaining = targetTime - TimeUtils::GetUtcNow();
    if (targetText) targetText->text = LocalizationManager::LocalizeTimeSpan(std::chrono::seconds(remaining), format);
    if (remaining > 0) return;
    // Cleared before the event, so that a handler can start the timer again.
    isRunning = false;
    OnTimerCompleteEvent.Raise();
}
