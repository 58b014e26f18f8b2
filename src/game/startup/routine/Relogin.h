#pragma once
#include "DeferredConnector.h"
#include "packages/ConnectivityService/Retry.h"
#include "packages/gamemanager/GameManagerService.h"

// Logs in again when the network or the server were the reason that a login has failed.
class Relogin : public Tracked {
public:
    Relogin(DeferredConnector& connector, GameManagerService& game, ConnectivityService& connectivity)
        : connector(connector),
          game(game),
          login(&connectivity, [this] { ConnectUnlessUnderWay(); }) {
        game.OnConnectResult.Add(this, &Relogin::OnLoginEnded);  // a change of account logs in without the connector
        connector.OnDeferredConnectionCompleted.Add(this, &Relogin::OnLoginEnded);
    }

private:
    void ConnectUnlessUnderWay() {
        if (!connector.IsConnectionInProgress()) connector.ConnectAndReport();
    }
    void OnLoginEnded() {
        if (!connector.IsConnectionInProgress()) login.EndedWith(!game.MayConnectLater());
    }
    DeferredConnector& connector;
    GameManagerService& game;
    Retry login;
};
