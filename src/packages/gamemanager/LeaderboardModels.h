#pragma once
// Leaderboards of players, as the game server answers about them.
#include "Responses.h"

struct PublicScoreModel {
    std::string type;
    int value = 0;

    void Describe(Fields& fields) {
        fields("type", type);
        fields("value", value);
    }
};

// One player's row.
struct ScoreModel {
    std::string player;  // a path that ends in the player's id
    Json playerProfile;  // as another player's game wrote it: it may be anything
    std::vector<PublicScoreModel> publicScores;
    int rank = 0, delta = 0;  // positive: places won
    int rankedScore = 0;
    bool currentPlayer = false, newEntry = false;
    std::string bucket;  // the part of the board in which the rank counts, such as a clan

    std::string PlayerId() const { return player.substr(player.rfind('/') + 1); }
    std::optional<int> PublicScore(std::string_view type) const {
        auto found = std::ranges::find(publicScores, type, &PublicScoreModel::type);
        return found == publicScores.end() ? std::nullopt : std::optional(found->value);
    }
    void Describe(Fields& fields) {
        fields("player", player);
        fields("playerProfile", playerProfile);
        fields("publicScores", publicScores);
        fields("rank", rank);
        fields("delta", delta);
        fields("rankedScore", rankedScore);
        fields("currentPlayer", currentPlayer);
        fields("newEntry", newEntry);
        fields("bucket", bucket);
    }
};

// Which rows of a board to read.
struct LeaderboardRanksQuery {
    bool appendRanks = true;  // to the address, unless it ends so already
    std::optional<int> recordsSize = std::nullopt;
    std::string bucketId = "";
};

struct LeaderboardRanksModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.leaderboard-rank.v6+json";
    std::vector<ScoreModel> scores;
    std::vector<GenericLink> links;

    void Describe(Fields& fields) {
        fields("scores", scores);
        fields("links", links);
    }
};

// The same row in the answer about a seasonal board, which spells its members in another way.
struct PlayerRankModel : ScoreModel {
    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("player", player);
        fields("playerProfile", playerProfile);
        fields("public_scores", publicScores);
        fields("rank", rank);
        fields("rank_delta", delta);
        fields("ranked_score", rankedScore);
        fields("current_player", currentPlayer);
        fields("new_entry", newEntry);
    }
};

// A board that ends at its flush time, and is followed by an empty one.
struct FlushingLeaderboardModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.flushing.leaderboard-rank.v1+json";
    std::string leaderboardFlushTime, scoreType;
    std::vector<std::string> ordering;
    std::vector<GenericLink> links;  // "leaderboard"; also "register" while the player has not joined
    std::optional<PlayerRankModel> playerRank;

    std::string Address() const { return FindLink(links, "leaderboard"); }
    bool OffersToRegister() const { return !FindLink(links, "register").empty(); }
    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("leaderboardFlushTime", leaderboardFlushTime);
        fields("score_type", scoreType);
        fields("ordering", ordering);
        fields("links", links);
        fields("playerRank", playerRank);
    }
};

struct LeaderboardMetadataModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.leaderboard.v1+json";
    std::string start_at, end_at;  // without an end it runs for ever
    std::string score_type, refresh_rate;
    std::vector<GenericLink> links;

    bool IsActive(DateTime now) const;
    void Describe(Fields& fields) {
        fields("start_at", start_at);
        fields("end_at", end_at);
        fields("score_type", score_type);
        fields("refresh_rate", refresh_rate);
        fields("links", links);
    }
};

struct LeaderboardsListModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.leaderboard-list.v1+json";
    struct LeaderboardModel {
        std::string id, game_code;
        void Describe(Fields& fields) {
            fields("id", id);
            fields("game_code", game_code);
        }
    };
    std::vector<LeaderboardModel> leaderboards;

    void Describe(Fields& fields) { fields("leaderboards", leaderboards); }
};

struct PlayerScoresModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.player-scores.v2+json";
    std::vector<PublicScoreModel> scores;
    std::string clan;

    std::map<std::string, int> ByType() const {  // of a type that is there twice, the first
        std::map<std::string, int> values;
        for (const PublicScoreModel& score : scores) values.emplace(score.type, score.value);
        return values;
    }
    void Describe(Fields& fields) {
        fields("scores", scores);
        fields("clan", clan).NullWhenEmpty();
    }
};
