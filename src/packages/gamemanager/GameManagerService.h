#pragma once
#include "AuthData.h"
#include "GMCAuthenticator.h"
#include "GMClanService.h"
#include "GMClansLeaderboardsService.h"
#include "GMClientSettingsService.h"
#include "GMConsentService.h"
#include "GMGameDLCService.h"
#include "GMGiftService.h"
#include "GMInventoryService.h"
#include "GMLeaderboardService.h"
#include "GMLeaguesService.h"
#include "GMMatchmakingService.h"
#include "GMModerationService.h"
#include "GMPlayerProfileService.h"
#include "GMPlayerService.h"
#include "GMPlayerStateService.h"
#include "GMSharedStateService.h"
#include "GMSocialService.h"
#include "GettableData.h"
#include "GmContentEngineService.h"
#include "GmGiveawayService.h"
#include "PromoCodeService.h"
#include "RouteDispatcher.h"
#include "packages/services/ServiceManager.h"

std::string VendorToPlatformString(VendorType vendor);

// The game's one client of the game server.  It holds the player's session and says who the player is.
class GameManagerService : public IService, public IOnlineAuthenticator {
public:
    struct Surroundings {
        GMConfig config;
        std::string baseDomain;
        Ref<ConnectivityService> connectivityService;
        Ref<ITimeProvider> timeService;
        Ref<IHttpRequestProvider> requestProvider;
        UnencryptedFileSystem fileSystem;
        EncryptedFileSystem encryptedFileSystem;
    };
    explicit GameManagerService(Surroundings surroundings);

    // Logs in, or renews the session.  Whatever the result, the game goes on: with Success online, else offline.
    Task<ResponseType> Connect(bool forceOfflineMode = false);
    Task<> SwitchPlayer(std::string playerId, std::string sessionId, std::string sessionSecret);
    // Becomes the player of a social account, with the server's copy of his data.  The caller reloads the game.
    Task<> SwitchPlayerServiceStatesWithRemote(GetRelinkingPlayersResult player);
    // A client for another player beside this one, with a folder of its own that goes with it.
    std::shared_ptr<GameManagerService> LogInBeside(const LoginResponseModel& login);
    void Reset();  // forgets the player; the next connection makes a new one

    std::string Id() override;
    std::string DeviceId();
    bool IsOffline() const { return dataStore.OfflineMode; }
    // Offline, and not because the server has ended the player's session: another login may succeed.
    bool MayConnectLater() const { return allowConnect && IsOffline() && !isTurnedAway; }
    bool Authenticated();
    bool AuthenticatedAndOnline() override;  // a request may be sent now
    // The device has a network and the player a session.  After a request without an answer, the next one may have to
    // wait a moment: ConnectivityService::UntilMayAsk().
    bool AuthenticatedAndReachable();

    void RegisterUserIdEventConsumer(Ref<IUserIdEventConsumer> consumer);  // hears at once of a known player

    Event<ResponseType> OnConnectResult;  // once for each connection
    Event<const std::string&> OnIdChanged;

    GMConfig config;  // a tester may change the language
    DataStoreManager persistentDataStore;
    DataStore dataStore;
    Routes routeList;
    GMCAuthenticator gmAuth;
    RouteDispatcher routeDispatcher;
    ServiceBase serviceBase;
    GMPlayerService PlayerService;
    GMPlayerDevicesService PlayerDevicesService;
    GMPlayerStateService PlayerStateService;
    GMPlayerProfileService PlayerProfileService;
    GMSharedStateService SharedStateService;
    GMMatchmakingService MatchmakingService;
    GMInventoryService InventoryService;
    ::PromoCodeService PromoCodeService;
    GMModerationService ModerationService;
    GMGiftService GiftService;
    GmContentEngineService ContentEngineService;
    GmGiveawayService GiveawayService;
    GMGameDLCService GameDLCService;
    GMClientSettingsService ClientSettingsService;
    GMConsentService ConsentService;
    GmSecretService SecretService;
    GmConsentUrlService ConsentUrlService;
    GMSocialService SocialService;
    GMLeaderboardService LeaderboardService;
    GMClansLeaderboardsService ClansLeaderboardsService;
    GMClanService ClanService;
    GMLeaguesService LeaguesService;

    std::vector<Ref<IPlayerClient>> playerClients;  // called in this order
    // What a link of the player's record sets off, by its relation; the connection waits for it.
    std::map<std::string, std::function<Task<>()>> playerLinks;
    bool allowConnect = true;  // false leaves the server alone: every connection succeeds

private:
    void BecomePlayer(const PlayerLogin& login);
    void TakeUpNextLogin();
    Task<ResponseType> Open(bool forceOfflineMode);
    Task<ResponseType> PerformFirstLaunch();
    Task<ResponseType> FetchNewAccessToken();
    Task<ResponseType> RenewSession();
    void TakeUpPlayerLinks(const ResponseLinks& player, std::vector<Task<>>& refreshes);
    ResponseType StayOffline(ResponseType reason);
    void AddSessionRoute(const std::string& playerId);
    void AddPlayerRoute(const std::string& url);
    void TellId(UserIdEventType eventType);
    Task<> Refresh(std::vector<Task<>> tasks = {});
    void OnConnectionStatusChanged(bool hasConnectivity);

    const Surroundings surroundings;
    Ref<ConnectivityService> connectivityService;
    std::vector<Ref<IUserIdEventConsumer>> userIdEventConsumers;
    Task<ResponseType> renewal;  // the last one
    int renewingGeneration = 0;  // of the player whose session it renews
    bool isTurnedAway = false;
};
