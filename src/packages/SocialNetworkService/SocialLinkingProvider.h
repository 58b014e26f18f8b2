#pragma once
#include "ISocialLogger.h"
#include "packages/gamemanager/GMSocialService.h"

ENUM(LinkingResult, Success, AccountExists, LoginFailed, RelinkNotAccepted, TokenExpired, Cancelled, Fail,
     AlreadyLinked);
inline bool IsSuccess(LinkingResult result) {
    return result == LinkingResult::Success || result == LinkingResult::AlreadyLinked;
}

struct RelinkingPlayerResult {
    GetRelinkingPlayersResult RelinkResult;
    LinkingResult LinkResult = LinkingResult::Fail;
};

// Joins the login of one social network with the game server's links.
class SocialLinkingProvider : public Tracked {
public:
    SocialLinkingProvider(GMSocialService& social, ISocialLogger& logger, ::SocialNetwork network)
        : SocialNetwork(network),
          social(social),
          logger(logger) {}

    const ::SocialNetwork SocialNetwork;
    bool IsLinked() const { return LinkedAs().has_value(); }

    // Logs in, and links the account unless it is another player's.  Then it is the player's turn to choose.
    Task<RelinkingPlayerResult> RelinkPlayer();
    Task<ResponseType> SwitchWithRemoteRelinkingState(GetRelinkingPlayersResult player);  // goes on as the other
    Task<ResponseType> SwitchWithLocalRelinkingState(GetRelinkingPlayersResult player);   // takes the account over
    Task<ResponseType> Unlink();
    void Logout() { logger.Logout(); }

private:
    std::optional<::SocialNetwork> LinkedAs() const;  // the network itself, or its limited login
    Task<LinkingResult> Login();
    Task<LinkingResult> Link();
    GMSocialService& social;
    ISocialLogger& logger;
};
