#pragma once
#include "packages/Datastores/DataStoreManager.h"
#include "packages/services/ServiceManager.h"

struct RateUsDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.RateUs.DataStores.RateUsDataStore";
    std::vector<std::int64_t> RecentIarInvokeTimestamps;  // ticks, as DateTime has them
    void Describe(Fields& fields) override { fields("RecentIarInvokeTimestamps", RecentIarInvokeTimestamps); }
};

// The store, as far as ratings go.
struct RateUsProvider {
    std::function<void()> ShowInAppReviewPopup, OpenStorePage;
};

// Asks the player to rate the game: by the store's own prompt, three times a year at most, or on the game's page there.
class RateUsService : public IService {
public:
    static constexpr std::size_t inAppReviewsLimit = 3;
    static constexpr Duration inAppReviewsTimeSpan = 365 * 24h;

    RateUsService(DataStoreManager& stores, RateUsProvider provider, std::function<DateTime()> utcNow);
    void ShowInAppReviewPopup(bool force = false);  // past the limit, for testers
    void OpenStorePage() { provider.OpenStorePage(); }

private:
    DataStoreManager& stores;
    const RateUsProvider provider;
    const std::function<DateTime()> utcNow;
};
