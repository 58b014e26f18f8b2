// Drives the games that are logged in:  server command '{"Name": "SetCurrency", "Config": {"Item": "Coins", "Quantity":
// 9}}'
#include "server/World.h"

// world.listeners is shared by channels; this name picks out the sockets that want commands.
static constexpr auto remoteCommandsChannel = "remote commands";

static Answer ListenToCommands(World& world, const Call& call) {
    world.listeners.push_back({call.Url, remoteCommandsChannel, call.player});
    return {204};
}

static Answer StopListeningToCommands(World& world, const Call& call) {
    // Goes by the socket alone, so the player needn't be known when the connection ends.
    std::erase_if(world.listeners, [&](const World::Listener& listener) { return listener.socket == call.Url; });
    return {204};
}

static Answer SendCommandToGames(World& world, const Call& call) {
    call.Member("Name");
    int games = 0;
    for (const World::Listener& listener : world.listeners) {
        if (listener.channel != remoteCommandsChannel) continue;
        // The body is passed on as it came, for every listening game whoever its player is. The
        // letters are queued here, so the count tells how many were addressed, not how many
        // arrived.
        world.letters.push_back({listener.socket, call.Body});
        ++games;
    }
    return {.body = {{"games", games}}};
}

extern const ServerFeature remoteCommandsFeature = {
    .name = "remote commands",
    .routes = {{"SOCKET /rct", &ListenToCommands},
               {"END /rct", &StopListeningToCommands, Access::Anyone},
               {"POST /tester/command", &SendCommandToGames, Access::Tester}},
};
