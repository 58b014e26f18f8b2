#pragma once
#include "Responses.h"

ENUM(SocialNetwork, Facebook, AppleID, FacebookLimited, PlayGames, Xrb);
std::string SocialNetworkToString(SocialNetwork network);  // its name at the game server: "facebook"

// With what a social network's own login names a player.
struct SocialAuth {
    std::string Id, Token;
};

// Bodies of the calls that log in with a social account, and that link one to the player.
struct SocialLoginGame {
    std::string gameCode, version, platform;
};
Json SocialLoginModel(const SocialLoginGame& game, const SocialAuth& auth, SocialNetwork network);
Json SocialLinkModel(const SocialAuth& auth, SocialNetwork network);

struct SocialLinksResponse : BaseResponse {
    static constexpr auto ContentType = "application/vnd.vantrel.players.social-list.v2+json";
    struct SocialNetworkModel {
        std::string id, name;
        bool isLinked = false;
        void Describe(Fields& fields) {
            fields("id", id);
            fields("name", name);
            fields("isLinked", isLinked);
        }
    };
    std::vector<SocialNetworkModel> networks;  // those that the server offers the player

    void Describe(Fields& fields) { fields("networks", networks); }
};
