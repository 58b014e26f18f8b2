#pragma once
#include "server/World.h"

void SetPlayerScore(World& world, const std::string& player, const std::string& type, int value);

// A board ranks the players who have joined it by one of the scores that their games report.  Its places are worked out
// from the stored scores, and stay as they are once it has ended.
struct Leaderboard {
    std::string id, scoreType;
    DateTime starts, ends;

    std::string Path() const { return "/player-scores/leaderboards/" + id; }
    std::string ClansPath() const { return "/player-scores/clan-ranks/" + id; }  // the same for clans, by their sums
    std::string LeaguePath() const { return "/teams/leagues/" + id; }            // the same in groups of a few players
    void Describe(Fields& fields);
};

bool OpenLeaderboard(World& world, const Leaderboard& board);      // false: it is there already
Leaderboard FindLeaderboard(World& world, const std::string& id);  // a 404 where there is none
void JoinLeaderboard(World& world, const Leaderboard& board, const std::string& player);
std::optional<int> RankOnLeaderboard(World& world, const Leaderboard& board, const std::string& player);

// Seasons follow one another week by week, and each has new boards.
struct LeaderboardSeason {
    DateTime starts, ends;
    std::string Name() const { return starts.ToText().substr(0, 10); }
};
LeaderboardSeason CurrentSeason(World& world);
Leaderboard SeasonalBoard(World& world, const std::string& kind, const std::string& region);  // not opened yet
