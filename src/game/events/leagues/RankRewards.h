#pragma once
#include "packages/EventService/ProgressModule.h"

// What the places of a board bring: the event's rewards whose goals ask for a "leaderboard-position".
class RankRewards {
public:
    static constexpr auto placeRule = "leaderboard-position";
    static constexpr int startGift = 0;
    struct Options {
        int lastPlace = INT_MAX;  // of a reward for all places from one on
        std::function<bool(const EventReward&)> isWanted = [](auto&) { return true; };
        bool takesStartGifts = false;  // rewards that ask for no place are for everybody, at startGift
    };
    void Read(const ProgressModule& progress, const Options& options);
    void Read(const ProgressModule& progress) { Read(progress, Options()); }

    std::vector<std::string> IdsAt(int place) const;       // of the rewards
    std::vector<RewardCredit> CreditsAt(int place) const;  // of all of them, without what an advert adds

private:
    struct Range {
        int first = 1, last = INT_MAX;
        std::string id;
        std::vector<RewardCredit> credits;
        bool Covers(int place) const { return first <= place && place <= last; }
    };
    std::vector<Range> ranges;
};
