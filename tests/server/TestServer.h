#pragma once
#include "World.h"
#include "packages/CommunicationServices/NetworkSettings.h"

#include <mutex>
#include <thread>

// What befalls the next calls of a route before, or instead of, its own answer.
struct Trouble {
    std::string route;  // the beginning of "PUT /session/..."; empty is any
    int times = 1;
    double seconds = 0;   // lets them wait
    int status = 0;       // answers so instead
    std::string body;     // ... with this
    HttpHeaders headers;  // ... and these
    bool cut = false;     // hangs up in the middle of the answer

    void Describe(Fields& fields) {
        fields("route", route);
        fields("times", times);
        fields("seconds", seconds);
        fields("status", status);
        fields("body", body);
        fields("headers", headers);
        fields("cut", cut);
    }
};

// The game server, played on this machine: real sockets, real TLS, players in memory.  It runs on a thread of its own.
class TestServer {
public:
    explicit TestServer(int port = 0);  // 0: any free one
    ~TestServer();

    NetworkSettings settings;                   // with these a game finds and trusts it
    const std::string domain = "brevlin.test";  // of its own hosts; "elsewhere.test" leads here as well

    void Add(Trouble trouble);
    std::vector<Call> TakeCalls();  // since the last time
    template<class Function> auto With(Function&& function) {
        std::lock_guard lock(mutex);
        return function(world);
    }

    void SendToSockets(const std::string& text, bool isBinary = false);
    void CloseSockets();  // with a word of farewell
    void CutSockets();    // without

    struct Machine;

private:
    friend Machine;
    template<class Change> void ChangeSockets(Change change);
    std::mutex mutex;
    World world;
    std::vector<Trouble> troubles;
    std::vector<Call> calls;
    std::unique_ptr<Machine> machine;
};
