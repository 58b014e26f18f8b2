// Contests in which players compete in groups.  Each group has a leaderboard of its own, with some neighbours on it.
#include "Leaderboards.h"
#include "Players.h"
#include "base/RandomNumberProvider.h"

static constexpr int placesInGroup = 30, neighboursInGroup = 22;
static constexpr int leagueEndedCode = 2000;        // the game knows this number
static constexpr auto practiceLeague = "practice";  // always runs, so that testers have one

static Leaderboard LeagueOf(World& world, const Call& call) {
    const std::string& id = call.parts.at("league");
    if (id == practiceLeague) {
        const Leaderboard practice = SeasonalBoard(world, practiceLeague, "global");
        OpenLeaderboard(world, practice);
        return practice;
    }
    return FindLeaderboard(world, id);
}

static std::optional<Leaderboard> GroupOf(World& world, const Leaderboard& league, const std::string& player) {
    auto id = world.db.Value<std::string>("SELECT board FROM league_groups WHERE league = ? AND player = ?", league.id,
                                          player);
    return id ? std::optional(FindLeaderboard(world, *id)) : std::nullopt;
}

static Leaderboard GroupWithRoom(World& world, const Leaderboard& league) {
    Json last = world.db.Row(R"(SELECT board, count(*) AS players FROM league_groups WHERE league = ?
                                GROUP BY board ORDER BY max(rowid) DESC)",
                             league.id);
    if (!last.is_null() && last["players"] < placesInGroup - neighboursInGroup)
        return FindLeaderboard(world, last["board"]);
    Leaderboard group = league;
    group.id = World::NewId("group");
    OpenLeaderboard(world, group);
    std::vector<std::string> neighbours = SamplePlayers(world);
    RandomNumberProvider().ShuffleList(neighbours, neighboursInGroup);
    for (int i = 0; i < neighboursInGroup; ++i) JoinLeaderboard(world, group, neighbours.at(i));
    return group;
}

static Answer GetLeague(World& world, const Call& call) {
    const Leaderboard league = LeagueOf(world, call);
    return {200,
            "application/vnd.vantrel.teams.league.v2+json",
            {{"startAt", league.starts.ToText()},
             {"endAt", league.ends.ToText()},
             {"links", World::Links({{"self", call.Path()}, {"my-team", call.Path() + "/my-team"}})}}};
}

static Answer RegisterToLeague(World& world, const Call& call) {
    const Leaderboard league = LeagueOf(world, call);
    if (world.Now() >= league.ends) {
        Json error = {{"clientCode", leagueEndedCode}, {"detail", "the league has ended"}, {"status", 422}};
        return {422, "application/json", {{"errors", Json::array({error})}}};
    }
    if (!GroupOf(world, league, call.player)) {
        const Leaderboard group = GroupWithRoom(world, league);
        JoinLeaderboard(world, group, call.player);
        world.db.Run("INSERT INTO league_groups VALUES (?, ?, ?)", league.id, call.player, group.id);
    }
    return {204};
}

static Answer GetMyTeam(World& world, const Call& call) {
    auto group = GroupOf(world, LeagueOf(world, call), call.player);
    if (!group) throw Refusal{404, "the player is not in this league"};
    return {200,
            "application/vnd.vantrel.teams.team.v2+json",
            {{"playerRank", ToJson(RankOnLeaderboard(world, *group, call.player))},
             {"participantsAtStartNumber", neighboursInGroup + 1},
             {"links", World::Links({{"team-leaderboard", group->Path()}})}}};
}

extern const ServerFeature leaguesFeature = {
    .name = "leagues",
    .tables = {R"(CREATE TABLE league_groups (
        league TEXT NOT NULL REFERENCES boards ON DELETE CASCADE,
        player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        board TEXT NOT NULL REFERENCES boards ON DELETE CASCADE,
        PRIMARY KEY (league, player)))"},
    .routes =
        {
            {"GET /teams/leagues/{league}", &GetLeague},
            {"PUT /teams/leagues/{league}/registration", &RegisterToLeague},
            {"GET /teams/leagues/{league}/my-team", &GetMyTeam},
        },
};
