/*
 * Reports the player's sales and advert state as analytics properties. The constructor listens for
 * ad requests and for the network's answers and keeps the time of the latest of each, which
 * GetUserProperties reads out together with the interstitial segment and the seen sales.
 */
#include "ShopUserProperties.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/shop/adverts/AdsFlow.h"
#include "game/shop/adverts/AdsPlacementService.h"
#include "game/shop/sales/SalesDataModel.h"

ShopUserProperties::ShopUserProperties(const Player& player, const AdsPlacementService& placements, AdsFlow& adverts,
                                       AdService& network)
    : player(player),
      placements(placements) {
    adverts.OnAdRequested.Add(this, [this] { lastRequest = TimeUtils::GetDateTimeUtcNow(); });
    network.onAvailable.Add(this, [this] { lastAnswer = TimeUtils::GetDateTimeUtcNow(); });
}

Json ShopUserProperties::GetUserProperties() const {
    // Gaps are sent as text: "NULL" for an empty segment id, "NA" for a time when nothing has
    // happened yet.
    auto orNone = [](const std::string& text, const char* none) { return text.empty() ? none : text; };
    auto time = [](std::optional<DateTime> moment) { return moment ? TimestampForAnalytics(*moment) : "NA"; };
    return {{"interstitial_segment_id", orNone(placements.InterstitialSegmentId(), "NULL")},
            {"seen_sales", PrintJson(player.Model<SalesDataModel>()->SeenSales)},
            {"last_ad_requested_timestamp", time(lastRequest)},
            {"last_ad_received_timestamp", time(lastAnswer)}};
}
