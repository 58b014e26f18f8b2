/*
 * Shows what a draw has to say, and the pages of its prizes. One popup class serves all the
 * notices: Tell looks the notice up in a table that gives the words and the button, then shows or
 * hides the parts to suit. What follows a notice, such as the entry form or the end of the draw,
 * hangs on OnPopupClosed and so happens once the popup is closed. The carrousel takes its pages
 * from the event by index and notes in the player's save which of them have been seen.
 */
#include "GiveawayPopups.h"

#include "GiveawayProgressionEventDetailsPopup.h"
#include "game/account/AccountServices.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/quality/CachedAssetCleanupController.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

// ---- Notices ----

namespace {
enum class LeadsTo { Nowhere, Form, NextLevel };
struct NoticeContent {
    const char* id;  // for analytics
    const char *description, *terms, *button;
    bool showsTickets = false;
    LeadsTo leadsTo = LeadsTo::Nowhere;
    const char* title = "EventNameLabelRel";

    // An error is known by its lack of terms. A row with empty terms therefore also loses the
    // timer, the info button and the carrousel button, isn't reported, and leads to the form once
    // closed.
    bool IsError() const { return !*terms; }
};
}

static const NoticeContent& ContentOf(GiveawayNotice notice) {
    // In the order of GiveawayNotice, whose value is the index: Ended is 6 and finds the seventh
    // row. A notice added to the enum needs its row at the same place here.
    static const NoticeContent contents[] = {
        {"GiveawayProgressionEventAnnouncementPopup", "EventPopupIneligibleDescription1LabelRel",
         "EventPopupIneligibleDescription2LabelRel", "EventPopupGreatButtonLabelRel"},
        {"GiveawayProgressionEventStartPopup", "EventPopupEligibleDescription1LabelRel",
         "EventPopupEligibleDescription2LabelRel", "EventPopupEligibleButtonLabelRel", false, LeadsTo::Form},
        {"GiveawayProgressionEventRegistrationCompletePopup", "EventPopupEnteredDescriptionLabelRel",
         "EventPopupEnteredDescription2LabelRel", "EventPopupGreatButtonLabelRel", true},
        {"GiveawayProgressionEventMainPopup", "EventPopupParticipatingDescription1LabelRel",
         "EventPopupParticipatingDescription2LabelRel", "EventPopupPlayButtonLabelRel", true, LeadsTo::NextLevel},
        {"GiveawayProgressionEventDailyPopup", "EventPopupParticipatingDescription1LabelRel",
         "EventPopupParticipatingDescription2LabelRel", "EventPopupPlayButtonLabelRel", true, LeadsTo::NextLevel},
        {"GiveawayProgressionEventCompletedPopup", "EventPopupCompletedDescription1LabelRel",
         "EventPopupCompletedDescription2LabelRel", "EventPopupGreatButtonLabelRel", true},
        {"GiveawayProgressionEventEndedPopup", "EventPopupEndedDescription1LabelRel",
         "EventPopupEndedDescription2LabelRel", "EventPopupGreatButtonLabelRel", true},
        {"GiveawayProgressionEventErrorPopup", "EventPopupErrorGenericDescriptionLabelRel", "",
         "EventPopupGenericErrorButtonLabelRel", false, LeadsTo::Form, "EventPopupGenericErrorTitleLabelRel"},
        {"GiveawayProgressionEventNoConnectionPopup", "EventPopupErrorNoConnectionDescriptionLabelRel", "",
         "EventPopupNoConnectionErrorButtonLabelRel", false, LeadsTo::Form, "EventPopupNoConnectionErrorTitleLabelRel"},
        {"GiveawayProgressionEventAlreadyRegisteredPopup", "EventPopupAlreadyRegisteredErrorDescriptionLabelRel", "",
         "EventPopupAlreadyRegisteredErrorButtonLabelRel", false, LeadsTo::Form,
         "EventPopupAlreadyRegisteredErrorTitleLabelRel"},
    };
    return contents[std::size_t(notice)];
}

