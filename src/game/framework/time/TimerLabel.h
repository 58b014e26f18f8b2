#pragma once
#include "engine/Scene.h"
#include "game/framework/text/LocalizationManager.h"

class Animator;
class Label;

// Shows a countdown in the label on the same object, and a final text when the time is up.
class TimerLabel : public Component {
public:
    using TimeSpanGetter = std::function<Duration()>;  // what remains, asked for in each frame
    void SetupTimer(TimeSpanGetter getter, TimeFormatType format, const std::string& endedLocKey);
    // The time is the parameter of a localised text: "Ends in {0}".
    void SetupTimerVerbose(TimeSpanGetter getter, TimeFormatType format, const std::string& endedLocKey,
                           const std::string& timerLocKey);

    std::string timerLocKey;

    void Update(float) override;
    void Describe(Fields& fields) override { fields("timerLocKey", timerLocKey); }

protected:
    virtual void UpdateInternal(std::int64_t seconds) { (void)seconds; }  // whenever a second has passed

private:
    TimeFormatType formatType = TimeFormatType::CompactMinuteSecond;
    TimeSpanGetter timeSpanGetter;
    std::optional<std::int64_t> cachedSeconds;
    std::string endedLocKey;
};

// Stops an animation as well.
class AnimatedTimerLabel : public TimerLabel {
public:
    void Describe(Fields& fields) override;

private:
    void UpdateInternal(std::int64_t seconds) override;
    Ref<Animator> timerAnimator;
};

// Counts down to a moment, whenever its owner calls Update, and calls back once when that has come.
class CountdownTimerView : public Tracked {
public:
    explicit CountdownTimerView(Ref<Label> targetText) : targetText(targetText) {}
    Event<> OnTimerCompleteEvent;
    void StartTimer(std::int64_t targetTime, TimeFormatType format);  // in seconds, by TimeUtils
    void Update();

private:
    Ref<Label> targetText;
    std::int64_t targetTime = 0;
    TimeFormatType format = TimeFormatType::CompactMinuteSecond;
    bool isRunning = false;
};
