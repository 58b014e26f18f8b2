#pragma once
// The rules of a ValidationCriteria by name.  A rule's name in the record's JSON is also its key in the validators'
// table, so reading the record and converting it walk the same list.
#include "ValidationCriteria.h"

// The bounds on one item of the inventory.
struct ItemRule {
    std::string item;
    const char *minimumKey, *maximumKey;
    int ValidationCriteria::*minimum, ValidationCriteria::*maximum;
    const char *minimumLine = nullptr, *maximumLine = nullptr;  // in the testers' report, which leaves out boosts
};
inline constexpr std::size_t itemRuleCount = 9;
const std::array<ItemRule, itemRuleCount>& ItemRules();

// Calls visit(name, member) for each rule that is checked.
void ForEachRule(auto& rules, auto&& visit) {
    visit("VersionRange", rules.VersionRange);
    visit("StoreVendors", rules.StoreVendors);
    visit("StartTime", rules.StartTime);
    visit("EndTime", rules.EndTime);
    visit("MinSessions", rules.MinSessions);
    visit("MaxSessions", rules.MaxSessions);
    visit("MinLevelReached", rules.MinLevelReached);
    visit("MaxLevelReached", rules.MaxLevelReached);
    for (const ItemRule& rule : ItemRules()) {
        visit(rule.minimumKey, rules.*rule.minimum);
        visit(rule.maximumKey, rules.*rule.maximum);
    }
    visit("MustBeSpender", rules.MustBeSpender);
    visit("MustBeNonSpender", rules.MustBeNonSpender);
    visit("MinTimeSinceLastPurchase", rules.MinTimeSinceLastPurchase);
    visit("MaxTimeSinceLastPurchase", rules.MaxTimeSinceLastPurchase);
    visit("LastItemPurchased", rules.LastItemPurchased);
    visit("MinLevelsFromEoC", rules.MinLevelsFromEoC);
    visit("MaxLevelsFromEoC", rules.MaxLevelsFromEoC);
    visit("MinDaysSinceInstall", rules.MinDaysSinceInstall);
    visit("MaxDaysSinceInstall", rules.MaxDaysSinceInstall);
    visit("HighestPurchase", rules.HighestPurchase);
    visit("AveragePurchase", rules.AveragePurchase);
    visit("PurchaseCount", rules.PurchaseCount);
    visit("DeviceRegionWhitelist", rules.DeviceRegionWhitelist);
    visit("DeviceRegionBlacklist", rules.DeviceRegionBlacklist);
    visit("MustHaveSaleOn", rules.MustHaveSaleOn);
    visit("MustNotHaveSaleOn", rules.MustNotHaveSaleOn);
    visit("MustBeInAnyClan", rules.MustBeInAnyClan);
    visit("MustNotBeInAnyClan", rules.MustNotBeInAnyClan);
    visit("PlayerGmIdWhitelist", rules.PlayerGmIdWhitelist);
    visit("PlayerGmIdBlacklist", rules.PlayerGmIdBlacklist);
    visit("ClanIdWhitelist", rules.ClanIdWhitelist);
    visit("ClanIdBlacklist", rules.ClanIdBlacklist);
    visit("AdWatchBehaviour", rules.AdWatchBehaviour);
    visit("LevelPlayBehaviour", rules.LevelPlayBehaviour);
    visit("BrowsingBehaviours", rules.BrowsingBehaviours);
    visit("RequiredPurchases", rules.RequiredPurchases);
    visit("ForbiddenPurchases", rules.ForbiddenPurchases);
    visit("PurchaseBehaviour", rules.PurchaseBehaviour);
    visit("ForbiddenRejectedOffers", rules.ForbiddenRejectedOffers);
}

inline bool IsListed(const std::vector<std::string>& list, const std::string& value) {
    return std::ranges::find(list, value) != list.end();
}