void GiveawayProgressionEventPopup::Open(GiveawayProgressionEvent& event, GiveawayNotice notice) {
    // While the event has a popup open the notice is dropped, not queued. Opening comes before
    // Tell, which needs the event and the labels.
    if (!event.HasOpenPopup()) event.OpenPopup<GiveawayProgressionEventPopup>("")->Tell(notice);
}

void GiveawayProgressionEventPopup::InitWithSpoofData() {
    PopupOf::InitWithSpoofData();
    if (event) Tell(GiveawayNotice::Main);
}

// Meant to be called once for a popup that is shown: for errors and for Ended it adds a handler to
// OnPopupClosed, which a later call with another notice doesn't take back.
void GiveawayProgressionEventPopup::Tell(GiveawayNotice told) {
    notice = told;
    const NoticeContent& content = ContentOf(notice);
    context = content.id;
    title->text = event->Text(content.title);
    eventDescriptionText->text = event->TextWithLevel(content.description);
    eventToCText->text = content.IsError() ? "" : event->TextWithLevel(content.terms);
    mainButtonText->text = event->Text(content.button);
    if (notice == GiveawayNotice::RegistrationComplete)
        ShowEventPicture(*scene, event->Picture("EventPopupEnteredImageRel"));
    tickets->SetActive(content.showsTickets);
    timer->SetActive(!content.IsError() && notice != GiveawayNotice::Ended);
    infoButton->SetActive(!content.IsError() && notice != GiveawayNotice::Announcement);
    carrouselButton->SetActive(!content.IsError());
    if (content.IsError()) OpenFormWhenClosed();  // however it is closed
    // The draw is terminated on closing and not here, because the popup goes on reading the
    // event's tickets in Update. The event may be gone by then, hence the check.
    if (notice == GiveawayNotice::Ended)
        OnPopupClosed.Add(this, [this] {
            if (event) event->TerminateCompletedOrEndedEvent();
        });
}

void GiveawayProgressionEventPopup::Update(float seconds) {
    PopupOf::Update(seconds);
    // Read anew each time, since SyncTickets may bring more tickets while the popup is open.
    if (event) numberOfTicketsText->text = fmt::format("{}/{}", event->Tickets(), event->MaxTickets());
}

void GiveawayProgressionEventPopup::Report() {
    if (!ContentOf(notice).IsError()) PopupOf::Report();
}

void GiveawayProgressionEventPopup::OnMainButtonPressed() {
    // A second press while the popup is closing would otherwise add the form's handler again.
    if (IsClosing()) return;
    const NoticeContent& content = ContentOf(notice);
    if (content.leadsTo == LeadsTo::NextLevel) {
        outcome = "HeadingToLevelSelectPopup";
        return CloseAndPlay();
    }
    // Errors lead to the form too, but Tell has arranged that already; doing it here as well would
    // ask for the form twice.
    if (notice == GiveawayNotice::Start) {
        outcome = "HeadingToEventDetailsPopup";
        OpenFormWhenClosed();
    }
    OnCloseButtonPressed();
}

void GiveawayProgressionEventPopup::OpenFormWhenClosed() {
    // The handler holds its own Ref to the event instead of reading the popup's member, and checks
    // it because the draw may have gone before the popup is closed.
    OnPopupClosed.Add(this, [event = event] {
        if (event) event->OpenPopup<GiveawayProgressionEventDetailsPopup>("GiveawayProgressionEventDetailsPopup");
    });
}

void GiveawayProgressionEventPopup::OnCarrouselButtonPressed() {
    if (IsClosing() || !event) return;
    // With no pages to show, the button leads to the social page instead. The cleanup controller
    // is told before the page opens, as the player is about to leave the app.
    if (event->CarrouselCount() == 0) {
        const AccountServices& account = AccountServices::Current();
        Project().CachedAssetCleanupController->OnWillShellOutOfApp();
        return void(account.pages.Open(account.settings.socialPageLink));
    }
    manager->OpenInPlaceOfCurrent<GiveawayProgressionEventCarrouselPopup>(event);
}

