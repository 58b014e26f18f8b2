// Try out the ads, through the game's own way to them and past it.
#include "engine/Engine.h"
#include "game/debug/cheats/AdCheats.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/AdPlacements.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/shop/adverts/AdsFlow.h"
#include "game/shop/adverts/AdsInterstitialDataModel.h"
#include "game/shop/adverts/AdsPlacementService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/adservice/AdService.h"
#include "packages/adservice/EditorAdProvider.h"
#include "packages/adservice/TestAdNetwork.h"

class RewardedAdsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<AdService> ads = ServiceManager::Get<AdService>();
        Ref<TestAdNetwork> network = ServiceManager::Get<TestAdNetwork>();
        AddLiveLabel([this] { return log; });
        AddLabel("Ad network: " + ads->ProviderString());
        AddToggle("Has fill", network->hasFill, [=](bool hasFill) { network->hasFill = hasFill; });
        AddToggle("Fails to show", network->failsToShow, [=](bool fails) { network->failsToShow = fails; });
        AddToggle("Log failures", ads->EnableDebug, [=](bool isOn) { ads->EnableDebug = isOn; });
        AddLiveLabel([=] {
            return fmt::format("Is Available: {}\nIs Requesting: {}\nIs Showing: {}",
                               TrueOrFalse(network->IsRewardedVideoAvailable()), TrueOrFalse(ads->IsRequesting()),
                               TrueOrFalse(ads->IsShowing()));
        });
        AddLabel(
            "Supported: False\nAd Id: not supported\nTracking enabled: not supported\nError: vendor not supported");
        auto placement = AddChoice("Placement", {std::begin(AdPlacements::All), std::end(AdPlacements::All)});
        AddButton("Request and show", [=, this] {
            CloseDebugMenu();
            ads->TryRequestAndShow(placement->GetSelectedValue(),
                                   [this](auto& id) { log = "On no internet connection: " + id; });
        });
        AddGamesWay(placement);
        AddMusic();
        AddHeading("Ad network");
        AddButton("Show test suite", [=] { ads->ShowTestSuite(); });
        AddButton("Grant consent", [=] { ads->SetGdprConsent(true); });
        AddButton("Revoke consent", [=] { ads->SetGdprConsent(false); });
        AddPretendedAds(placement);
        ListenTo(*ads);
    }

    void AddMusic() {  // which an ad must silence
        BeginGrid();
        static constexpr auto music = "music/heromode";
        AddButton("Play music", [] { Engine::Current().sounds.Play(music); });
        AddButton("Stop music", [] { Engine::Current().sounds.StopSound(music); });
    }

    void AddPretendedAds(Ref<ButtonWithStringClanValue> placement) {
        AddHeading("Pretended ads");
        AddLiveLabel([this] {
            return fmt::format("Is Available: {}\nIs Requesting: {}\nIs Showing: {}",
                               TrueOrFalse(editor.IsAvailable("")), TrueOrFalse(editor.IsRequesting()),
                               TrueOrFalse(editor.IsShowing()));
        });
        AddButton("Request pretended ad", [=, this] { editor.RequestAd(placement->GetSelectedValue()); });
        AddButton("Show pretended ad", [=, this] {
            if (!editor.CheckAndShowAd(placement->GetSelectedValue())) log = "There is no pretended ad to show";
        });
        AddButton("Request and show pretended ad",
                  [=, this] { editor.RequestAndShowAd(placement->GetSelectedValue()); });
    }

    // Which waits for an ad, counts it, and makes excuses.
    void AddGamesWay(Ref<ButtonWithStringClanValue> placement) {
        Ref<AdsFlow> flow = MenuServices::Current().ads.As<AdsFlow>();
        if (!flow || !CurrentScene().PopupManager) return;
        AddButton("Show as the game does", [=] {
            CloseDebugMenu();
            (void)flow->TryShowAd(placement->GetSelectedValue(), "AdsFlowDebugPanel");
        });
        AddLiveLabel([=] {
            return fmt::format("The game would offer it: {}",
                               flow->IsAdAvailableForPlacement(placement->GetSelectedValue()) ? "yes" : "no");
        });
        AddAdSwitches(*this);
        AddAdHistoryReset(*this);
    }

    // The page opens more than once.
    void ListenTo(AdService& ads) {
        if (std::exchange(isListening, true)) return;
        ads.onShow.Add(this, &RewardedAdsDebugPage::OnShow);
        editor.onShow.Add(this, &RewardedAdsDebugPage::OnShow);
        editor.onAvailable.Add(this, [this](std::string id) { log = "Pretended ad for " + id + " available"; });
        ads.onClick.Add(this, [this](std::string id) { log = "Rewarded Ad for " + id + " clicked"; });
        ads.onShowFailure.Add(this, &RewardedAdsDebugPage::OnFailure);
        ads.onUnavailable.Add(this, &RewardedAdsDebugPage::OnFailure);
        ads.onNotMappedPlacement.Add(this, [this](std::string id) { log = "Unmapped placement ID: " + id; });
        ads.onCompletion.Add(this, [this](std::string id, bool isRewarded) {
            log = "Rewarded Ad for " + id + (isRewarded ? " completed with a reward" : " completed with no reward");
        });
    }
    void OnShow(std::string id, const AdImpressionData& impression) {
        log = "Rewarded for " + id + " shown: " + PrintJson(Json(impression.Details));
    }
    void OnFailure(std::string id, AdFailure failure) {
        log = fmt::format("Rewarded for {} failed to show with error {}", id, failure);
    }

    std::string log = "Nothing was shown yet.";
    EditorAdProvider editor;
    bool isListening = false;
};
DEBUG_PAGE(RewardedAdsDebugPage);

