/*
 * Counts what a player did inside a time window, for rules on watched ads, finished levels and
 * viewed sales. Each Count takes its times or views and the present moment from IPlayerFacts and
 * lets BehaviourWindow::Contains pick those that fall in the window. The Describe methods bind the
 * records' fields to their data keys.
 */
#include "BehaviourRules.h"

#include "IPlayerFacts.h"

bool BehaviourWindow::Contains(std::int64_t time, std::int64_t now) const {
    if (!IsLimited()) return true;
    // StartTime takes precedence over LastActiveDaysToCheck. Both ends are inclusive: a window of
    // 100 to 200 holds 100 and 200 alike.
    if (StartTime != -1) return time >= StartTime && time <= (EndTime == -1 ? now : EndTime);
    // The cast makes the multiplication 64 bits wide, so a large number of days does not overflow
    // an int.
    return time >= now - std::int64_t(LastActiveDaysToCheck) * TimeUtils::kDayInSeconds;
}

static int CountInWindow(const BehaviourWindow& window, const std::vector<std::int64_t>& times, std::int64_t now) {
    return int(std::ranges::count_if(times, [&](std::int64_t time) { return window.Contains(time, now); }));
}

int AdWatchBehaviour::Count(const IPlayerFacts& facts) const {
    return CountInWindow(*this, facts.rewardedAdTimes(), facts.now());
}

bool AdWatchBehaviour::Allows(int count) const {
    // A maximum of 0 becomes the exclusive maximum 1, so only a count of 0 can pass; a maximum of
    // 3 admits up to 2.
    return IsCountWithin(count, MinRewardAdsWatched, MaxRewardAdsWatched == 0 ? 1 : MaxRewardAdsWatched);
}

int LevelPlayBehaviour::Count(const IPlayerFacts& facts) const {
    return CountInWindow(*this, facts.levelCompletionTimes(), facts.now());
}

int BrowsingBehaviour::Count(const IPlayerFacts& facts) const {
    std::int64_t now = facts.now();
    return int(std::ranges::count_if(facts.saleViews(), [&](const IPlayerFacts::SaleView& view) {
        return !IsLimited() || (view.productId == ProductId && Contains(view.time, now));
    }));
}

// ---- Their fields ----

void PurchaseGroup::Describe(Fields& fields) {
    fields("TimeToLookBack", TimeToLookBack);
    fields("NumberOfLastPurchases", NumberOfLastPurchases);
    fields("MinPurchaseValue", MinPurchaseValue);
    fields("MaxPurchaseValue", MaxPurchaseValue);
}

void CountGroup::Describe(Fields& fields) {
    fields("TimeToLookBack", TimeToLookBack);
    fields("MinCountValue", MinCountValue);
    fields("MaxCountValue", MaxCountValue);
}

void BehaviourWindow::Describe(Fields& fields) {
    fields("StartTime", StartTime);
    fields("EndTime", EndTime);
    fields("LastActiveDaysToCheck", LastActiveDaysToCheck);
}

void AdWatchBehaviour::Describe(Fields& fields) {
    // Describe is not virtual and hides the base version, so the window's keys would be left out
    // without this call.
    BehaviourWindow::Describe(fields);
    fields("MinRewardAdsWatched", MinRewardAdsWatched);
    fields("MaxRewardAdsWatched", MaxRewardAdsWatched);
}

void LevelPlayBehaviour::Describe(Fields& fields) {
    BehaviourWindow::Describe(fields);
    fields("MinLevelsPlayed", MinLevelsPlayed);
    fields("MaxLevelsPlayed", MaxLevelsPlayed);
}

void BrowsingBehaviour::Describe(Fields& fields) {
    BehaviourWindow::Describe(fields);
    fields("ProductId", ProductId);
    fields("MinTimesViewed", MinTimesViewed);
    fields("MaxTimesViewed", MaxTimesViewed);
}

void PurchaseBehaviour::Describe(Fields& fields) {
    BehaviourWindow::Describe(fields);
    fields("MinPurchases", MinPurchases);
    fields("MaxPurchases", MaxPurchases);
}
