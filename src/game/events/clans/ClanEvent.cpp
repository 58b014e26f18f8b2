/*
 * Holds the states that a clan's event goes through and builds the table of its members. Each
 * transition combines a rule with the check that the player's clan is known, so that missing data
 * is not taken for having no clan. The same test of the joining time, Counts, decides who drops
 * out of the event and who stands in the table without a rank.
 */
#include "ClanEvent.h"

#include "game/events/home/MedallionFace.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/save/Player.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanCacheDataModel.h"
#include "game/social/clans/ClanController.h"
#include "game/social/leaderboards/BoardRows.h"

ClanController& ClanEvent::Clans() const { return *game.social->clans; }

// ---- Its life ----

// Who has collected something is asked for first, as his first win may have come just before the end.  He goes on also
// without the packs: his prize has another hamper then.
std::vector<FSMState> ClanEvent::States() {
    using enum EventStateCategory;
    using Self = ClanEvent;
    static constexpr auto checkEligibility = "CheckEligibilityState";
    // Conditions that several states share. Their order within a state matters: takesPart stands
    // before ends, so that a player with a score is not dismissed because the event has closed.
    const FSMTransition loses = {EventStates::Terminated, WhenClanIsKnown(&Self::HasJoinedTooLate)},
                        leaves = {EventStates::Terminated, WhenClanIsKnown(&Self::IsNotInClan)},
                        takesPart = {EventStates::Participant, WhenClanIsKnown(&Self::IsParticipating)},
                        ends = {EventStates::Terminated, WhenClanIsKnown(&Self::IsOver)},
                        forfeits = {EventStates::Terminated, WhenClanIsKnown(&Self::IsForfeited)},
                        settles = {EventStates::Terminated, WhenClanIsKnown(&Self::IsSettled)};
    // With a clan the way is Loading, Announcement, Registering, Active, and Participant once
    // something is collected. Without one it leads from Loading through Promote and the
    // eligibility check to Announcement. Who leaves his clan during Announcement goes back to
    // PreAnnouncement, while from Registering on leaving ends the event for him. Complete and
    // Ending both last until the prize is settled or forfeited.
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, WhenClanIsKnown(&Self::IsFinished)},
          {EventStates::Loading, WhenClanIsKnown(&Self::IsEventStarted)}}},
        {EventStates::Loading,
         Loading,
         {takesPart,
          ends,
          {EventStates::Announcement, WhenClanIsKnown(&Self::CanBegin)},
          {EventStates::Promote, WhenClanIsKnown(&Self::CanInvite)}},
         [this] { (void)HasAllRequiredAssetBundles(); }},
        {EventStates::Promote,
         Active,
         {{EventStates::Terminated, WhenClanIsKnown(&Self::IsNotPromotable)},
          {checkEligibility, WhenClanIsKnown(&Self::IsInClan)},
          ends}},
        {checkEligibility, Active, {loses, {EventStates::Announcement, WhenClanIsKnown(&Self::IsInClan)}}},
        {EventStates::Announcement,
         Announcement,
         {takesPart,
          ends,
          {Registering, WhenClanIsKnown(&Self::IsEventStarted)},
          {EventStates::PreAnnouncement, WhenClanIsKnown(&Self::IsNotInClan)}}},
        {Registering,
         Announcement,
         {loses, leaves, ends, {EventStates::Active, WhenClanIsKnown(&Self::IsRegistered)}},
         {},
         [this] { Board.Register(); }},
        {EventStates::Active, Active, {loses, leaves, takesPart, ends}},
        {EventStates::Participant,
         Active,
         {loses,
          leaves,
          {EventStates::Complete, WhenClanIsKnown(&Self::HasCompleted)},
          {EventStates::Ending, WhenClanIsKnown(&Self::IsBoardFinal)}},
         [this] {
             Inbox.AddNotification({.Id = EventStates::Participant, .Type = Notification::EventStarted});
             Board.Enter();
         }},
        {EventStates::Complete, Ending, {forfeits, settles}},
        {EventStates::Ending, Ending, {forfeits, settles}},
        {EventStates::Terminated, Terminated},
    };
}

// ---- Who takes part ----

bool ClanEvent::IsClanKnown() const { return Clans().HasUpdatedOnlineOrHasValidCachedClan(); }

// By itself, false may also mean that the clan is not known yet; the state rules therefore ask
// IsClanKnown too.
bool ClanEvent::IsInClan() const { return !Clans().CurrentClanId().empty(); }

