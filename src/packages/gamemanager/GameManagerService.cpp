/*
 * Holds the player's login, connects him to the server and carries the services through a change
 * of player. Connect renews a known session or logs in for the first time, then fetches the player
 * and refreshes the clients. A switch goes through BecomePlayer, which saves the next login in
 * NextAuthData before AuthData is touched. The switch and Reset raise dataStore.playerGeneration;
 * Open, PerformFirstLaunch and RenewSession compare it after a wait and drop answers meant for a
 * player who has left.
 */
#include "GameManagerService.h"

#include "base/Guid.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

// The services keep pointers to members of this object and gmAuth a callback that captures this,
// so the object must not move once it is built. Members are initialised in the order the class
// declares them, not in the order written here: config, for one, has to come before gmAuth, which
// reads config.GameCode.
GameManagerService::GameManagerService(Surroundings s)
    : config(s.config),
      persistentDataStore(s.fileSystem, s.encryptedFileSystem),
      routeList(s.baseDomain),
      gmAuth({config.GameCode, s.baseDomain, s.timeService}, [this] { return FetchNewAccessToken(); }),
      routeDispatcher(&gmAuth, s.connectivityService, s.requestProvider),
      serviceBase(&routeDispatcher, &routeList, &dataStore),
      PlayerService(&serviceBase),
      PlayerDevicesService(&serviceBase, this, &persistentDataStore),
      PlayerStateService({&serviceBase, this, s.timeService, s.fileSystem, s.encryptedFileSystem}),
      PlayerProfileService(&serviceBase, this, s.timeService, &persistentDataStore),
      SharedStateService(&serviceBase, this),
      MatchmakingService(&serviceBase, this),
      InventoryService({&serviceBase, this, &routeList, &dataStore, persistentDataStore, s.fileSystem}),
      PromoCodeService(&serviceBase, this),
      ModerationService(&serviceBase, this),
      GiftService(&serviceBase, this),
      ContentEngineService(&serviceBase, this, config),
      GiveawayService(&serviceBase, this, gmAuth),
      GameDLCService(&serviceBase, this),
      ClientSettingsService(&serviceBase, this),
      ConsentService(&serviceBase, this, s.timeService, &persistentDataStore),
      SecretService(&serviceBase, this),
      ConsentUrlService(&serviceBase, this),
      SocialService(*this, &serviceBase),
      LeaderboardService(&serviceBase, this, s.timeService),
      ClansLeaderboardsService(&serviceBase, this),
      ClanService(&serviceBase, this),
      LeaguesService(&serviceBase, this),
      playerClients{&PlayerStateService, &PlayerProfileService, &InventoryService, &ConsentService,
                    &SecretService,      &ConsentUrlService,    &SocialService},
      surroundings(s),
      connectivityService(s.connectivityService) {
    persistentDataStore.RegisterDeviceStorage<AuthData>();
    persistentDataStore.RegisterDeviceStorage<NextAuthData>();
    // A login found here means that the game ended in the middle of a switch. The switch is
    // finished before anyone can ask for the id or connect.
    if (!persistentDataStore.Get<NextAuthData>()->PlayerID.empty()) TakeUpNextLogin();
    // TakeUpPlayerLinks runs this when the player's answer has a link of that name.
    playerLinks["social-networks"] = [this] { return SocialService.GetSocialLinks(); };
    // Registering tells the consumer the id at once if there is one, so it has to follow the
    // taking up of the next login.
    RegisterUserIdEventConsumer(&InventoryService);
    connectivityService->OnConnectionStatusChanged.Add(this, &GameManagerService::OnConnectionStatusChanged);
}

// ---- Connecting ----

Task<ResponseType> GameManagerService::Connect(bool forceOfflineMode) {
    // Open has many ways out. Wrapping it here raises the event in one place for whatever result
    // it returns.
    ResponseType result = co_await Open(forceOfflineMode);
    OnConnectResult.Raise(result);
    co_return result;
}

