/*
 * Builds the properties afresh from the profile and the clan controller on each call; both are
 * held by reference and must outlive this provider.
 */
#include "ProfileUserProperties.h"

#include "game/social/clans/ClanController.h"
#include "game/social/profile/PlayerProfileManager.h"

Json ProfileUserProperties::GetUserProperties() const {
    Json properties = {{"avatar", profile.Profile().icon}, {"player_display_name", profile.GetPlayerName()}};
    if (!clans.HasUpdatedOnline()) return properties;  // nobody knows yet whether there is a clan
    const std::optional<ClanDataModel>& clan = clans.CurrentClan();
    // Sends "none" rather than leaving the keys out, so having no clan differs from not knowing
    // yet.
    properties["clan_name"] = clan ? clan->name : "none";
    properties["clan_id"] = clan ? clan->id : "none";
    properties["clan_members"] = clans.CurrentClanMembers().size();
    properties["clan_leader"] = clans.IsLocalPlayerOwnerOfCurrentClan();
    return properties;
}
