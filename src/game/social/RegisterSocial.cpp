#include "RegisterSocial.h"

#include "game/social/leaderboards/LeaderboardTab.h"
#include "game/social/profile/OwnPortrait.h"

void RegisterSocial(Types& types) {
    types.Add<LeaderboardTab>("Vantrel.Social.LeaderboardTab");
    types.Add<OwnPortrait>("Vantrel.Social.OwnPortrait");
}
