/*
 * Turns clan members into the rows of a long list. ShowClanMembers hands the list a function that
 * builds the entry of a row on demand through EntryOf, so the player's own name and profile are
 * read afresh whenever a row is shown.
 */
#include "ClanLeaderboardView.h"

#include "game/framework/widgets/LongList.h"
#include "game/framework/widgets/RankView.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"
#include "packages/profanityfilterservice/MuteService.h"

// The player sees himself as he is now.
static RankView::Entry EntryOf(const ClanMember& member, int rank) {
    const PlayerProfileManager& own = *SocialServices::Current().profile;
    const ServerPlayerProfile& profile = member.IsLocalPlayer ? own.Profile() : member.Profile;
    // A player who has finished no level is shown with 1, not 0.
    return {.rank = rank,
            .name = member.IsLocalPlayer ? own.GetPlayerName() : ShownNameOrReason(profile),
            .detail = LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_HelpsOfMember]", {member.WeeklyHelps}),
            .face = own.PictureOf(profile.icon),
            .level = profile.level,
            .isOwn = member.IsLocalPlayer,
            .scoreText =
                LocalisationUtils::GetLocalisedTextFromKey("Heading[LevelNumber]", {std::max(profile.levelsPlayed, 1)}),
            .actions = {{"Prompt[Chat_Profile]", [member] { PlayerProfilePopup::OpenForMember(member.Profile); }}},
            .isLeader = member.IsClanOwner};
}

void ShowClanMembers(LongList& list, const ClanMembers& members) {
    auto& muted = SocialServices::Current().mutes->OnPlayerMutedChanged;
    // The same list is filled again at each update; removing first keeps it subscribed just once.
    muted.Remove(&list, &LongList::Refresh);
    muted.Add(&list, &LongList::Refresh);
    auto own = std::ranges::find(members, true, &ClanMember::IsLocalPlayer);
    // The function keeps its own copy of the members, as rows are also built after this call has
    // returned. Index 0 has rank 1, and -1 says that the player isn't among them.
    list.Show<RankView>(
        int(members.size()),
        [members](RankView& row, int index) { row.Show(EntryOf(members[std::size_t(index)], index + 1)); },
        own == members.end() ? -1 : int(own - members.begin()));
}
