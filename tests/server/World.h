#pragma once
#include "packages/CommunicationServices/Http/HttpRequest.h"

// What the game server remembers.  A feature adds its own members, and its routes in a file of its own.
struct Player {
    std::string id, deviceId, deviceSecret, deviceToken, sessionToken;
    std::set<std::string>
        sessions;  // "id:secret"; an older one stays good, since the answer with a new one may get lost
    std::vector<std::string> associatedIds;
    bool isDeleted = false;
};

struct World {
    std::string domain;
    std::map<std::string, Player> players;
    int sessionSeconds = 3600;
    int lastId = 0;

    std::string NewId(const std::string& kind) { return kind + "-" + std::to_string(++lastId); }
    std::string Link(const std::string& path) const { return "https://api." + domain + path; }
};

struct Call : HttpRequest {
    std::vector<std::string> parts;  // what stands where the route has a *
    Player* player = nullptr;        // whose session it carries
};

struct Answer {
    int status = 200;
    std::string type = "";  // of the body
    Json body = nullptr;
    HttpHeaders headers = {};
};

enum class Access { Anyone, Session };

struct Route {
    const char* pattern;  // "GET /players/*"
    Answer (*answer)(World& world, const Call& call);
    Access access = Access::Session;
};

// One list a file; AllRoutes names them all.
extern const std::vector<Route> playerRoutes;
inline const std::vector<const std::vector<Route>*> AllRoutes = {&playerRoutes};
