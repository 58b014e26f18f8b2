#include "ClanListEntry.h"

#include "game/framework/widgets/ListView.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"

void ClanListEntry::Setup(const ClanDataModel& shown, const std::string& from) {
    const SocialServices& social = SocialServices::Current();
    clan = shown;
    context = from;
    clanName->text = ShownName(clan);
    clanDetail->text =
        fmt::format("{} · {}", TextOfAccess(clan.requireApproval),
                    LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_HelpsOfMember]", {clan.weeklyHelps}));
    clanMemberCount->text = TextOfSize(clan.numMembers, social.clans->MaxSizeOf(clan));
    clanBadge->picture = social.badges->PictureOf(clan.image);
    RefreshPendingStatus();
}

void ClanListEntry::RefreshPendingStatus() {
    const ClanController& clans = *SocialServices::Current().clans;
    const bool isOwn = clans.CurrentClanId() == clan.id, isPending = clans.CurrentRequestSentClanId() == clan.id;
    viewButton->SetActive(isOwn);
    requestSentMessage->SetActive(!isOwn && isPending);
    joinButton->SetActive(!isOwn && !isPending);
}

void ClanListEntry::OnEntryPressed() {
    if (!isOpening) (void)ShowClan();
}

Task<> ClanListEntry::ShowClan() {
    const Ref<ClanListEntry> self = this;
    isOpening = true;
    co_await SocialServices::Current().clanFlow->TryShowRemoteClanInfoPopup(clan.id, context);
    if (self) isOpening = false;
}

void ClanListEntry::Describe(Fields& fields) {
    fields("clanName", clanName).Required();
    fields("clanDetail", clanDetail).Required();
    fields("clanMemberCount", clanMemberCount).Required();
    fields("clanBadge", clanBadge).Required();
    fields("joinButton", joinButton).Required();
    fields("viewButton", viewButton).Required();
    fields("requestSentMessage", requestSentMessage).Required();
    fields.Operation("OnEntryPressed", &ClanListEntry::OnEntryPressed).Required();
}

void ShowClans(ListView& list, const Template<ClanListEntry>& row, const std::vector<ClanDataModel>& clans,
               const std::string& context) {
    list.Clear();
    for (const ClanDataModel& clan : clans) row.Create(list.Rows())->Setup(clan, context);
    list.ShowRows();
}

Routine ShowRecommendedClans(Ref<ListView> list, Template<ClanListEntry> row, std::string context) {
    const SocialServices& social = SocialServices::Current();
    if (list->CurrentState() != ListView::State::Rows) list->ShowLoading();
    co_await Until([&social] { return !social.isConnecting(); });
    const auto answer = co_await social.clans->RequestRecommendedClans();
    if (answer.IsDone())
        ShowClans(*list, row, answer.data, context);
    else
        list->ShowFailed();
}

void RefreshPendingStatus(ListView& list) {
    for (const Ref<ClanListEntry>& row : list.Rows().GetAll<ClanListEntry>()) row->RefreshPendingStatus();
}
