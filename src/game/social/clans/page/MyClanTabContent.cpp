/*
 * Lists the members of the player's clan. UpdateInfo redraws them on opening, when the clan
 * changes and when the player's name or icon does; pulling down only asks the server.
 */
#include "MyClanTabContent.h"

#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanLeaderboardView.h"
#include "game/social/profile/PlayerProfileManager.h"

void MyClanTabContent::Created() { memberList->Scroll().dragEnded.Add(this, &MyClanTabContent::OnDragEnded); }

void MyClanTabContent::OnDragEnded() {
    // The offset is negative only while the list is dragged beyond its top.
    const bool isPulledDown = memberList->Scroll().Offset().y < 0;
    if (isPulledDown) (void)SocialServices::Current().clans->RefreshCurrentClan();
}

void MyClanTabContent::Opened() {
    const SocialServices& social = SocialServices::Current();
    auto follow = [this](auto& change) {
        // Opened runs at each visit, so the old subscription is removed before adding it again.
        change.Remove(this, &MyClanTabContent::UpdateInfo);
        change.Add(this, &MyClanTabContent::UpdateInfo);
    };
    follow(social.profile->OnPlayerNameChanged);
    follow(social.profile->OnPlayerIconChanged);
    UpdateInfo();
}

void MyClanTabContent::UpdateInfo() {
    const ClanController& clans = *SocialServices::Current().clans;
    // Loading stays until OnClanChanged, or another visit, finds a clan.
    if (!clans.CurrentClan()) return memberList->ShowLoading();
    ShowClanMembers(*members, clans.CurrentClanMembers());
    memberList->ShowRows();
}

void MyClanTabContent::Describe(Fields& fields) {
    fields("memberList", memberList).Required();
    fields("members", members).Required();
}
