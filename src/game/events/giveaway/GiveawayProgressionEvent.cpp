/*
 * Runs a prize draw from its announcement to its end. A state machine decides what the player
 * sees, its conditions resting on time, level, age and the save. RequestRegistrationAsync enters
 * the player, level wins then fill the progress towards the next ticket, and new tickets go to the
 * server. Registration, wins and OnUpdate all lead to SyncTickets, which brings the device's count
 * and the server's together, one run at a time. Coroutines keep a Ref to the event and look at it
 * again after waiting, as the event may be gone by then.
 */
#include "GiveawayProgressionEvent.h"

#include "GiveawayMedallion.h"
#include "GiveawayPopups.h"
#include "game/account/age/AgeGateService.h"
#include "game/events/EventPreferences.h"
#include "game/events/EventUserProperties.h"
#include "game/events/home/EventMedallion.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/framework/Refs.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

static constexpr auto tickets = GmcEventCollectibleType::RwgTickets;
// Holds for OnUpdate alone; a ticket just won isn't kept back by it.
static constexpr Duration syncInterval = 60s;
// Keys are made for this many pages and CarrouselCount stops there, so an eleventh page would not
// be shown.
static constexpr int mostPages = 10, secondsAfterMidnight = 2 * TimeUtils::kHourInSeconds;

void GiveawayProgressionEventSaveData::List(RecordMembers& members) {
    members.Latest("ProgressTowardsNextTicket", ProgressTowardsNextTicket);
    members.Grows("SubmittedTickets", SubmittedTickets);
    members.Grows("IsTerminated", IsTerminated);
    // This and the two addresses are personal data. A new member that holds such data needs the
    // same mark.
    members.Latest("PlayerName", PlayerName).Secret();
    members.Latest("Email", Email).Secret();
    members.Latest("ConfirmEmail", ConfirmEmail).Secret();
    members.Latest("MarketingConsent", MarketingConsent);
    members.Grows("Entered", Entered);
    members.Grows("PlayedActiveStateAnimation", PlayedActiveStateAnimation);
    // Reckoned from this device's offset to UTC, so it may be the wrong hour on a device
    // elsewhere.
    members.StaysHere("NextReminderEpochTime", NextReminderEpochTime);
}

// ---- Its content ----

// Each page about a prize has six keys, which hold its number.
static constexpr struct {
    const char *before, *after;
    EventKey::Kind kind;
} pageKeys[] = {
    {"CarrouselElement", "IdRel", EventKey::Name},        {"CarrouselElement", "URLRel", EventKey::Address},
    {"CarrouselPopupTitle", "LabelRel", EventKey::Text},  {"CarrouselPopupDescription", "LabelRel", EventKey::Text},
    {"CarrouselPopupButton", "LabelRel", EventKey::Text}, {"CarrouselPopupImage", "Rel", EventKey::Picture},
};
// The values index pageKeys, and KeysWithPages loops from PageId to PageImage, so the order and
// both ends must match the table.
enum PageKey { PageId, PageAddress, PageTitle, PageDescription, PageButton, PageImage };

static std::string KeyOfPage(PageKey key, int page) {  // from 1
    const auto& [before, after, kind] = pageKeys[key];
    // Only the picture's number is padded, to three digits: page 2 gives CarrouselElement2IdRel
    // for the id, but CarrouselPopupImage002Rel for the picture.
    return fmt::format("{}{:0{}}{}", before, page, key == PageImage ? 3 : 1, after);
}

