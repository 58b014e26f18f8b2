#pragma once
#include "LeaderboardsSettingsModel.h"
#include "SeasonalBoards.h"
#include "packages/gamemanager/GMLeaderboardService.h"

class GlobalRemoteSettingsProvider;
class MetaRegionsConfig;
class OwnClan;
class Player;

// Keeps two seasonal boards of players fresh, that of the player's region and that of the whole world, and uploads the
// scores by which they rank him.  Scores that did not arrive wait in his save.
class PlayerLeaderboardService : public SeasonalBoards {
public:
    using Scores = std::map<std::string, int>;
    struct Board : Season {
        std::vector<ScoreModel> ranks;  // best first; the player's own row is among them, if need be as the last
    };
    struct Surroundings {
        GMLeaderboardService& server;
        IOnlineAuthenticator& login;
        const MetaRegionsConfig& regions;
        const GlobalRemoteSettingsProvider& settings;
        const OwnClan& clan;
        Player& player;
    };
    explicit PlayerLeaderboardService(Surroundings surroundings)
        : SeasonalBoards(surroundings.login),
          s(surroundings) {}

    const Board& LocalBoard() const { return local; }
    const Board& GlobalBoard() const { return global; }
    const Season& SeasonOf(bool isLocal) const override { return isLocal ? local : global; }
    std::string RegionCode() const override;

    Task<> UpdatePlayerScore(Scores scores);  // one upload at a time; of what waits, only the newest
    Event<bool> OnScoresSent;                 // whether they have arrived
    bool AreScoresOfOwnClan() const;          // false: he is in another one than when they were sent

private:
    Task<> Update() override;
    Task<> UpdateBoard(Board PlayerLeaderboardService::* which, std::string region);
    Task<> UploadWhileWanted();

    const Surroundings s;
    Board local, global;
    Task<> uploading;
    struct Upload {
        std::string player;
        Scores scores;
    };
    std::optional<Upload> wanted;
    std::optional<std::string> clanOfScores;
};