// ---- Interstitials ----

// "1:05:09", or with days "2:1:05:09"; a long one is "2.01:05:09".
static std::string Remaining(std::int64_t seconds, bool isLong) {
    const std::int64_t days = seconds / 86400, hours = seconds / 3600 % 24;
    return (days > 0 ? fmt::format("{}{}", days, isLong ? '.' : ':') : "")
           + (isLong ? fmt::format("{:02}", hours) : std::to_string(hours))
           + fmt::format(":{:02}:{:02}", seconds / 60 % 60, seconds % 60);
}

// Why one would be shown now, or not.
static std::string InterstitialReport() {
    const InterstitialsSegmentModel* segment = Project().AdsPlacementService->GetConfigurationForInterstitial();
    if (!segment)
        return fmt::format("Interstitial config not found ({} were rejected)",
                           Project()
                               .GlobalRemoteSettingsProvider->GetDataModelCopy<AdvertsInterstitialSettingsModel>()
                               .Segments.size());
    const AdsInterstitialDataModel& seen = *Project().Player->Model<AdsInterstitialDataModel>();
    const std::int64_t now = TimeUtils::GetUtcNow();
    const std::int64_t cooldown =
        seen.lastSawInterstitialAdAt == -1 ? 0 : seen.lastSawInterstitialAdAt + segment->AdCooldownSeconds - now;
    const std::int64_t grace =
        segment->GetRemainingGracePeriod(Project().Player->Model<PlayerBehaviour>()->FirstBootDate, seen.lastSawAdAt)
        - now;
    std::string report =
        "Interstitial cooldown: " + (cooldown < 1 ? "Inactive" : Remaining(cooldown, /*isLong=*/false)) + "\n";
    if (segment->WatchAdGracePeriodSeconds == -1)
        report += "Grace period: Unset (error)\n";
    else
        report +=
            grace < 1 ? "Grace period: ended\n" : "Grace period ends: " + Remaining(grace, /*isLong=*/true) + "\n";
    report += "\nDaily Limits for Ads:";
    for (auto [name, count, limit] :
         {std::tuple("WinLevel", seen.triggerCountTodayWinLevel, segment->DailyLimitWinLevel),
          {"ClaimZorbelGift", seen.triggerCountTodayClaimZorbelGift, segment->DailyLimitClaimZorbelGift},
          {"CompleteRecipe", seen.triggerCountTodayCompleteRecipe, segment->DailyLimitCompleteRecipe},
          {"CompleteDailyChallenge", seen.triggerCountTodayCompleteDailyChallenge,
           segment->DailyLimitCompleteDailyChallenge},
          {"LevelUp", seen.triggerCountTodayLevelUp, segment->DailyLimitLevelUp}})
        report += fmt::format("\n- {}: {} of {}", name, count, limit);
    return report;
}

