/*
 * Shows clans as rows and opens a clan's popup when its row is pressed. A list is filled by
 * ShowClans, either directly or once the recommended clans have arrived; each row keeps a copy of
 * its clan. When the player's own clan or his request changes, RefreshPendingStatus updates the
 * existing rows without rebuilding them.
 */
#include "ClanListEntry.h"

#include "game/framework/widgets/ListView.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"

void ClanListEntry::Setup(const ClanDataModel& shown, const std::string& from) {
    clan = shown;
    context = from;
    RefreshPendingStatus();
}

void ClanListEntry::RefreshPendingStatus() {
    const SocialServices& social = SocialServices::Current();
    const ClanController& clans = *social.clans;
    // Exactly one of the three marks below is shown: own clan wins over a sent request, and
    // joining is offered only when neither holds.
    const bool isOwn = clans.CurrentClanId() == clan.id, isPending = clans.CurrentRequestSentClanId() == clan.id;
    viewButton->SetActive(isOwn);
    requestSentMessage->SetActive(!isOwn && isPending);
    joinButton->SetActive(!isOwn && !isPending);

    // The list may be older than his joining.
    const ClanDataModel latest = isOwn ? clans.CurrentClan().value_or(clan) : clan;
    clanName->text = ShownName(latest);
    clanDetail->text =
        fmt::format("{} · {}", TextOfAccess(latest.requireApproval),
                    LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_HelpsOfMember]", {latest.weeklyHelps}));
    clanMemberCount->text = TextOfSize(latest.numMembers, clans.MaxSizeOf(latest));
    clanBadge->picture = social.badges->PictureOf(latest.image);
}

void ClanListEntry::OnEntryPressed() {
    // One popup for a row at a time: further presses do nothing until ShowClan has ended.
    if (!isOpening) (void)ShowClan();
}

Task<> ClanListEntry::ShowClan() {
    // The row may be destroyed while its popup is open, for instance when ShowClans clears the
    // list. So the flag is reset only if the row still exists.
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
    // Rows that are already there stay visible while the server is asked again.
    if (list->CurrentState() != ListView::State::Rows) list->ShowLoading();
    const auto answer = co_await SocialServices::Current().clanFlow->TryGetRecommendedClans();
    if (answer.IsDone())
        ShowClans(*list, row, answer.data, context);
    else if (list->CurrentState() != ListView::State::Rows)
        list->ShowFailed();
}

void RefreshPendingStatus(ListView& list) {
    // Reaches only the rows now in the list; rows created later get their status in Setup.
    for (const Ref<ClanListEntry>& row : list.Rows().GetAll<ClanListEntry>()) row->RefreshPendingStatus();
}
