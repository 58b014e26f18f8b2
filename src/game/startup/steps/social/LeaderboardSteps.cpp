/*
 * Makes one service over the player, clan and league endpoints of the game manager, which also
 * serves as its login. A separate step clears the caches of that service and so needs it to exist.
 */
#include "game/startup/routine/Startup.h"
#include "packages/Leaderboards/LeaderboardsService.h"
#include "packages/TimeService/TimeService.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_STEP(CreateLeaderboardsService) {
    auto& server = startup.Get<GameManagerService>();
    startup.MakeService<LeaderboardsService>(
        LeaderboardsService::Surroundings{.onlineAuthenticator = &server,
                                          .timeService = &startup.Get<TimeService>(),
                                          .players = &server.LeaderboardService,
                                          .clans = &server.ClansLeaderboardsService,
                                          .leagues = &server.LeaguesService});
}

// Drops cached results but keeps the service, so pointers to it remain valid.
STARTUP_STEP(ForgetLeaderboards) { startup.Get<LeaderboardsService>().ClearCaches(); }