void GiveawayProgressionEventPopup::OnTooltipButtonPressed() {
    if (!IsClosing() && event) GiveawayProgressionEventInfoPopup::Open(*event);
}

void GiveawayProgressionEventPopup::Describe(Fields& fields) {
    PopupOf::Describe(fields);
    fields("eventDescriptionText", eventDescriptionText).Required();
    fields("eventToCText", eventToCText).Required();
    fields("mainButtonText", mainButtonText).Required();
    fields("numberOfTicketsText", numberOfTicketsText).Required();
    fields("scene", scene).Required();
    fields("tickets", tickets).Required();
    fields("timer", timer).Required();
    fields("infoButton", infoButton).Required();
    fields("carrouselButton", carrouselButton).Required();
    fields.Operation("OnMainButtonPressed", &GiveawayProgressionEventPopup::OnMainButtonPressed).Required();
    fields.Operation("OnCarrouselButtonPressed", &GiveawayProgressionEventPopup::OnCarrouselButtonPressed).Required();
    fields.Operation("OnTooltipButtonPressed", &GiveawayProgressionEventPopup::OnTooltipButtonPressed).Required();
}

void GiveawayProgressionEventInfoPopup::Open(GiveawayProgressionEvent& event) {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // A second press must not stack another one on top of the first.
    if (popups->CurrentPopup().As<GiveawayProgressionEventInfoPopup>()) return;
    popups->OpenAbove<GiveawayProgressionEventInfoPopup>(&event, "");
}

// ---- The prizes ----

void GiveawayProgressionEventCarrouselPopup::Started() {
    SlideshowPopup::Started();
    if (!event) return;
    // Marking also answers whether a page was new, so it is done once per opening: the tag stays
    // off at the next opening unless a page with an unseen id has come.
    newTag->SetActive(MarkElementsAsViewed());
    // Its defaults serve where the event gives no timers, as both keys are optional.
    const Pages usual;
    ShowPages({.count = event->CarrouselCount(),
               .secondsEach = float(event->Number("FadeWaitTimerRel", usual.secondsEach)),
               .secondsAfterTouch = float(event->Number("LastActionWaitTimerRel", usual.secondsAfterTouch))});
}

bool GiveawayProgressionEventCarrouselPopup::MarkElementsAsViewed() const {
    // A reference into the save model, so that push_back changes what the player keeps. No write
    // is asked for here.
    auto& seen = Project().Player->Model<PlayerBehaviour>()->SeenProductPlacements;
    bool isAnyNew = false;
    // Goes on after the first new page, so that one opening marks them all. Two pages with the
    // same id add it once.
    for (int i = 0; i < event->CarrouselCount(); ++i)
        if (const std::string id = event->CarrouselPage(i).id; std::ranges::count(seen, id) == 0)
            seen.push_back(id), isAnyNew = true;
    return isAnyNew;
}

void GiveawayProgressionEventCarrouselPopup::ShowPage(int index) {
    if (!event) return;
    const auto page = event->CarrouselPage(index);
    productImage->picture = "";  // that of the page before
    ShowEventPicture(*productImage, page.image);
    headerText->text = page.title;
    descriptionText->text = page.description;
    buttonLabelText->text = page.button;
    // A page without an address has no button; ViewPlacement checks for itself all the same.
    viewButton->SetActive(!page.address.empty());
}

void GiveawayProgressionEventCarrouselPopup::ViewPlacement() {
    const std::string address = event ? event->CarrouselPage(CurrentPage()).address : "";
    if (!address.empty()) AccountServices::Current().pages.Open(address);
}

void GiveawayProgressionEventCarrouselPopup::Describe(Fields& fields) {
    SlideshowPopup::Describe(fields);
    fields("productImage", productImage).Required();
    fields("headerText", headerText).Required();
    fields("descriptionText", descriptionText).Required();
    fields("buttonLabelText", buttonLabelText).Required();
    fields("newTag", newTag).Required();
    fields("viewButton", viewButton).Required();
    fields.Operation("ViewPlacement", &GiveawayProgressionEventCarrouselPopup::ViewPlacement).Required();
}
