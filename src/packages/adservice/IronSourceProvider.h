#pragma once
#include "AdProvider.h"
#include "IIronSource.h"
#include "packages/BuildManager/Build.h"

// The app's keys at the ad network, one for each store: data/VantrelPlugins/IronSourceConfig.json.
struct IronSourceSettings {
    struct VendorIdsSettings {
        std::string gpId, amazonId, appleId;
        void Describe(Fields& fields) {
            fields("gpId", gpId);
            fields("amazonId", amazonId);
            fields("appleId", appleId);
        }
    } ironSourceIds;
    void Describe(Fields& fields) { fields("ironSourceIds", ironSourceIds); }

    const std::string* KeyFor(StoreVendor store) const;  // null: the network does not serve that store
};

// The ad network of the game.  What its library reports from other threads waits until the next Update.
class IronSourceProvider : public AdProvider {
public:
    IronSourceProvider(IIronSource& library, const IronSourceSettings& settings)
        : library(library),
          settings(settings) {}

    std::string ProviderName() const override { return "ironsource"; }
    void Initialise(const std::vector<std::string>& adIds) override;
    void Update(float) override;
    void SetUserId(const std::string& playerId) override { library.SetUserId(playerId); }
    void SetGdprConsent(bool hasConsent) override { library.SetConsent(hasConsent); }
    void ShowTestSuite() override { library.LaunchTestSuite(); }
    void RequestAndShowAd(const std::string& adId) override;
    bool IsAvailable(const std::string&) const override { return library.IsRewardedVideoAvailable(); }

private:
    void LoadInterstitial() override { library.LoadInterstitial(); }
    void ShowInterstitial(const std::string& adId) override;
    void Handle(const IronSourceProviderEvent& event);
    void TellImpression(const Json& record);

    // Shared with the library, whose threads may outlive this object.
    struct Events {
        std::mutex mutex;
        std::vector<IronSourceProviderEvent> arrived;
    };
    const std::shared_ptr<Events> events = std::make_shared<Events>();
    IIronSource& library;
    const IronSourceSettings settings;
    std::string showingProviderAdId, showingInterstitialPlacementId;
    bool rewarded = false;
    bool isInterstitialLatest = false;  // the next impression is that of the show that was started last
};
