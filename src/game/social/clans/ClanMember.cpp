#include "ClanMember.h"

#include "game/framework/text/LocalisationUtils.h"
#include "game/social/profile/OthersProfile.h"

static ClanMember ReadClanMember(const ClanAssignmentDataModel& assignment, const std::string& localPlayer) {
    const auto written = assignment.playerProfile.value_or(ClanPlayerProfileModel());
    ClanMember member = {.PlayerId = assignment.player,
                         .ClanId = assignment.clan,
                         .AssignmentId = assignment.id,
                         .Profile = ReadOthersProfile(written.data, assignment.player),
                         .IsClanOwner = assignment.isOwner,
                         .IsLocalPlayer = assignment.player == localPlayer,
                         .IsFirstClan = assignment.isFirstClan,
                         .JoinedAt = assignment.joinedAt,
                         .WeeklyHelps = assignment.weeklyHelps};
    member.Profile.flagged = written.flagged;
    if (member.Profile.displayName.empty())
        member.Profile.displayName = LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Unknown]");
    member.Profile.level = std::max(member.Profile.level, 1);
    return member;
}

ClanMembers ReadClanMembers(const std::vector<ClanAssignmentDataModel>& assignments, const std::string& localPlayer) {
    ClanMembers members;
    for (const ClanAssignmentDataModel& assignment : assignments)
        members.push_back(ReadClanMember(assignment, localPlayer));
    auto order = [](const ClanMember& member) {
        return std::tuple(-member.Profile.levelsPlayed, -member.Profile.level, -member.WeeklyHelps,
                          member.Profile.displayName);
    };
    std::ranges::stable_sort(members, {}, order);
    return members;
}

const ClanMember* FindClanMember(const ClanMembers& members, const std::string& playerId) {
    auto found = std::ranges::find(members, playerId, &ClanMember::PlayerId);
    return found == members.end() ? nullptr : &*found;
}
