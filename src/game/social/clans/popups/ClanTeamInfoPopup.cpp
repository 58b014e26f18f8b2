/*
 * Shows a clan with its members and the actions open to the player there. Setup keeps a copy of
 * the clan and fills the texts; ShowButtons derives the buttons from that copy and from the
 * present state in ClanController, so it can run alone when only that state changes. Joining and
 * leaving run as tasks that may outlast the popup, and close it only when they are done.
 * OnClanChanged brings it up to date.
 */
#include "ClanTeamInfoPopup.h"

#include "ClanBannedNoticePopup.h"
#include "ClanEditInfoPopup.h"
#include "ClanTexts.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/widgets/LongList.h"
#include "game/save/Player.h"
#include "game/social/chat/ChatController.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/ClanLeaderboardView.h"
#include "game/social/profile/MetaRegionsConfig.h"

void ClanTeamInfoPopup::Setup(const ClanDataModel& shown, const ClanMembers& members, const std::string& from) {
    const SocialServices& social = SocialServices::Current();
    clan = shown;
    context = from;
    teamName->text = ShownName(clan);
    badge->picture = social.badges->PictureOf(clan.image);
    playersCount->text = TextOfSize(clan.numMembers, social.clans->MaxSizeOf(clan));
    // A flagged clan is shown without its description.
    teamDescription->text = clan.flagged ? "" : clan.description;
    teamRegion->text = social.regions->GetRegionLocalisedName(clan.locale);
    teamLanguage->text = social.regions->GetLanguageLocalisedName(clan.language);
    teamScore->text = LocalisationUtils::GetLocalisedDouble(clan.score);
    teamWeeklyHelps->text = LocalisationUtils::GetLocalisedDouble(clan.weeklyHelps);
    teamType->text = TextOfAccess(clan.requireApproval);
    // A minimumLevel of 0 is shown as 1.
    teamMinLevelReq->text = std::to_string(std::max(clan.minimumLevel, 1));
    ShowClanMembers(*teamMembers, members);
    ShowButtons();
    // OnClanChanged comes back to Setup, so the old subscription goes first; otherwise each update
    // could add one more.
    social.clans->OnCurrentClanInfoUpdated.Remove(this, &ClanTeamInfoPopup::OnClanChanged);
    social.clans->OnCurrentClanInfoUpdated.Add(this, &ClanTeamInfoPopup::OnClanChanged);
}

void ClanTeamInfoPopup::InitWithSpoofData() {
    ClanMembers members;
    // The first member owns the clan. The division drops fractions, so the helps run 9, 9, 8, 7,
    // 6.
    for (int i = 0; i < SampleClan().numMembers; ++i)
        members.push_back({.Profile = SampleMember(i), .IsClanOwner = i == 0, .WeeklyHelps = 9 - i * 3 / 4});
    Setup(SampleClan(), members, "debug");
}

// His own clan is shown as it is now.
void ClanTeamInfoPopup::OnClanChanged() {
    const ClanController& clans = *SocialServices::Current().clans;
    // Another clan keeps the data it was opened with, but its buttons can still change, as when
    // the player has just asked to join it.
    if (clans.CurrentClan() && clans.CurrentClan()->id == clan.id)
        Setup(*clans.CurrentClan(), clans.CurrentClanMembers(), context);
    else
        ShowButtons();
}

void ClanTeamInfoPopup::ShowButtons() {
    const SocialServices& social = SocialServices::Current();
    // Without a clan CurrentClanId is empty, so an empty clan.id would otherwise count as
    // membership.
    const bool isMember = !clan.id.empty() && social.clans->CurrentClanId() == clan.id;
    const bool isLeader = isMember && social.clans->IsLocalPlayerOwnerOfCurrentClan();
    const bool isPending = !isMember && social.clans->CurrentRequestSentClanId() == clan.id;
    pendingNotice->SetActive(isPending);
    // At most one of pendingNotice, joinButton and blockedJoinButton shows, and none of them to a
    // member.
    joinButton->SetActive(!isMember && !isPending && !clan.playerBanned);
    blockedJoinButton->SetActive(!isMember && !isPending && clan.playerBanned);
    editButton->SetActive(isLeader);
    leaveButton->SetActive(isMember);
    reportButton->SetActive(!isLeader && social.reportClan != nullptr);
    clanChatButton->SetActive(isMember && social.clans->MayWrite());
    teamChat->text = Project().ChatController->IsSwitchedOn() ? "Prompt[Clans_ChatOn]" : "Prompt[Clans_ChatOff]";
}

// ---- Joining ----

