#pragma once
#include "IIronSource.h"

// Stands in for the ad network's library.  Its ad is a page that says what it is, and its events come from another
// thread, as the library's do.  There is always an ad, unless a tester says otherwise.
class TestAdNetwork : public IIronSource {
public:
    struct Ad {
        bool isRewarded;
        std::function<void()> onClicked;
        std::function<void(bool isWatched)> onClosed;  // exactly once
    };
    std::function<void(Ad ad)> showPage;  // without it every show fails

    // ---- For testers ----
    bool hasFill = true, failsToShow = false;
    double secondsToLoad = 1;  // an interstitial, and the next rewarded ad after one was shown
    int shown = 0;             // ads in this run

    void Init(const std::string&, OnEvent newOnEvent) override { onEvent = std::move(newOnEvent); }
    void SetUserId(const std::string&) override {}
    void SetConsent(bool) override {}
    void LaunchTestSuite() override { Log(LogLevel::Info, "The test ad network has no test suite."); }
    bool IsRewardedVideoAvailable() const override { return onEvent && hasFill && !isShowing && !isLoading; }
    void ShowRewardedVideo(const std::string& placementName) override;
    void LoadInterstitial() override;
    void ShowInterstitial(const std::string& placementName) override;

private:
    using Events = std::vector<IronSourceProviderEvent>;
    void Raise(Events events) const;
    void Show(const std::string& placementName, bool isRewarded);
    void OnClosed(const std::string& placementName, bool isRewarded, bool isWatched);
    Task<> LoadNextRewardedVideo();
    Task<> EndLoadingInterstitial();

    OnEvent onEvent;
    bool isShowing = false, isLoading = false;
};
