/*
 * Draws the medallion for the daily event and decides what a press on it opens. Setup switches it
 * on or off and starts the countdown, and Show paints the picture, ring and label. Update compares
 * the present state with the one last shown and repaints only on a change. The ring is first drawn
 * as it was before the last level, and FillRing then brings it up to date.
 */
#include "DailyEventHUD.h"

#include "DailyEventPopup.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

// It is switched off while there is no event, so it hears of the next one by event.
void DailyEventHUD::Created() {
    event = LevelServices::Current().metaGame->TryGetFeature<DailyEventController>();
    if (event)
        for (Event<>* change :
             {&event->OnEventStarted, &Project().GlobalRemoteSettingsProvider->OnRemoteSettingsUpdated})
            change->Add(this, &DailyEventHUD::Setup);
    Setup();
}

void DailyEventHUD::Setup() {
    const bool isOn = event && event->IsActive() && event->GetCurrentEventSettings();
    Object().SetActive(isOn);
    // Show and the timer read the event without a check, so they must not be reached without one.
    if (!isOn) return;
    Show();
    timeLabel->SetupTimer([this] { return Duration(std::chrono::seconds(event->GetTimeRemainingForCurrentEvent())); },
                          TimeFormatType::LongVariable, "Info[Event_Ended]");
}

void DailyEventHUD::Update(float) {
    // An empty shown differs from any pair, so the first comparison also leads to a Show.
    if (event && shown != std::pair(event->IsEventPlayable(), event->GetCurrentEventSettings())) Show();
}

void DailyEventHUD::Show() {
    const bool isOn = event->IsEventPlayable();
    const DailyEventSettings *today = event->GetCurrentEventSettings(), *tomorrow = event->GetUpcomingEventSettings();
    shown = {isOn, today};
    // A completed day turns the medallion to tomorrow's dish, but only if tomorrow has one;
    // otherwise today's stays, with its inactive picture.
    const bool isOver = event->IsEventCompleted() && tomorrow;
    const DailyEventSettings* day = isOver ? tomorrow : today;
    if (day) icon->picture = isOn ? day->buttonSprite : day->buttonInactiveSprite;
    icon->Object().alpha = isOn ? 1 : 0.6f;
    progressBar->SetFillAmount(isOn ? event->GetCompletionRatioBeforePreviousLevel() : 0);
    // The countdown itself does not change: the end of today is the beginning of tomorrow.
    timeLabel->timerLocKey = isOver ? "Info[Event_StartsIn]" : "";
}

Routine DailyEventHUD::FillRing() {
    progressBar->MoveTo(event->GetCompletionRatio(), 1);
    while (progressBar->Animating()) co_await NextFrame();
    // Comes after the loop, so that the sound falls together with the full ring.
    if (event->DidCompleteObjective()) Engine::Current().sounds.Play("ui/dailyEvent_complete");
}

void DailyEventHUD::OnPressed() {
    if (!event || !HomeServices::Current().TakesPresses()) return;
    // The gate may call back later, so the lambda holds the event itself and not this medallion,
    // and looks up the home services anew.
    event->OpenContentGate([event = event] {
        Ref<IDailyDish> dish = HomeServices::Current().dailyDish;
        // Has to come first: a finished dish is still playable and would otherwise open the
        // running popup.
        if (dish && dish->TryBeginCeremony("MedallionTapped")) return;
        if (event->IsEventPlayable()) {
            CurrentScene().PopupManager->Open<DailyEventPopup>(*event, DailyEventLook::Running, "MedallionTapped");
        } else {
            CurrentScene().PopupManager->Open<DailyEventInactivePopup>(*event);
        }
    });
}

void DailyEventHUD::Describe(Fields& fields) {
    fields("icon", icon).Required();
    fields("progressBar", progressBar).Required();
    fields("timeLabel", timeLabel).Required();
    fields.Operation("OnPressed", &DailyEventHUD::OnPressed).Required();
}
