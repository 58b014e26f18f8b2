#pragma once
#include "GmLeaderboardProvider.h"
#include "LeaderboardCache.h"
#include "packages/gamemanager/GMLeaguesService.h"
#include "packages/services/ServiceManager.h"

// Where features get their ranks from, without thinking of the network:
//
//     auto ranks = co_await leaderboards.GetLeaderboardRanksByUrl(event.leaderboard, {.recordsSize = 30});
//     if (!ranks.WasError) Show(ranks.scores);
//
// Ranks are remembered for five minutes, until a score by which the board ranks has changed.  Nothing here throws.  An
// answer that comes after a change of account is an error.
class LeaderboardsService : public IService {
public:
    struct Surroundings {
        Ref<IOnlineAuthenticator> onlineAuthenticator;
        Ref<ITimeProvider> timeService;
        Ref<GMLeaderboardService> players;
        Ref<GMClansLeaderboardsService> clans;
        Ref<GMLeaguesService> leagues;
    };
    explicit LeaderboardsService(Surroundings surroundings)
        : surroundings(surroundings),
          provider(surroundings.players, surroundings.clans) {}

    // ---- Any board, by the address that a record of the server names ----
    Task<LeaderboardsListModel> GetLeaderboardsList() { return surroundings.players->GetLeaderboardsList(); }
    Task<LeaderboardRanksModel> GetLeaderboardRanksByUrl(std::string leaderboardUrl, LeaderboardRanksQuery query = {},
                                                         bool ignoreCachedItem = false);
    Task<ClanRanksModel> GetClansLeaderboardRanksByUrl(std::string clansLeaderboardUrl,
                                                       std::optional<int> recordsSize = std::nullopt,
                                                       bool ignoreCachedItem = false);
    Task<SimpleResponse> RegisterClanToLeaderboardByUrl(std::string clansLeaderboardUrl);  // the player's own clan

    // ---- Leagues: each call takes the league's own address, and the group's ranks are one of the boards above ----
    Task<LeagueResponse> GetLeague(std::string leagueUrl) { return surroundings.leagues->GetLeague(leagueUrl); }
    Task<MyTeamResponse> GetMyTeam(std::string leagueUrl) { return surroundings.leagues->GetMyTeam(leagueUrl); }
    Task<LeagueRegistrationStatus> PutRegistration(std::string leagueUrl);

    // ---- Seasonal boards of a region, or of the whole world.  The player, or his clan, joins them by looking ----
    struct Options {
        bool addOwnRow = true;  // at the end, where the first hundred lack it
        bool ignoreCachedItem = false;
    };
    Task<LeaderboardDataAndRanks> GetFlushingLeaderboardRanks(std::string region, Options options);
    Task<ClanLeaderboardDataAndRanksModel> GetFlushingClanRanks(std::string region, std::string clanUuid,
                                                                Options options);
    Task<bool> RegisterClanToLeaderboards(std::string clanUuid);  // both of them

    // ---- The player's scores ----
    Task<PlayerScoresModel> GetScores() { return surroundings.players->GetPlayerScores(); }
    Task<bool> SendScores(std::map<std::string, int> scores, std::string clan = "");  // sends nothing without a change

    void SetCacheExpirySeconds(int seconds) {  // of what comes from now on
        if (seconds > 0) expirySeconds = seconds;
    }
    int CacheExpirySeconds() const { return expirySeconds; }
    void ClearCaches();  // also after a change of account
    const LeaderboardCache& Cache() const { return cache; }
    const std::map<std::string, int>& LastScoresSent() const { return lastScoresSent; }

private:
    template<class T> Task<T> Remembered(std::string key, bool ignoreCachedItem, std::function<Task<T>()> fetch);

    const Surroundings surroundings;
    GmLeaderboardProvider provider;
    LeaderboardCache cache;
    std::map<std::string, int> lastScoresSent;
    std::string lastClanSent;
    int expirySeconds = 300;
};