static std::vector<EventKey> KeysWithPages() {
    using enum EventKey::Kind;
    std::vector<EventKey> keys = {
        {"MaxNumberOfTicketsRel", Number},
        {"TicketGoalRel", Number},
        {"FadeWaitTimerRel", Number, {}, /*isOptional=*/true},
        {"LastActionWaitTimerRel", Number, {}, /*isOptional=*/true},
        {"AssetsFolderNameRel", Name},
        {"EventWhitelistedRegionsRel", Name},

        {"EventNameLabelRel", Text},
        {"EventPopupTooltipLabelRel", Text},
        {"EventPopupTooltip2LabelRel", Text},
        {"EventPopupIneligibleDescription1LabelRel", Text},
        {"EventPopupIneligibleDescription2LabelRel", Text},
        {"EventPopupGreatButtonLabelRel", Text},
        {"EventPopupEligibleDescription1LabelRel", Text},
        {"EventPopupEligibleDescription2LabelRel", Text},
        {"EventPopupEligibleButtonLabelRel", Text},
        {"EventPopupEnteredDescriptionLabelRel", Text},
        {"EventPopupEnteredDescription2LabelRel", Text},
        {"EventPopupEnteredButtonLabelRel", Text},
        {"EventPopupDetailsDescriptionLabelRel", Text},
        {"EventPopupDetailsNameFieldLabelRel", Text},
        {"EventPopupDetailsNameFieldDefaultLabelRel", Text},
        {"EventPopupDetailsNameErrorLabelRel", Text},
        {"EventPopupDetailsEmailFieldLabelRel", Text},
        {"EventPopupDetailsEmailFieldDefaultLabelRel", Text},
        {"EventPopupDetailsEmailErrorLabelRel", Text},
        {"EventPopupDetailsConfirmEmailFieldLabelRel", Text},
        {"EventPopupDetailsConfirmEmailFieldDefaultLabelRel", Text},
        {"EventPopupDetailsConfirmEmailErrorLabelRel", Text},
        {"EventPopupDetailsTnCLabelRel", Text},
        {"EventPopupDetailsTnCErrorLabelRel", Text},
        {"EventPopupDetailsMarketingLabelRel", Text},
        {"EventPopupDetailsButtonLabelRel", Text},
        {"EventPopupNoConnectionErrorTitleLabelRel", Text},
        {"EventPopupErrorNoConnectionDescriptionLabelRel", Text},
        {"EventPopupNoConnectionErrorButtonLabelRel", Text},
        {"EventPopupGenericErrorTitleLabelRel", Text},
        {"EventPopupErrorGenericDescriptionLabelRel", Text},
        {"EventPopupGenericErrorButtonLabelRel", Text},
        {"EventPopupAlreadyRegisteredErrorTitleLabelRel", Text},
        {"EventPopupAlreadyRegisteredErrorDescriptionLabelRel", Text},
        {"EventPopupAlreadyRegisteredErrorButtonLabelRel", Text},
        {"EventSettingsMenuGiveawayLabelRel", Text},
        {"MedallionIneligibleLabelRel", Text},
        {"MedallionEligibleLabelRel", Text},
        {"MedallionCountdownLabelRel", Text},
        {"MedallionEnteredLabelRel", Text},
        {"MedallionEventEndedLabelRel", Text},
        {"EventPopupPlayButtonLabelRel", Text},
        {"EventPopupCompletedDescription1LabelRel", Text},
        {"EventPopupCompletedDescription2LabelRel", Text},
        {"EventPopupEndedDescription1LabelRel", Text},
        {"EventPopupEndedDescription2LabelRel", Text},
        {"EventPopupParticipatingDescription1LabelRel", Text},
        {"EventPopupParticipatingDescription2LabelRel", Text},

        {"EventPopupBannerImageRel", Picture},
        {"EventPopupEnteredImageRel", Picture},
        {"EventPopupEnterDetailsRibbonImageRel", Picture, {80, 0, 80, 0}},
        {"EventPopupTicketImageRel", Picture},
        {"EventPopupDescriptionPanelImageRel", Picture, {126, 86, 126, 86}},
        {"EventPopupTooltipBackgroundImageRel", Picture, {82, 82, 82, 82}},
        {"EventPopupTooltipTicketImageRel", Picture},
        {"EventPopupTooltipProgressBackgroundImageRel", Picture, {60, 0, 160, 0}},
        {"EventPopupTooltipProgressForegroundImageRel", Picture, {60, 0, 160, 0}},
        {"EventPopupZorbelImageRel", Picture},
        {"EventPopupSceneImageRel", Picture},
        {"EventPopupRibbonImageRel", Picture, {80, 0, 80, 0}},
        {"EventMetaInfoImageRel", Picture},
    };
    // These names are put together at run time, unlike the literals above. Being static they last
    // for the whole run, so that a key may point at its name without owning it.
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (int page = 1; page <= mostPages; ++page)
            for (int key = PageId; key <= PageImage; ++key) all.push_back(KeyOfPage(PageKey(key), page));
        return all;
    }();
    // The names come six to a page in the table's order, so the remainder finds the kind: 7 % 6 is
    // 1, the address of page 2. All are optional, since a draw may have fewer pages.
    for (std::size_t i = 0; i < names.size(); ++i)
        keys.push_back({.name = names[i], .kind = pageKeys[i % std::size(pageKeys)].kind, .isOptional = true});
    return keys;
}