// Those of the game's network, and pretended ones whose outcome the tester chooses.
class InterstitialAdsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<AdService> ads = ServiceManager::Get<AdService>();
        Ref<AdsPlacementService> placements = Project().AdsPlacementService;
        AddLiveLabel([this] { return log; });
        AddLabel("Segment: " + placements->InterstitialSegmentId());
        if (Ref<Player> player = Project().Player)  // the counts of an earlier day end with a new one's first question
            player->Model<AdsInterstitialDataModel>()->CheckDailyCap(InterstitialBreaks::WinLevel,
                                                                     placements->GetConfigurationForInterstitial());
        AddLiveLabel(InterstitialReport);
        AddToggle("Always at home", placements->ForceInterstitialAd,
                  [=](bool isOn) { placements->ForceInterstitialAd = isOn; });
        auto placement = AddChoice("Placement", Placements());
        AddHeading("Ad network: " + ads->ProviderString());
        AddButton("Request", [=, this] { ads->RequestInterstitialAd(OnAvailable(), OnRequestFailed()); });
        AddButton("Show", [=, this] {
            CloseDebugMenu();
            ads->ShowInterstitial(placement->GetSelectedValue(), Callbacks());
        });

        AddHeading("Pretended ads");
        AddToggle("Available to load", false, [this](bool isOn) { editor.AvailableAdForRequest = isOn; });
        AddToggle("Player clicks", false, [this](bool isOn) { editor.PlayerClickedOnInterstitial = isOn; });
        AddToggle("Show fails", false, [this](bool isOn) { editor.WasProviderErrorOnInterstitialShow = isOn; });
        AddTextField(editor.Name, [this](std::string name) { editor.Name = std::move(name); });
        AddButton("Request pretended ad", [this] { editor.RequestInterstitialAd(OnAvailable(), OnRequestFailed()); });
        AddButton("Show pretended ad",
                  [=, this] { editor.ShowInterstitialAd(placement->GetSelectedValue(), Callbacks()); });
        AddButton("Close pretended ad", [this] { editor.CloseInterstitialAd(); });
    }

    static std::vector<std::string> Placements() {  // the usual one, and those of the segments
        std::vector<std::string> ids = {InterstitialsSegmentModel().AdPlacementId};
        const auto settings =
            Project().GlobalRemoteSettingsProvider->GetDataModelCopy<AdvertsInterstitialSettingsModel>();
        for (const InterstitialsSegmentModel& segment : settings.Segments)
            if (std::ranges::count(ids, segment.AdPlacementId) == 0) ids.push_back(segment.AdPlacementId);
        return ids;
    }

    AdProvider::Callback Noting(std::string text) {
        return [self = Ref(this), text] {
            if (self) self->log = text;
        };
    }
    AdProvider::Callback OnAvailable() { return Noting("On interstitial ad available"); }
    AdProvider::Callback OnRequestFailed() { return Noting("The request has failed"); }
    InterstitialCallbacks Callbacks() {
        auto note = [this](const char* event) {
            return [self = Ref(this), event](const std::string& placement, const std::string& provider) {
                if (self)
                    self->log = fmt::format("{} with game placement ID: {} provided by {}", event, placement, provider);
            };
        };
        return {.onShow =
                    [self = Ref(this)](const AdImpressionData& impression) {
                        if (self) self->log = "On show with provider placement: " + impression.ProviderPlacementId;
                    },
                .onShowFailed = Noting("The show has failed"),
                .onClicked = note("On clicked"),
                .onClosed = note("On interstitial closed")};
    }

    std::string log = "Nothing was asked for yet.";
    EditorAdProvider editor;
};
DEBUG_PAGE(InterstitialAdsDebugPage);
