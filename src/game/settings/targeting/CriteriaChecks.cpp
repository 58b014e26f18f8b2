/*
 * Evaluates one ValidationCriteria against a player, either for a yes or no or for a report of
 * lines. Both entry points walk the same table of check groups: DoAllPass stops after a group that
 * failed, while AppendAllTo runs them all with report set. Results go through Check, which lowers
 * haveAllPassed and adds a line if a report is wanted. Nothing raises haveAllPassed again, so an
 * object serves one evaluation.
 */
#include "CriteriaChecks.h"

// The order is that of the report's lines. In DoAllPass it also decides what still runs: after a
// failure CheckBrowsing, which can throw, is not reached if it comes later.
const CriteriaChecks::Group CriteriaChecks::groups[] = {
    &CriteriaChecks::CheckAppAndTime,     &CriteriaChecks::CheckProgressAndItems,
    &CriteriaChecks::CheckLastPurchase,   &CriteriaChecks::CheckEndOfContentAndInstall,
    &CriteriaChecks::CheckPurchaseGroups, &CriteriaChecks::CheckRegionSaleAndIds,
    &CriteriaChecks::CheckAdsWatched,     &CriteriaChecks::CheckLevelsPlayed,
    &CriteriaChecks::CheckBrowsing,       &CriteriaChecks::CheckProductsAndOffers,
    &CriteriaChecks::CheckSpend};

// Keeps references, so rules, facts and player must outlive the object. A negative currentTime
// means now. A given one affects only the Start Time and End Time checks, because the behaviour
// windows are measured from facts.now().
CriteriaChecks::CriteriaChecks(const ValidationCriteria& rules, const IPlayerFacts& facts,
                               const PlayerTargeting::CachedData& player, std::int64_t currentTime)
    : rules(rules),
      facts(facts),
      player(player),
      currentTime(currentTime < 0 ? facts.now() : currentTime) {}

bool CriteriaChecks::DoAllPass() {
    for (Group group : groups)
        if (haveAllPassed) (this->*group)();
    return haveAllPassed;
}

void CriteriaChecks::AppendAllTo(ValidationCriteria::Report& lines) {
    // The pointer stays set after the call, and it also switches CheckAdsWatched to its detailed
    // form.
    report = &lines;
    for (Group group : groups) (this->*group)();
}

// ---- Kinds of checks ----

void CriteriaChecks::Check(const char* line, bool passes) {
    // One failure outlasts all later passes. A null line still counts towards the result.
    haveAllPassed &= passes;
    if (report && line) report->emplace_back(line, passes);
}

void CriteriaChecks::Check(const char* lineIfPasses, const char* lineIfFails, bool passes) {
    Check(passes ? lineIfPasses : lineIfFails, passes);
}

void CriteriaChecks::CheckBounds(const char* minimumLine, const char* maximumLine, std::int64_t value, int minimum,
                                 int maximum) {
    // Both bounds are inclusive and a negative one is not set, while 0 is a real bound. With
    // minimum 3 and maximum -1, a value of 2 fails the first line and passes the second.
    Check(minimumLine, minimum < 0 || value >= minimum);
    Check(maximumLine, maximum < 0 || value <= maximum);
}

void CriteriaChecks::CheckLists(const char* whiteLine, const char* blackLine, const std::string& value,
                                const std::vector<std::string>& whitelist, const std::vector<std::string>& blacklist,
                                bool applies) {
    // An empty whitelist admits any value. A value on both lists passes this line and fails the
    // next, so the blacklist wins.
    Check(whiteLine, !applies || whitelist.empty() || IsListed(whitelist, value));
    Check(blackLine, !applies || !IsListed(blacklist, value));
}

// ---- The checks, in their order ----

void CriteriaChecks::CheckAppAndTime() {
    Check("Version Range", rules.VersionRange.empty() || facts.appVersion.DoesMatchVersionRange(rules.VersionRange));
    if (rules.StoreVendors && !rules.StoreVendors->empty())
        Check("StoreVendors", facts.IsStoreVendorAmong(*rules.StoreVendors));
    else
        Check("No StoreVendors Criteria Set", true);
    // The start is inclusive and the end exclusive: with 100 and 200, the times 100 to 199 pass
    // both.
    Check("Start Time", rules.StartTime < 0 || currentTime >= rules.StartTime);
    Check("End Time", rules.EndTime < 0 || currentTime < rules.EndTime);
}

