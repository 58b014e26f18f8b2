#pragma once
#include "ClanLeaderboardModels.h"
#include "GmTypes.h"
#include "ServiceBase.h"

// Enters clans in the game server's leaderboards of clans, and reads those.  The addresses come from records of the
// server.  Nothing here throws or is kept: look at an answer's WasError.
class GMClansLeaderboardsService {
public:
    GMClansLeaderboardsService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    Task<ClanLeaderboardsModel> GetAllClanLeaderboards();
    Task<ClansFlushingLeaderboardModel> PostLocalFlushing(std::string clanUuid) { return Join("", clanUuid); }
    Task<ClansFlushingLeaderboardModel> PostGlobalFlushing(std::string clanUuid) { return Join("/global", clanUuid); }
    Task<ClanRanksModel> GetClanRanks(std::string url, std::optional<int> recordsSize = std::nullopt);
    Task<SimpleResponse> PostRegisterClanToLeaderboard(std::string url);  // the player's own clan

private:
    Task<ClansFlushingLeaderboardModel> Join(const char* season, const std::string& clanUuid);

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