// Hands the reason back unchanged, so that Open can return it in the same statement. The stored id
// is kept, so the player is still known while offline.
ResponseType GameManagerService::StayOffline(ResponseType reason) {
    dataStore.PlayerID = Id();
    dataStore.OfflineMode = true;
    return reason;
}

Task<ResponseType> GameManagerService::Open(bool forceOfflineMode) {
    // Without leave to connect, the clients are refreshed and nothing is done about the session.
    if (!allowConnect) {
        co_await Refresh();
        co_return ResponseType::Success;
    }
    if (!forceOfflineMode) co_await connectivityService->UntilMayAsk();  // a late answer must not cost the login
    if (forceOfflineMode || !connectivityService->ConnectionStatus()) co_return StayOffline(ResponseType::Offline);
    // A login that the disk won't give now is still there.  Logging in anew would make a second player.
    if (persistentDataStore.IsUnavailable<AuthData>()) co_return StayOffline(ResponseType::Offline);

    const int generation = dataStore.playerGeneration;
    Ref<AuthData> auth = persistentDataStore.Get<AuthData>();
    gmAuth.SessionId = auth->SessionID;
    gmAuth.SessionSecret = auth->SessionSecret;
    // All three are needed: the id for the address of the session, the other two for gmAuth. If
    // one is missing, the player goes through PerformFirstLaunch.
    bool isKnown = !auth->SessionID.empty() && !auth->SessionSecret.empty() && !auth->PlayerID.empty();
    // RenewSession needs this route. PerformFirstLaunch adds it by itself, once the server has
    // told the id.
    if (isKnown) AddSessionRoute(auth->PlayerID);
    ResponseType result = co_await (isKnown ? FetchNewAccessToken() : PerformFirstLaunch());
    // Returns without StayOffline, which would put the next player into offline mode for the sake
    // of the former one.
    if (generation != dataStore.playerGeneration) co_return ResponseType::Offline;
    isTurnedAway = result == ResponseType::SessionUnrecoverable || result == ResponseType::OfflinePlayerDeleted;
    if (result != ResponseType::Success) {
        debug.Warn("result: {}", result);
        // Only a deleted player is reported as such. A 401 on renewal, for example, becomes
        // SessionUnrecoverable, sets isTurnedAway and still reaches the caller as Offline.
        co_return StayOffline(result == ResponseType::OfflinePlayerDeleted ? result : ResponseType::Offline);
    }
    if (gmAuth.SessionId.empty() || gmAuth.SessionSecret.empty()) {
        debug.Fatal("Player URL has not been saved locally, this is needed for API operation, state will be "
                    "permanently disconnected");
        co_return ResponseType::SessionUnrecoverable;
    }

    // Emptied first, so that a Player found after the call comes from this answer and not from an
    // earlier connect.
    dataStore.Player.reset();
    ResponseLinks player = co_await PlayerService.GetPlayer();
    if (generation != dataStore.playerGeneration) co_return ResponseType::Offline;
    if (player.WasError || !dataStore.Player) {
        debug.Error("Connect Error: " + MaskSecrets(player.ErrorMessage));
        co_return StayOffline(ResponseType::Offline);
    }
    dataStore.PlayerID = auth->PlayerID = dataStore.Player->playerId;
    persistentDataStore.Commit<AuthData>();
    TellId(UserIdEventType::UserIdUpdated);
    std::vector<Task<>> refreshes;
    TakeUpPlayerLinks(player, refreshes);
    // Cleared before the refresh, since AuthenticatedAndOnline says no as long as it is set.
    dataStore.OfflineMode = false;
    const std::string& token = PlayerDevicesService.RemoteNotificationsToken;
    if (isKnown && !token.empty()) PlayerDevicesService.PutDeviceNotificationToken(token);  // a login has sent it
    co_await Refresh(std::move(refreshes));
    co_return ResponseType::Success;
}

