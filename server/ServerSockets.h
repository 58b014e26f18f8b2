#pragma once
#include "Certificates.h"
#include "RequestReader.h"
#include "base/BackgroundWork.h"

#include <deque>
#include <mutex>
#include <thread>

struct lws;
struct lws_context;
struct lws_protocols;
struct ssl_ctx_st;

// The server's ports on loopback, and the thread that serves them: one for HTTP and one for websockets, both with TLS,
// and one for the pages that a browser opens, which would not trust our certificate.
class ServerSockets {
public:
    struct Ports {
        int http = 0, websockets = 0, pages = 0;
        void Describe(Fields& fields) {
            fields("http", http);
            fields("websockets", websockets);
            fields("pages", pages);
        }
    };
    struct Reply {
        std::string bytes;
        double delaySeconds = 0;
        int bytesPerSecond = 0;  // 0: as fast as it can
        bool hangsUp = false;    // after the bytes
        bool isLost = false;     // the connection, after the bytes: see FallSilent
    };
    struct Websocket {
        struct Message {
            std::string text;
            bool isBinary = false;
        };
        Call handshake;
        std::deque<Message> outgoing;
        std::string incoming;
        bool closes = false, isCut = false, isLost = false;  // with the closing handshake; without it; see FallSilent
    };
    struct Greeting {  // of a new websocket
        std::string text;
        bool closes = false, isLost = false;
        std::string refusal = "";  // the HTTP answer with which there is none
    };
    // They are called on the sockets' thread, and may change websockets.  What they return is sent.
    struct Handlers {
        std::function<Reply(const Call& call)> onCall;
        std::function<Greeting(const Call& handshake)> onWebsocket;
        std::function<std::string(const Call& handshake, std::string text)> onText;
        std::function<void(const Call& handshake)> onBeat;  // every few seconds, for each websocket
        std::function<void(const Call& handshake)> onWebsocketEnd;
    };

    ServerSockets(const Certificates& certificates, Ports wanted, Handlers handlers);  // throws when it can't listen
    ~ServerSockets();

    Ports ports;  // free ones, where the wanted ones are 0 or taken
    void ChangeWebsockets(const std::function<void(Websocket& socket)>& change);

    static std::string ResponseText(const Answer& answer);

private:
    struct Connection {
        RequestReader reader;
        std::optional<Reply> reply;  // that is being sent
        std::size_t sentBytes = 0;
        std::optional<DeliberateDelay> delay;
        bool isPlain = false;
    };
    int Listen(const Certificates* certificates, const lws_protocols* protocols, int wantedPort);
    int OnHttp(lws* peer, int reason, std::string_view data);
    int OnPlainHttp(lws* peer, int reason, std::string_view data);
    int OnWebsocket(lws* peer, int reason, std::string_view data);
    void TakeRequest(lws* peer, Connection& connection);
    static void Wait(lws* peer, Connection& connection, double seconds);
    int Write(lws* peer, Connection& connection);
    bool Greet(lws* peer);
    Call HandshakeOfOpen(lws* peer);
    int Receive(lws* peer, std::string_view data);
    static int Write(lws* peer, Websocket& socket);

    const Handlers handlers;
    std::map<lws*, Connection> connections;
    std::mutex mutex;  // guards the websockets
    std::map<lws*, Websocket> websockets;
    std::unique_ptr<ssl_ctx_st, void (*)(ssl_ctx_st*)> unusedClient;  // one that the library made itself would leak
    std::unique_ptr<lws_context, void (*)(lws_context*)> context;
    std::jthread thread;
};
