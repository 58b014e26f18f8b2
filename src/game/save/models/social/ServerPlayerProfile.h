/*
 * Plain data of one player's public profile, with the mapping of its members to their JSON keys.
 * Describe is the only logic: it hands each listed member to Fields under a key equal to the
 * member's name. A member added to the struct has to be listed there as well, or it stays out of
 * that mapping.
 */
#pragma once
#include "game/save/document/SaveJson.h"

// What other players see of a player on leaderboards, in clans and in the chat.
struct ServerPlayerProfile {
    int profileId = 0;
    std::string displayName;
    std::string icon;  // an avatar's id
    std::string gmId, player;
    int rank = 0, trophies = 0;
    int goldMedal = 0, silverMedal = 0, bronzeMedal = 0;
    // The numbers of recipes with at least that medal.
    int bronzeMasteryRecipe = 0, silverMasteryRecipe = 0, goldMasteryRecipe = 0, platinumMasteryRecipe = 0;
    int level = 0;  // of experience
    int levelsPlayed = 0;
    std::string clanId, clanName;
    bool flagged = false;  // by moderation
    int masteryRecipeTimeStamp = 0, displayNameTimeStamp = 0, iconTimeStamp = 0, leaderboardTimeStamp = 0,
        clanInfoTimeStamp = 0;
    // Not listed in Describe, so it has no key of its own in the document.
    Json UnknownDataFields = {};

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("profileId", profileId);
        // This and the next three texts are marked to stand as null when they are empty.
        fields("displayName", displayName).NullWhenEmpty();
        fields("icon", icon).NullWhenEmpty();
        fields("gmId", gmId).NullWhenEmpty();
        fields("player", player).NullWhenEmpty();
        fields("rank", rank);
        fields("trophies", trophies);
        fields("goldMedal", goldMedal);
        fields("silverMedal", silverMedal);
        fields("bronzeMedal", bronzeMedal);
        // The four counts overlap, since each takes in the higher medals: with one recipe at gold
        // and two at bronze they are 3, 1, 1 and 0 from bronze to platinum.
        fields("bronzeMasteryRecipe", bronzeMasteryRecipe);
        fields("silverMasteryRecipe", silverMasteryRecipe);
        fields("goldMasteryRecipe", goldMasteryRecipe);
        fields("platinumMasteryRecipe", platinumMasteryRecipe);
        fields("masteryRecipeTimeStamp", masteryRecipeTimeStamp);
        fields("level", level);
        fields("levelsPlayed", levelsPlayed);
        fields("displayNameTimeStamp", displayNameTimeStamp);
        fields("iconTimeStamp", iconTimeStamp);
        fields("leaderboardTimeStamp", leaderboardTimeStamp);
        fields("clanInfoTimeStamp", clanInfoTimeStamp);
        // The clan's two texts lack the mark of the four above, so empty ones are not turned into
        // null here.
        fields("clanId", clanId);
        fields("clanName", clanName);
        fields("flagged", flagged);
    }
};
