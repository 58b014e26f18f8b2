#pragma once
#include "LeaderboardsSettingsModel.h"
#include "packages/gamemanager/GMLeaderboardService.h"

class GlobalRemoteSettingsProvider;
class MetaRegionsConfig;
class OwnClan;
class Player;

// Keeps two seasonal boards of players fresh, that of the player's region and that of the whole world, and uploads the
// scores by which they rank him.  Scores that did not arrive wait in his save.
class PlayerLeaderboardService : public Tracked {
public:
    using Scores = std::map<std::string, int>;
    struct Board {
        std::vector<ScoreModel> ranks;  // best first; the player's own row is among them, if need be as the last
        DateTime ends;                  // when its season ends
        bool isKnown = false;           // the server has told who is on it, if anybody
    };
    struct Surroundings {
        GMLeaderboardService& server;
        IOnlineAuthenticator& login;
        const MetaRegionsConfig& regions;
        const GlobalRemoteSettingsProvider& settings;
        const OwnClan& clan;
        Player& player;
    };
    explicit PlayerLeaderboardService(Surroundings surroundings) : s(surroundings) {}

    const Board& LocalBoard() const { return local; }
    const Board& GlobalBoard() const { return global; }
    bool UpdatingLeaderboards() const { return !updating.IsEnded(); }
    Event<> OnLeaderboardsUpdated;  // a board has new rows, or an update has ended

    void RequestUpdate();                // of both boards; dropped if the last one has ended less than a minute ago
    void EndPause() { nextUpdate = 0; }  // the next request is taken
    Task<> UpdatePlayerScore(Scores scores);  // one upload at a time; of what waits, only the newest
    Event<bool> OnScoresSent;                 // whether they have arrived

private:
    Task<> Update();
    Task<> UpdateBoard(Board PlayerLeaderboardService::* which, std::string region);
    Task<> UploadWhileWanted();

    const Surroundings s;
    Board local, global;
    std::string owner;  // the player who asked for these boards
    std::int64_t nextUpdate = 0;
    Task<> updating, uploading;
    struct Upload {
        std::string player;
        Scores scores;
    };
    std::optional<Upload> wanted;
};
