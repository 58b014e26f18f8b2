#pragma once
#include "LeaderboardsSettingsModel.h"
#include "packages/gamemanager/GMClansLeaderboardsService.h"

class GlobalRemoteSettingsProvider;
class MetaRegionsConfig;
class OwnClan;

// Keeps the two seasonal boards of clans fresh, that of a region and that of the whole world, and enters the player's
// own clan in both.  The region is that of his clan, or else his own.
class ClanLeaderboardService : public Tracked {
public:
    struct Board {
        std::vector<ClanRankScoreModel> ranks;  // best first; the player's clan is among them, if need be as the last
        DateTime ends;                          // when its season ends
        bool isKnown = false;                   // the server has told who is on it, if anybody
    };
    struct Surroundings {
        GMClansLeaderboardsService& server;
        IOnlineAuthenticator& login;
        const MetaRegionsConfig& regions;
        const GlobalRemoteSettingsProvider& settings;
        OwnClan& clan;
    };
    explicit ClanLeaderboardService(Surroundings surroundings);

    const Board& LocalBoard() const { return local.board; }
    const Board& GlobalBoard() const { return global.board; }
    std::string RegionCode() const;
    bool UpdatingLeaderboards() const { return !updating.IsEnded(); }
    Event<> OnLeaderboardsUpdated;  // a board has new rows, or an update has ended

    void RequestUpdate();                // of both boards; dropped if the last one has begun less than a minute ago
    void EndPause() { nextUpdate = 0; }  // the next request is taken

private:
    struct Season {
        Board board;
        std::string url;  // of its ranks
        std::optional<ClanRankScoreModel> ownRank;
        bool IsOver() const;
    };
    void OnClanChanged();
    Task<> Update();
    Task<> EnterOwnClan();
    Task<> ReadAddresses();
    Task<> ReadRanks(Season ClanLeaderboardService::* which);
    void TakeEntry(Season& season, const ClansFlushingLeaderboardModel& entry);

    const Surroundings s;
    Season local, global;
    std::string owner, region, enteredClan;
    std::int64_t nextUpdate = 0;
    Task<> updating;
};
