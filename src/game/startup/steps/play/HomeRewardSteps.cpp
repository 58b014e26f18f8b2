// The steps and medallions that show at home what a level has earned, and the steps that hand over to a feature.
#include "game/economy/rewards/RewardServices.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/text/OpenHyperlinks.h"
#include "game/home/rateus/RateUsFlow.h"
#include "game/home/steps/FeatureIntroFlows.h"
#include "game/home/steps/MiniGameRewardFlow.h"
#include "game/home/steps/ProcessEndOfContentTrophyFlow.h"
#include "game/home/steps/ProcessEndOfLevelStarsFlow.h"
#include "game/home/steps/ProcessUnredeemedRewardsFlow.h"
#include "game/home/steps/ProgressXPFlow.h"
#include "game/home/steps/ProgressionGiftFlow.h"
#include "game/home/steps/RewardMultiplierRedeemFlow.h"
#include "game/home/steps/SalesFlow.h"
#include "game/home/steps/SeasonalCustomizationOptionsFlow.h"
#include "game/level/LevelServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/menu/services/IHomeWidgets.h"
#include "game/menu/steps/GeneralFlows.h"
#include "game/menu/topmenu/CoinView.h"
#include "game/startup/routine/Startup.h"
#include "packages/RateUs/RateUsService.h"

// Fills the home screen's table of steps, which maps a flow type to a function that makes the
// flow. Nothing is built here: home calls the function when the step's turn comes and hands in the
// page, on which the widgets are then looked up. The functions refer to home and player, which
// must outlive the table. A final step adds the medallions, and another connects the rating prompt
// to both the level and home.
static void AddRewardSteps(HomeServices& home, Player& player) {
    using enum HomeFlowTypes;
    home.steps.Add(eProcessUnredeemedRewards, [&](IHomeScreenContext&) {
        // The reward services are asked for when the flow is made, so they may be created after
        // this step, but before home first runs it.
        return std::make_shared<ProcessUnredeemedRewardsFlow>(*RewardServices::Current().rewards, home);
    });
    home.steps.Add(eProgressionGift, [&](IHomeScreenContext& page) {
        // The medallion is looked up on the page of the moment. A pointer found during the
        // start-up would be of no use once the scene is loaded anew.
        return std::make_shared<ProgressionGiftFlow>(player, *RewardServices::Current().rewards, home,
                                                     page.Find<LevelRewardHUD>());
    });
    home.steps.Add(eProcessXP, [&](IHomeScreenContext& page) {
        return std::make_shared<ProgressXPFlow>(player, *RewardServices::Current().experience,
                                                page.Find<XPProgressBar>(), &page.PlayButtonObject());
    });
    home.steps.Add(eProcessMultiplierReward, [&](IHomeScreenContext& page) {
        // Coins are searched for from the root and not on the page, so the view may sit outside
        // it. A CoinView has to be there when this flow is made, as its target is read at once.
        Ref<CoinView> coins = Engine::Current().Root().GetInChildren<CoinView>();
        return std::make_shared<RewardMultiplierRedeemFlow>(player, &page.PlayButtonObject(), coins->VfxTargetObject());
    });
    home.steps.Add(eProcessVIPLeagueTrophies, [](IHomeScreenContext& page) {
        return std::make_shared<ProcessEndOfContentTrophyFlow>(page.Find<VIPLeagueHUD>(), &page.PlayButtonObject());
    });
    home.steps.Add(eProcessEndOfLevelStars, [](IHomeScreenContext& page) {
        // Reads the shared record of the last level, the one that a reload of the progress
        // empties.
        return std::make_shared<ProcessEndOfLevelStarsFlow>(LevelServices::Current().levels,
                                                            page.Find<RecipeEventHUD>(), &page.PlayButtonObject());
    });
}

