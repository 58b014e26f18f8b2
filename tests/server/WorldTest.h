#pragma once
#include "base/Base64.h"
#include "server/Dispatch.h"

#include <gtest/gtest.h>

// For testing routes: a world in memory that is called directly, without sockets or a game.
struct WorldTest : testing::Test {
    struct Login {
        Json answer;
        std::string id, bearer, basic;  // the player, and the Authorization of his calls and of a renewal

        explicit Login(const Json& given)
            : answer(given),
              id(Text("player-id")),
              bearer("Bearer " + Text("session-token")),
              basic("Basic " + ToBase64(Text("session-id") + ":" + Text("session-secret"))) {}
        std::string Text(const char* member) const { return answer.at(member); }
    };

    std::optional<World> world{std::in_place, ":memory:", "server/content"};

    Answer Send(const std::string& route, const std::string& body = "", const std::string& authorization = "") {
        Call call;
        call.Method = route.substr(0, route.find(' '));
        call.Url = route.substr(route.find(' ') + 1);
        call.Body = body;
        call.Headers["Authorization"] = authorization;
        return Dispatch(*world, call);
    }
    Login NewPlayer() { return Login(Send("POST /players/login", R"({"game-code": "qj"})").body); }
};
