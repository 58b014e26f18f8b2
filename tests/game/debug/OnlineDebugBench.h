/*
 * Gives tests of online pages a debug bench whose game talks to a local server and has ended its
 * login before the test body begins.
 */
#pragma once
#include "DebugBench.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/TestServer.h"

// A tester who is logged in at a local server.
struct ServerOfDebugBench {
    TestServer server;
};
// The server is a base class, and the first one, because bases are constructed in this order:
// DebugBench needs its settings. It is also destroyed last, after the game that uses it.
struct OnlineDebugBench : ServerOfDebugBench, DebugBench {
    OnlineDebugBench() : DebugBench({.network = server.settings}) {
        // Waits for the end of the login, whether it went well or not.
        StepUntil([login = ServiceManager::Get<GameManagerService>()->Connect()] { return login.IsEnded(); });
    }
    bool ComesToShow(const std::string& text) {
        return WaitFor([&] { return Texts().contains(text); });
    }
};
