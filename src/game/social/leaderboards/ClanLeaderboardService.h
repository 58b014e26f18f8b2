#pragma once
#include "LeaderboardsSettingsModel.h"
#include "SeasonalBoards.h"
#include "packages/gamemanager/GMClansLeaderboardsService.h"

class GlobalRemoteSettingsProvider;
class MetaRegionsConfig;
class OwnClan;

// Keeps the two seasonal boards of clans fresh, that of a region and that of the whole world, and enters the player's
// own clan in both.  The region is that of his clan, or else his own.
class ClanLeaderboardService : public SeasonalBoards {
public:
    struct Board : Season {
        std::vector<ClanRankScoreModel> ranks;  // best first; the player's clan is among them, if need be as the last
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
    const Season& SeasonOf(bool isLocal) const override { return isLocal ? local.board : global.board; }
    std::string RegionCode() const override;

    // A season may count only what is uploaded in it.
    std::function<Task<>()> uploadScores = [](this auto) -> Task<> { co_return; };

private:
    struct ClanSeason {
        Board board;
        std::string url;  // of its ranks
        std::optional<ClanRankScoreModel> ownRank;
        bool IsOver() const;
    };
    void OnClanChanged();
    Task<> Update() override;
    Task<> EnterOwnClan();
    Task<> ReadAddresses();
    Task<> ReadRanks(ClanSeason ClanLeaderboardService::* which);
    void TakeEntry(ClanSeason& season, const ClansFlushingLeaderboardModel& entry);

    const Surroundings s;
    ClanSeason local, global;
    std::string region, enteredClan;
};