static void AddFeatureSteps(HomeServices& home, Player& player) {
    using enum HomeFlowTypes;
    home.steps.Add(eSalesFlow, [&](IHomeScreenContext&) { return std::make_shared<SalesFlow>(home.sales); });
    home.steps.Add(eSeasonalCustomizationOptions, [&](IHomeScreenContext&) {
        // The season manager is dereferenced when the flow is made, so it has to exist by then and
        // not yet during this step.
        return std::make_shared<SeasonalCustomizationOptionsFlow>(player, *Project().SeasonManager, home);
    });
    home.steps.Add(eWinStreak, [](IHomeScreenContext& page) {
        // The button's addon is looked up when the flow is made and used when it runs. A page
        // without one is allowed for, and the step then ends without doing anything.
        return std::make_shared<SingleActionFlow>([addon = page.Find<IWinStreakButtonAddon>()] {
            if (addon) addon->UpdateToCurrentState();
        });
    });
    home.steps.Add(eRecipeEvent, [](IHomeScreenContext&) { return std::make_shared<SingleActionFlow>([] {}); });
}

// For flows that need nothing but home. The type of the flow is the template argument, so a new
// one of this kind takes a single line below; it must have a constructor that takes HomeServices.
template<class Step> static void AddIntro(HomeServices& home, HomeFlowTypes type) {
    home.steps.Add(type, [&home](IHomeScreenContext&) { return std::make_shared<Step>(home); });
}

// They end at once until their features fill the slots of HomeServices.
static void AddIntrosOfFeatures(HomeServices& home, Player& player) {
    using enum HomeFlowTypes;
    home.steps.Add(
        eClanStateChange, [&home](IHomeScreenContext&) { return std::make_shared<ClanStateChangeFlow>(home); },
        [&home] { return ClanStateChangeFlow::HasNews(home); });
    AddIntro<PresentTutorialFlow>(home, ePresentTutorial);
    AddIntro<CollectShopIntroFlow>(home, eCollectShopEvent);
    AddIntro<CollectShopDoubleCurrencyWithAdFlow>(home, eCollectShopDoubleCurrencyWithAd);
    AddIntro<CrossPromoFlow>(home, eCrossPromoFlow);
    AddIntro<GiveawayProgressionEventReminderFlow>(home, eGiveawayProgressionEventReminderFlow);
    // Does not go through AddIntro, because this flow also needs the player, the payouts and two
    // objects of the page.
    home.steps.Add(eMiniGameRewardFlow, [&](IHomeScreenContext& page) {
        return std::make_shared<MiniGameRewardFlow>(home, player, *RewardServices::Current().payouts,
                                                    &page.PlayButtonObject(), &page.Page());
    });
}

STARTUP_STEP(AddHomeRewards) {
    HomeServices& home = HomeServices::Current();
    // The player is dereferenced here and held by reference in the flows, so the step that creates
    // the player has to come first.
    AddRewardSteps(home, *Project().Player);
    AddFeatureSteps(home, *Project().Player);
    AddIntrosOfFeatures(home, *Project().Player);
    // Medallions are named by the path of their prefab, so a prefab that is moved or renamed has
    // to be changed here too. They are appended to the list, and running this step twice would
    // enter them twice.
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/LevelRewardHUD", HudColumnPosition::Left, 0});
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/DailyRewardHUD", HudColumnPosition::Right, 0});
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/ProductPlacementHUD", HudColumnPosition::Right, 80});
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/CrossPromoHUD", HudColumnPosition::Right, 90});
}

STARTUP_STEP(CreateRateUsService) {
    // One object serves both sides: the level services get a pointer to it, and home has it among
    // its listeners.
    auto& rateUs = startup.Make<RateUsFlow>(*Project().Player, *Project().GlobalRemoteSettingsProvider);
    // The service is looked up when the page is to be opened, so it need not exist yet when this
    // step runs.
    rateUs.openStorePage = [] { Project().ReviewService->OpenStorePage(); };
    rateUs.showSupportConversation = [] {
        // Customer support is optional; without it the request for a conversation is passed over.
        if (Project().CustomerSupport) Project().CustomerSupport->ShowConversation();
    };
    // Asked anew each time, since the player may start or stop furnishing while the flow exists.
    rateUs.isFurnishing = [] { return HomeServices::Current().IsFurnishing(); };
    LevelServices::Current().rateUs = &rateUs;
    HomeServices::Current().listeners.push_back(&rateUs);
}