// Sorts the links by rel. The one for "inventory" becomes a route, one known to playerLinks starts
// its fetch, which the caller awaits through refreshes, and the rest are only logged.
void GameManagerService::TakeUpPlayerLinks(const ResponseLinks& player, std::vector<Task<>>& refreshes) {
    for (const GenericLink& link : player.links)
        if (link.rel == "inventory")
            routeList.Add({.Key = RouteKeys::GetInventoryDefinitions,
                           .Url = link.href,
                           .Auth = AuthType::SessionAuth,
                           .AcceptHeader = {"application/vnd.vantrel.inventory.definitions.v1+json"}});
        else if (auto found = playerLinks.find(link.rel); found != playerLinks.end())
            refreshes.push_back(found->second());
        else
            debug.Info("{}: {}", link.rel, link.href);
}

// Depends on the player, so it is added anew for each login: the id 42 gives an address ending in
// /session/42. It uses NewSession instead of SessionAuth, as a renewal must also work after
// TakeUpNextLogin has cleared the token.
void GameManagerService::AddSessionRoute(const std::string& playerId) {
    routeList.Add({.Key = RouteKeys::PutNewSession,
                   .Method = MethodType::PUT,
                   .Url = routeList.HttpDomain() + "/session/" + playerId,
                   .Auth = AuthType::NewSession,
                   .AcceptHeader = {SessionModel::ContentType}});
}

// The address comes from the server's answers, as "self" after a login and as "player" after a
// renewal.
void GameManagerService::AddPlayerRoute(const std::string& url) {
    routeList.Add({.Key = RouteKeys::GetPlayer,
                   .Url = url,
                   .Auth = AuthType::SessionAuth,
                   .AcceptHeader = {PlayerModel::ContentType}});
}

// Whatever is neither iOS nor Amazon counts as android.
std::string VendorToPlatformString(VendorType vendor) {
    if (vendor == VendorType::iOS) return "ios";
    return vendor == VendorType::Amazon ? "amazon" : "android";
}

Task<ResponseType> GameManagerService::PerformFirstLaunch() {
    Ref<AuthData> auth = persistentDataStore.Get<AuthData>();
    const int generation = dataStore.playerGeneration;
    // Emptied so that the check after the call can't mistake an earlier login for this one.
    dataStore.Login.reset();
    ResponseLinks answer = co_await PlayerService.Login({.gameCode = config.GameCode,
                                                         .version = config.ClientVersion,
                                                         .platform = VendorToPlatformString(config.Vendor),
                                                         .deviceId = auth->DeviceID,
                                                         .deviceSecret = auth->DeviceSecret,
                                                         .deviceToken = PlayerDevicesService.RemoteNotificationsToken,
                                                         .utcOffset = UtcOffsetText()});
    // Has to come before the first write to auth, or the answer would overwrite the login of the
    // player who came meanwhile.
    if (generation != dataStore.playerGeneration) co_return ResponseType::Offline;
    if (answer.WasError) {
        debug.Error("{} - {}", answer.StatusCode, MaskSecrets(answer.ErrorMessage));
        co_return ResponseType::NetworkError;
    }
    if (!dataStore.Login) co_return ResponseType::NetworkError;
    const LoginResponseModel& login = *dataStore.Login;
    AddPlayerRoute(auth->PlayerUrl = answer.Find("self"));
    AddSessionRoute(login.playerId);
    gmAuth.SessionToken = login.sessionToken;
    gmAuth.SessionExpiry = login.sessionExpires;
    gmAuth.SessionId = auth->SessionID = login.sessionId;
    gmAuth.SessionSecret = auth->SessionSecret = login.sessionSecret;
    auth->DeviceID = login.deviceId;
    auth->DeviceSecret = login.deviceSecret;
    auth->PlayerID = login.playerId;
    if (!persistentDataStore.CommitToDisk<AuthData>()) {  // else a kill would leave the player's things to nobody
        // The other fields become empty, so Id() is empty and Authenticated() false even though
        // gmAuth is already filled. The next Open finds no known session and logs in again with
        // the same device.
        auth->Login() = {.DeviceID = login.deviceId, .DeviceSecret = login.deviceSecret};  // which find him again
        co_return ResponseType::NetworkError;
    }
    // Told only when the login is on the disk. If the connect goes on well, Open follows with
    // UserIdUpdated, so consumers hear twice about a new player.
    TellId(UserIdEventType::UserIdCreated);
    co_return ResponseType::Success;
}

