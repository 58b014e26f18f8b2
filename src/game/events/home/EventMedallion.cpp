#include "EventMedallion.h"

#include "engine/Animator.h"
#include "engine/Engine.h"
#include "game/account/web/AwaitingConnectionPopup.h"
#include "game/account/web/NoConnectionPopup.h"
#include "game/events/popups/EventPopup.h"
#include "game/framework/Refs.h"
#include "game/menu/HomeServices.h"

void EventMedallion::Setup(Ref<SharedEvent> shown) {
    event = shown;
    Update(0);
}

// They hold words, which may be in another language now.
void EventMedallion::TakeFaces() {
    wordsVersion = Engine::Current().words.version;
    faces = event->Medallion();
    face = nullptr;
}

void EventMedallion::Leave() {
    event = nullptr;
    Object().Get<Animator>()->Play("Leave");
}

void EventMedallion::Update(float) {
    if (!event) return;
    if (wordsVersion != Engine::Current().words.version) TakeFaces();
    auto next = std::ranges::find(faces, event->CurrentState().Id, &MedallionFace::State);
    if (next == faces.end()) return;  // its event has moved on, and the medallion goes in this frame
    if (face != &*next) Wear(*next);
    if (face->Words) words->text = face->Words();
    badge->text = face->Badge ? face->Badge() : "";
    badge->Object().Parent()->SetActive(!badge->text.empty());
}

bool EventMedallion::OpenForNews() {
    if (!event || !face || face->State != event->CurrentState().Id || !face->TakeNews || !face->TakeNews())
        return false;
    face->Open(face->NewsContext ? face->NewsContext : face->TapContext);
    return true;
}

const char* EventMedallion::Idle() const {
    const EventStateCategory category = event->Category();
    if (face->LeadsToPrize || category == EventStateCategory::Ending) return "PrizeWaits";
    return category == EventStateCategory::Active ? "Runs" : "Rests";
}

void EventMedallion::Wear(const MedallionFace& next) {
    face = &next;
    if (std::exchange(extraPath, face->Extra) != face->Extra) {
        if (extra) extra->Destroy();
        extra = face->Extra.empty() ? nullptr : LoadObject(face->Extra, &Object());
        if (extra) EventSkin::Dress(*extra, *event);
    }
    icon->picture = event->Picture(face->ChoosePicture ? face->ChoosePicture() : face->Picture);
    background->picture = face->Background.empty() ? "" : event->Picture(face->Background);
    background->Object().SetActive(!background->picture.empty());
    badgePicture->picture = face->BadgePicture.empty() ? "badge" : event->Picture(face->BadgePicture);
    newTag->SetActive(face->IsNew);
    idle->Play(Idle());
    ring->Object().SetActive(bool(face->Progress));
    if (face->Progress) ring->SetFillAmount(face->Progress());
    auto timeLeft = [event = event, countsTo = face->CountsTo] {
        if (!event) return Duration();
        return (countsTo ? countsTo() : event->EndTime) - event->Now();
    };
    timeLabel->SetEnabled(!face->Words);
    timeLabel->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, face->EndedText, face->TimeText);
}

Routine EventMedallion::MoveToProgress() {
    if (face && face->Progress) co_await MoveTo(face->Progress());
}

Routine EventMedallion::MoveTo(float progress) {
    Ref<RadialProgressBar> moved = ring;  // the medallion may go meanwhile
    moved->MoveTo(progress, 1);
    while (moved && moved->Animating()) co_await NextFrame();
}

void EventMedallion::OnPressed() {
    if (!event || !face || !face->Open || !HomeServices::Current().TakesPresses()) return;
    Ref<IDeferredConnector> connector = Project().DeferredConnector;
    if (face->NeedsServer && connector && connector->IsConnectionInProgress()) {
        auto pressAgain = [self = Ref(this)] {
            if (self) self->OnPressed();
        };
        AwaitingConnectionPopup::OpenUntilConnected(*connector, pressAgain);
    } else {
        OpenFace(*event, *face, face->TapContext);
    }
}

void OpenFace(const SharedEvent& event, const MedallionFace& face, const std::string& context) {
    if (face.NeedsServer && event.IsEventOffline()) return NoConnectionPopup::Open(face.OfflineText);
    if (face.TakeNews) face.TakeNews();  // or it would open once more by itself
    face.Open(context);
}

void EventMedallion::Describe(Fields& fields) {
    fields("icon", icon).Required();
    fields("background", background).Required();
    fields("timeLabel", timeLabel).Required();
    fields("words", words).Required();
    fields("badge", badge).Required();
    fields("badgePicture", badgePicture).Required();
    fields("newTag", newTag).Required();
    fields("idle", idle).Required();
    fields("ring", ring).Required();
    fields.Operation("OnPressed", &EventMedallion::OnPressed).Required();
    fields.Operation("OnLeft", &EventMedallion::OnLeft).Required();
}
