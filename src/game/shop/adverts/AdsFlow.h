#pragma once
#include "STUAdvertisementService.h"
#include "game/menu/IAdsFlow.h"

class AdsPlacementService;
class GlobalRemoteSettingsProvider;
class IMuteSwitches;

// What happens when the player wants to watch an ad: it waits for one that is not ready, silences the game while the ad
// runs, counts it, and says why there is none.  One ad at a time; the caller gives what the ad earns.
class AdsFlow : public IAdsFlow {
public:
    struct Surroundings {
        STUAdvertisementService& advertisements;
        AdsPlacementService& placements;
        Player& player;
        GlobalRemoteSettingsProvider& settings;
        IMuteSwitches& sounds;
        ConnectivityService& connectivity;
        // Asked before each ad, with its placement.  False: the player would rather not see it.
        std::function<Task<bool>(std::string)> askPermission;
    };
    explicit AdsFlow(const Surroundings& surroundings) : with(surroundings) {}

    bool IsAdAvailableForPlacement(const std::string& placement) const override;
    std::string InterstitialSegmentId() const override;
    void RequestAd(const std::string& placement, const std::string& context) override;
    Task<AdOutcome> TryShowAd(std::string placement, std::string context) override;

    Event<std::string, std::string> OnAdRequested;        // the placement and the context, as below
    Event<std::string, std::string, bool> OnAdShown;      // false: there was none to show, or the player gave up
    Event<std::string, std::string, bool> OnAdCompleted;  // whether it was watched to its end

    // ---- For testers ----
    STUAdvertisementService& Advertisements() const { return with.advertisements; }
    bool ForceAdNotAvailable = false;
    bool ForceAdSkip = false;  // the reward comes without the ad

private:
    Task<AdOutcome> FindAndShowAd(std::string placement, std::string context);
    void TellThatNoneIsShown(const std::string& placement, const std::string& context, AdFailure reason);
    void TellThatOneIsOver(const std::string& placement, const std::string& context, bool isWatched);
    bool CanExecuteAdShow(const std::string& placement) const;
    Task<bool> WaitForAd(std::string placement, std::string context);
    Task<bool> ExecuteAdShow(std::string placement, std::string context);
    void CountWatchedAd();

    const Surroundings with;
    bool isBusy = false;
};
