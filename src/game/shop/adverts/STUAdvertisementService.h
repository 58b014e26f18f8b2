#pragma once
#include "packages/adservice/AdService.h"

class Player;

// Shows one rewarded ad at a time, and remembers when each placement was watched.  Every show ends in one answer; what
// the network reports of it afterwards changes nothing more.
class STUAdvertisementService : public Tracked {
public:
    STUAdvertisementService(AdService& adService, Player& player);

    using Outcome = std::expected<bool, AdFailure>;  // whether it was watched to its reward
    using OnShown = std::function<void(const AdImpressionData& impression)>;
    Task<Outcome> ShowAd(std::string placement, OnShown onShown);
    bool IsAdAvailable(const std::string& placement) const { return adService.IsAvailable(placement); }

private:
    void OnShow(std::string placement, const AdImpressionData& impression);
    void OnFailure(std::string, AdFailure failure) { End(std::unexpected(failure)); }
    void OnCompletion(std::string placement, bool isRewarded);
    void End(Outcome outcome);

    struct Show {
        std::string placement;
        OnShown onShown;
        TaskSource<Outcome> outcome;
    };
    std::optional<Show> current;
    AdService& adService;
    Player& player;
};
