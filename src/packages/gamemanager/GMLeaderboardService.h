#pragma once
#include "GmTypes.h"
#include "LeaderboardModels.h"
#include "ServiceBase.h"
#include "packages/TimeService/ITimeProvider.h"

// Sends the player's scores to the game server, and reads its leaderboards of players.  A board is known by its
// address, which comes from a record of the server.  Nothing here throws or is kept: look at an answer's WasError.
class GMLeaderboardService {
public:
    static constexpr int inactiveLeaderboard = -1;  // the status of an answer that was not asked for

    GMLeaderboardService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator,
                         Ref<ITimeProvider> timeService)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator),
          timeService(timeService) {}

    Task<PlayerScoresModel> GetPlayerScores();
    Task<SimpleResponse> PutPlayerScores(std::map<std::string, int> data, std::string clan = "");

    // The running seasonal board of a region, or the one of the whole world.
    Task<FlushingLeaderboardModel> GetFlushingLeaderboard(std::string countryCode = "");
    Task<LeaderboardsListModel> GetLeaderboardsList();
    Task<LeaderboardMetadataModel> GetLeaderboardMetadata(std::string url);
    Task<bool> IsLeaderboardActive(std::string url);  // false also where it cannot be known
    Task<SimpleResponse> PostPlayerToLeaderboard(std::string url, bool checkIfLeaderboardActive);
    Task<LeaderboardRanksModel> GetLeaderboardRanks(std::string url, LeaderboardRanksQuery query = {});
    Task<LeaderboardRanksModel> GetLeaderboardRanksAroundMe(std::string url,
                                                            std::optional<int> ranksCount = std::nullopt);

private:
    std::string ScoresUrl() const;
    template<class T> Task<T> Get(RouteKeys key, std::string url, std::vector<int> expectedErrors = {});

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    Ref<ITimeProvider> timeService;
};
