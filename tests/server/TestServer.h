#pragma once
#include "base/BackgroundWork.h"
#include "packages/CommunicationServices/Http/RequestClock.h"
#include "server/GameServer.h"

// The game server in a test's own process.  It records its calls, and leaves nothing behind unless it is given a
// folder.  A game reaches it with `settings`.
struct TestServer : GameServer {
    explicit TestServer(const std::string& folder = "", const std::string& content = "server/content")
        : GameServer({.folder = folder,
                      .content = content,
                      .packs = content == Options().content ? PacksOfTheBuild() : content + "/packs",
                      .recordsCalls = true}) {
        RequestClock::now = &DeliberateDelay::Seconds;
    }

    static std::string PacksOfTheBuild() {
        return std::filesystem::read_symlink("/proc/self/exe").replace_filename("packs/served");
    }
};
