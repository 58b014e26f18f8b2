// The ads: the network, what this player may be offered, and the features that live from them.
#include "game/account/consent/TailoredAdPermissionPopup.h"
#include "game/audio/SonvexAudioService.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/quality/CachedAssetCleanupController.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/steps/SideMapFlows.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/shop/adverts/AdsFlow.h"
#include "game/shop/adverts/AdsPlacementService.h"
#include "game/shop/adverts/InterstitialAdFlow.h"
#include "game/shop/adverts/TestAdvertPage.h"
#include "game/shop/dailyreward/DailyReward.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/startup/routine/Startup.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/adservice/IronSourceProvider.h"
#include "packages/gamemanager/GameManagerService.h"

// Builds the ads in layers: the network and its provider, the ad service on them, the placements
// for this player, AdsFlow, and on top the interstitials and the daily reward. Each layer takes
// the ones below it, so CreateAdsFlow has to follow both SetPlatformAdService and
// CreateAdsPlacementService, and InitAdsService has to follow CreateAdsFlow. Other code hears of
// ads through the events of AdsFlow, while home and the scene transitions reach the interstitials
// through what InitAdsService sets.
STARTUP_STEP(IntegrateAdService) {
    auto& network = startup.MakeService<TestAdNetwork>();
    // The page is set before the ad service is initialised further down, so the network can show
    // an ad from then on.
    network.showPage = TestAdvertPage::Show;
    auto& provider = startup.Make<IronSourceProvider>(
        network, startup.LoadSettings<IronSourceSettings>("VantrelPlugins/IronSourceConfig"));
    auto& placements =
        startup.Make<AdPlacementsProvider>(startup.Get<RemoteSettingsService>(), Build::Data().StoreVendor);
    auto& ads = startup.MakeService<AdService>(provider, placements, startup.Get<ConnectivityService>());
    ads.Initialise();
    auto& gameManager = startup.Get<GameManagerService>();
    // The event tells only of changes, so an id that is already there is passed on by hand in the
    // next line. Listening first means that no change is lost between the two.
    gameManager.OnIdChanged.Add(&ads, &AdService::SetUserId);
    ads.SetUserId(gameManager.Id());
}

STARTUP_STEP(CreateAdsPlacementService) {
    Project().AdsPlacementService = &startup.Make<AdsPlacementService>(*Project().GlobalRemoteSettingsProvider,
                                                                       *Project().Player, *Project().PlayerTargeting);
}

// For crash reports.
static void LeaveBreadcrumbs(AdsFlow& ads) {
    ads.OnAdRequested.Add(&ads, [](const std::string& placement, const std::string& context) {
        DebugManager::BreadcrumbLeft(fmt::format("Ad requested \"{}\" with context \"{}\"", placement, context));
    });
    // Makes one handler for each word, so both events share the format. Only the pointer is
    // captured, so the word has to be a literal or another text that lives as long as the handler.
    auto tellOutcome = [](const char* happened) {
        return [happened](const std::string& placement, const std::string& context, bool isSuccess) {
            DebugManager::BreadcrumbLeft(fmt::format("Ad {} \"{}\" with context \"{}\" and success \"{}\"", happened,
                                                     placement, context, TrueOrFalse(isSuccess)));
        };
    };
    // The handlers run for failures too, and the success flag in the text tells them apart. An ad
    // "daily" from "home" is logged as: Ad shown "daily" with context "home", followed by the
    // flag.
    ads.OnAdShown.Add(&ads, tellOutcome("shown"));
    ads.OnAdCompleted.Add(&ads, tellOutcome("completed"));
}

STARTUP_STEP(SetPlatformAdService) {
    startup.Make<STUAdvertisementService>(startup.Get<AdService>(), *Project().Player);
}

STARTUP_STEP(CreateAdsFlow) {
    // The services are passed by name in one struct. AdsPlacementService is dereferenced here, so
    // it can't be made later.
    auto& ads = startup.Make<AdsFlow>(AdsFlow::Surroundings{.advertisements = startup.Get<STUAdvertisementService>(),
                                                            .placements = *Project().AdsPlacementService,
                                                            .player = *Project().Player,
                                                            .settings = *Project().GlobalRemoteSettingsProvider,
                                                            .sounds = startup.Get<SonvexAudioService>(),
                                                            .connectivity = startup.Get<ConnectivityService>(),
                                                            .askPermission = &TailoredAdPermissionPopup::AskIfDue});
    MenuServices::Current().ads = &ads;
    // The listeners are added in the step that makes AdsFlow, so requests from later steps leave
    // their breadcrumbs too.
    LeaveBreadcrumbs(ads);
}

STARTUP_STEP(InitAdsService) {
    LevelServices& level = LevelServices::Current();
    AdsPlacementService& placements = *Project().AdsPlacementService;
    auto& ads = startup.Make<InterstitialAds>(startup.Get<AdService>(), placements, level);
    // The capture binds a reference to the side map's controller, and whether its introduction is
    // due is worked out at each call.
    ads.isIntroductionDue = [&map = startup.Get<SideMapEventController>()] { return SideMapIntroFlow::IsDue(map); };
    // Each recorded purchase is reported to the placements, so what the player spends can count in
    // what they are offered.
    Project().IAPManager->OnPurchaseRecorded.Add(&placements, &AdsPlacementService::OnPlayerSpend);

    Ref<CachedAssetCleanupController> cleanup = Project().CachedAssetCleanupController;
    // The Ref is copied into the handler, because the local one ends with this step.
    startup.Get<AdsFlow>().OnAdShown.Add(cleanup.Get(), [=](const std::string&, const std::string&, bool isShown) {
        // An ad that could not be shown does not take the player out of the app, so the cleanup is
        // not told of it.
        if (isShown) cleanup->OnWillShellOutOfApp();
    });

    TransitionInterstitial& interstitial = Project().TransitionService->interstitial;
    interstitial.ads = &ads;
    // Kept by home after this step has returned. That works because each captured name is itself a
    // reference to a service that lives on; a plain local value captured this way would be gone by
    // the first call.
    auto makeFlow = [&](std::optional<InterstitialBreaks> moment) -> std::shared_ptr<Flow> {
        // The configuration is looked up for each request. Without one there is no flow, and the
        // caller gets null.
        if (!placements.GetConfigurationForInterstitial()) return nullptr;
        return std::make_shared<InterstitialAdFlow>(ads, interstitial, level, moment);
    };
    level.home->makeAdFlow = makeFlow;
    // The home step names no particular break, so the moment is empty. makeFlow is copied into the
    // lambda.
    level.home->steps.Add(HomeFlowTypes::ePlayInterstitialAd, [=](IHomeScreenContext&) { return makeFlow({}); });
    level.home->listeners.push_back(&ads);
}

STARTUP_STEP(AddDailyReward) {
    LevelServices& level = LevelServices::Current();
    auto& reward = startup.Make<DailyReward>(*Project().AdsPlacementService, startup.Get<RewardManager>(), level);
    level.home->dailyReward = &reward;
}

// The pointer is set by AddDailyReward, which has to run first.
STARTUP_STEP(TryCacheDailyAd) { HomeServices::Current().dailyReward->PreCacheAd(); }
