/*
 * Takes a player from the network's login on the device to a link on the game server. RelinkPlayer
 * logs in, asks the server who owns the account, and links only if that answer allows it.
 * Otherwise the caller gets the owner back and can pass it to one of the two switch methods.
 */
#include "SocialLinkingProvider.h"

std::optional<::SocialNetwork> SocialLinkingProvider::LinkedAs() const {
    if (social.IsSocialNetworkLinked(SocialNetwork)) return SocialNetwork;
    const bool isLimited =
        SocialNetwork == ::SocialNetwork::Facebook && social.IsSocialNetworkLinked(::SocialNetwork::FacebookLimited);
    return isLimited ? std::optional(::SocialNetwork::FacebookLimited) : std::nullopt;
}

// Ends at once if the device is already logged in. A login without an answer after 300 seconds
// counts as failed, like an unknown error.
Task<LinkingResult> SocialLinkingProvider::Login() {
    if (logger.IsLoggedIn()) co_return LinkingResult::Success;
    constexpr double secondsForLogin = 300;  // a network's own login may never answer
    const Task<LoginResult> login = logger.Login();
    if (!co_await EndsWithin(login, secondsForLogin)) co_return LinkingResult::LoginFailed;
    switch (co_await login) {
    case LoginResult::Success: co_return LinkingResult::Success;
    case LoginResult::TokenExpired: co_return LinkingResult::TokenExpired;
    case LoginResult::Cancelled: co_return LinkingResult::Cancelled;
    case LoginResult::UnknownError: break;
    }
    co_return LinkingResult::LoginFailed;
}

// An UnprocessableEntity from the server is reported as AlreadyLinked, which IsSuccess accepts
// just like Success.
Task<LinkingResult> SocialLinkingProvider::Link() {
    if (IsLinked()) co_return LinkingResult::AlreadyLinked;
    const GmResponse answer = co_await social.LinkSocial(logger.Auth(), SocialNetwork);
    if (answer.response == ResponseType::UnprocessableEntity) co_return LinkingResult::AlreadyLinked;
    co_return answer.response == ResponseType::Success ? LinkingResult::Success : LinkingResult::Fail;
}

Task<RelinkingPlayerResult> SocialLinkingProvider::RelinkPlayer() {
    if (const LinkingResult login = co_await Login(); login != LinkingResult::Success)
        co_return {GetRelinkingPlayersResult::Error(fmt::format("The login has failed: {}", login)), login};
    GetRelinkingPlayersResult owner = co_await social.GetRelinkingPlayers(logger.Auth(), SocialNetwork);
    // This has to be read before owner is moved into the result.
    const LinkingResult link = owner.IsRelinkUnacceptable() ? LinkingResult::RelinkNotAccepted : co_await Link();
    co_return {std::move(owner), link};
}

Task<ResponseType> SocialLinkingProvider::SwitchWithRemoteRelinkingState(GetRelinkingPlayersResult player) {
    return social.SwitchPlayerWithRemoteState(std::move(player), SocialNetwork);
}

Task<ResponseType> SocialLinkingProvider::SwitchWithLocalRelinkingState(GetRelinkingPlayersResult player) {
    const GmResponse answer =
        co_await social.SwitchPlayerWithLocalState(std::move(player), logger.Auth(), SocialNetwork);
    co_return answer.response;
}

Task<ResponseType> SocialLinkingProvider::Unlink() {
    // The link may be that of the limited login, so the server is told the one it holds. The
    // device stays logged in unless the server has agreed.
    const GmResponse answer = co_await social.UnlinkSocial(LinkedAs().value_or(SocialNetwork));
    if (answer.response == ResponseType::Success) logger.Logout();
    co_return answer.response;
}
