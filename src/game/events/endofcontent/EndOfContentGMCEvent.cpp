/*
 * Takes the league from its announcement to the settled result through a table of states, in which
 * the player's trophies decide how far he gets. OnDataUpdated loads the level pool, AddProgress
 * and AddMissingTrophies raise the count, and States moves on by count, registration and time.
 * Visibility, collecting and registering depend on IsInEndOfContent, which ties this event to the
 * cycle of the device's own EndOfContentEvent. OpenFor picks the popup from the same state and
 * count.
 */
#include "EndOfContentGMCEvent.h"

#include "EndOfContentPopups.h"
#include "QJEventService.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/menu/AdPlacements.h"
#include "game/social/leaderboards/BoardRows.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"

EventKeys EndOfContentGMCEvent::Keys() const {
    // OnDataUpdated and OpenFor ask for these keys by the same names, so a name has to change in
    // both places.
    static constexpr EventKey keys[] = {{"stillRegisteringPopupTitleLabelRel", EventKey::Text},
                                        {"stillRegisteringPopupDescriptionLabelRel", EventKey::Text},
                                        {"EocEventDataRel", EventKey::Data}};
    return keys;
}

// The popup that waits for the registration goes on by these.
std::vector<MedallionFace> EndOfContentGMCEvent::Medallion() {
    std::vector<MedallionFace> faces;
    // One callback serves all four states, since OpenFor looks at the state only when it is
    // called. It captures this, so the faces may not be used after the event is gone.
    for (const char* state : {EventStates::Announcement, Registering, EventStates::Active, EventStates::Ending})
        faces.push_back({.state = state, .open = [this](auto& context) { OpenFor(context); }});
    return faces;
}

void EndOfContentGMCEvent::OnDataUpdated() {
    RankedEvent::OnDataUpdated();
    if (Components.view.is_null()) throw DataError("it has no part for its view");
    // Emptied before the reading, so that an update without the file doesn't keep the earlier
    // pool. A missing file gives only a warning, an unreadable one stops the update.
    levels = {};
    if (!HasFile("EocEventDataRel"))
        Log(LogLevel::Warn, Id() + ": EoC event is missing the level pool data.");
    else if (!TryRead("EocEventDataRel", levels))
        throw DataError("its levels can't be read");
}

// ---- Its life ----

bool EndOfContentGMCEvent::LiesWithin(const EndOfContentCycle& cycle) const {
    const std::int64_t start = StartTime.ToEpochSeconds(), end = EndTime.ToEpochSeconds();
    // Both borders count as inside: a cycle from 100 to 200 takes an event from 100 to 200, but
    // not one that ends at 201. An event that is empty or runs backwards fits no cycle.
    return start < end && cycle.start <= start && end <= cycle.end;
}

bool EndOfContentGMCEvent::IsInEndOfContent() const {
    Ref<EndOfContentEvent> own = game.settingsEvents ? game.settingsEvents->ActiveEndOfContent() : nullptr;
    return own && own->IsVisible() && !own->IsSimulated() && LiesWithin(own->Cycle());
}

bool EndOfContentGMCEvent::CanRegister() const {
    // Whoever has no trophies stays in Announcement, and is registered only after his first one.
    return Collected() > 0 && IsInEndOfContent() && IsEventStarted() && !IsLoginUnderWay();
}

std::vector<FSMState> EndOfContentGMCEvent::States() {
    using enum EventStateCategory;
    using Self = EndOfContentGMCEvent;
    const auto isEnded = When(&Self::IsEventEnded), isIn = When(&Self::IsParticipating);
    // The order within a state matters when several conditions hold at once. As isIn stands before
    // isEnded, a registered player with trophies still reaches Active after the end time, and from
    // there his result.
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, When(&Self::IsFinished)},
          {EventStates::Active, isIn},
          {EventStates::Terminated, isEnded},
          {EventStates::Announcement, When(&Self::IsInEndOfContent)}}},
        {EventStates::Announcement,
         Announcement,
         {{EventStates::Active, isIn}, {EventStates::Terminated, isEnded}, {Registering, When(&Self::CanRegister)}}},
        {Registering,
         Announcement,
         {{EventStates::Active, isIn},  // first, as the end may have come in a level
          {EventStates::Terminated, When(&Self::NotInEndOfContent)},
          {EventStates::Terminated, isEnded}},
         {},
         [this] { Board.Register(); }},
        {EventStates::Active, Active, {{EventStates::Ending, When(&Self::IsBoardFinal)}}, [this] { Board.Enter(); }},
        {EventStates::Ending, Ending, {{EventStates::Terminated, When(&Self::IsSettled)}}},
        {EventStates::Terminated, Terminated},
    };
}

void EndOfContentGMCEvent::Finish() {
    // IsFinished reads this flag, so an event that is loaded again goes from PreAnnouncement
    // straight to Terminated.
    Saved().EventTerminated = true;
    Inbox.ConsumeAllNotifications();
}

// ---- Trophies ----

void EndOfContentGMCEvent::AddProgress(int trophies) {
    TryAddCollectibles(GmcEventCollectibleType::EocTrophies, trophies, {.isExact = true});
}

void EndOfContentGMCEvent::AddMissingTrophies(int trophies) {
    // Tops up to a total: with 12 collected, a call with 20 brings 8 more and a second one brings
    // none. The comparison also keeps the difference positive, as a negative one would become a
    // huge unsigned number.
    if (trophies > Collected()) Items.CollectItemById(CollectibleId, unsigned(trophies - Collected()));
}

// ---- Its popups ----

void EndOfContentGMCEvent::OpenFor(const std::string& context) {
    if (IsInState(EventStates::Active) || IsInState(EventStates::Ending))
        OpenPopup<EndOfContentLeaderboardPopup>(context);
    else if (Collected() == 0)
        EndOfContentStartPopup::Open();
    else
        OpenPopup<BaseEventStillRegisteringPopup>(context)->Fill({"trophy-large",
                                                                  Text("stillRegisteringPopupTitleLabelRel"),
                                                                  Text("stillRegisteringPopupDescriptionLabelRel")});
}

RankView::Entry EndOfContentGMCEvent::EntryOf(const ScoreModel& score) const {
    RankView::Entry entry = RankedEvent::EntryOf(score);
    // Needs the base to have made at least one action. The new one holds its own profile and
    // trophies, because score is a reference that may be gone when the player taps.
    entry.actions.front().run = [player = BoardRows::ProfileOf(score), trophies = score.rankedScore] {
        PlayerProfilePopup::OpenFor(player, trophies);
    };
    return entry;
}

EventRewardLook EndOfContentGMCEvent::PrizeLook() const {
    return {.title = "Heading[LeagueReward_Title]",
            .type = RewardType::eVIPLeaguePosition,
            .adPlacement = AdPlacements::RewardedTournament,
            .position = Place(),
            .trophies = Collected()};
}