EventKeys GiveawayProgressionEvent::Keys() const {
    static const std::vector<EventKey> keys = KeysWithPages();
    return keys;
}

EventBundles GiveawayProgressionEvent::AssetBundles() const {
    const std::string folder = Name("AssetsFolderNameRel");
    // Without a folder there is nothing to ask for. A folder "spring" would give
    // GiveawayProgression_spring; Medallion builds its path from the same name.
    if (folder.empty()) return {};
    return {.essential = {"GiveawayProgression_" + folder, "UI_Buttons"}};
}

// Draw gets a question to ask instead of an answer, because the connection comes and goes while
// the event lives.
GiveawayProgressionEvent::GiveawayProgressionEvent(EventService& service, const EventSurroundings& game)
    : SharedEvent(service, game),
      Draw(*this, game.giveaways, [this] { return AuthenticatedAndOnline(); }) {}

void GiveawayProgressionEvent::OnDataUpdated() {
    // Less than zero is refused outright, whereas zero gets through and is left to Complaints.
    if (MaxTickets() < 0) throw DataError("less than no tickets");
    // New data may come for a living event, and a region that is no longer listed must not linger.
    allowedRegions.clear();
    if (const std::string regions = Name("EventWhitelistedRegionsRel"); !regions.empty())
        for (const std::string& region : Split(regions, ",")) allowedRegions.insert(region);
}

int GiveawayProgressionEvent::CarrouselCount() const {
    // Counting stops at the first page without a picture, so that pages after a gap are left out:
    // pictures for 1, 2 and 4 give 2.
    auto isGiven = [this](int page) {
        const Json& picture = EventContent::MemberOf(Components.view, KeyOfPage(PageImage, page));
        return !picture.is_null() && picture != "";
    };
    int count = 0;
    while (count < mostPages && isGiven(count + 1)) ++count;
    return count;
}

GiveawayProgressionEvent::CarrouselElement GiveawayProgressionEvent::CarrouselPage(int index) const {
    // Indexes run from 0 and the keys from 1, so index 0 reads the keys of page 1.
    auto key = [=](PageKey part) { return KeyOfPage(part, index + 1); };
    return {.id = Name(key(PageId)),
            .title = Text(key(PageTitle)),
            .description = Text(key(PageDescription)),
            .button = Text(key(PageButton)),
            .address = Address(key(PageAddress)),
            .image = Picture(key(PageImage))};
}

std::vector<std::string> GiveawayProgressionEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    if (MaxTickets() < 1 || TicketGoal() < 1) complaints.push_back("nobody can win a ticket");
    if (allowedRegions.empty()) complaints.push_back("no region may see it");
    for (int i = 0; i < CarrouselCount(); ++i)
        if (CarrouselPage(i).address.empty()) complaints.push_back(fmt::format("page {} leads nowhere", i + 1));
    return complaints;
}

// ---- Its life ----

