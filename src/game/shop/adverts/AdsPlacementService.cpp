/*
 * Decides which ads suit this player now, from copies of the ad settings that are renewed when the
 * remote settings change. Both kinds of ad take the first configuration whose targeting rules fit.
 * Rewarded ads must then pass the player's history, the daily cap and the cool-down, with watch
 * times from AdsDataModel. Interstitials are put off by writing a grace time to
 * AdsInterstitialDataModel after a purchase or a rewarded ad.
 */
#include "AdsPlacementService.h"

#include "AdsDataModel.h"
#include "AdsInterstitialDataModel.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/targeting/PlayerTargeting.h"

AdsPlacementService::AdsPlacementService(GlobalRemoteSettingsProvider& settings, Player& player,
                                         PlayerTargeting& targeting)
    : settings(settings),
      player(player),
      targeting(targeting) {
    settings.OnRemoteSettingsUpdated.Add(this, &AdsPlacementService::ReadSettings);
    ReadSettings();
}

void AdsPlacementService::ReadSettings() {
    // Pointers handed out by the GetConfiguration methods lead into these two members, so they
    // must not be kept across a settings update.
    adverts = settings.GetDataModelCopy<AdvertsSettingsModel>();
    interstitials = settings.GetDataModelCopy<AdvertsInterstitialSettingsModel>();
}

// The first whose rules fit the player.
static auto FindFitting(const auto& configurations, PlayerTargeting& targeting) {
    auto found = std::ranges::find_if(configurations, [&](const auto& configuration) {
        return targeting.IsValid(configuration.ValidationCriteria, /*forceUpdateCache=*/true);
    });
    return found == configurations.end() ? nullptr : &*found;
}

// ---- Rewarded ads ----

const AdPlacementConfiguration* AdsPlacementService::GetConfigurationForPlacement(const std::string& placement) const {
    auto found = adverts.SegmentedAdPlacementConfigurations.find(placement);
    return found == adverts.SegmentedAdPlacementConfigurations.end() ? nullptr : FindFitting(found->second, targeting);
}

bool AdsPlacementService::IsAdAvailableForPlacement(const std::string& placement) const {
    const AdPlacementConfiguration* rules = GetConfigurationForPlacement(placement);
    if (!rules) return false;
    const std::int64_t now = TimeUtils::GetUtcNow();
    const auto behaviour = player.Model<PlayerBehaviour>();
    // These two rules bind only players marked as spenders. After a purchase at 1000 with 500
    // seconds required, ads return at 1500, provided the Coin balance is at least CurrencyBalance.
    const bool isSpenderServed = behaviour->LastPurchaseDate + rules->SecondsSinceLastPurchase <= now
                                 && player.Inventory.GetQuantity(ItemCurrencyId::Coin) >= rules->CurrencyBalance;
    return (!behaviour->Spender || isSpenderServed) && behaviour->FirstBootDate + rules->SecondsSinceInstall <= now
           && rules->FurthestPassedLevel <= player.ReachedLevel() && !IsCapReached(placement, *rules)
           && SecondsOfCoolDown(placement, *rules) == 0;
}

std::optional<std::int64_t> AdsPlacementService::GetNextPlacementTimeForAd(const std::string& placement) const {
    const AdPlacementConfiguration* rules = GetConfigurationForPlacement(placement);
    // Weighs only the cap and the cool-down. A result of 0 does not promise that
    // IsAdAvailableForPlacement is true, as the spender, install and level rules are checked there
    // alone.
    if (!rules || IsCapReached(placement, *rules)) return std::nullopt;
    return SecondsOfCoolDown(placement, *rules);
}

bool AdsPlacementService::IsCapReached(const std::string& placement, const AdPlacementConfiguration& rules) const {
    // A negative cap means no limit, and a cap of 0 is reached from the start.
    return rules.AdCap >= 0 && player.Model<AdsDataModel>()->GetTodayPlacementsAmount(placement) >= rules.AdCap;
}

std::int64_t AdsPlacementService::SecondsOfCoolDown(const std::string& placement,
                                                    const AdPlacementConfiguration& rules) const {
    auto ads = player.Model<AdsDataModel>();
    // Counting first drops the watches of earlier days, so a cool-down does not carry over UTC
    // midnight. A watch at 1000 with a CoolDown of 300 leaves 200 seconds at 1100 and 0 from 1300
    // on.
    if (ads->GetTodayPlacementsAmount(placement) == 0) return 0;
    return std::max<std::int64_t>(ads->GetLastPlacementTime(placement) + rules.CoolDown - TimeUtils::GetUtcNow(), 0);
}

// ---- Interstitials ----

const InterstitialsSegmentModel* AdsPlacementService::GetConfigurationForInterstitial() const {
    return FindFitting(interstitials.Segments, targeting);
}

// For analytics, in which a segment without an id does not exist.
std::string AdsPlacementService::InterstitialSegmentId() const {
    // A fitting segment without an id is passed over, so this can name a later segment than
    // GetConfigurationForInterstitial returns.
    for (const InterstitialsSegmentModel& segment : interstitials.Segments)
        if (!segment.SegmentId.empty() && targeting.IsValid(segment.ValidationCriteria, /*forceUpdateCache=*/false))
            return segment.SegmentId;
    return "";
}

void AdsPlacementService::PutOffInterstitials(int InterstitialsSegmentModel::* seconds) {
    const InterstitialsSegmentModel* segment = GetConfigurationForInterstitial();
    if (!segment) return;
    player.Model<AdsInterstitialDataModel>()->ApplyGracePeriod(segment->*seconds);
}

void AdsPlacementService::OnPlayerSpend() { PutOffInterstitials(&InterstitialsSegmentModel::GracePeriodSeconds); }

void AdsPlacementService::OnRewardedAdShown() {
    PutOffInterstitials(&InterstitialsSegmentModel::WatchAdGracePeriodSeconds);
    // The save is requested even if no segment fitted and the grace time stayed as it was.
    player.RequestWriteProgressSaveDataToExternal("Interstitial ads grace", {.forceOfflineSave = true});
}
