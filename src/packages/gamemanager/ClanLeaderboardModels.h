#pragma once
// Leaderboards of clans, as the game server answers about them.
#include "Responses.h"

// One clan's row.
struct ClanRankScoreModel {
    std::string clan, name;
    std::string image;            // of its badge
    int rank = 0, rankDelta = 0;  // positive: places won
    int score = 0;
    bool newEntry = false;
    bool flagged = false;  // somebody has reported the name: it must not be shown
    std::string bucket;

    void Describe(Fields& fields) {
        fields("clan", clan);
        fields("name", name);
        fields("image", image);
        fields("rank", rank);
        fields("rankDelta", rankDelta);
        fields("score", score);
        fields("newEntry", newEntry);
        fields("flagged", flagged);
        fields("bucket", bucket);
    }
};

struct ClanRanksModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.clan-ranks.v2+json";
    std::string scoreType;
    std::vector<ClanRankScoreModel> scores;
    std::vector<std::string> ordering;
    std::vector<GenericLink> links;

    void Describe(Fields& fields) {
        fields("scoreType", scoreType);
        fields("scores", scores);
        fields("ordering", ordering);
        fields("links", links);
    }
};

// Where the ranks of this season are.
struct ClanLeaderboardsModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.clan-leaderboards-list.v1+json";
    static constexpr auto globalLeaderboardKey = "global";
    std::map<std::string, std::string> data;  // addresses by region
    DateTime leaderboardFlushTime;

    std::string AddressOf(const std::string& region) const {  // empty when there is none
        auto found = data.find(region);
        return found == data.end() ? "" : found->second;
    }
    void Describe(Fields& fields) {
        fields("data", data);
        fields("leaderboardFlushTime", leaderboardFlushTime);
    }
};

// A season that a clan has joined, with the clan's own row.
struct ClansFlushingLeaderboardModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-scores.regional-clan-leaderboard.v2+json";
    std::string leaderboardFlushTime, leaderboardId;
    std::vector<std::string> ordering;
    std::vector<GenericLink> links;
    std::optional<ClanRankScoreModel> clanRank;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("leaderboardFlushTime", leaderboardFlushTime);
        fields("leaderboardId", leaderboardId);
        fields("ordering", ordering);
        fields("links", links);
        fields("clanRank", clanRank);
    }
};
