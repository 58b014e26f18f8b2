// The game server's commands, for automated tests.  Its remote switches decide whether a game listens to them.
#include "game/settings/KavonRemoteConfigController.h"
#include "game/startup/routine/Startup.h"
#include "game/tools/remote/RemoteCommands.h"
#include "packages/CommandService/WebsocketCommandService.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_STEP(CreateCommandService) {
    auto& game = startup.Get<GameManagerService>();
    auto& sockets = startup.Make<DovrinWebSocketProvider>(startup.setup.network);
    auto& connector =
        startup.Make<GmRemoteTestingConnector>(&game.gmAuth, game.routeList.WebSocketDomain(), game.config, &sockets);
    auto& service = startup.MakeService<WebsocketCommandService>(&connector, &startup.Get<ConnectivityService>());
    service.writeToLog = startup.console->Unfiltered();
    if (!startup.Get<RemoteConfigResult>().CommandServiceEnabled) service.Disable();
    game.OnIdChanged.Add(&service, &WebsocketCommandService::Reconnect);
}

// The service opens its channel only now: before, it would know no commands.
STARTUP_STEP(CommandServiceInitialiser) {
    auto& service = startup.Get<WebsocketCommandService>();
    RegisterRemoteCommands(service);
    (void)service.Init();
}
