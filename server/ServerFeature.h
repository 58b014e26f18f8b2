#pragma once
#include "Call.h"
#include "Database.h"
#include "ServerContent.h"

class RandomNumberProvider;
class World;

enum class Access {
    Session,  // a player with a token that has not expired
    Anyone,
    Browser,  // anyone, and the only kind that is served without TLS, too
    Tester,   // whoever can read the server's folder
};

struct Route {
    // "GET /clans/{clan}/members/{me}".  A {name} matches one part of the path, and a last {name...} all the rest.
    // {me} must be the caller's own id: another is a 403.  "SOCKET /chat" is a new websocket, "TEXT" what it sends,
    // "BEAT" comes every three seconds, and "END" when it is gone.
    const char* pattern;
    Answer (*answer)(World& world, const Call& call);
    Access access = Access::Session;
};

// All that the server does for one feature of the game.  Each has a file in features/ and a row in Features.cpp.
struct ServerFeature {
    const char* name;
    std::vector<Sql> tables;  // each statement runs once in the life of a world: to change a table, add an ALTER TABLE
    std::vector<Route> routes;
    std::map<std::string, std::string> playerLinks;  // in the player's record: {"profile", "/profiles/{me}"}
    std::vector<ContentRule> content;
    void (*addSamples)(World& world, RandomNumberProvider& random) = nullptr;  // once, with a fixed seed
};

using ServerFeatures = std::vector<const ServerFeature*>;
ServerFeatures AllServerFeatures();
