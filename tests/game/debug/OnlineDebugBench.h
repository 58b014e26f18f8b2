#pragma once
#include "DebugBench.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/TestServer.h"

#include <thread>

// A tester who is logged in at a local server.
struct ServerOfDebugBench {
    TestServer server;
};
struct OnlineDebugBench : ServerOfDebugBench, DebugBench {
    OnlineDebugBench() : DebugBench({.network = server.settings}) {
        WaitReally([login = ServiceManager::Get<GameManagerService>()->Connect()] { return login.IsEnded(); });
    }
    void WaitReally(std::function<bool()> condition) {
        for (int frames = 0; !condition() && frames < 10000; ++frames, Step()) std::this_thread::sleep_for(1ms);
    }
    bool ComesToShow(const std::string& text) {
        WaitReally([&] { return Texts().contains(text); });
        return Texts().contains(text);
    }
};
