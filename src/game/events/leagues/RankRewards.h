#pragma once
#include "packages/EventService/ProgressModule.h"

// What the places of a board bring.  The first rule of each of a reward's goals compares the place with a number; a
// reward without goals is for every place.
class RankRewards {
public:
    static constexpr int startGift = 0;
    struct Options {
        int lastPlace = INT_MAX;    // of a reward for all places from one on
        int lastInTable = INT_MAX;  // where the table shows such a reward; those behind get it, too
        std::function<bool(const EventReward&)> isWanted = [](auto&) { return true; };
        // Where goals ask for other things, too: the type of the rules about places.  Rewards without one are for
        // everybody, at startGift.
        std::string placeRule = "";
    };
    void Read(const ProgressModule& progress, const Options& options);
    void Read(const ProgressModule& progress) { Read(progress, Options()); }

    std::vector<std::string> IdsAt(int place) const;       // of the rewards
    std::vector<RewardCredit> CreditsAt(int place) const;  // as a table shows them: without what an advert adds

private:
    struct Range {
        int first = 1, last = INT_MAX, lastInTable = INT_MAX;
        std::string id;
        std::vector<RewardCredit> credits;
        bool Covers(int place) const { return first <= place && place <= last; }
        void Narrow(const std::string& comparator, int place);
    };
    static Range RangeOf(const EventReward& reward, const ProgressModule& progress, const Options& options);
    std::vector<Range> ranges;
};
