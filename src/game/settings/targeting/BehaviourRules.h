#pragma once
// The rules that look back over what the player did.  Both rule engines share these records.
#include "base/Base.h"

struct IPlayerFacts;

// In the two groups a bound of -1 is a real bound: a group that is on must set both.
struct PurchaseGroup {
    int TimeToLookBack = -1, NumberOfLastPurchases = -1;
    float MinPurchaseValue = -1, MaxPurchaseValue = -1;

    bool IsOn() const { return TimeToLookBack > 0 || NumberOfLastPurchases > 0; }
    void Describe(Fields& fields);
};

struct CountGroup {
    int TimeToLookBack = -1;
    int MinCountValue = -1, MaxCountValue = -1;

    bool IsOn() const { return TimeToLookBack > 0; }
    void Describe(Fields& fields);
};

// The time in which a behaviour counts: from StartTime to EndTime or now, or else the last days.  An EndTime without a
// StartTime leaves all time.  In behaviours only -1 means "not set".
struct BehaviourWindow {
    std::int64_t StartTime = -1, EndTime = -1;
    int LastActiveDaysToCheck = -1;

    bool IsLimited() const { return StartTime != -1 || (LastActiveDaysToCheck != -1 && EndTime == -1); }
    bool Contains(std::int64_t time, std::int64_t now) const;
    void Describe(Fields& fields);
};

struct AdWatchBehaviour : BehaviourWindow {
    int MinRewardAdsWatched = -1, MaxRewardAdsWatched = -1;  // the maximum is exclusive, but 0 means "no ads"

    int Count(const IPlayerFacts& facts) const;
    bool Allows(int count) const;
    void Describe(Fields& fields);
};

struct LevelPlayBehaviour : BehaviourWindow {
    int MinLevelsPlayed = -1, MaxLevelsPlayed = -1;  // the maximum is exclusive

    int Count(const IPlayerFacts& facts) const;
    void Describe(Fields& fields);
};

struct BrowsingBehaviour : BehaviourWindow {
    std::string ProductId;                         // without a window the views of all products count
    int MinTimesViewed = -1, MaxTimesViewed = -1;  // the maximum is exclusive

    int Count(const IPlayerFacts& facts) const;
    void Describe(Fields& fields);
};

struct BrowsingBehaviours {
    std::optional<std::vector<BrowsingBehaviour>> Behaviours;

    void Describe(Fields& fields) { fields("Behaviours", Behaviours); }
};

// A player who has never bought anything passes, whatever the bounds.
struct PurchaseBehaviour : BehaviourWindow {
    int MinPurchases = -1, MaxPurchases = -1;  // of the money spent; the minimum is exclusive

    double Spend(const auto& purchases, std::int64_t now) const {
        double sum = 0;
        for (const auto& purchase : purchases)
            if (Contains(purchase.time, now)) sum += purchase.value;
        return sum;
    }
    void Describe(Fields& fields);
};

inline bool IsCountWithin(int count, int minimum, int exclusiveMaximum) {
    return count >= minimum && (exclusiveMaximum == -1 || count < exclusiveMaximum);
}
