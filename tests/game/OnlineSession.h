#pragma once
#include "RunningGame.h"
#include "game/framework/application/IDeferredConnector.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/TestServer.h"

// One run of the game, from its launcher, on a device whose files are in `folder`.
struct OnlineSession : GameSurroundings, Bot {
    OnlineSession(const std::string& folder, const NetworkSettings& network, bool greetsNewPlayers = false,
                  std::vector<std::string> locales = {})
        : Bot({.player = folder + "/player",
               .network = network,
               .locales = std::move(locales),
               .greetsNewPlayers = greetsNewPlayers},
              false) {
        DownloadOnlyWhatIsNeeded();
        ListenFromTheBeginning();
        game.Start();
    }
    std::vector<ResponseType> Connect() {
        StepUntil([&] { return !announced.empty(); });
        EXPECT_TRUE(ComesTo("MainMenuScene"));
        Wait(0.5f);
        return announced;
    }
    std::vector<ResponseType> announced;  // the ends of connections
    static std::string Id() { return ServiceManager::Get<GameManagerService>()->Id(); }

private:
    void ListenFromTheBeginning() {  // a connection may end before the test asks for it
        auto& create = game.Initialization().bodies["CreateDeferredConnector"];
        create = [this, shipped = create](Startup& startup) {
            Task<> created = shipped(startup);
            Project().DeferredConnector->OnDeferredConnectionCompleted.Add(
                this, [this](ResponseType response) { announced.push_back(response); });
            return created;
        };
    }
};
