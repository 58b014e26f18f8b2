#include "EventMedallion.h"

#include "game/events/SharedEvent.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

void EventMedallion::Setup(Ref<SharedEvent> shown) {
    event = shown;
    faces = event->Medallion();
    Update(0);
}

static bool IsHomeQuiet() {
    const HomeServices& home = HomeServices::Current();
    return home.screen && home.screen->CanAutoShowPopup() && home.TakesPresses() && !home.IsShowingDialogue()
           && !home.IsPerformingDailyEventCeremony();
}

void EventMedallion::Update(float) {
    if (!event) return;
    auto next = std::ranges::find(faces, event->CurrentState().Id, &MedallionFace::State);
    if (next == faces.end()) return;  // its event has moved on, and the medallion goes in this frame
    if (face != &*next) Wear(*next);
    if (face->TakeNews && IsHomeQuiet() && face->TakeNews()) face->Open("HomeScreenAutoPopup");
}

void EventMedallion::Wear(const MedallionFace& next) {
    face = &next;
    icon->picture = event->Picture(face->Picture);
    background->picture = event->Picture(face->Background);
    auto timeLeft = [event = event, countsTo = face->CountsTo] {
        if (!event) return Duration();
        return (countsTo ? countsTo() : event->EndTime) - event->Now();
    };
    timeLabel->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, face->EndedText, face->TimeText);
}

void EventMedallion::OnPressed() {
    if (event && face && face->Open && HomeServices::Current().TakesPresses()) face->Open("MedallionTapped");
}

void EventMedallion::Describe(Fields& fields) {
    fields("icon", icon).Required();
    fields("background", background).Required();
    fields("timeLabel", timeLabel).Required();
    fields.Operation("OnPressed", &EventMedallion::OnPressed).Required();
}
