#include "SettingsModels.h"

#include "game/settings/models/ads/AdvertsInterstitialSettingsModel.h"
#include "game/settings/models/ads/AdvertsSettingsModel.h"
#include "game/settings/models/ads/EndOfContentAdRewardSettingsModel.h"
#include "game/settings/models/ads/InterstitialABTestModel.h"
#include "game/settings/models/app/AnalyticsSettingsModel.h"
#include "game/settings/models/app/ClientCrossPromoSettingsModel.h"
#include "game/settings/models/app/ClientUpdateSettingsModel.h"
#include "game/settings/models/app/CrashLoggingSettingsModel.h"
#include "game/settings/models/app/CrossPromoSettingsDataModel.h"
#include "game/settings/models/app/DeeplinkingServiceSettingsModel.h"
#include "game/settings/models/app/EmojiSettingsModel.h"
#include "game/settings/models/app/JavaExitSettingsModel.h"
#include "game/settings/models/app/LocalNotificationServiceSettingsModel.h"
#include "game/settings/models/app/LocalNotificationsSettingsModel.h"
#include "game/settings/models/app/QualitySettingsModel.h"
#include "game/settings/models/app/RateUsSettingsModel.h"
#include "game/settings/models/app/SaveDataOnQuitSettingsModel.h"
#include "game/settings/models/app/UISettingsModel.h"
#include "game/settings/models/app/ZendeskSettingsModel.h"
#include "game/settings/models/downloads/DLCServiceSettingsModel.h"
#include "game/settings/models/downloads/GameContentManifestSettingsModel.h"
#include "game/settings/models/downloads/OTAContentManifestSettingsModel.h"
#include "game/settings/models/economy/GMEventAdRewardSettingsModel.h"
#include "game/settings/models/economy/LevelRewardSettingsModel.h"
#include "game/settings/models/economy/LivesSettingsModel.h"
#include "game/settings/models/economy/RewardMultiplierSettingsModel.h"
#include "game/settings/models/economy/RewardPoolSettingsModel.h"
#include "game/settings/models/kitchen/KitchenCustomizationSettingsModel.h"
#include "game/settings/models/kitchen/PastExclusiveRecipeSettingsModel.h"
#include "game/settings/models/kitchen/ProductPlacementSettingsModel.h"
#include "game/settings/models/kitchen/RecipePairModel.h"
#include "game/settings/models/kitchen/RecipeSettingsModel.h"
#include "game/settings/models/level/FrustrationFactorSettingsModel.h"
#include "game/settings/models/level/InGameBoostsSettingsModel.h"
#include "game/settings/models/level/LevelFileOverrideSettingsModel.h"
#include "game/settings/models/level/LevelOverrideSettingsModel.h"
#include "game/settings/models/level/LocalSegmentationServiceSettingsModel.h"
#include "game/settings/models/level/PlayOnMessageSettingsModel.h"
#include "game/settings/models/level/PlayOnSettingsModel.h"
#include "game/settings/models/level/PreGameBoostsSettingsModel.h"
#include "game/settings/models/level/YouWillLoseSettingsModel.h"
#include "game/settings/models/progression/DailyEventSettingsModel.h"
#include "game/settings/models/progression/FTUESettingsModel.h"
#include "game/settings/models/progression/LegacyQJEventServiceSettingsModel.h"
#include "game/settings/models/progression/MiniGamesSettingsModel.h"
#include "game/settings/models/progression/PiggyBankSettingsModel.h"
#include "game/settings/models/progression/SeasonSettingsModel.h"
#include "game/settings/models/progression/SpicyZorbelSettingsModel.h"
#include "game/settings/models/progression/TutorialGroupSettingsModel.h"
#include "game/settings/models/progression/WelcomeBackGiftSettingsModel.h"
#include "game/settings/models/progression/WinStreakSettingsModel.h"
#include "game/settings/models/shop/FirstPurchaseBonusSettingsModel.h"
#include "game/settings/models/shop/OffersSettingsModel.h"
#include "game/settings/models/shop/SalesSettingsModel.h"
#include "game/settings/models/shop/ShopSettingsModel.h"
#include "game/settings/models/shop/StarterBundleSettingsModel.h"
#include "game/settings/models/social/ClanSettingsModel.h"
#include "game/settings/models/social/FacebookLinkSettingsModel.h"
#include "game/settings/models/social/LeaderboardsSettingsModel.h"
#include "packages/ANRSupervisor/ANRSupervisorService.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/ChatService/ChatSettingsDataModel.h"
#include "packages/DebugMenuSystem/DebugMenuSettings.h"
#include "packages/MemoryGrapher/MemoryGraphingService.h"
#include "packages/adservice/AdPlacementsProvider.h"