// Of the failures, a 401 and a 410 make Open set isTurnedAway. Anything else, such as a 500,
// counts as a passing network error.
static ResponseType ReasonOf(int statusCode) {
    if (statusCode == 401) return ResponseType::SessionUnrecoverable;
    return statusCode == 410 ? ResponseType::OfflinePlayerDeleted : ResponseType::NetworkError;
}

// Who comes while a renewal is under way waits for that one.
Task<ResponseType> GameManagerService::FetchNewAccessToken() {
    // Each renewal replaces the session's id and secret, so two at once for the same player would
    // overwrite each other. One begun for a former player isn't shared: with renewingGeneration at
    // 3 and the player's at 4, a new one starts.
    if (renewal.IsEnded() || renewingGeneration != dataStore.playerGeneration) {
        renewingGeneration = dataStore.playerGeneration;
        renewal = RenewSession();
    }
    return renewal;
}

Task<ResponseType> GameManagerService::RenewSession() {
    const int generation = dataStore.playerGeneration;
    dataStore.Session.reset();
    ResponseLinks answer = co_await PlayerService.PutNewSession();
    // Leaves before LastAuthResult is set, as this outcome says nothing about the player who is
    // here now.
    if (generation != dataStore.playerGeneration) co_return ResponseType::Offline;
    if (answer.WasError) {
        debug.Error(MaskSecrets(answer.ErrorMessage));
        co_return gmAuth.LastAuthResult = ReasonOf(answer.StatusCode);
    }
    if (!dataStore.Session) co_return gmAuth.LastAuthResult = ResponseType::NetworkError;
    Ref<AuthData> auth = persistentDataStore.Get<AuthData>();
    gmAuth.SessionToken = dataStore.Session->sessionToken;
    gmAuth.SessionExpiry = dataStore.Session->sessionExpires;
    // The server may hand out a new id and secret with each renewal. Memory and storage take them
    // together, since the next start reads them from storage.
    gmAuth.SessionId = auth->SessionID = dataStore.Session->sessionId;
    gmAuth.SessionSecret = auth->SessionSecret = dataStore.Session->sessionSecret;
    persistentDataStore.Commit<AuthData>();
    // Without such a link, the route added earlier stays in use.
    if (std::string url = answer.Find("player"); !url.empty()) AddPlayerRoute(url);
    co_return gmAuth.LastAuthResult = ResponseType::Success;
}

// ---- The player ----

// As soon as the next login is on the disk, this device is the next player's, whenever the game is killed.  Where the
// disk refuses it, nothing changes: the next start would find this player's login beside the other one's save.
void GameManagerService::BecomePlayer(const PlayerLogin& login) {
    persistentDataStore.Get<NextAuthData>()->Login() = login;
    if (!persistentDataStore.CommitToDisk<NextAuthData>()) {
        // Emptied again so that a later commit doesn't bring the refused login to the disk. The
        // throw also ends SwitchPlayerServiceStatesWithRemote before it has replaced any state.
        persistentDataStore.Get<NextAuthData>()->Login() = {};
        throw std::runtime_error("the other player's login could not be saved");
    }
    TakeUpNextLogin();
    // By now Id() gives the new player. The consumers hear of him before the clients are
    // invalidated.
    TellId(UserIdEventType::UserIdSwitched);
    for (auto& client : playerClients) client->Invalidate();
}

