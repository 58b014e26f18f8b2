#pragma once
#include "packages/gamemanager/GMClansLeaderboardsService.h"
#include "packages/gamemanager/GMLeaderboardService.h"

// The running season of a region or of the world: its first hundred players, and what the server tells of the board.
struct LeaderboardDataAndRanks : LeaderboardRanksModel {
    FlushingLeaderboardModel data;
};

struct ClanLeaderboardDataAndRanksModel : ClanRanksModel {
    std::optional<ClanRankScoreModel> clanRank;  // the player's clan, where he has one
    DateTime flushTime;
};

// Reads seasonal leaderboards from the game server.  That takes several calls, since the player, or his clan, must have
// joined the season.  It keeps nothing, so that an answer is always about the season that runs.
class GmLeaderboardProvider {
public:
    GmLeaderboardProvider(Ref<GMLeaderboardService> players, Ref<GMClansLeaderboardsService> clans)
        : players(players),
          clans(clans) {}

    // An empty region is the whole world.
    Task<LeaderboardDataAndRanks> GetFlushingLeaderboardRanks(std::string region);
    Task<ClanLeaderboardDataAndRanksModel> GetClanRanks(std::string region, std::string clanUuid);

private:
    Ref<GMLeaderboardService> players;
    Ref<GMClansLeaderboardsService> clans;
};
