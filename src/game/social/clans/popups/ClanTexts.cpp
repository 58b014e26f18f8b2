#include "ClanTexts.h"

#include "packages/profanityfilterservice/MuteService.h"

std::string ShownName(const ClanDataModel& clan) {
    return clan.flagged ? LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Reported]") : clan.name;
}

std::string ShownName(const ServerPlayerProfile& player) {
    if (SocialServices::Current().mutes->IsPlayerMuted(player.gmId))
        return LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Muted]");
    return player.flagged ? LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Reported]") : player.displayName;
}

std::string TextOfAccess(bool requiresApproval) {
    return LocalisationUtils::GetLocalisedTextFromKey(requiresApproval ? "Info[Clans_Private]" : "Info[Clans_Public]");
}

std::string TextOfSize(int members, int of) {
    return LocalisationUtils::GetLocalisedDouble(members) + "/" + LocalisationUtils::GetLocalisedDouble(of);
}

ClanDataModel SampleClan() {
    return {.id = "clan-sample",
            .name = "Pancake Pals",
            .description = "We cook, we chat, we share our last spoon.",
            .image = "Team_Logo_Original_1",
            .language = "en",
            .locale = "GB",
            .owner = "player-1",
            .numMembers = 12,
            .maxMembers = 50,
            .minimumLevel = 21,
            .score = 1240,
            .weeklyHelps = 37};
}

ServerPlayerProfile SampleMember() {
    ServerPlayerProfile member;
    member.displayName = "Clementine";
    member.icon = "rabbit";
    member.gmId = "player-1";
    member.level = 55;
    member.levelsPlayed = 912;
    member.clanName = "Pancake Pals";
    member.bronzeMasteryRecipe = 12;
    member.silverMasteryRecipe = 7;
    member.goldMasteryRecipe = 3;
    return member;
}