void CriteriaChecks::CheckProgressAndItems() {
    int sessions = player.currentSessionNumber;
    Check("Minimum Sessions", rules.MinSessions < 0 || sessions >= rules.MinSessions);
    // The text differs between pass and fail, which CheckBounds with its single line per bound
    // cannot express.
    Check("maximum Sessions", "Maximum Sessions", rules.MaxSessions < 0 || sessions <= rules.MaxSessions);
    CheckBounds("Minimum Level", "Maximum Level", player.currentLevel, rules.MinLevelReached, rules.MaxLevelReached);
    // The quantities are matched to ItemRules() by position alone, so the cache must hold at least
    // as many, in the same order; a shorter one would be read past its end.
    auto quantity = player.itemQuantities.begin();
    for (const ItemRule& item : ItemRules())
        CheckBounds(item.minimumLine, item.maximumLine, *quantity++, rules.*item.minimum, rules.*item.maximum);
}

void CriteriaChecks::CheckLastPurchase() {
    bool isSpender = facts.isSpender();
    Check("Must Be Spender", !rules.MustBeSpender || isSpender);
    Check("Must Be Non Spender", !rules.MustBeNonSpender || !isSpender);
    CheckBounds("Minimum Time Since Last Purchase", "Maximum Time Since Last Purchase", facts.TimeSinceLastPurchase(),
                rules.MinTimeSinceLastPurchase, rules.MaxTimeSinceLastPurchase);
    const auto& history = player.purchaseHistory;
    // back() is taken as the latest purchase, so the history must run from oldest to newest. The
    // test for an empty history comes first because back() on an empty container is undefined.
    Check("Last Item Purchased",
          rules.LastItemPurchased.empty() || (!history.empty() && history.back().productId == rules.LastItemPurchased));
}

void CriteriaChecks::CheckEndOfContentAndInstall() {
    CheckBounds("Minimum Levels From Eoc", "Maximum Levels From Eoc", player.currentLevelsFromEoC,
                rules.MinLevelsFromEoC, rules.MaxLevelsFromEoC);
    CheckBounds("Minimum Days Since Install", "Maximum Days Since Install", facts.DaysSinceInstall(),
                rules.MinDaysSinceInstall, rules.MaxDaysSinceInstall);
}

void CriteriaChecks::CheckPurchaseGroups() {
    if (const auto& group = rules.HighestPurchase; group && group->IsOn()) {
        // Narrowed to float like the bounds: 4.99 as a double differs from 4.99 as a float, and
        // would miss one of two bounds that are both 4.99.
        auto value = float(facts.highestPurchaseValue(group->TimeToLookBack, group->NumberOfLastPurchases));
        // The text names the failure while the flag tells whether the check passed: value 5
        // against minimum 3 gives this line with true.
        Check("Highest Purchase < Minimum Purchase Value", value >= group->MinPurchaseValue);
        Check("Highest Purchase > Maximum Purchase Value", value <= group->MaxPurchaseValue);
    } else {
        Check("Highest Purchase Not Set", true);
    }
    if (const auto& group = rules.AveragePurchase; group && group->IsOn()) {
        auto value = float(facts.averagePurchaseValue(group->TimeToLookBack, group->NumberOfLastPurchases));
        Check("Average Purchase < Minimum Purchase Value", value >= group->MinPurchaseValue);
        Check("Average Purchase > Maximum Purchase Value", value <= group->MaxPurchaseValue);
    } else {
        Check("Average Purchase Not Set", true);
    }
    if (const auto& group = rules.PurchaseCount; group && group->IsOn()) {
        int count = facts.purchaseCount(group->TimeToLookBack);
        Check("Purchase Count < Minimum Count", count >= group->MinCountValue);
        Check("Purchase Count > Maximum Count", count <= group->MaxCountValue);
    } else {
        Check("Purchase Count Not Set", true);
    }
}

