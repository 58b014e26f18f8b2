#pragma once
#include "ServerSockets.h"
#include "World.h"
#include "packages/CommunicationServices/NetworkSettings.h"

// The game server on this machine: real sockets, real TLS, a thread of its own.  Started again on the same folder, it
// has the same players, sessions, certificates and ports.
class GameServer {
public:
    struct Options {
        std::string folder;  // of its own files; empty: a temporary one, and a world in memory
        std::string content = "server/content";
        std::string packs = "";  // the folder of built content packs; empty: there are none
        ServerFeatures features = AllServerFeatures();
        bool recordsCalls = false;
    };
    explicit GameServer(const Options& options);  // throws when it can't start

    NetworkSettings settings;                  // with these a game finds and trusts it
    const std::string domain = World::domain;  // of its own hosts; "elsewhere.test" leads here too, as a stranger

    // All of these may be called from any thread.
    template<class Function> auto With(Function&& function) {
        const Delivery after{*this};
        std::lock_guard lock(mutex);
        return function(world);
    }
    void Add(Trouble trouble);
    void AdvanceClock(Duration duration);
    std::vector<Call> TakeCalls();  // those recorded since the last time

    void SendToSockets(const std::string& text, bool isBinary = false);
    void CloseSockets();  // with the closing handshake
    void CutSockets();    // without it

private:
    struct Folder {
        explicit Folder(const std::string& given);
        ~Folder();
        std::string path;
        bool isTemporary;
    };
    Certificates KeptCertificates();
    void Listen(const Certificates& certificates);
    ServerSockets::Reply Serve(const Call& call);
    ServerSockets::Greeting Greet(const Call& handshake);
    std::string Hear(const Call& handshake, std::string text);
    Answer TellWorld(const char* method, const Call& handshake, std::string text = "");

    // What a call has to say to other players is sent when the world is free again.
    struct Delivery {
        GameServer& server;
        ~Delivery() { server.Deliver(); }
    };
    void Deliver();

    const Folder folder;
    const bool recordsCalls;
    std::mutex mutex;  // guards the world and the calls
    World world;
    std::vector<Call> calls;
    std::optional<ServerSockets> sockets;  // last, so that its thread ends first
};
