/*
 * Keeps the player's links to social accounts in step with the server, and settles what happens
 * when such an account leads to another player. The lookups answer from links, the list last
 * fetched, so GetSocialLinks has to run before them. LinkSocial and UnlinkSocial change the server
 * first, then the flag in AuthData, then fetch the list again. GetRelinkingPlayers logs in with
 * the social account and gathers both players' data, on which the two SwitchPlayer methods then
 * act.
 */
#include "GMSocialService.h"

#include "GameManagerService.h"

static constexpr const char* loginType = "application/vnd.vantrel.players.login.v1+json";
static constexpr const char* linkType = "application/vnd.vantrel.players.social-link.v2+json";

static GmResponse OfflineSocialResponse() { return {ResponseType::Offline, "Offline"}; }

// Gives a reference, so that the caller writes the flag in place. It serves this player's login as
// well as that of the client beside it.
static bool& LinkFlagOf(PlayerLogin& login, SocialNetwork network) {
    switch (network) {
    case SocialNetwork::Facebook: return login.FacebookLinked;
    case SocialNetwork::AppleID: return login.AppleLinked;
    case SocialNetwork::FacebookLimited: return login.FacebookLimitedLinked;
    case SocialNetwork::PlayGames: return login.PlayGamesLinked;
    case SocialNetwork::Xrb: return login.XrbAuthLinked;
    }
    throw std::invalid_argument("no such social network");
}

// ---- The player's own links ----

const SocialLinksResponse::SocialNetworkModel* GMSocialService::Find(SocialNetwork network) const {
    // The server's list knows networks by name, so the enum value is turned into text for the
    // comparison.
    auto found = std::ranges::find(links.networks, SocialNetworkToString(network),
                                   &SocialLinksResponse::SocialNetworkModel::name);
    // The pointer leads into links, which GetSocialLinks and LeavePlayer replace. Don't hold it
    // across a co_await.
    return found == links.networks.end() ? nullptr : &*found;
}

Task<> GMSocialService::GetSocialLinks() {
    // Copied before the wait, since the player can change during it.
    const std::string playerId = game.Id();
    auto answer = co_await serviceBase->PerformManagedRoute<SocialLinksResponse>(
        {.Key = RouteKeys::GetSocialLinks,
         .Url = serviceBase->HttpDomain() + "/players/" + playerId + "/social-links",
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {SocialLinksResponse::ContentType}});
    // An answer for a player who has left meanwhile is dropped. A failed answer does replace the
    // list, which is how UnlinkAll can tell from StatusCode that the fetch went wrong.
    if (playerId == game.Id()) links = std::move(answer);
}

RouteDefinition GMSocialService::LinkRoute(RouteKeys key, MethodType method, SocialNetwork network) const {
    return {.Key = key,
            .Method = method,
            .Url = fmt::format("{}/players/{}/social-link/{}", serviceBase->HttpDomain(), game.Id(),
                               SocialNetworkToString(network)),
            .Auth = AuthType::SessionAuth};
}

Task<GmResponse> GMSocialService::LinkSocial(SocialAuth auth, SocialNetwork network) {
    // Before the first fetch the list is empty and no network counts as available. This check
    // comes first, so a player who is offline without a list gets NetworkError, not Offline.
    if (!IsSocialLinkAvailable(network))
        co_return {ResponseType::NetworkError, "Network unavailable: " + SocialNetworkToString(network)};
    if (!game.AuthenticatedAndOnline()) co_return OfflineSocialResponse();
    RouteDefinition route = LinkRoute(RouteKeys::PutLinkOrUpdateSocialNetwork, MethodType::PUT, network);
    route.AcceptHeader = {linkType};
    route.OutboundContentType = linkType;
    route.Body = PrintJson(SocialLinkModel(auth, network));
    auto answer = co_await serviceBase->PerformManagedRoute<SimpleResponse>(route);
    // A 422 keeps a type of its own, so that the caller can tell it from the rest: a 500, say,
    // comes back as NetworkError.
    if (answer.WasError)
        co_return {answer.StatusCode == 422 ? ResponseType::UnprocessableEntity : ResponseType::NetworkError,
                   answer.ErrorMessage};
    // Noted only once the server has agreed. The fetch that follows has no say in the result, as
    // the link already stands.
    NoteLink(network, true);
    co_await GetSocialLinks();
    co_return {};
}

Task<GmResponse> GMSocialService::UnlinkSocial(SocialNetwork network) {
    if (!game.AuthenticatedAndOnline()) co_return OfflineSocialResponse();
    RouteDefinition route = LinkRoute(RouteKeys::DeleteUnlinkSocial, MethodType::DELETE, network);
    route.ExpectedErrors = {404};  // it is gone already, perhaps by a call whose answer was lost
    auto answer = co_await serviceBase->PerformManagedRoute<SimpleResponse>(route);
    // A 404 goes on to clear the flag like a success, so repeating an unlink does no harm. After a
    // 500 the flag stays as it was.
    if (answer.WasError && answer.StatusCode != 404) co_return {ResponseType::NetworkError, answer.ErrorMessage};
    NoteLink(network, false);
    co_await GetSocialLinks();
    co_return {};
}

std::vector<SocialNetwork> GMSocialService::LinkedNetworks() const {
    std::vector<SocialNetwork> linked;
    // Walks the values of the enum, not the server's list, so a network which only the server
    // knows is left out.
    for (long long value : NamesOf(SocialNetwork()).values)
        if (IsSocialNetworkLinked(SocialNetwork(value))) linked.push_back(SocialNetwork(value));
    return linked;
}

