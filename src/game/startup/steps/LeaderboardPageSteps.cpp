// The leaderboards of players and clans, and their page in the main menu.
#include "game/menu/HomeServices.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/ClanLeaderboardService.h"
#include "game/social/leaderboards/LeaderboardTab.h"
#include "game/social/leaderboards/PlayerLeaderboardService.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/DeferredConnector.h"
#include "game/startup/routine/Startup.h"
#include "packages/gamemanager/GameManagerService.h"

// The game manager plays two parts here, as the source of the leaderboard server and as the login.
// The regions and the player's own clan must already be in startup, and the player and remote
// settings must be set, as they are dereferenced.
STARTUP_STEP(CreatePlayerLeaderboardService) {
    auto& game = startup.Get<GameManagerService>();
    startup.Make<PlayerLeaderboardService>(
        PlayerLeaderboardService::Surroundings{.server = game.LeaderboardService,
                                               .login = game,
                                               .regions = startup.Get<MetaRegionsConfig>(),
                                               .settings = *Project().GlobalRemoteSettingsProvider,
                                               .clan = startup.Get<OwnClan>(),
                                               .player = *Project().Player});
}

// Needs the same services as the players' board, apart from the player, and talks to the clans'
// own leaderboard server.
STARTUP_STEP(CreateClanLeaderboardService) {
    auto& game = startup.Get<GameManagerService>();
    startup.Make<ClanLeaderboardService>(
        ClanLeaderboardService::Surroundings{.server = game.ClansLeaderboardsService,
                                             .login = game,
                                             .regions = startup.Get<MetaRegionsConfig>(),
                                             .settings = *Project().GlobalRemoteSettingsProvider,
                                             .clan = startup.Get<OwnClan>()});
}

STARTUP_STEP(AddLeaderboardsPage) {
    // Follows the two steps above, which make the services fetched here. The connection state is
    // passed as a function and so can be asked later, while reconnect is taken from the home
    // services as this step runs and must be set by then.
    LeaderboardTab::Surroundings surroundings = {.players = startup.Get<PlayerLeaderboardService>(),
                                                 .clans = startup.Get<ClanLeaderboardService>(),
                                                 .profile = startup.Get<PlayerProfileManager>(),
                                                 .clan = startup.Get<OwnClan>(),
                                                 .regions = startup.Get<MetaRegionsConfig>(),
                                                 .people = startup.Make<BoardPeople>(),
                                                 .player = *Project().Player,
                                                 .isConnecting = IsLoginUnderWay,
                                                 .reconnect = HomeServices::Current().reconnect};
    // The page is only described here, and its tab is set up when the home screen calls
    // initialise. The surroundings are captured by copy because the local variable is gone by
    // then.
    HomeServices::Current().pages.Set(TabIconType::Leaderboards,
                                      {.screen = "Prefabs/UI/Pages/RanksPage", .initialise = [surroundings](Tab& tab) {
                                           // A cast to a reference throws std::bad_cast on a
                                           // mismatch, so the prefab named above must carry a
                                           // LeaderboardTab.
                                           dynamic_cast<LeaderboardTab&>(tab).Setup(surroundings);
                                       }});
}