ClanDataModel ClanEvent::OwnClan() const {
    // The cached model fills in only id, name and image, so callers can't count on the other
    // fields without a current clan.
    if (Clans().CurrentClan()) return *Clans().CurrentClan();
    const auto& known = *game.player->Model<ClanCacheDataModel>();
    return {.id = known.JoinedClanId(), .name = known.LastKnownClanName, .image = known.LastKnownClanLogo};
}

bool ClanEvent::CanAddCollectibles() const {
    // In Promote the player is merely invited, and what he wins belongs to no clan yet.
    return RankedEvent::CanAddCollectibles() && !IsInState(EventStates::Promote) && IsClanKnown();
}

bool ClanEvent::HasJoinedTooLate() const {
    const ClanMembers& members = Clans().CurrentClanMembers();
    auto own = std::ranges::find(members, true, &ClanMember::IsLocalPlayer);
    // A player who is missing from the list is not called late. Passing hasScore as true favours
    // him at the very second of the start: with a start at 1000, joining at 1000 is in time and at
    // 1001 too late, unless it is his first clan.
    return own != members.end() && !Counts(*own, /*hasScore=*/true);
}

bool ClanEvent::IsPromotable() const {
    return IsVisible() && (IsInClan() || game.player->Model<ClanCacheDataModel>()->ClanJoinDates.empty());
}

MedallionFace ClanEvent::Invitation(const RankedEventLook& look, const std::string& words,
                                    std::function<void(const std::string&)> open) const {
    // The words are copied into the function, as the face is asked for them after this call has
    // returned.
    return {.state = EventStates::Promote,
            .picture = look.medallion,
            .background = look.background,
            .words = [words] { return words; },
            .open = std::move(open),
            .needsServer = true,
            .waitingTitle = Text(look.title)};
}

void ClanEvent::ShowClans() {
    // Without a home screen nothing happens.
    if (Ref<IHomeScreenContext> home = HomeServices::Current().screen)
        home->Pager().AutoScrollToTab(TabIconType::Social, /*force=*/true, IMenuPager::usualTimeScale,
                                      /*panning=*/false);
}

// ---- What its members collect ----

// Who joined in the very second of the start counts only with a score.
bool ClanEvent::Counts(const ClanMember& member, bool hasScore) const {
    const std::int64_t start = StartTime.ToEpochSeconds();
    // With a start at 1000, a member from 999 counts, one from 1000 only with a score, and one
    // from 1001 only in his first clan.
    return member.IsFirstClan || member.JoinedAt < start || (hasScore && member.JoinedAt == start);
}

std::vector<RankedRow> ClanEvent::MemberRows(const ClanMembers& members, std::vector<ScoreModel> scores) const {
    // Sorts the members into three groups: those who count and have a score stay in scores, those
    // who count without one follow, and the late ones come last. The list of scores is the
    // function's own copy, so it may be changed here.
    std::vector<ScoreModel> withoutScore, late;
    for (const ClanMember& member : members) {
        auto scored = std::ranges::find(scores, member.PlayerId, &ScoreModel::PlayerId);
        const bool hasScore = scored != scores.end(), counts = Counts(member, hasScore);
        if (hasScore && counts) continue;
        // A late member loses his score here and comes back below as an entry without one.
        if (hasScore) scores.erase(scored);
        (counts ? withoutScore : late)
            .push_back({.player = member.PlayerId,
                        .playerProfile = ToJson(member.Profile),
                        .currentPlayer = member.IsLocalPlayer});
    }
    scores.insert(scores.end(), withoutScore.begin(), withoutScore.end());
    if (!IsEventEnded()) BoardFeed::RaiseOwnScore(scores, Collected());  // then what the server has decides the prize

    std::vector<RankedRow> rows;
    // Taken before the late ones are appended, as it marks where the ranks end. With three scores,
    // one member without a score and one late, the places run from 1 to 5, and the ranks from 1 to
    // 4 and then -1.
    const std::size_t ranked = scores.size();
    scores.insert(scores.end(), late.begin(), late.end());
    for (const ScoreModel& score : scores) {
        RankedRow row{EntryOf(score)};
        row.place = int(rows.size()) + 1;
        row.rank = rows.size() < ranked ? row.place : -1;
        // The row carries its score as a number with a picture, so any texts from EntryOf are
        // emptied.
        row.detail = row.scoreText = "";
        row.score = score.rankedScore;
        row.scorePicture = ScorePicture();
        const ClanMember* member = FindClanMember(members, score.PlayerId());
        // A score may belong to someone who is not among the members; he is then no leader.
        row.isLeader = member && member->IsClanOwner;
        rows.push_back(std::move(row));
    }
    return rows;
}