std::vector<FSMState> GiveawayProgressionEvent::States() {
    using enum EventStateCategory;
    using Self = GiveawayProgressionEvent;
    // Ways out that several states share. The one for age stands first in each state but
    // Terminated, so the draw can end from wherever the player is.
    const FSMTransition underage = {EventStates::Terminated, When(&Self::IsUserUnderage)},
                        over = {EventStates::Terminated, When(&Self::IsOver)},
                        complete = {EventStates::Complete, When(&Self::IsEventComplete)},
                        ended = {EventStates::Ending, When(&Self::IsEventEnded)};
    // The full way is PreAnnouncement, Loading, Promote, Active, Participant, Complete, Ending,
    // Terminated. Loading also leads straight to Active, Participant or Complete, so that a draw
    // loaded again needn't pass through the states that the player has behind him.
    return {
        {EventStates::PreAnnouncement, Loading, {underage, {EventStates::Loading, When(&Self::IsOpen)}, over}},
        {EventStates::Loading,
         Loading,
         {underage,
          {EventStates::Promote, When(&Self::IsNotYetEligible)},
          {EventStates::Active, When(&Self::CanEnter)},
          {EventStates::Participant, When(&Self::CanGoOn)},
          {EventStates::Complete, When(&Self::CanBeComplete)},
          over}},
        {EventStates::Promote, Active, {underage, {EventStates::Active, When(&Self::IsEligible)}, complete}},
        {EventStates::Active,
         Active,
         {underage, {EventStates::Participant, When(&Self::IsParticipating)}, complete, ended}},
        {EventStates::Participant, Active, {underage, complete, ended}},
        {EventStates::Complete,
         Ending,
         {underage, ended},
         [this] { Inbox.AddNotification({.Id = "AllTickets", .Type = Notification::GoalComplete}); }},
        {EventStates::Ending, Ending, {underage, over}},  // nobody is thanked for a draw that he did not enter
        {EventStates::Terminated, Terminated},
    };
}

bool GiveawayProgressionEvent::IsUserUnderage() const {
    // Shares the gate Chat_Over18, so a change to that gate moves the age limit of the draw as
    // well.
    return !Project().AgeGateService->HasReachedAgeOfConsent(GateType::Chat_Over18);
}

bool GiveawayProgressionEvent::IsInAllowedRegion() const {
    // An empty list lets nobody in; it doesn't mean that all regions are welcome.
    return allowedRegions.contains(LocalisationUtils::GetCountryCode());
}

bool GiveawayProgressionEvent::IsEligible() const { return game.player->ReachedLevel() >= RequiredLevel(); }

bool GiveawayProgressionEvent::CanBegin() const {
    // All four must hold at the same time. A draw whose bundles haven't arrived yet, or which has
    // no GiveawayUrl, can't begin until a later check finds them.
    return IsEventStarted() && HasReachedVisibilityLevel(/*withoutOne=*/true) && !PlayerData().GiveawayUrl.empty()
           && HasAllRequiredAssetBundles();
}

bool GiveawayProgressionEvent::AuthenticatedAndOnline() const {
    // The setting counts only where testers' tools are allowed, so that one left behind in the
    // local save can't cut an ordinary player off.
    const bool seemsOffline =
        LocalSaveData::DebugGiveawayProgressionEventSimulateOffline.Get() && AreTestersToolsAllowed();
    return !IsEventOffline() && !seemsOffline;
}

void GiveawayProgressionEvent::TerminateCompletedOrEndedEvent() {
    // In other states this does nothing, so a popup that closes late can't end a draw which is
    // still being played. What changes is the save, not the state itself.
    if (!IsInState(EventStates::Complete) && !IsInState(EventStates::Ending)) return;
    Saved().IsTerminated = true;
    Save("Giveaway Over");
}

void GiveawayProgressionEvent::Save(const char* reason) const {
    game.player->RequestWriteProgressSaveDataToExternal(reason, {.forceOfflineSave = true});
}

// ---- Entering ----

static void FireEntered(const GiveawayProgressionEvent& event, const std::string& outcome, bool isValid) {
    Fire(GiveAwayEventEnteredSignal{event.AnalyticName(), outcome, isValid, event.Saved().MarketingConsent});
}

