/*
 * Gathers facts about a player into one flat JSON object. Progress and play time come from the
 * player, the level library and the behaviour model, while the purchase figures are worked out in
 * one pass over the history.
 */
#include "PlayerUserProperties.h"

#include "game/framework/time/TimeUtils.h"
#include "game/match/LevelLibrary.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/purchases/PurchaseHistoryModel.h"

// A purchase of 5 made twenty days ago and one of 2 made three days ago give a total of 7, a
// recent sum of 2 and a highest of 5.
static void AddPurchases(Json& properties, const std::vector<PurchaseHistoryEntry>& purchases,
                         std::int64_t firstBootDate) {
    const std::int64_t twoWeeksAgo = TimeUtils::GetUtcNow() - 2 * TimeUtils::kWeekinSeconds;
    double total = 0, recent = 0, highest = 0;
    int numberOfRecent = 0;
    // Starts from a real time, because a minimum that began at -1 would stay there. The history
    // needs no order.
    std::int64_t first = purchases.empty() ? -1 : purchases.front().time;
    for (const PurchaseHistoryEntry& purchase : purchases) {
        total += purchase.value;
        highest = std::max(highest, purchase.value);
        first = std::min(first, purchase.time);
        // A purchase exactly fourteen days old is no longer recent.
        if (purchase.time <= twoWeeksAgo) continue;
        recent += purchase.value;
        ++numberOfRecent;
    }
    properties["total_revenue"] = total;
    properties["total_revenue_last_14_days"] = recent;
    properties["total_iaps"] = purchases.size();
    properties["total_iaps_last_14_days"] = numberOfRecent;
    properties["highest_usd_purchase"] = highest;
    properties["time_to_first_iap"] = first - firstBootDate;
}

Json PlayerUserProperties::GetUserProperties() const {
    const PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    Json properties = {{"furthest_level", player.ReachedLevel()},
                       {"max_level", levels.GetLevelCount()},
                       {"day", behaviour.DaysSinceInstall()},
                       {"in_app_time", behaviour.TotalPlayTime()},
                       {"iap_conversion_level", behaviour.LevelOfFirstPurchase}};
    AddPurchases(properties, player.Model<PurchaseHistoryModel>()->PurchaseHistory, behaviour.FirstBootDate);
    return properties;
}
