/*
 * Gives tests of the game's services one server and several clients, each with a folder of its
 * own. Launch builds a client anew, offline, on what its folder holds; LogIn then connects it, and
 * SwitchTo moves it to another player's account. The time comes from the server, so moving its
 * clock moves that of all devices.
 */
#pragma once
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/NetworkTest.h"
#include "server/features/Players.h"

// Devices that reach one server, and go by its clock.
struct DevicesTest : NetworkTest, ITimeProvider {
    struct Device {
        TemporaryFolder folder;
        std::string passPhrase = "pass phrase";
        // Stands before game, which holds a pointer to it, so that game is destroyed first.
        std::optional<ConnectivityService> connectivity;
        std::optional<GameManagerService> game;

        EncryptedFileSystem Files() const { return {folder.path, passPhrase}; }
    };

    DevicesTest() { secondsOfFrame = 0.1; }
    DateTime UtcNow() override {
        return server->With([](World& world) { return world.Now(); });
    }

    void Launch(Device& device) {  // anew, and still offline
        // The old game must go before the connectivity that it points to is replaced. The folder
        // stays, so saved data is found again.
        device.game.reset();
        device.connectivity.emplace(ReachabilityFor(server->settings));
        device.game.emplace(GameManagerService::Surroundings{.config = {.GameCode = "qj"},
                                                             .baseDomain = server->domain,
                                                             .connectivityService = &*device.connectivity,
                                                             .timeService = this,
                                                             .requestProvider = &*provider,
                                                             .fileSystem = UnencryptedFileSystem(device.folder.path),
                                                             .encryptedFileSystem = device.Files()});
        Await(device.game->Connect(/*forceOfflineMode=*/true));
    }
    void LogIn(Device& device) { ASSERT_EQ(Await(device.game->Connect()), ResponseType::Success); }
    void SwitchTo(Device& device, const std::string& player) {
        // The session is made inside the server, so the log shows no call for it.
        Json session = server->With([&](World& world) { return NewSession(world, player); });
        Await(device.game->SwitchPlayer(player, session["session-id"], session["session-secret"]));
    }
    std::vector<Call> TakeCalls(const std::string& start) {  // those that begin so: "PUT /player-state"
        // This empties the whole log: calls that don't match are gone for later checks too.
        std::vector<Call> calls = server->TakeCalls();
        std::erase_if(calls, [&](const Call& call) { return !(call.Method + " " + call.Url).starts_with(start); });
        return calls;
    }
};
