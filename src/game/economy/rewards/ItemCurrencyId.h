#pragma once
#include "base/Base.h"

// The item ids that rewards treat specially.
namespace ItemCurrencyId {
inline constexpr auto Coin = "Coin", Heart = "Heart", InfiniteLives = "InfiniteLives";
inline constexpr auto Avatar = "Avatar";      // a payout, but no item of the inventory
inline constexpr auto AdReward = "AdReward";  // of an event: an advert brings a random item

inline constexpr std::array AllUnlimitedResourceTimes = {"InfinitePreGameAreaBomb", "InfinitePreGameColorBomb",
                                                         "InfinitePreGameLineBomb"};
inline constexpr std::array AllTimeLimitedItems =
    std::apply([](auto... boosts) { return std::array{InfiniteLives, boosts...}; }, AllUnlimitedResourceTimes);
inline constexpr std::array AllBoosts = {"PreGameBoostAreaBomb", "PreGameBoostColorBomb", "PreGameBoostLineBomb",
                                         "InGameBoostShuffle",   "InGameBoostDamageCell", "InGameBoostDamageColumn",
                                         "InGameBoostDamageRow"};

// Whether the item is time-limited.  The quantity of such a payout is a number of seconds.
inline bool IsInfinite(std::string_view id) { return id.starts_with("Infinite"); }
}
