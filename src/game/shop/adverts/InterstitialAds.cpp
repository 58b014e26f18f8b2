/*
 * Answers the questions that decide about an interstitial from three sources: the segment that the
 * placement service picks, the player's saved ad history and the remote settings. The segment is
 * asked for anew in each rule, and where there is none, no grace period or cooldown applies.
 * Setting up the home pages first grants a grace period where one is due and then has an ad
 * loaded.
 */
#include "InterstitialAds.h"

#include "AdsInterstitialDataModel.h"
#include "AdsPlacementService.h"
#include "InterstitialABTestModel.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/save/models/player/PlayerBehaviour.h"

static Ref<AdsInterstitialDataModel> HistoryOf(const LevelServices& level) {
    return level.player->Model<AdsInterstitialDataModel>();
}

// ---- The rules ----

std::optional<IInterstitialAds::Segment> InterstitialAds::GetConfigurationForInterstitial() const {
    const InterstitialsSegmentModel* segment = placements.GetConfigurationForInterstitial();
    return segment ? std::optional(Segment{segment->AdBreaks, segment->AdPlacementId}) : std::nullopt;
}

bool InterstitialAds::AlwaysShowInterstitials() const { return placements.ForceInterstitialAd; }

bool InterstitialAds::IsInGroupA() const {
    return level.remoteSettings.GetDataModelCopy<InterstitialABTestModel>().isInGroupA;
}

bool InterstitialAds::IsLevelWon() const { return level.levels.LastPlayedLevel.Outcome == LevelOutcome::Won; }

bool InterstitialAds::IsInGracePeriod() const {
    const InterstitialsSegmentModel* segment = placements.GetConfigurationForInterstitial();
    // Counts from the first boot and from lastSawAdAt, while the cooldown below looks at
    // lastSawInterstitialAdAt; the two times are separate fields.
    return segment
           && segment->IsInGracePeriod(level.player->Model<PlayerBehaviour>()->FirstBootDate,
                                       HistoryOf(level)->lastSawAdAt);
}

bool InterstitialAds::IsInCooldown() const {
    const InterstitialsSegmentModel* segment = placements.GetConfigurationForInterstitial();
    return segment && segment->IsInCooldown(HistoryOf(level)->lastSawInterstitialAdAt);
}

bool InterstitialAds::MayShowAtHome() const {
    // The hook may be unset, and an empty std::function would throw when called.
    if (isIntroductionDue && isIntroductionDue()) return false;
    // The stored time is the first second at which an ad may come again, hence >= and not >.
    return TimeUtils::GetUtcNow() >= HistoryOf(level)->canShowAdAfterTimestampSeconds && !IsInCooldown();
}

bool InterstitialAds::CheckDailyCap(InterstitialBreaks moment) {
    return HistoryOf(level)->CheckDailyCap(moment, placements.GetConfigurationForInterstitial());
}

// ---- Showing ----

void InterstitialAds::ShowInterstitial(const std::string& placementId, Ref<IInterstitialListener> listener) {
    // Each callback captures its own copy of the listener's Ref, so none depends on the parameter,
    // which is gone once this method returns.
    adService.ShowInterstitial(
        placementId,
        {.onShow = [=](const AdImpressionData& impression) { listener->OnShow(impression); },
         .onShowFailed = [=] { listener->OnShowFailed(); },
         .onClicked = [=](const std::string& id, const std::string& provider) { listener->OnAdClicked(id, provider); },
         .onClosed = [=](const std::string& id, const std::string& provider) { listener->OnAdClosed(id, provider); }});
}

void InterstitialAds::RequestInterstitialAd() {
    adService.RequestInterstitialAd(nullptr,
                                    [] { Log(LogLevel::Warn, "The request for an interstitial has failed."); });
}

void InterstitialAds::IncrementDailyAdCounter(InterstitialBreaks moment) { HistoryOf(level)->CountAd(moment); }

void InterstitialAds::SetLastSawInterstitialAdAt(std::int64_t time) {
    HistoryOf(level)->lastSawInterstitialAdAt = time;
}

void InterstitialAds::WriteProgress(const std::string& requester) {
    level.player->RequestWriteProgressSaveDataToExternal(requester, {.forceOfflineSave = true});
}

// ---- The visits ----

void InterstitialAds::OnPagesSetUp() {
    // GiveGracePeriod dereferences the segment without a check, so this test has to come first.
    // Without a segment no ad is requested either.
    if (!placements.GetConfigurationForInterstitial()) return;
    GiveGracePeriod();
    // An ad that is loaded or on its way is kept, so repeated visits don't pile up requests.
    if (!adService.IsInterstitialLoadedOrLoading()) RequestInterstitialAd();
}

void InterstitialAds::GiveGracePeriod() {
    const InterstitialsSegmentModel& segment = *placements.GetConfigurationForInterstitial();
    const bool isNew = level.home->RefreshFTUEState() == FTUEState::eFirstStart;
    // Zero turns the check for returning players off; without that test, a threshold of 0 would
    // count nearly everybody as back.
    const bool isBack =
        segment.ConsiderPlayerLapsedAfterSeconds != 0
        && level.player->Model<PlayerBehaviour>()->TimeSinceLastVisit >= segment.ConsiderPlayerLapsedAfterSeconds;
    // Being new goes before being back: a first start with SecondsSinceInstall 0 gets no grace,
    // whatever the other value is.
    const int grace = isNew ? segment.SecondsSinceInstall : isBack ? segment.GracePeriodForUnlapsedPlayerSeconds : 0;
    // With nothing to grant, neither the history nor the save is touched.
    if (grace < 1) return;
    HistoryOf(level)->ApplyGracePeriod(grace);
    WriteProgress("Interstitial ads setup");
}
