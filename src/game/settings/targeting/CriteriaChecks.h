#pragma once
#include "PlayerTargeting.h"

// One evaluation of a ValidationCriteria.  The answer and the testers' report come from the same checks.
class CriteriaChecks {
public:
    CriteriaChecks(const ValidationCriteria& rules, const IPlayerFacts& facts,
                   const PlayerTargeting::CachedData& player, std::int64_t currentTime);

    bool DoAllPass();  // stops after the first group of checks with a failure
    void AppendAllTo(ValidationCriteria::Report& lines);

private:
    using Group = void (CriteriaChecks::*)();
    static const Group groups[];

    void CheckAppAndTime();
    void CheckProgressAndItems();
    void CheckLastPurchase();
    void CheckEndOfContentAndInstall();
    void CheckPurchaseGroups();
    void CheckRegionSaleAndIds();
    void CheckAdsWatched();
    void CheckLevelsPlayed();
    void CheckBrowsing();
    void CheckProductsAndOffers();
    void CheckSpend();

    void Check(const char* line, bool passes);  // no line: not in the report
    void Check(const char* lineIfPasses, const char* lineIfFails, bool passes);
    void CheckBounds(const char* minimumLine, const char* maximumLine, std::int64_t value, int minimum, int maximum);
    void CheckLists(const char* whiteLine, const char* blackLine, const std::string& value,
                    const std::vector<std::string>& whitelist, const std::vector<std::string>& blacklist,
                    bool applies = true);

    const ValidationCriteria& rules;
    const IPlayerFacts& facts;
    const PlayerTargeting::CachedData& player;
    const std::int64_t currentTime;
    ValidationCriteria::Report* report = nullptr;
    bool haveAllPassed = true;
};
