/*
 * Shows the ranks of the clans in one popup and the members of a single clan in another. Each row
 * of the ranks gets two actions: one opens the clan's info, the other asks the event to show its
 * members. The members' popup is filled from outside through Open and keeps copies of what it was
 * given, so it can draw its list again by itself. Both listen to signals of the social services,
 * and both can be filled with samples.
 */
#include "CompetitiveTeamEventPopups.h"

#include "game/framework/popups/PopupManager.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "packages/profanityfilterservice/MuteService.h"

// The result is dropped, as neither popup waits for the clan's info to open. Both come through
// here and so report the same context.
static void ShowTeam(const std::string& clan) {
    (void)SocialServices::Current().clanFlow->TryShowRemoteClanInfoPopup(clan, "CompetitiveTeamEventLeaderboard");
}

// ---- The ranks of the clans ----

void CompetitiveTeamEventMainPopup::OnSetup() {
    RankedEventPopup::OnSetup();
    CountTo(event->EndTime, event->Text("eventEndsInLabelRel"), event->Text("eventEndedLabelRel"));
    infoText->text = event->Text("toolTipDescriptionLabelRel");
    SocialServices::Current().clans->OnLeftClanEvent.Add(this, &CompetitiveTeamEventMainPopup::OnLeftClan);
}

// Who leaves his clan leaves its prize, too.  Who was removed keeps it.
void CompetitiveTeamEventMainPopup::OnLeftClan() {
    using enum ClanStateChange;
    const ClanStateChange change = SocialServices::Current().clans->LatestClanStateChangeToShowPlayer();
    // Only a popup that shows the result finishes the event; leaving while the contest runs
    // changes nothing here. After the two kicked states the event stays unfinished.
    if (event && ShowsResult() && change != Kicked && change != DemotedAndKicked) event->Finish();
}

std::vector<RankedRow> CompetitiveTeamEventMainPopup::Rows() const {
    Ref<CompetitiveTeamEvent> contest = event.As<CompetitiveTeamEvent>();
    const auto& clans = contest->league.ClansLeaderboardRanksData.scores;
    std::vector<RankedRow> rows = contest->Rows();
    // Row i and score i are taken to be the same clan. The event's Rows must therefore keep the
    // order of the scores and return no more rows than there are scores, or a press would open
    // another clan.
    for (std::size_t i = 0; i < rows.size(); ++i)
        rows[i].actions = {{"Heading[Tab_Team]", [id = clans[i].clan] { ShowTeam(id); }},
                           {"Info[Clans_MemberCount]", [contest, id = clans[i].clan] {
                                // The press may come after the event is gone, so the reference is
                                // tested then. The id is a copy, as the scores may have been
                                // replaced meanwhile.
                                if (contest) (void)contest->ShowMembersOf(id);
                            }}};
    return rows;
}

void CompetitiveTeamEventMainPopup::MakeUpRanks(RankedEvent& shown) {
    constexpr int count = 30;
    auto& clans = static_cast<CompetitiveTeamEvent&>(shown).league.ClansLeaderboardRanksData;
    // Scores fall with the square of the distance to the last rank: rank 1 gets 5 * 29 * 29 =
    // 4205, rank 2 gets 3920 and rank 30 gets 0. They are appended to the event's own list, not
    // put in its place.
    for (int rank = 1; rank <= count; ++rank)
        clans.scores.push_back({.clan = fmt::format("sample-{}", rank),
                                .name = SampleClan(rank - 1).name,
                                .image = SampleClan(rank - 1).image,
                                .rank = rank,
                                .score = 5 * (count - rank) * (count - rank)});
    // Without this the made-up ranks would still carry the result of a fetch that has not
    // succeeded.
    clans.Result = TaskWrapperResult::Succeeded;
}

// ---- The members of one ----

void CompetitiveTeamEventContributorsPopup::Open(Ref<CompetitiveTeamEvent> event, const ClanDataModel& clan,
                                                 const ClanMembers& members, const std::vector<ScoreModel>& scores) {
    auto popup = LoadScreen<CompetitiveTeamEventContributorsPopup>(PopupPath);
    // Setup comes before Fill, which reads texts from the event without testing it. The popup is
    // handed to the manager only once it is filled.
    popup->Setup(event, "CompetitiveTeamEventLeaderboard");
    popup->Fill(clan, members, scores);
    CurrentScene().PopupManager->OpenAbove(popup);
}

void CompetitiveTeamEventContributorsPopup::OnSetup() {
    // Muting changes how members are shown, so the list is drawn again from the kept copies, with
    // no new fetch.
    SocialServices::Current().mutes->OnPlayerMutedChanged.Add(this,
                                                              &CompetitiveTeamEventContributorsPopup::ShowMembers);
}

void CompetitiveTeamEventContributorsPopup::InitWithSpoofData() {
    PopupOf::InitWithSpoofData();
    if (!event) return;
    ClanMembers cooks;
    std::vector<ScoreModel> stars;
    // The first member owns the clan, and the scores go down in steps of 7: 85, 78, 71 and so on.
    for (int i = 0; i < SampleClan().numMembers; ++i) {
        const std::string id = std::to_string(i);
        cooks.push_back({.PlayerId = id, .Profile = SampleMember(i), .IsClanOwner = i == 0, .IsFirstClan = true});
        stars.push_back({.player = id, .playerProfile = ToJson(cooks.back().Profile), .rankedScore = 85 - 7 * i});
    }
    // The last member joined just as the event ended and has no score, so the sample also covers
    // somebody who won nothing for the clan. This needs at least one sample member, as back() has
    // no meaning on an empty list.
    cooks.back().IsFirstClan = false;
    cooks.back().JoinedAt = event->EndTime.ToEpochSeconds();
    stars.pop_back();
    Fill(SampleClan(), cooks, stars);
}

void CompetitiveTeamEventContributorsPopup::Fill(const ClanDataModel& clan, const ClanMembers& itsMembers,
                                                 const std::vector<ScoreModel>& theirScores) {
    clanId = clan.id;
    // Copied, because ShowMembers runs again on later mute changes, when the caller's lists may be
    // gone.
    members = itsMembers;
    scores = theirScores;
    clanName->text = ShownName(clan);
    memberCount->text = TextOfSize(clan.numMembers, SocialServices::Current().clans->MaxSizeOf(clan));
    clanBadge->picture = SocialServices::Current().badges->PictureOf(clan.image);
    ranks->DividerDescriptionText = event->Text("dividerLabelRel");
    ShowMembers();
}

void CompetitiveTeamEventContributorsPopup::ShowMembers() {
    // A mute change can arrive before Fill, when both lists are still empty, or after the event is
    // gone, when the rows are left as they are.
    if (event) ranks->Show(event->MemberRows(members, scores));
}

void CompetitiveTeamEventContributorsPopup::OnTeamInfoPressed() { ShowTeam(clanId); }

void CompetitiveTeamEventContributorsPopup::Describe(Fields& fields) {
    PopupOf::Describe(fields);
    fields("clanName", clanName).Required();
    fields("memberCount", memberCount).Required();
    fields("clanBadge", clanBadge).Required();
    fields("ranks", ranks).Required();
    fields.Operation("OnTeamInfoPressed", &CompetitiveTeamEventContributorsPopup::OnTeamInfoPressed).Required();
}
