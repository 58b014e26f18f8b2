#pragma once
#include "AdProvider.h"

// Pretends to be a network, with fixed delays and outcomes that a tester chooses.  Its rewarded ads are shown and never
// completed, so only the debug pages can use it.
class EditorAdProvider : public AdProvider {
public:
    static constexpr double secondsOfRequest = 3, secondsUntilShown = 2;

    // ---- The outcomes ----
    std::string Name = "STU Ad Provider";
    bool AvailableAdForRequest = false;  // the next interstitial finds an ad
    bool PlayerClickedOnInterstitial = false, WasProviderErrorOnInterstitialShow = false;
    std::map<std::string, std::string> impressions;  // by the network's id of the ad
    double secondsOfInterstitialRequest = 0;
    void CloseInterstitialAd() { CallIfAny(interstitial.onClosed, placementId, Name); }

    std::string ProviderName() const override { return Name; }
    void Initialise(const std::vector<std::string>&) override {}
    void RequestAd(const std::string& adId) override { (void)Request(adId); }
    bool CheckAndShowAd(const std::string& adId) override;
    void RequestAndShowAd(const std::string& adId) override { (void)RequestAndShow(adId); }
    bool IsAvailable(const std::string&) const override { return isAvailable; }
    bool IsRequesting() const override { return isRequesting; }
    bool IsShowing() const override { return isShowing; }

private:
    Task<> Request(std::string adId);
    Task<> FakeShowAd(std::string adId);
    Task<> RequestAndShow(std::string adId);
    void LoadInterstitial() override;
    Task<> EndRequestLater();
    void ShowInterstitial(const std::string& adId) override;

    bool isAvailable = false, isRequesting = false, isShowing = false;
    std::string placementId;  // of the last interstitial
};