// Takes the form into the save, waits until the service may ask, registers, and on success gives
// the first ticket. It returns None by itself when nothing was sent: in another state than Active,
// during another registration, or when the event went away before the request. The entry isn't
// checked here, so the caller must have done so.
Task<GiveawayStatus> GiveawayProgressionEvent::RequestRegistrationAsync(GiveawayEntry entry) {
    using enum GiveawayStatus;
    if (!IsInState(EventStates::Active) || isRegistering) co_return None;
    // Set before the first wait and cleared after the answer, so that pressing the button twice
    // can't send two registrations.
    isRegistering = true;
    // Taken over before the request, so that a failed one doesn't lose what was typed.
    Saved().PlayerName = entry.Text(InputFieldType::Name);
    Saved().Email = entry.Text(InputFieldType::Email);
    Saved().ConfirmEmail = entry.Text(InputFieldType::EmailConfirmation);
    Saved().MarketingConsent = entry.marketingConsent;
    // Turns empty when the event is destroyed, which a plain this would not show after a wait.
    Ref<GiveawayProgressionEvent> self = this;
    co_await ServiceManager::Get<ConnectivityService>()->UntilMayAsk();
    if (!self) co_return None;
    const GiveawayStatus status = co_await Draw.Register({Saved().PlayerName, Saved().Email, Saved().MarketingConsent});
    if (!self) co_return status;
    isRegistering = false;
    // Somebody who is already registered counts as entered too, but gets no ticket here:
    // SyncTickets then brings the server's number, or one at least.
    if (status == Success || status == AlreadyRegistered) {
        Saved().Entered = true;
        SetNextReminderTime();
        if (status == Success) GiveTickets(1, {.isExact = true, .isSilent = true});
        // Comes after the flag, the reminder and the ticket, so that one write holds them all.
        Save("Giveaway Entered");
        (void)SyncTickets();
    }
    // Failures are fired as well. Being registered already isn't counted as valid, although it
    // makes the player a participant.
    FireEntered(*this, fmt::format("{}", status), status == Success);
    co_return status;
}

// ---- Tickets ----

std::vector<EventCollectible> GiveawayProgressionEvent::Collectibles() const {
    return {{.Type = tickets, .UseGenericCollectibleProcessing = true, .CollectibleProcessingFxName = "EventLeft"}};
}

void GiveawayProgressionEvent::LevelEntered(GameProgressionMode) {
    // Or-ed, so that a level entered later in another state doesn't undo it. It isn't saved: after
    // a restart the reminder waits again until a level has been entered.
    wasLevelPlayed |= IsInState(EventStates::Participant);
}

void GiveawayProgressionEvent::LevelWon(GameProgressionMode) { AddTicketProgress(1); }

// Turns progress into tickets and carries the rest over. With a goal of 5 and 4 stored, one win
// makes 5: the rest is 0 and one ticket is given. Adding 7 instead makes 11, which is two tickets
// and a rest of 1. A negative progress stops at 0, and without a goal the sum just grows, which
// also avoids dividing by zero.
void GiveawayProgressionEvent::AddTicketProgress(int progress) {
    if (!IsInState(EventStates::Participant)) return;
    const int sum = std::max(0, Saved().ProgressTowardsNextTicket + progress), goal = TicketGoal();
    Saved().ProgressTowardsNextTicket = goal > 0 ? sum % goal : sum;
    if (goal > 0) GiveTickets(sum / goal, {.isExact = true});
}

int GiveawayProgressionEvent::ProgressOfLastWin() const {
    // A win that fills the goal stores a rest of 0, yet should show as full: with a goal of 5, the
    // fifth win gives 5 here and not 0. Before the first win it would give 5 too, so it makes
    // sense only after one.
    return TicketProgress() > 0 ? TicketProgress() : TicketGoal();
}

