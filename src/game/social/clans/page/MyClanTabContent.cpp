#include "MyClanTabContent.h"

#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanLeaderboardView.h"
#include "packages/profanityfilterservice/MuteService.h"

void MyClanTabContent::Opened() {
    MuteService& mutes = *SocialServices::Current().mutes;
    mutes.OnPlayerMutedChanged.Remove(this, &MyClanTabContent::UpdateInfo);
    mutes.OnPlayerMutedChanged.Add(this, &MyClanTabContent::UpdateInfo);
    UpdateInfo();
}

void MyClanTabContent::UpdateInfo() {
    const ClanController& clans = *SocialServices::Current().clans;
    if (!clans.CurrentClan()) return memberList->ShowLoading();
    ShowClanMembers(*members, clans.CurrentClanMembers());
    memberList->ShowRows();
}

void MyClanTabContent::Describe(Fields& fields) {
    fields("memberList", memberList).Required();
    fields("members", members).Required();
}