void ClanTeamInfoPopup::Refuse(const std::string& key, const TextParameters& parameters) {
    joinInvalid->LocaliseWithKey(key, parameters);
    joinInvalidAnimator->SetTrigger("JoinInvalid");
}

void ClanTeamInfoPopup::OnJoinButtonPressed() {
    const SocialServices& social = SocialServices::Current();
    const ClanController& clans = *social.clans;
    if (IsClosing()) return;
    // The order decides which reason the player sees: a ban, clans still locked, a full team, then
    // too low a level. A team with 50 of 50 members is full; with a minimumLevel of 20 a reached
    // level of 19 is refused, and 20 may go on to Join.
    if (clan.playerBanned) {
        return void(CurrentScene().PopupManager->OpenInPlaceOfCurrent<ClanBannedNoticePopup>(clan));
    }
    if (clans.IsLevelLocked()) return Refuse("Info[Clans_MinLevelNotReachedAlert]", {clans.Settings().unlockLevel});
    if (clan.numMembers >= clans.MaxSizeOf(clan)) return Refuse("Info[Clans_TeamFullAlert]");
    if (social.player->ReachedLevel() < clan.minimumLevel)
        return Refuse("Info[Clans_MinLevelNotReachedAlert]", {clan.minimumLevel - 1});
    (void)Join();
}

Task<> ClanTeamInfoPopup::Join() {
    const Ref<ClanTeamInfoPopup> self = this;
    // The outcome is written through a copy of joined, since the popup, and with it the member,
    // may be gone after the wait. Close is called only if self still stands.
    const auto outcome = joined;
    *outcome = co_await SocialServices::Current().clanFlow->TryJoinClan(clan, context + "/ClanInfoPopup");
    if (self && *outcome == ClanOutcome::Done) Close(/*instant=*/true);
}

// ---- The own clan ----

void ClanTeamInfoPopup::OnLeaveButtonPressed() {
    if (!IsClosing()) (void)Leave();
}

Task<> ClanTeamInfoPopup::Leave() {
    const Ref<ClanTeamInfoPopup> self = this;
    // An outcome other than Done leaves the popup open, so that the player can try again.
    const ClanOutcome outcome = co_await SocialServices::Current().clanFlow->TryLeaveCurrentClan();
    if (self && outcome == ClanOutcome::Done) Close(/*instant=*/false);
}

void ClanTeamInfoPopup::OnEditButtonPressed() {
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<ClanEditInfoPopup>(clan);
}

void ClanTeamInfoPopup::ToggleChat() {
    ChatController& chat = *Project().ChatController;
    chat.SwitchOn(!chat.IsSwitchedOn());
    // teamChat shows the state of the switch, and is only set in ShowButtons.
    ShowButtons();
}

void ClanTeamInfoPopup::OnReportButtonPressed() {
    // Tested before the call, as reportClan may be unset; ShowButtons hides the button then.
    if (auto report = SocialServices::Current().reportClan) report(clan);
}

void ClanTeamInfoPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("teamName", teamName).Required();
    fields("playersCount", playersCount).Required();
    fields("teamDescription", teamDescription).Required();
    fields("teamRegion", teamRegion).Required();
    fields("teamLanguage", teamLanguage).Required();
    fields("teamScore", teamScore).Required();
    fields("teamWeeklyHelps", teamWeeklyHelps).Required();
    fields("teamType", teamType).Required();
    fields("teamMinLevelReq", teamMinLevelReq).Required();
    fields("badge", badge).Required();
    fields("teamMembers", teamMembers).Required();
    fields("joinInvalid", joinInvalid).Required();
    fields("joinInvalidAnimator", joinInvalidAnimator).Required();
    fields("joinButton", joinButton).Required();
    fields("blockedJoinButton", blockedJoinButton).Required();
    fields("pendingNotice", pendingNotice).Required();
    fields("editButton", editButton).Required();
    fields("leaveButton", leaveButton).Required();
    fields("reportButton", reportButton).Required();
    fields("clanChatButton", clanChatButton).Required();
    fields("teamChat", teamChat).Required();
    fields.Operation("OnJoinButtonPressed", &ClanTeamInfoPopup::OnJoinButtonPressed).Required();
    fields.Operation("OnLeaveButtonPressed", &ClanTeamInfoPopup::OnLeaveButtonPressed).Required();
    fields.Operation("OnEditButtonPressed", &ClanTeamInfoPopup::OnEditButtonPressed).Required();
    fields.Operation("OnReportButtonPressed", &ClanTeamInfoPopup::OnReportButtonPressed).Required();
    fields.Operation("ToggleChat", &ClanTeamInfoPopup::ToggleChat).Required();
}
