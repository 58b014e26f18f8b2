/*
 * Turns the memberships sent by the server into a sorted list of members. Each one is read and its
 * gaps are filled before the sorting, so the order rests on the same names and levels that the
 * screens show.
 */
#include "ClanMember.h"

#include "base/Collation.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/social/profile/OthersProfile.h"
#include "packages/Localisation/LocalisationManager.h"

static ClanMember ReadClanMember(const ClanAssignmentDataModel& assignment, const std::string& localPlayer) {
    // A membership without a profile is read from an empty one, so the member still appears in the
    // list.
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
    // Done before the sorting, so nameless members are placed by this substitute text.
    if (member.Profile.displayName.empty())
        member.Profile.displayName = LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Unknown]");
    member.Profile.level = std::max(member.Profile.level, 1);
    return member;
}

static void SortClanMemberList(ClanMembers& members) {
    auto language = ServiceManager::Get<LocalisationManager>();
    // Names are compared by the rules of the player's language, or of English while there is no
    // localisation service.
    const Collation isBefore(language ? language->CurrentLanguage().LanguageCode : "en");
    auto merits = [](const ClanMember& member) {
        return std::tuple(member.Profile.levelsPlayed, member.Profile.level, member.WeeklyHelps);
    };
    std::ranges::stable_sort(members, [&](const ClanMember& a, const ClanMember& b) {
        // Tuples compare from left to right: 120 levels played at player level 9 come before 110
        // at level 30. Helps count only when both are equal, and members equal in everything keep
        // the server's order.
        if (merits(a) != merits(b)) return merits(a) > merits(b);
        return isBefore(a.Profile.displayName, b.Profile.displayName);
    });
}

ClanMembers ReadClanMembers(const std::vector<ClanAssignmentDataModel>& assignments, const std::string& localPlayer) {
    ClanMembers members;
    for (const ClanAssignmentDataModel& assignment : assignments)
        members.push_back(ReadClanMember(assignment, localPlayer));
    SortClanMemberList(members);
    return members;
}

const ClanMember* FindClanMember(const ClanMembers& members, const std::string& playerId) {
    auto found = std::ranges::find(members, playerId, &ClanMember::PlayerId);
    // Points into the caller's vector, so it is valid only until that changes or goes.
    return found == members.end() ? nullptr : &*found;
}
