/*
 * Keeps a time-limited item as its end time in the inventory, so extending, clearing and querying
 * it are all sums on that one quantity and the clock.
 */
#include "UnlimitedResourcesHelper.h"

#include "game/framework/time/TimeUtils.h"

namespace UnlimitedResourcesHelper {
int QuantityToExtend(const IPlayerInventory& inventory, const std::string& item, int seconds) {
    // With the clock at 1000, an end of 400 and 60 seconds, newEnd is 1060 and the result 660,
    // which lifts the quantity to 1060. An end of 1500 gives 60. A negative duration counts as 0.
    const std::int64_t end = inventory.GetQuantity(item);
    const std::int64_t newEnd = std::max(end, TimeUtils::GetUtcNow()) + std::max(seconds, 0);
    return int(std::min<std::int64_t>(newEnd, std::numeric_limits<int>::max()) - end);
}

void AddInfiniteResource(IPlayerInventory& inventory, const std::string& item, int seconds) {
    inventory.Add(item, QuantityToExtend(inventory, item, seconds));
}

void ResetInfiniteResource(IPlayerInventory& inventory, const std::string& item) {
    if (int end = inventory.GetQuantity(item); end > 0) inventory.TryTake(item, end);
}

Duration GetInfiniteResourceTimeRemaining(const IPlayerInventory& inventory, const std::string& item) {
    return std::chrono::seconds(std::max<std::int64_t>(inventory.GetQuantity(item) - TimeUtils::GetUtcNow(), 0));
}

bool IsInfiniteResourceActive(const IPlayerInventory& inventory, const std::string& item) {
    return GetInfiniteResourceTimeRemaining(inventory, item) > 0s;
}
}
