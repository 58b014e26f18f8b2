#pragma once
#include "FirstTryCompletionEvent.h"
#include "game/events/leagues/RankedEventPopup.h"

// The league, and what a win at each attempt brings.
class FirstTryCompletionEventMainPopup : public RankedEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/FirstTryCompletionEventMainPopup";
    void InitWithSpoofData() override { SetupSample<FirstTryCompletionEvent>(); }

private:
    const char* ContextSuffix() const override { return ""; }
    void OnSetup() override;
    void ShowInfo(const FirstTryCompletionEvent& league);
};

// Says in the popups around a level which attempt the next one is, and what a win then brings.
class FirstTryCompletionAttemptPanel : public Component {
public:
    static constexpr auto path = "Prefabs/UI/Events/FirstTryCompletionAttemptPanel";
    void Setup(const FirstTryCompletionEvent& event);
    void Describe(Fields& fields) override;

private:
    Ref<Image> ribbon;
    Ref<Label> title, description;
    Ref<TimerLabel> timeLeft;
};