// The list is fetched anew, since a missing one looks like that of a player without links.
Task<bool> GMSocialService::UnlinkAll() {
    const int generation = game.dataStore.playerGeneration;
    if (!game.AuthenticatedAndOnline()) co_return false;
    co_await GetSocialLinks();
    // GetSocialLinks returns nothing, so its outcome is read from the stored answer.
    if (links.StatusCode != 200) co_return false;
    // LinkedNetworks gives a list of its own, so the loop isn't disturbed when UnlinkSocial
    // replaces links.
    for (SocialNetwork network : LinkedNetworks()) {
        // UnlinkSocial works on whoever is the player now. Without this check, a switch during the
        // loop would cost the new player his links.
        if (generation != game.dataStore.playerGeneration) co_return false;
        if ((co_await UnlinkSocial(network)).response != ResponseType::Success) co_return false;
    }
    co_return generation == game.dataStore.playerGeneration;
}

void GMSocialService::NoteLink(SocialNetwork network, bool isLinked) {
    LinkFlagOf(*game.persistentDataStore.Get<AuthData>(), network) = isLinked;
    game.persistentDataStore.Commit<AuthData>();
}

// ---- Accounts that may be another player's ----

Task<GetRelinkingPlayersResult> GMSocialService::GetRelinkingPlayers(SocialAuth auth, SocialNetwork network) {
    // There are three outcomes: an error, the default result when the account is this player's
    // own, or a full result with playerChanging set.
    if (!game.AuthenticatedAndOnline()) co_return GetRelinkingPlayersResult::Error("Offline");
    const SocialLoginGame about = {game.config.GameCode, game.config.ClientVersion,
                                   VendorToPlatformString(game.config.Vendor)};
    // The answer stays in a local value. Nothing of it is written to this player's AuthData, so
    // his own login goes on as before.
    auto login = co_await serviceBase->PerformManagedRoute<LoginResponseModel>(
        {.Key = RouteKeys::PostLoginAsSocialPlayer,
         .Method = MethodType::POST,
         .Url = serviceBase->HttpDomain() + "/players/login",
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {loginType},
         .OutboundContentType = loginType,
         .Body = PrintJson(SocialLoginModel(about, auth, network))});
    if (login.WasError) co_return GetRelinkingPlayersResult::Error(login.ErrorMessage);
    // Open takes a login that lacks one of these three for an unknown one and runs
    // PerformFirstLaunch.
    if (login.playerId.empty() || login.sessionId.empty() || login.sessionSecret.empty())  // it would make a new player
        co_return GetRelinkingPlayersResult::Error("The answer names no player");
    if (login.playerId == game.Id()) co_return {};
    co_return co_await GetChangingPlayerData(std::move(login));
}

// Asks for the other player's data through his own client, step by step, and gives up at the first
// failure. The result then goes out of scope, and the client it holds with it.
Task<GetRelinkingPlayersResult> GMSocialService::GetChangingPlayerData(LoginResponseModel login) {
    const auto failure = GetRelinkingPlayersResult::Error("Error relinking player");
    GetRelinkingPlayersResult result = {.playerChanging = true, .remotePlayer = game.LogInBeside(login)};
    GameManagerService& remote = *result.remotePlayer;
    if (co_await remote.Connect() != ResponseType::Success) co_return failure;
    result.remotePlayerState = co_await remote.PlayerStateService.GetRemote();
    if (result.remotePlayerState.wasError) co_return failure;
    co_await remote.InventoryService.Server.RefreshCatalog();
    result.remoteInventoryState = co_await remote.InventoryService.Server.GetRemoteInventory();
    // A 404 passes, since a player may have no inventory stored yet.
    // SwitchPlayerServiceStatesWithRemote then uses an empty InventoryModel.
    if (result.remoteInventoryState.WasNon404Error()) co_return failure;
    result.remotePlayerProfile = co_await remote.PlayerProfileService.GetRemoteAsync();
    if (result.remotePlayerProfile.WasNon404Error()) co_return failure;
    result.remoteConsent = co_await remote.ConsentService.GetRemoteConsentList();
    if (result.remoteConsent.WasError) co_return failure;

    // The local side is read last, when pending transactions are through, and without a wait
    // between the three reads, so they all show the same moment.
    co_await game.InventoryService.Provider().WaitForPendingTransactionsCompleteAsync();
    result.localPlayerState = game.PlayerStateService.GetLocalData();
    result.localInventoryState = game.InventoryService.Provider().Items.GetInventoryState();
    result.localPlayerProfile = game.PlayerProfileService.GetData();
    co_return result;
}

// Until the server has confirmed the other login, nothing changes here.
Task<ResponseType> GMSocialService::SwitchPlayerWithRemoteState(GetRelinkingPlayersResult player,
                                                                SocialNetwork network) {
    if (ResponseType reached = co_await player.remotePlayer->Connect(); reached != ResponseType::Success)
        co_return reached;
    // Set on the other client's login because that login as a whole becomes this device's in the
    // next step.
    LinkFlagOf(*player.remotePlayer->persistentDataStore.Get<AuthData>(), network) = true;
    co_await game.SwitchPlayerServiceStatesWithRemote(player);
    co_return ResponseType::Success;
}

Task<GmResponse> GMSocialService::SwitchPlayerWithLocalState(GetRelinkingPlayersResult player, SocialAuth auth,
                                                             SocialNetwork network) {
    // The network is freed on both sides, the other player's first. A failure ends it before
    // LinkSocial, and a player who had no such link passes by way of the 404.
    for (GMSocialService* social : {&player.remotePlayer->SocialService, this})
        if (GmResponse removed = co_await social->UnlinkSocial(network); removed.response != ResponseType::Success)
            co_return removed;
    co_return co_await LinkSocial(std::move(auth), network);
}