void GiveawayProgressionEvent::GiveTickets(int count, AddingCollectibles how) {
    // SyncTickets passes a plain difference, which is zero or less when the device has as many
    // tickets as the server or more. The device's count isn't lowered to the server's.
    if (count < 1) return;
    TryAddCollectibles(tickets, count, how);
    // Tickets that came from the server are in SubmittedTickets already and need no sending back.
    if (Tickets() > Saved().SubmittedTickets) (void)SyncTickets();
}

void GiveawayProgressionEvent::OnUpdate() {
    // Goes on after the goal is reached, until the draw is terminated, so that tickets which could
    // not be sent when they were won still get there.
    if (Now() < nextSync || !IsParticipating() || Category() == EventStateCategory::Terminated) return;
    // Moved on before the answer is known, so that a failure also waits for the whole interval.
    nextSync = Now() + syncInterval;
    (void)SyncTickets();
}

// The server may have counted more tickets, which were won on another device: it is never told a smaller number.
Task<> GiveawayProgressionEvent::SyncTickets() {
    if (isSyncing || !AuthenticatedAndOnline()) co_return;
    // Keeps runs from overlapping, such as one that GiveTickets asks for further down. It is
    // cleared at the end; the returns in between are taken only when the event is gone, and the
    // flag with it.
    isSyncing = true;
    Ref<GiveawayProgressionEvent> self = this;
    // With 3 tickets here and 2 at the server, the first round sends 3. If a fourth is won on the
    // way, 4 is more than the 3 submitted and a second round follows; otherwise the loop ends. It
    // also ends when sending fails, which leaves the rest to a later sync.
    for (bool areMoreWon = true; areMoreWon;) {  // while this number was on its way
        const GiveawayState known = co_await Draw.GetRegistrationState();
        if (!self) co_return;
        if (known.Status != GiveawayRegisteredStatus::Registered) break;
        // Has to come before GiveTickets, which compares with it.
        Saved().SubmittedTickets = known.Tickets;
        // Lifts the device to the server's number, or to one ticket at least: 5 there and 3 here
        // adds 2, while 2 there and 3 here gives -1, which GiveTickets passes over.
        GiveTickets(std::max(known.Tickets, 1) - Tickets(), {.isExact = true, .isSilent = true});
        // The order counts. Nothing is sent unless the device has more, and after sending the
        // event is read only if SendTickets returned true, which it doesn't when the event is
        // gone.
        areMoreWon = Tickets() > known.Tickets && co_await SendTickets() && Tickets() > Saved().SubmittedTickets;
        if (!self) co_return;
    }
    isSyncing = false;
}

Task<bool> GiveawayProgressionEvent::SendTickets() {
    Ref<GiveawayProgressionEvent> self = this;
    // Fixed before the wait: a ticket won while the request is on its way must not pass for
    // submitted.
    const int count = Tickets();
    const GiveawaySetTicketsStatus status = co_await Draw.SetTickets(count);
    if (!self) co_return false;
    const bool isTaken = status == GiveawaySetTicketsStatus::Success;
    if (isTaken) Saved().SubmittedTickets = count;
    FireEntered(*this, fmt::format("{}", status), isTaken);
    co_return isTaken;
}

void GiveawayProgressionEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (IsInState(EventStates::Participant) && HasFlags(accepted, WinLossRewardIconFlag::GiveawayProgressionEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, Picture("EventMetaInfoImageRel"), 1));
}

// ---- The reminder ----

bool GiveawayProgressionEvent::CanShowReminderPopup() const {
    return IsInState(EventStates::Participant) && wasLevelPlayed
           && TimeUtils::GetUtcNow() >= Saved().NextReminderEpochTime;
}

// At two o'clock of the player's next day.
void GiveawayProgressionEvent::SetNextReminderTime() {
    const std::int64_t offset = TimeUtils::GetLocalOffsetToUtc();
    // The midnight is found on the local clock, so the offset is taken off again to get back to
    // UTC. At an offset of 3600 the local midnight is 23:00 UTC, and the reminder falls due at
    // 01:00 UTC.
    Saved().NextReminderEpochTime = TimeUtils::GetNextUtcMidnight(offset) - offset + secondsAfterMidnight;
}