// One row for each model, with the name of its block in data/Settings/GameSettings.json.
std::span<const SettingsModelType> SettingsModels() {
    using Row = SettingsModelType;
    static const Row rows[] = {
        Row::Of<AdvertsInterstitialSettingsModel>("Vantrel.AdvertsInterstitialSettingsModel"),
        Row::Of<AdvertsSettingsModel>("Vantrel.AdvertsSettingsModel"),
        Row::Of<AdServiceSettingsDataModel>("Vantrel.Core.AdService.AdServiceSettingsDataModel"),
        Row::Of<AnalyticsSettingsModel>("Vantrel.AnalyticsSettingsModel"),
        Row::Of<ANRSupervisorOTASettings>("Vantrel.Core.ANRSupervisor.ANRSupervisorOTASettings"),
        Row::Of<AnrWatchdogSettings>("Vantrel.AnrWatchdogSettings"),
        Row::Of<MemoryGraphingServiceOTASettings>("Vantrel.Core.MemoryGrapher.MemoryGraphingServiceOTASettings"),
        Row::Of<ChatSettingsDataModel>("Vantrel.Core.ChatService.OTAModels.ChatSettingsDataModel"),
        Row::Of<ClanSettingsModel>("Vantrel.ClanSettingsModel"),
        Row::Of<ClientCrossPromoSettingsModel>("Vantrel.ClientCrossPromoSettingsModel"),
        Row::Of<ClientUpdateSettingsModel>("Vantrel.ClientUpdateSettingsModel"),
        Row::Of<CrashLoggingSettingsModel>("Vantrel.CrashLoggingSettingsModel"),
        Row::Of<CrossPromoSettingsDataModel>("Vantrel.CrossPromoSettingsDataModel"),
        Row::Of<DailyEventSettingsModel>("Vantrel.DailyEventSettingsModel"),
        Row::Of<DebugMenuOTASettings>("Vantrel.Core.DebugMenuSystem.DebugMenuOTASettings"),
        Row::Of<DeeplinkingServiceSettingsModel>("Vantrel.DeeplinkingServiceSettingsModel"),
        Row::Of<DLCServiceSettingsModel>("Vantrel.Core.DLCService.DLCServiceSettingsModel"),
        Row::Of<EmojiSettingsModel>("Vantrel.EmojiSettingsModel"),
        Row::Of<EndOfContentAdRewardSettingsModel>("Vantrel.EndOfContentAdRewardSettingsModel"),
        Row::Of<GMEventAdRewardSettingsModel>("Vantrel.GMEventAdRewardSettingsModel"),
        Row::Of<FacebookLinkSettingsModel>("Vantrel.FacebookLinkSettingsModel"),
        Row::Of<FirstPurchaseBonusSettingsModel>("Vantrel.FirstPurchaseBonusSettingsModel"),
        Row::Of<FrustrationFactorSettingsModel>("Vantrel.FrustrationFactorSettingsModel"),
        Row::Of<FTUESettingsModel>("Vantrel.FTUESettingsModel"),
        Row::Of<GameContentManifestSettingsModel>("Vantrel.Core.DLCService.GameContentManifestSettingsModel"),
        Row::Of<InGameBoostsSettingsModel>("Vantrel.InGameBoostsSettingsModel"),
        Row::Of<InterstitialABTestModel>("Vantrel.InterstitialABTestModel"),
        Row::Of<JavaExitSettingsModel>("Vantrel.JavaExitSettingsModel"),
        Row::Of<KitchenCustomizationSettingsModel>("Vantrel.KitchenCustomizationSettingsModel"),
        Row::Of<LeaderboardsSettingsModel>("Vantrel.LeaderboardsSettingsModel"),
        Row::Of<LegacyQJEventServiceSettingsModel>("Vantrel.LegacyQJEventServiceSettingsModel"),
        Row::Of<LevelFileOverrideSettingsModel>("Vantrel.LevelFileOverrideSettingsModel"),
        Row::Of<LevelOverrideSettingsModel>("Vantrel.LevelOverrideSettingsModel"),
        Row::Of<LevelRewardSettingsModel>("Vantrel.LevelRewardSettingsModel"),
        Row::Of<LivesSettingsModel>("Vantrel.LivesSettingsModel"),
        Row::Of<LocalNotificationServiceSettingsModel>("Vantrel.LocalNotificationServiceSettingsModel"),
        Row::Of<LocalNotificationsSettingsModel>("Vantrel.LocalNotificationsSettingsModel"),
        Row::Of<LocalSegmentationServiceSettingsModel>("Vantrel.LocalSegmentationServiceSettingsModel"),
        Row::Of<MiniGamesSettingsModel>("Vantrel.MiniGamesSettingsModel"),
        Row::Of<OffersSettingsModel>("Vantrel.OffersSettingsModel"),
        Row::Of<OTAContentManifestSettingsModel>("Vantrel.Core.DLCService.OTAContentManifestSettingsModel"),
        Row::Of<PastExclusiveRecipeSettingsModel>("Vantrel.PastExclusiveRecipeSettingsModel"),
        Row::Of<PiggyBankSettingsModel>("Vantrel.PiggyBankSettingsModel"),
        Row::Of<PlayOnMessageSettingsModel>("Vantrel.PlayOnMessageSettingsModel"),
        Row::Of<PlayOnSettingsModel>("Vantrel.PlayOnSettingsModel"),
        Row::Of<PreGameBoostsSettingsModel>("Vantrel.PreGameBoostsSettingsModel"),
        Row::Of<ProductPlacementSettingsModel>("Vantrel.ProductPlacementSettingsModel"),
        Row::Of<QualitySettingsModel>("Vantrel.QualitySettingsModel"),
        Row::Of<RateUsSettingsModel>("Vantrel.RateUsSettingsModel"),
        Row::Of<RecipePairModel>("Vantrel.RecipePairModel"),
        Row::Of<RecipeSettingsModel>("Vantrel.RecipeSettingsModel"),
        Row::Of<RewardMultiplierSettingsModel>("Vantrel.RewardMultiplierSettingsModel"),
        Row::Of<RewardPoolSettingsModel>("Vantrel.RewardPoolSettingsModel"),
        Row::Of<SalesSettingsModel>("Vantrel.SalesSettingsModel"),
        Row::Of<SaveDataOnQuitSettingsModel>("Vantrel.SaveDataOnQuitSettingsModel"),
        Row::Of<SeasonSettingsModel>("Vantrel.SeasonSettingsModel"),
        Row::Of<ShopSettingsModel>("Vantrel.ShopSettingsModel"),
        Row::Of<SpicyZorbelSettingsModel>("Vantrel.SpicyZorbelSettingsModel"),
        Row::Of<StarterBundleSettingsModel>("Vantrel.StarterBundleSettingsModel"),
        Row::Of<TutorialGroupSettingsModel>("Vantrel.TutorialGroupSettingsModel"),
        Row::Of<UISettingsModel>("Vantrel.UISettingsModel"),
        Row::Of<WelcomeBackGiftSettingsModel>("Vantrel.WelcomeBackGiftSettingsModel"),
        Row::Of<WinStreakSettingsModel>("Vantrel.WinStreakSettingsModel"),
        Row::Of<YouWillLoseSettingsModel>("Vantrel.YouWillLoseSettingsModel"),
        Row::Of<ZendeskSettingsModel>("Vantrel.ZendeskSettingsModel"),
    };
    return rows;
}
