#pragma once
#include "packages/EventFiles/EventFile.h"
#include "server/World.h"

void SetPlayerScores(World& world, const std::string& type, const std::map<std::string, int>& scores);  // by player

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

// An event's league is a board, and its groups are boards, too.  All of them rank by the score that is called like the
// league.
Json EventLeagueLinks(const std::string& id);
void OpenEventLeague(World& world, const std::string& id, DateTime starts, DateTime ends, EventLeague rules);
void MoveEndOfLeague(World& world, const std::string& id, DateTime ends);
void LetNeighboursPlay(World& world, const Leaderboard& board);  // in an event's league: up to now, or to its end
std::string OwnBucket(World& world, const Leaderboard& board, const std::string& player);  // his clan, if clans compete

// Seasons follow one another week by week, and each has new boards.
struct LeaderboardSeason {
    DateTime starts, ends;
    std::string Name() const { return starts.ToText().substr(0, 10); }
};
LeaderboardSeason CurrentSeason(World& world);
Leaderboard SeasonalBoard(World& world, const std::string& kind, const std::string& region);  // not opened yet