// ---- Its medallion ----

std::vector<MedallionFace> GiveawayProgressionEvent::Medallion() {
    using enum GiveawayNotice;
    const std::string folder = Name("AssetsFolderNameRel");
    const MedallionFace face = {.picture = "EventPopupTicketImageRel",
                                .extra = folder.empty() ? "" : fmt::format(GiveawayMedallion::pathFormat, folder),
                                .needsServer = true,
                                .offlineText = "Info[Giveaway_NoConnection]",
                                .waitingTitle = Text("EventNameLabelRel")};
    // Each face starts as a copy of the common one, and what differs is set below. The functions
    // put into them hold a plain this, so the faces are of use only while the event lives.
    MedallionFace promote = face, active = face, participant = face, complete = face, ending = face;
    auto opens = [this](GiveawayNotice notice) {
        // The notice is copied, since the parameter of opens is gone by the time the medallion is
        // pressed.
        return [=, this](const std::string&) { GiveawayProgressionEventPopup::Open(*this, notice); };
    };
    promote.state = EventStates::Promote, promote.open = opens(Announcement);
    promote.words = [this] { return TextWithLevel("MedallionIneligibleLabelRel"); };
    active.state = EventStates::Active, active.open = opens(Start);
    active.takeNews = [this] { return TakeStartNews(); };
    participant.state = EventStates::Participant, participant.open = opens(Main);
    complete.state = EventStates::Complete, complete.open = opens(Completed);
    complete.takeNews = [this] { return TakeNews(Notification::GoalComplete); };
    ending.state = EventStates::Ending, ending.open = opens(Ended);
    ending.words = [this] { return Text("MedallionEventEndedLabelRel"); };
    // Needs no notification: the end stays news until the draw is terminated, which closing the
    // popup for Ended does. The check for an open popup keeps it from being news again meanwhile.
    ending.takeNews = [this] { return !HasOpenPopup() && !IsEventTerminated(); };
    return {promote, active, participant, complete, ending};
}

std::string GiveawayProgressionEvent::TextWithLevel(std::string_view key) const {
    // The text names the level before the required one: where IsEligible wants 20, the player
    // reads 19.
    return LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(Text(key), RequiredLevel() - 1);
}

bool GiveawayProgressionEvent::IsEventFlowRequired() const {
    return IsInState(EventStates::Active) || IsInState(EventStates::Participant);
}

Routine GiveawayProgressionEvent::ShowCollected(Ref<EventMedallion> medallion) {
    // The state is tested first, because the exchange sets the flag: in another state that would
    // use the animation up before its time. Reading and setting in one step lets it play at most
    // once for a save.
    if (IsInState(EventStates::Active) && !std::exchange(Saved().PlayedActiveStateAnimation, true))
        if (auto extra = medallion->Object().GetInChildren<GiveawayMedallion>()) extra->PlayActiveStateAnimation();
    return SharedEvent::ShowCollected(medallion);
}

// ---- For analytics and testers ----

void GiveawayProgressionEvent::AddUserProperties(Json& properties) const {
    EventUserProperties::AddToTables(
        properties, "giveaway_event_", AnalyticName(),
        {{"goal", 0}, {"progress", 0}, {"entries_available", MaxTickets()}, {"entries_made", Tickets()}});
}

void GiveawayProgressionEvent::AddTickets(int count) { GiveTickets(count, {.isExact = true, .isSilent = true}); }

// Sends the smaller number directly. SyncTickets would not send it, but would fill the device up
// again to the number that the server still has.
void GiveawayProgressionEvent::SubtractTickets(int count) {
    TryDeductCollectibles(tickets, std::min(count, Tickets()));
    (void)SendTickets();
}

// Clears what the device holds and sends nothing itself, so a player whom the server has
// registered stays registered there.
void GiveawayProgressionEvent::ResetEventSaveDataAndConsumeAllNotifications() {
    Inbox.ConsumeAllNotifications();
    Saved() = {};
    TryDeductCollectibles(tickets, Tickets());
}