void GameManagerService::TakeUpNextLogin() {
    // The clients leave while Id() still names the player they are leaving.
    for (auto& client : playerClients) client->LeavePlayer();
    ++dataStore.playerGeneration;
    // A copy, because the stored one is emptied further down.
    const PlayerLogin next = persistentDataStore.Get<NextAuthData>()->Login();
    persistentDataStore.Get<AuthData>()->Login() = next;
    dataStore.PlayerID = next.PlayerID;
    gmAuth.SessionToken.clear();  // until the next login, nothing is signed as the player before
    if (!persistentDataStore.CommitToDisk<AuthData>()) return;  // the next start takes it up once more
    // Emptied only when AuthData is safely written, so at each moment one of the two on the disk
    // holds the new login. A kill just before this line merely makes the next start take up the
    // same login twice.
    persistentDataStore.Get<NextAuthData>()->Login() = {};
    persistentDataStore.Commit<NextAuthData>();
    persistentDataStore.Finish();  // before anything of the new player's is saved
}

Task<> GameManagerService::SwitchPlayer(std::string playerId, std::string sessionId, std::string sessionSecret) {
    // The device stays the same when the player changes, so its id and secret go over into the new
    // login.
    Ref<AuthData> auth = persistentDataStore.Get<AuthData>();
    BecomePlayer({.PlayerID = playerId,
                  .PlayerUrl = routeList.HttpDomain() + "/players/" + playerId,
                  .SessionID = sessionId,
                  .SessionSecret = sessionSecret,
                  .DeviceID = auth->DeviceID,
                  .DeviceSecret = auth->DeviceSecret});
    (void)co_await Connect();
    // Runs even if the connect failed. The loop goes over a copy, as playerClients could change
    // while a client is awaited.
    for (auto client : std::vector(playerClients)) co_await client->SwitchPlayer(playerId);
}

// ---- The player of a social account ----

static constexpr auto folderOfOtherPlayer = "OtherPlayer";

// Builds a second manager with a folder of its own, so that the other player's files never mix
// with this one's. There is one such folder, and each call empties it first: let go of an earlier
// client before asking for another.
std::shared_ptr<GameManagerService> GameManagerService::LogInBeside(const LoginResponseModel& login) {
    const UnencryptedFileSystem& files = surroundings.fileSystem;
    (void)files.DeleteDirectory(folderOfOtherPlayer);  // of a game that was killed
    Surroundings beside = surroundings;
    beside.fileSystem = UnencryptedFileSystem(files.GetPath(folderOfOtherPlayer));
    beside.encryptedFileSystem = EncryptedFileSystem(files.GetPath(folderOfOtherPlayer), Guid::New().ToText());
    std::shared_ptr<GameManagerService> other(new GameManagerService(std::move(beside)),
                                              [files](GameManagerService* service) {
                                                  // The service goes first, since its files lie in the
                                                  // folder deleted next. The deleter has its own copy
                                                  // of files and so doesn't need this manager to be
                                                  // alive still.
                                                  delete service;
                                                  (void)files.DeleteDirectory(folderOfOtherPlayer);
                                              });
    other->playerClients.clear();  // it only fetches what it is asked for
    // With this empty, a link like "social-networks" in the player's answer is logged and fetches
    // nothing.
    other->playerLinks.clear();
    // With id, session and secret filled in, Open renews this session and doesn't log in a new
    // player.
    other->persistentDataStore.Get<AuthData>()->Login() = {.PlayerID = login.playerId,
                                                           .PlayerUrl =
                                                               routeList.HttpDomain() + "/players/" + login.playerId,
                                                           .SessionID = login.sessionId,
                                                           .SessionSecret = login.sessionSecret,
                                                           .DeviceID = login.deviceId,
                                                           .DeviceSecret = login.deviceSecret};
    return other;
}

