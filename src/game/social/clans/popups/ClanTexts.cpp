/*
 * Chooses the words under which clans and players appear in popups, and makes up sample data for
 * them. What a player has written as a name goes through ShownName, which returns a localised
 * placeholder instead when a clan is flagged, or when a player is flagged or muted. Muting is
 * asked of SocialServices at the time of the call, so a text fetched earlier does not follow a
 * later change.
 */
#include "ClanTexts.h"

#include "packages/profanityfilterservice/MuteService.h"

std::string ShownName(const ClanDataModel& clan) {
    return clan.flagged ? LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Reported]") : clan.name;
}

static bool IsMuted(const ServerPlayerProfile& player) {
    return SocialServices::Current().mutes->IsPlayerMuted(player.gmId);
}

bool IsNameHidden(const ServerPlayerProfile& player) { return player.flagged || IsMuted(player); }

std::string ShownName(const ServerPlayerProfile& player) {
    return IsNameHidden(player) ? LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Muted]") : player.displayName;
}

// Muting outranks a report: a player who is both flagged and muted gets Info[Name_Muted] through
// ShownName, and Info[Name_Reported] is left for one who is flagged but not muted.
std::string ShownNameOrReason(const ServerPlayerProfile& player) {
    const bool isOnlyReported = player.flagged && !IsMuted(player);
    return isOnlyReported ? LocalisationUtils::GetLocalisedTextFromKey("Info[Name_Reported]") : ShownName(player);
}

std::string TextOfAccess(bool requiresApproval) {
    return LocalisationUtils::GetLocalisedTextFromKey(requiresApproval ? "Info[Clans_Private]" : "Info[Clans_Public]");
}

std::string TextOfSize(int members, int of) {
    return LocalisationUtils::GetLocalisedDouble(members) + "/" + LocalisationUtils::GetLocalisedDouble(of);
}

ClanDataModel SampleClan(int number) {
    static const char* const names[] = {"Pancake Pals", "Layer Cakes", "Slice Squad", "Soup Troop", "Taco Crowd",
                                        "Bun Bunch",    "Donut Club",  "Crumb Crew",  "Hot Pots",   "Rolling Pins"};
    // Wraps around the ten names, so 13 gives index 3, "Soup Troop" with Team_Logo_Original_4. The
    // number must not be negative, as the remainder would be negative too.
    const int index = number % int(std::size(names));
    return {.id = "clan-sample",
            .name = names[index],
            .description = "We cook, we chat, we share our last spoon.",
            .image = fmt::format("Team_Logo_Original_{}", index + 1),
            .language = "en",
            .locale = "GB",
            .owner = "player-1",
            .numMembers = 12,
            .maxMembers = 50,
            .minimumLevel = 21,
            .score = 1240,
            .weeklyHelps = 37};
}

ServerPlayerProfile SampleMember(int number) {
    struct Player {
        const char *name, *icon;
        int level, levelsPlayed;
    };
    static const Player players[] = {
        {"Clementine", "rabbit", 55, 912}, {"Big Honey", "bear", 52, 874}, {"Minty", "koala", 49, 861},
        {"Paprika", "tiger", 47, 790},     {"Brie", "mouse", 44, 748},     {"Truffle", "pig", 41, 655},
        {"Nutmeg", "fox", 31, 512},        {"Pickle", "frog", 28, 430},    {"Bao", "panda", 25, 377},
        {"Biscuit", "dog", 23, 336},       {"Mango", "lion", 19, 242},     {"Waffles", "owl", 12, 128},
    };
    const Player& player = players[std::size_t(number) % std::size(players)];
    ServerPlayerProfile member;
    member.displayName = player.name;
    member.icon = player.icon;
    // The id counts on where the names repeat: number 12 is Clementine again, but as player-13.
    // Number 0 becomes player-1, the owner named in SampleClan.
    member.gmId = fmt::format("player-{}", number + 1);
    member.level = player.level;
    member.levelsPlayed = player.levelsPlayed;
    member.clanName = "Pancake Pals";
    member.bronzeMasteryRecipe = 12;
    member.silverMasteryRecipe = 7;
    member.goldMasteryRecipe = 3;
    return member;
}
