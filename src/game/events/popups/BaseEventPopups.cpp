/*
 * Fills the shared event popups with pictures, words and a time, and lets the registering popup
 * give way once the wait is over. Setup of the base class has to come before Fill, since Fill ends
 * in ShowTime, which reads the event that Setup stored. ShowTime is virtual because an
 * announcement counts to the start, while a running event counts to its end.
 */
#include "BaseEventPopups.h"

#include "EventPicture.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"
#include "game/events/home/EventMedallion.h"
#include "game/events/sidemap/SideMapEvent.h"

void BaseEventPopup::Fill(const Content& content) {
    ShowEventPicture(*banner, content.banner);
    title->text = content.title;
    description->text = content.description;
    if (button && !content.button.empty()) button->text = content.button;
    // Replaces the context that Setup put together; Report reads it at closing, so the later value
    // is what analytics gets.
    if (!content.context.empty()) context = content.context;
    ShowTime(content);
}

void BaseEventPopup::ShowTime(const Content& content) {
    // Without words for the end, the countdown that Setup began stays as it is.
    if (!content.ended.empty())
        CountTo(event->EndTime, content.endsIn.empty() ? "Info[Event_EndsIn]" : content.endsIn, content.ended);
}

// The description may have a place for the time.
void BaseEventAnnouncingPopup::ShowTime(const Content& content) {
    if (content.started.empty()) return;
    auto timeLeft = [event = event] { return event ? event->StartTime - event->Now() : Duration(); };
    description->Object().Get<TimerLabel>()->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, content.started,
                                                               content.description);
}

// Perhaps before the event's own end.
void BaseEventEndPopup::ShowTime(const Content& content) {
    CountTo(event->StartTime, "", content.ended.empty() ? "Info[Event_Ended]" : content.ended);
}

void BaseEventStillRegisteringPopup::Update(float seconds) {
    BaseEventPopup::Update(seconds);
    if (!event || IsClosing() || event->IsEventOffline()) return;
    const bool isWaiting = IsWaiting();
    // Goes on just once, at the change from waiting to ready: true before and false now. A popup
    // that has not waited has false both times and stays.
    if (!std::exchange(hasWaited, isWaiting) || isWaiting) return;
    // The next screen opens after this one has closed, so the handler holds its own reference to
    // the event and tests it.
    OnPopupClosed.Add(this, [event = event] {
        if (event) OpenPresentFace(*event);
    });
    OnCloseButtonPressed();
}

void BaseEventPopup::InitWithSpoofData() {
    ShowSample("eventStartPopupTitleLabelRel", "eventStartPopupDescriptionLabelRel");
}

void BaseEventPopup::ShowSample(const char* titleKey, const char* descriptionKey) {
    Ref<FirstTryCompletionEvent> sample = SampleOf<FirstTryCompletionEvent>();
    if (!sample) return;
    Setup(sample, "Debug");
    Fill({.banner = sample->Picture("EventStartHeraldImageRel"),
          .title = sample->Text(titleKey),
          .description = sample->Text(descriptionKey),
          .endsIn = sample->Text("eventEndsInLabelRel"),
          .ended = sample->Text("eventEndedLabelRel")});
}

void BaseEventEndPopup::InitWithSpoofData() {
    Ref<SideMapEvent> sample = SampleOf<SideMapEvent>();
    if (!sample) return;
    Setup(sample, "Debug");
    sample->FillEndPopup(*this);
}

void BaseEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("banner", banner).Required();
    fields("description", description).Required();
    fields("button", button);
    fields.Operation("OnContinueButtonPressed", &BaseEventPopup::OnContinueButtonPressed).Required();
}