void CriteriaChecks::CheckRegionSaleAndIds() {
    bool isInAClan = !player.clanId.empty();
    CheckLists("Device Region On Whitelist", "Device Region is not On Blacklist", facts.deviceRegion,
               rules.DeviceRegionWhitelist, rules.DeviceRegionBlacklist);
    Check("Must Have Sale On", !rules.MustHaveSaleOn || player.hasSaleOn);
    Check("Must Not Have Sale On", !rules.MustNotHaveSaleOn || !player.hasSaleOn);
    Check("Must Be In Any Clan", !rules.MustBeInAnyClan || isInAClan);
    Check("Must Not Be In Any Clan", !rules.MustNotBeInAnyClan || !isInAClan);
    CheckLists("Player GM ID On Whitelist", "Player GM ID is not On Blacklist", player.playerGmId,
               rules.PlayerGmIdWhitelist, rules.PlayerGmIdBlacklist);
    // Without a clan neither list applies, so a clan whitelist alone does not demand membership;
    // MustBeInAnyClan does.
    CheckLists("Clan ID On Whitelist", "Clan ID is not On Blacklist", player.clanId, rules.ClanIdWhitelist,
               rules.ClanIdBlacklist, isInAClan);
}

void CriteriaChecks::CheckAdsWatched() {
    const auto& rule = rules.AdWatchBehaviour;
    if (!rule) return;
    int count = rule->Count(facts);
    // The report does not know that a maximum of 0 lets a player without ads pass.
    if (!report) return Check(nullptr, rule->Allows(count));
    if (rule->MinRewardAdsWatched != -1)
        Check("Minimum number of ads watched met", "Minimum number of ads watched not met",
              count >= rule->MinRewardAdsWatched);
    if (rule->MaxRewardAdsWatched != -1)
        Check("Less than the Maximum number of ads watched met", "Less than the Maximum number of ads watched not met",
              count < rule->MaxRewardAdsWatched);
}

void CriteriaChecks::CheckLevelsPlayed() {
    const auto& rule = rules.LevelPlayBehaviour;
    if (!rule) return;
    int count = rule->Count(facts);
    // The minimum is inclusive and the maximum exclusive: with 2 and 5, counts of 2, 3 and 4 pass.
    // A bound of -1 adds no line.
    if (rule->MinLevelsPlayed != -1)
        Check("Minimum number of levels completed met", "Minimum number of levels completed watched not met",
              count >= rule->MinLevelsPlayed);
    if (rule->MaxLevelsPlayed != -1)
        Check("Less than the Maximum number of levels completed met",
              "Less than the Maximum number of levels completed not met", count < rule->MaxLevelsPlayed);
}

void CriteriaChecks::CheckBrowsing() {
    if (!rules.BrowsingBehaviours) return;
    // A record without its list ends the evaluation with an exception, whereas an empty list
    // passes.
    if (!rules.BrowsingBehaviours->Behaviours) throw DataError("BrowsingBehaviours has no Behaviours");
    for (const BrowsingBehaviour& rule : *rules.BrowsingBehaviours->Behaviours) {
        int count = rule.Count(facts);
        if (rule.MinTimesViewed != -1)
            Check("Minimum number of sales times viewed met", "Minimum number of sales times viewed not met",
                  count >= rule.MinTimesViewed);
        if (rule.MaxTimesViewed != -1)
            Check("Less than the Maximum number of sales times viewed met",
                  "Less than the Maximum number of sales times viewed not met", count < rule.MaxTimesViewed);
    }
}

void CriteriaChecks::CheckProductsAndOffers() {
    auto hasPurchased = [&](const std::string& id) {
        return std::ranges::find(player.purchaseHistory, id, &IPlayerFacts::Purchase::productId)
               != player.purchaseHistory.end();
    };
    // In this group the report gets lines only for failures, one for each offending id, and the
    // text does not say which id.
    for (const std::string& id : rules.RequiredPurchases)
        if (!hasPurchased(id)) Check("Missing Required Purchase", false);
    for (const std::string& id : rules.ForbiddenPurchases)
        if (hasPurchased(id)) Check("Forbidden Purchase Found", false);
    for (const std::string& id : rules.ForbiddenRejectedOffers)
        if (facts.hasRejectedOffer(id)) Check("Forbidden rejected offer found", false);
}

void CriteriaChecks::CheckSpend() {
    const auto& rule = rules.PurchaseBehaviour;
    if (!rule || player.purchaseHistory.empty()) return;
    double spend = rule->Spend(player.purchaseHistory, facts.now());
    // Spend adds up only purchases inside the window, so a buyer whose purchases all lie outside
    // it has 0 and fails even a minimum of 0, which is exclusive.
    Check("Minimum spend IAPs met", "Minimum spend IAPs not met",
          rule->MinPurchases == -1 || spend > rule->MinPurchases);
    Check("Maximum spend IAPs met", "Maximum spend IAPs not met",
          rule->MaxPurchases == -1 || spend <= rule->MaxPurchases);
}