Task<> GameManagerService::SwitchPlayerServiceStatesWithRemote(GetRelinkingPlayersResult player) {
    // Read before BecomePlayer replaces it, as the inventory needs to know whom it is leaving.
    const std::string formerPlayerId = Id();
    // Comes before the states are put in place, since it makes the clients leave the former player
    // and may throw. Connect comes last, so that its refresh meets the new player's data.
    BecomePlayer(player.remotePlayer->persistentDataStore.Get<AuthData>()->Login());
    PlayerStateService.SwitchPlayerWithRemoteState(player.remotePlayerState);
    InventoryService.SwitchPlayerWithRemoteState(formerPlayerId,
                                                 player.remoteInventoryState.Inventory.value_or(InventoryModel()));
    // A player may have no profile on the server; then there is nothing to put in place.
    if (!player.remotePlayerProfile.IsNullData())
        PlayerProfileService.SwitchPlayerWithRemoteState(player.remotePlayerProfile);
    ConsentService.SwitchPlayerWithRemoteState(player.remoteConsent);
    (void)co_await Connect();
}

void GameManagerService::Reset() {
    // Kept because Id() is empty once AuthData is deleted, while the clients still have to learn
    // whose data to reset.
    std::string playerId = Id();
    for (auto& client : playerClients) client->LeavePlayer();
    // Makes requests that are still under way drop their answers, which would otherwise fill the
    // fresh AuthData with the old login.
    ++dataStore.playerGeneration;
    persistentDataStore.Delete<AuthData>();
    persistentDataStore.RegisterDeviceStorage<AuthData>();  // at once: the clients may ask for the id
    // All clients are invalidated before the first is reset, so none of them resets while another
    // still holds to the old state.
    for (auto& client : playerClients) client->Invalidate();
    for (auto& client : playerClients) client->Reset(playerId);
    dataStore.PlayerID.clear();
}

// Adds the clients' refreshes to the tasks handed in, such as those from TakeUpPlayerLinks, and
// ends when all of them have.
Task<> GameManagerService::Refresh(std::vector<Task<>> tasks) {
    for (auto& client : playerClients) tasks.push_back(client->Refresh());
    co_await WhenAll(tasks);
}

void GameManagerService::OnConnectionStatusChanged(bool hasConnectivity) {
    // Nobody waits for this refresh, and a lost connection needs no action here.
    if (hasConnectivity) (void)Refresh();
}

std::string GameManagerService::Id() { return persistentDataStore.Get<AuthData>()->PlayerID; }
std::string GameManagerService::DeviceId() { return persistentDataStore.Get<AuthData>()->DeviceID; }

bool GameManagerService::Authenticated() {
    // The token is the part that a switch clears, so this stays false from TakeUpNextLogin until a
    // new session is there. Whether the token has expired isn't asked.
    return !Id().empty() && !gmAuth.SessionId.empty() && !gmAuth.SessionSecret.empty() && !gmAuth.SessionToken.empty();
}

bool GameManagerService::AuthenticatedAndOnline() {
    return connectivityService->ConnectionStatus() && !dataStore.OfflineMode && Authenticated();
}

bool GameManagerService::AuthenticatedAndReachable() {
    // Differs from AuthenticatedAndOnline only in asking for a network instead of the connection
    // status.
    return connectivityService->HasNetwork() && !dataStore.OfflineMode && Authenticated();
}

void GameManagerService::TellId(UserIdEventType eventType) {
    // Read once, so that all listeners get the same id even if one of them causes a change of
    // player.
    std::string playerId = Id();
    OnIdChanged.Raise(playerId);
    // Goes over a copy, because a consumer may register another one while it is being told.
    for (auto& consumer : std::vector(userIdEventConsumers))
        Guard("a change of the player", [&] { consumer->OnUserIdChanged(playerId, eventType); });
}

void GameManagerService::RegisterUserIdEventConsumer(Ref<IUserIdEventConsumer> consumer) {
    // Registering twice changes nothing, and the consumer isn't told the id a second time.
    if (std::ranges::find(userIdEventConsumers, consumer) != userIdEventConsumers.end()) return;
    userIdEventConsumers.push_back(consumer);
    // Who registers late would have missed the earlier events, so he gets the present id at once,
    // marked as already set.
    if (std::string id = Id(); !id.empty()) consumer->OnUserIdChanged(id, UserIdEventType::UserIdAlreadySet);
}
