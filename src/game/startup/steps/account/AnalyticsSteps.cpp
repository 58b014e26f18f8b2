// Analytics and sessions.
#include "base/Guid.h"
#include "game/account/AccountUserProperties.h"
#include "game/account/age/AgeGateService.h"
#include "game/account/signin/SocialFlow.h"
#include "game/analytics/AnalyticsService.h"
#include "game/analytics/DeviceUserProperties.h"
#include "game/analytics/PlayerUserProperties.h"
#include "game/analytics/SessionTracker.h"
#include "game/audio/SonvexAudioService.h"
#include "game/economy/EconomyUserProperties.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/XPManager.h"
#include "game/events/EventUserProperties.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/kitchen/KitchenUserProperties.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/level/LevelServices.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/shop/ShopUserProperties.h"
#include "game/shop/adverts/AdsFlow.h"
#include "game/social/ProfileUserProperties.h"
#include "game/social/clans/ClanController.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "game/startup/routine/Startup.h"
#include "packages/AnalyticsManager/DesktopAnalytics.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/Haptics/HapticFeedbackService.h"
#include "packages/PerformanceTracker/PerformanceTrackerService.h"
#include "packages/PluginManager/PluginManager.h"
#include "packages/gamemanager/GameManagerService.h"

#include <SDL.h>

// ---- The services, or what stands in for them ----

static std::string DeviceIdForAnalytics() {  // random, and gone with the player's other data
    // The id is made at the first question and stored; later questions find it there and return
    // the same one. Once the stored text is empty again, the next question makes a new id.
    const LocalSaveData::Text& stored = LocalSaveData::AnalyticsDeviceId;
    if (stored.Get().empty()) stored.Set(Guid::New().ToText());
    return stored.Get();
}

// "$remote": the service would look up the player's place by the connection's address.
static std::map<std::string, std::string> FactsForAnalytics() {
    // The list may be empty, and then the language is left empty instead of reading a first entry
    // that does not exist. Otherwise the part before the hyphen counts: "en-GB" gives "en".
    const std::vector<std::string>& locales = Engine::Current().locales;
    return {{"Country", LocalisationUtils::GetCountryCode()},
            {"Language", locales.empty() ? "" : Split(locales[0], "-")[0]},
            {"DeviceModel", Device::Model()},
            {"OSName", SDL_GetPlatform()},
            {"VersionName", Build::Data().ApplicationVersion},
            {"IPAddress", "$remote"}};
}

STARTUP_STEP(IntegratePlugins) {
    // The two are passed differently: the id as a function to be called later, the facts as a
    // finished map. A country or language that changes afterwards does not reach this map.
    auto& services = startup.Make<DesktopAnalytics>(
        DesktopAnalytics::Surroundings{.deviceId = DeviceIdForAnalytics, .facts = FactsForAnalytics()});
    // Nothing starts at this line. The function becomes the Initialise of the Amplitude entry
    // below, and the log file is opened for writing in the player's own folder.
    auto startAmplitude = [&] {
        services.Start(startup.setup.player / "analytics.jsonl",
                       startup.LoadSettings<AmplitudeConfig>("VantrelPlugins/AmplitudeConfig").mostBytes);
    };
    using enum PluginCategory;
    auto& plugins = startup.Make<PluginManager>(std::vector<PluginDefinition>{
        {.Name = "Kavon IAP", .Category = IAP},  // the purchases start it themselves
        {.Name = "Amplitude", .Category = Analytics, .Version = "1.4.0", .Initialise = startAmplitude}});
    for (PluginCategory category : {Social, Ads, Analytics}) plugins.Initialise(category);
}

// CreateGdprService binds its device id to this adapter and IntegrateAnalyticsService registers
// it, so it must be made before both.
STARTUP_STEP(BuildDeviceIdProvider) { startup.Make<AmplitudeAdapter>(startup.Get<DesktopAnalytics>()); }

// IntegrateAnalyticsService fetches this service for the Google Analytics adapter, so it has to be
// there first.
STARTUP_STEP(SetupFirebaseService) { startup.MakeService<FirebaseService>(startup.Make<DummyProvider>()); }

STARTUP_STEP(IntegrateAnalyticsService) {
    auto& services = startup.Get<DesktopAnalytics>();
    auto& manager = startup.Make<AnalyticsManager>();
    manager.RegisterProvider(AnalyticsProviderType::Amplitude, startup.Get<AmplitudeAdapter>());
    // For the Amazon store the adapter is neither made nor registered, which leaves Amplitude and
    // AppsFlyer as the providers.
    if (Build::Data().StoreVendor != StoreVendor::Amazon)
        manager.RegisterProvider(AnalyticsProviderType::GoogleAnalytics,
                                 startup.Make<GoogleAnalyticsAdapter>(startup.Get<FirebaseService>(), services));
    auto& attribution = startup.Make<AppsFlyerAdapter>(services);
    manager.RegisterProvider(AnalyticsProviderType::AppsFlyer, attribution);
    // Both this event and the manager's lead to the same method, so DesktopAnalytics also hears of
    // events that the adapter held back and sent later.
    attribution.OnHeldBackEventSent.Add(&services, &DesktopAnalytics::OnEventSent);
    manager.OnEventSent.Add(&services, &DesktopAnalytics::OnEventSent);

    auto& analytics =
        startup.MakeService<AnalyticsService>(manager, startup.Get<AmplitudeAdapter>(), *Project().SignalBus);
    // The other sources are filled in by later steps: sessions by CreateSessionTracker, the start
    // notification by IntegrateLocalNotifications.
    analytics.sources.performance = &startup.Get<PerformanceTrackerService>();
    startup.Get<RemoteSettingsService>().Follow<AnalyticsSettingsModel>(analytics);
}

