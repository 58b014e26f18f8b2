// Try out the ad service without the game around it.
#include "game/framework/Refs.h"
#include "game/menu/AdPlacements.h"
#include "game/shop/adverts/AdsPlacementService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/adservice/AdService.h"
#include "packages/adservice/EditorAdProvider.h"
#include "packages/adservice/TestAdNetwork.h"

class RewardedAdsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<AdService> ads = ServiceManager::Get<AdService>();
        Ref<TestAdNetwork> network = ServiceManager::Get<TestAdNetwork>();
        AddLabel("Ad network: " + ads->ProviderString());
        AddToggle("Has fill", network->hasFill, [=](bool hasFill) { network->hasFill = hasFill; });
        AddToggle("Fails to show", network->failsToShow, [=](bool fails) { network->failsToShow = fails; });
        AddToggle("Log failures", ads->EnableDebug, [=](bool isOn) { ads->EnableDebug = isOn; });
        AddLiveLabel([=] { return fmt::format("Is Available: {}", network->IsRewardedVideoAvailable()); });
        auto placement = AddChoice("Placement", {std::begin(AdPlacements::All), std::end(AdPlacements::All)});
        AddButton("Request and show", [=, this] {
            ads->TryRequestAndShow(placement->GetSelectedValue(),
                                   [this](auto& id) { log = "On no internet connection: " + id; });
        });
        AddButton("Show test suite", [=] { ads->ShowTestSuite(); });
        AddButton("Grant consent", [=] { ads->SetGdprConsent(true); });
        AddButton("Revoke consent", [=] { ads->SetGdprConsent(false); });
        AddLiveLabel([this] { return log; });
        ListenTo(*ads);
    }

    // The page opens more than once.
    void ListenTo(AdService& ads) {
        if (std::exchange(isListening, true)) return;
        ads.onShow.Add(this, &RewardedAdsDebugPage::OnShow);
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

    std::string log;
    bool isListening = false;
};
DEBUG_PAGE(RewardedAdsDebugPage);

// Those of the game's network, and pretended ones whose outcome the tester chooses.
class InterstitialAdsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<AdService> ads = ServiceManager::Get<AdService>();
        Ref<AdsPlacementService> placements = Project().AdsPlacementService;
        const std::string placement = InterstitialsSegmentModel().AdPlacementId;
        AddLiveLabel([this] { return log; });
        AddLabel("Segment: " + placements->InterstitialSegmentId());
        AddToggle("Always at home", placements->ForceInterstitialAd,
                  [=](bool isOn) { placements->ForceInterstitialAd = isOn; });
        AddHeading("Ad network: " + ads->ProviderString());
        AddButton("Request", [=, this] { ads->RequestInterstitialAd(OnAvailable(), OnRequestFailed()); });
        AddButton("Show", [=, this] { ads->ShowInterstitial(placement, Callbacks()); });

        AddHeading("Pretended ads");
        AddToggle("Available to load", false, [this](bool isOn) { editor.AvailableAdForRequest = isOn; });
        AddToggle("Player clicks", false, [this](bool isOn) { editor.PlayerClickedOnInterstitial = isOn; });
        AddToggle("Show fails", false, [this](bool isOn) { editor.WasProviderErrorOnInterstitialShow = isOn; });
        AddTextField(editor.Name, [this](std::string name) { editor.Name = std::move(name); });
        AddButton("Request pretended ad", [this] { editor.RequestInterstitialAd(OnAvailable(), OnRequestFailed()); });
        AddButton("Show pretended ad", [=, this] { editor.ShowInterstitialAd(placement, Callbacks()); });
        AddButton("Close pretended ad", [this] { editor.CloseInterstitialAd(); });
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
