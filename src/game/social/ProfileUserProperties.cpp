#include "ProfileUserProperties.h"

#include "game/social/profile/PlayerProfileManager.h"

Json ProfileUserProperties::GetUserProperties() const {
    return {{"avatar", profile.Profile().icon}, {"player_display_name", profile.GetPlayerName()}};
}
