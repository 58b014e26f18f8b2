/*
 * Limits rating prompts by the times of earlier ones, kept in device storage.
 */
#include "RateUsService.h"

RateUsService::RateUsService(DataStoreManager& stores, RateUsProvider provider, std::function<DateTime()> utcNow)
    : stores(stores),
      provider(std::move(provider)),
      utcNow(std::move(utcNow)) {
    stores.RegisterDeviceStorage<RateUsDataStore>();
}

void RateUsService::ShowInAppReviewPopup(bool force) {
    auto& prompts = stores.Get<RateUsDataStore>()->RecentIarInvokeTimestamps;
    const DateTime now = utcNow();
    // A prompt exactly 365 days old no longer counts. Forced prompts are stored too, so they use
    // up the allowance of the unforced ones.
    std::erase_if(prompts, [&](std::int64_t prompt) { return now - DateTime{prompt} >= inAppReviewsTimeSpan; });
    const bool isShown = force || prompts.size() < inAppReviewsLimit;
    if (isShown) prompts.push_back(now.ticks);
    stores.Commit<RateUsDataStore>();
    if (isShown) provider.ShowInAppReviewPopup();
}
