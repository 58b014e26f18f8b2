// Linking the player to an account of a social network.
#include "game/account/age/SocialUnlinkerForUnderageUser.h"
#include "game/account/signin/SocialFlow.h"
#include "game/account/signin/TestSignInSheet.h"
#include "game/menu/HomeServices.h"
#include "game/save/PlayerStateController.h"
#include "game/save/ReloadProgressFlow.h"
#include "game/startup/routine/DeferredConnector.h"
#include "game/startup/routine/Startup.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_STEP(LinkSocialService) {
    auto& game = startup.Get<GameManagerService>();
    auto& login = startup.Make<TestSignIn>();
    const bool hasLocalServer = !startup.setup.network.hosts.empty();  // a real one would trust any name
    // Without a local server the function stays unset, so the player is not asked for a name.
    if (hasLocalServer) login.askPlayer = TestSignInSheet::Ask;
    auto& facebook = startup.Make<SocialLinkingProvider>(game.SocialService, login, SocialNetwork::Facebook);
    // Completes the unlinker made in CreateAgeGateService, which must have run before. The task of
    // UnlinkAll is returned, so the unlinker can wait for it.
    startup.Get<SocialUnlinkerForUnderageUser>().unlink = [&game] { return game.SocialService.UnlinkAll(); };
    auto& reload = startup.Get<ReloadProgressFlow>();
    // The saves and the connectivity service must exist now, while the connector is looked up only
    // when connect is called. The age is also asked for at each attempt to link, so an age set
    // later counts.
    auto& flow = startup.MakeService<SocialFlow>(SocialFlow::Surroundings{
        .gameManager = game,
        .facebook = facebook,
        .saves = startup.Get<PlayerStateController>(),
        .player = *Project().Player,
        .connectivity = startup.Get<ConnectivityService>(),
        .isConnecting = IsLoginUnderWay,
        .connect = [&startup] { return startup.Get<DeferredConnector>().ConnectAsync(); },
        .reloadAtHome = [&reload] { return reload.GoHome(); },
        .mayPlayerLink = [] { return Project().AgeGateService->HasReachedAgeOfConsent(GateType::COPPA_Over13); }});
    // Gives the home screen a way to reconnect without knowing the SocialFlow, to which the
    // function refers and which must therefore outlive it.
    HomeServices::Current().reconnect = [&flow] { flow.TryReconnectToGM(); };
}