// ---- The player ----

STARTUP_STEP(AddUserPropertyProviders) {
    const Player& player = *Project().Player;
    auto& gameManager = startup.Get<GameManagerService>();
    auto& analytics = startup.Get<AnalyticsService>();
    // The type is passed as an empty type_identity value, since a lambda's template parameter
    // cannot simply be named in angle brackets at the call. With EventUserProperties and the event
    // service, for example, this becomes startup.Make<EventUserProperties>(eventService).
    auto add = [&]<class Provider>(std::type_identity<Provider>, auto&... sources) {
        analytics.AddUserPropertyProvider(startup.Make<Provider>(sources...));
    };
    // Each provider gets its sources as references at once, so the services named from here on
    // must all have been made before this step.
    add(std::type_identity<DeviceUserProperties>(), *Project().UpdateController, startup.Get<SonvexAudioService>(),
        startup.Get<HapticFeedbackService>(), startup.Get<ContentEngineService>(), *Project().ThemeManager);
    add(std::type_identity<PlayerUserProperties>(), player, LevelServices::Current().levels.Library());
    add(std::type_identity<EconomyUserProperties>(), player, startup.Get<GiftController>(), startup.Get<XPManager>(),
        startup.Get<RewardManager>());
    add(std::type_identity<KitchenUserProperties>(), player, startup.Get<KitchenCustomizationController>(),
        startup.Get<FeaturedDishController>());
    add(std::type_identity<ShopUserProperties>(), player, *Project().AdsPlacementService, startup.Get<AdsFlow>(),
        startup.Get<AdService>());
    add(std::type_identity<AccountUserProperties>(), gameManager, *Project().AgeGateService, startup.Get<SocialFlow>());
    add(std::type_identity<ProfileUserProperties>(), startup.Get<PlayerProfileManager>(),
        startup.Get<ClanController>());
    add(std::type_identity<EventUserProperties>(), startup.Get<EventService>());
    // The id is given out only while at least one social network is linked; otherwise the text is
    // empty. It is asked for at each call, so linking or unlinking during play shows at the next
    // question.
    analytics.linkedPlayerId = [&gameManager] {
        return gameManager.SocialService.LinkedNetworks().empty() ? "" : gameManager.Id();
    };
}

STARTUP_STEP(CreateSamplingRate) {
    startup.Get<AnalyticsService>().CreateSamplingRate(startup.Get<GameDataModelProvider>());
}

STARTUP_STEP(UpdateUserProperties) { startup.Get<AnalyticsService>().UpdateUserProperties(); }

// ---- What the player's age permits ----

static bool IsOldEnoughForAnalytics() {
    // Asks the age gate anew at each call, so the answer follows an age that is set later.
    return Project().AgeGateService->HasReachedAgeOfConsent(GateType::COPPA_Over13);
}

// A lower age may still come from another device, or with another account.
STARTUP_STEP(PostConsentInitialiseAnalytics) {
    auto& analytics = startup.Get<AnalyticsService>();
    // Decided once, by the age known at this moment. The handler below does not repeat it.
    if (IsOldEnoughForAnalytics()) analytics.PostConsentInitialise();
    // This can only take away: with a sufficient age it returns at once, otherwise it marks the
    // user as a child and ends the tracking of personal data.
    auto heedAge = [&analytics] {
        if (IsOldEnoughForAnalytics()) return;
        analytics.SetUserIsChild();
        analytics.SetPiiTracking(false);
    };
    // Called once by hand for the age that is already known, since the event below only tells of
    // ages set from then on.
    heedAge();
    Project().AgeGateService->OnAgeSet.Add(&analytics, heedAge);
}

// Unlike heedAge, this sets the tracking either way, so it can also switch it on.
STARTUP_STEP(SetPiiTracking) { startup.Get<AnalyticsService>().SetPiiTracking(IsOldEnoughForAnalytics()); }

// ---- Sessions ----

STARTUP_STEP(CreateSessionTracker) {
    auto& sessions =
        startup.Make<SessionTracker>(*Project().Player, *Project().GlobalRemoteSettingsProvider, *Project().SignalBus);
    // The service keeps only the address, so the tracker must live as long as the service may use
    // it.
    startup.Get<AnalyticsService>().sources.sessions = &sessions;
    auto& facts = startup.Get<IPlayerFacts>();
    // Both facts are read from the tracker at each question, so targeting rules see the session
    // that is running and not the one at the start.
    facts.sessionNumber = [&sessions] { return sessions.Current().SessionNumber; };
    facts.timeBetweenSessions = [&sessions] { return sessions.TimeBetweenSessions(); };
}

// Kept apart from the making of the tracker, so signals sent between the two steps do not reach
// it.
STARTUP_STEP(SubscribeDefaultSignals) { startup.Get<SessionTracker>().ListenToSignals(); }

STARTUP_STEP(BeginSessionOfNewPlayer) { startup.Get<SessionTracker>().OnProgressReloaded(); }
