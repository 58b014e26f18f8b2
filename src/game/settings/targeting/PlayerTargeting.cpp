/*
 * Answers whether the player fits a record, either as one yes or no or as a list of named
 * outcomes. Both ways first get the shared snapshot and then hand it to CriteriaChecks along with
 * the live facts. Before IsInitialised is set they return early and read nothing about the player.
 */
#include "PlayerTargeting.h"

#include "CriteriaChecks.h"

bool PlayerTargeting::IsValid(const ValidationCriteria& rules, bool forceUpdateCache, std::int64_t currentTime) {
    if (!IsInitialised) return false;
    bool isValid = false;
    Guard("targeting rules",
          [&] { isValid = CriteriaChecks(rules, facts, Snapshot(forceUpdateCache), currentTime).DoAllPass(); });
    return isValid;
}

ValidationCriteria::Report PlayerTargeting::ValidationList(const ValidationCriteria& rules, bool forceUpdateCache,
                                                           std::int64_t currentTime) {
    ValidationCriteria::Report report = {{"IsInitialised", IsInitialised}};
    if (!IsInitialised) return report;
    try {
        const CachedData& player = Snapshot(forceUpdateCache);
        // Reached only when the snapshot could be had, so a report without this entry failed while
        // reading the player.
        report.emplace_back("Updating Cache", true);
        CriteriaChecks(rules, facts, player, currentTime).AppendAllTo(report);
    } catch (const std::exception& error) {
        Log(LogLevel::Error, fmt::format("ValidationCriteria exception: {}", error.what()));
        // Outcomes that were appended before the exception stay in the report, and this entry
        // comes after them.
        report.emplace_back(fmt::format("Exception thrown: {}", error.what()), false);
    }
    return report;
}

const PlayerTargeting::CachedData& PlayerTargeting::Snapshot(bool forceUpdateCache) {
    // Any other second counts, not only a later one: the server's time can set the clock back.
    bool isWanted = forceUpdateCache || ForceUpdateNextUpdate;
    // The first call always reads. After that a snapshot taken at 100 is kept for a forced call at
    // 100, and replaced by one at 99 or 101.
    if (!cachedData || (isWanted && cachedData->timeLastUpdated != facts.now())) cachedData = ReadPlayer();
    // Cleared only after the read, so a fact that throws leaves the request standing for the next
    // evaluation.
    ForceUpdateNextUpdate = false;
    return *cachedData;
}

PlayerTargeting::CachedData PlayerTargeting::ReadPlayer() const {
    // Without an end-of-content barrier the distance becomes INT_MAX, which no bound of a rule can
    // exceed.
    CachedData player = {.timeLastUpdated = facts.now(),
                         .currentSessionNumber = facts.sessionNumber(),
                         .currentLevel = facts.level(),
                         .currentLevelsFromEoC = facts.LevelsFromEndOfContent().value_or(INT_MAX),
                         .hasSaleOn = facts.hasActiveSale(),
                         .clanId = facts.clanId(),
                         .playerGmId = facts.playerGmId(),
                         .purchaseHistory = facts.purchaseHistory()};
    // Asks for each row's item and stores the answers in row order. Both arrays have itemRuleCount
    // elements, so the output can't overrun.
    std::ranges::transform(ItemRules(), player.itemQuantities.begin(), facts.itemQuantity, &ItemRule::item);
    return player;
}
