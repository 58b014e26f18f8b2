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
}

// Only now does the service hear of logins: what it opened before would know no commands.
STARTUP_STEP(CommandServiceInitialiser) {
    Ref<WebsocketCommandService> service = &startup.Get<WebsocketCommandService>();
    auto& game = startup.Get<GameManagerService>();
    RegisterRemoteCommands(*service);
    game.OnConnectResult.Add(service.Get(), [service](ResponseType result) {
        if (result == ResponseType::Success) (void)service->Init();
    });
    game.OnIdChanged.Add(service.Get(), [service](const std::string&) { (void)service->Reconnect(); });
    (void)service->Init();
}
