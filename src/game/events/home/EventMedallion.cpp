/*
 * Shows an event as a medallion. Each update looks for the first face that suits the state of the
 * event, puts it on if it has changed, and refreshes progress, words and badge. A press or waiting
 * news opens what the worn face leads to. OpenPresentFace takes the same way without a medallion.
 */
#include "EventMedallion.h"

#include "engine/Animator.h"
#include "engine/Engine.h"
#include "game/account/web/AwaitingConnectionPopup.h"
#include "game/account/web/NoConnectionPopup.h"
#include "game/events/popups/EventPicture.h"
#include "game/events/popups/EventPopup.h"
#include "game/framework/Refs.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"

void EventMedallion::Setup(Ref<SharedEvent> shown) {
    event = shown;
    Update(0);
}

// They hold words, which may be in another language now.
void EventMedallion::TakeFaces() {
    wordsVersion = Engine::Current().words.version;
    faces = event->Medallion();
    // It points into the old list, which has just been replaced. Being null, it also makes the
    // next comparison in Update put the face on anew.
    face = nullptr;
}

void EventMedallion::Leave() {
    // Without an event, updates and presses do nothing while the medallion plays its leaving.
    event = nullptr;
    Object().Get<Animator>()->Play("Leave");
}

// The first match wins, so the order of the faces is their precedence. A face without a condition
// suits whenever its state does.
static auto PresentFace(const SharedEvent& event, const std::vector<MedallionFace>& faces) {
    return std::ranges::find_if(
        faces, [&](const MedallionFace& each) { return event.IsInState(each.state) && (!each.when || each.when()); });
}

void EventMedallion::Update(float) {
    if (!event) return;
    if (wordsVersion != Engine::Current().words.version) TakeFaces();
    const auto next = PresentFace(*event, faces);
    if (next == faces.end()) return;  // its event has moved on, and the medallion goes in this frame
    const bool isEnding = event->Category() == EventStateCategory::Ending;
    const bool drewEye = std::exchange(drawsEye, next->leadsToPrize ? next->leadsToPrize() : isEnding);
    // The same face is put on again when only drawsEye changes, because the idle animation depends
    // on it. After this line face is set.
    if (face != &*next || drawsEye != drewEye) Wear(*next);
    FollowProgress();
    if (face->words) words->text = face->words();
    badge->text = face->badge ? face->badge() : "";
    // The parent is switched, so that an empty badge leaves no bare frame behind.
    badge->Object().Parent()->SetActive(!badge->text.empty());
}

// With the save, the news does not come again on the player's other devices, or after a game that ends soon.
static bool OpenNews(const MedallionFace& face, const std::string& context) {
    if (!face.takeNews || !face.takeNews()) return false;
    face.open(context);
    Project().Player->RequestWriteProgressSaveDataToExternal("News of an event", {.immediate = true});
    return true;
}

bool EventMedallion::OpenForNews() {
    // The face was chosen in an earlier update. If the event has changed state since, its news is
    // not opened.
    return event && face && face->state == event->CurrentState().Id
           && OpenNews(*face, face->newsContext ? face->newsContext : face->tapContext);
}

const char* EventMedallion::Idle() const {
    if (drawsEye) return "PrizeWaits";
    return event->Category() == EventStateCategory::Active ? "Runs" : "Rests";
}

void EventMedallion::Wear(const MedallionFace& next) {
    face = &next;
    // The extra object is loaded anew only when its path differs, so faces that share one keep it
    // as it is.
    if (std::exchange(extraPath, face->extra) != face->extra) {
        if (extra) extra->Destroy();
        extra = face->extra.empty() ? nullptr : LoadObject(face->extra, &Object());
        if (extra) EventSkin::Dress(*extra, *event);
    }
    ShowEventPicture(*icon, event->Picture(face->choosePicture ? face->choosePicture() : face->picture));
    background->picture = face->background.empty() ? "" : event->Picture(face->background);
    background->Object().SetActive(!background->picture.empty());
    ShowEventPicture(*badgePicture, face->badgePicture.empty() ? "badge" : event->Picture(face->badgePicture));
    newTag->SetActive(face->isNew);
    idle->Play(Idle());
    ring->Object().SetActive(bool(face->progress));
    // The label asks for the time later, when another face may be worn, so this holds copies and
    // does not reach through face.
    auto timeLeft = [event = event, countsTo = face->countsTo] {
        if (!event) return Duration();
        return (countsTo ? countsTo() : event->EndTime) - event->Now();
    };
    timeLabel->SetEnabled(!face->words);
    timeLabel->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, face->endedText, face->timeText);
}

// Not only levels bring an event on: a purchase may, or the other members of a clan.
void EventMedallion::FollowProgress() {
    // A change during a running movement is not lost: shownProgress stays as it was, and a later
    // update picks the change up.
    if (!face || !face->progress || ring->Animating()) return;
    const float now = face->progress();
    const std::optional<float> before = std::exchange(shownProgress, now);
    // The first value, or one that comes while the medallion is inactive, is set at once. If 0.25
    // was shown and 0.5 comes while it is active, the ring moves there.
    if (!before || !IsActive())
        ring->SetFillAmount(now);
    else if (*before != now)
        ring->MoveTo(now, 1);
}

Routine EventMedallion::MoveToProgress() {
    // Starts the movement now instead of at the next update, so that the loop below has something
    // to wait for.
    FollowProgress();
    Ref<RadialProgressBar> moved = ring;  // the medallion may go meanwhile
    while (moved && moved->Animating()) co_await NextFrame();
}

void EventMedallion::OnPressed() {
    if (!event || !face || !face->open || !HomeServices::Current().TakesPresses()) return;
    Ref<IDeferredConnector> connector = Project().DeferredConnector;
    if (face->needsServer && connector && connector->IsConnectionInProgress()) {
        // The second press goes through all checks again, with the face worn by then. The
        // medallion may have gone while the connection was awaited.
        auto pressAgain = [self = Ref(this)] {
            if (self) self->OnPressed();
        };
        AwaitingConnectionPopup::OpenUntilConnected(*connector, pressAgain, face->waitingTitle);
    } else {
        OpenFace(*event, *face, face->tapContext);
    }
}

// Without a connection a face that needs the server shows only the notice, and its news is not
// taken. Otherwise it opens once, for news or as usual.
void OpenFace(const SharedEvent& event, const MedallionFace& face, const std::string& context) {
    if (face.needsServer && event.IsEventOffline()) return NoConnectionPopup::Open(face.offlineText);
    if (!OpenNews(face, context)) face.open(context);
}

void OpenPresentFace(SharedEvent& event) {
    const std::vector<MedallionFace> faces = event.Medallion();
    const auto face = PresentFace(event, faces);
    // OpenFace calls open unchecked, so a face without it must be left out here.
    if (face != faces.end() && face->open) OpenFace(event, *face, face->tapContext);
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
