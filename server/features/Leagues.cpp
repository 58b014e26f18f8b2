// Contests in which players compete in groups.  Each group has a leaderboard of its own, with some neighbours on it.
#include "Leaderboards.h"
#include "Players.h"
#include "base/RandomNumberProvider.h"

// Sorts the players of a league into groups and makes up the scores of the neighbours they meet
// there. OpenEventLeague makes the league's board and stores its rules; RegisterToLeague then
// finds or makes a group by these rules and records it in league_groups, where GetMyTeam looks it
// up. Each group is a board that copies the league's score type, and through it the groups share
// the rules and the neighbours' scores. LetNeighboursPlay works these scores out anew from the
// time that has passed, so nothing has to run in between.
static constexpr int placesForPlayers = 8;          // in each group, beside the neighbours
static constexpr int leagueEndedCode = 2000;        // the game knows this number
static constexpr auto practiceLeague = "practice";  // always runs, so that testers have one
static const EventLeague practiceRules = {.players = 30};

// ---- The leagues of events ----

Json EventLeagueLinks(const std::string& id) {
    const Leaderboard league = {.id = id};
    return World::Links({{"league", league.LeaguePath()},
                         {"tier-1", league.LeaguePath()},  // a race registers twice; here its groups stay as they are
                         {"tier-2", league.LeaguePath()},
                         {"clan-leaderboard", league.ClansPath()}});
}

void OpenEventLeague(World& world, const std::string& id, DateTime starts, DateTime ends, EventLeague rules) {
    // Only the first call sets up anything; other dates or rules in a later call have no effect.
    // The id is passed twice since it is also the score type.
    if (!OpenLeaderboard(world, {id, id, starts, ends})) return;
    world.db.Run("INSERT INTO event_leagues VALUES (?, ?)", id, rules);
    if (rules.groups != LeagueGroups::Everybody) return;
    world.db.Run("INSERT INTO board_players SELECT ?, player, ?, NULL, NULL FROM regulars", id, starts);
    world.db.Run("INSERT INTO board_clans SELECT DISTINCT ?, clan, NULL, NULL FROM score_clans JOIN regulars USING "
                 "(player) ORDER BY clan LIMIT ?",
                 id, rules.players);
}

void MoveEndOfLeague(World& world, const std::string& id, DateTime ends) {
    // Groups copy the score type, so this moves the end of the league and of its groups at once;
    // the id would match the league alone.
    world.db.Run("UPDATE boards SET ends = ? WHERE score_type = ?", ends, id);
}

static EventLeague RulesOf(World& world, const Leaderboard& board) {
    auto stored = world.db.Value<std::string>("SELECT rules FROM event_leagues WHERE league = ?", board.scoreType);
    if (!stored) return practiceRules;
    EventLeague rules;
    FromJson(ParseJson(*stored), rules);
    return rules;
}

// The same league always meets the same neighbours, at the same paces.
static RandomNumberProvider DiceOf(const std::string& league) {
    return RandomNumberProvider(std::int64_t(std::hash<std::string>()(league) | 1));
}

// Few are fast.
static constexpr double paceExponent = 1.5;
// The mean of u to the power 1.5 for u between 0 and 1 is 1 / 2.5 = 0.4, so paces from 10 to 60 a
// day average 30.
static double MeanPerDay(const EventLeague& rules) {
    return std::lerp(rules.leastPerDay, rules.mostPerDay, 1 / (paceExponent + 1));
}

// So that what an event asks of a clan can be set by the number of its members, each clan makes the same for each.
static void EvenOutClans(World& world, const EventLeague& rules, std::map<std::string, double>& paces) {
    // Pointers into paces stay valid, since a std::map does not move its elements when others are
    // added.
    std::map<std::string, std::vector<double*>> clans;
    for (const Json& row : world.db.Rows("SELECT clan, player FROM score_clans JOIN regulars USING (player)"))
        clans[row["clan"]].push_back(&paces[row["player"]]);
    for (auto& [clan, members] : clans) {
        double sum = 0;
        for (double* pace : members) sum += *pace;
        // With a mean of 30, members at 10 and 30 are both multiplied by 30 * 2 / 40 = 1.5. They
        // make 15 and 45, which is 30 on average, and their order stays.
        for (double* pace : members) *pace *= MeanPerDay(rules) * double(members.size()) / sum;
    }
}

// Each neighbour has a pace of his own in each league.  A score grows by whole wins.
void LetNeighboursPlay(World& world, const Leaderboard& board) {
    const EventLeague rules = RulesOf(world, board);
    if (rules.mostPerDay <= 0) return;
    // Counts 0 before the start and stops at the end, and keeps fractions: 36 hours are 1.5 days.
    const double days = std::max(
        0.0,
        std::chrono::duration<double, std::ratio<86400>>(std::min(world.Now(), board.ends) - board.starts).count());
    // The same seed gives the same numbers only if they are drawn in the same order, first a pace
    // for each neighbour and then a chance for each score. Another draw in between would change
    // scores already shown.
    RandomNumberProvider random = DiceOf(board.scoreType);
    std::map<std::string, double> paces;
    for (const std::string& player : SamplePlayers(world))
        paces[player] = std::lerp(rules.leastPerDay, rules.mostPerDay, std::pow(random.NextDouble(), paceExponent));
    if (rules.groups == LeagueGroups::Clan) EvenOutClans(world, rules, paces);
    std::map<std::string, int> scores;
    // With 30 a day, a step of 20 and 1.5 days, 45 / 20 = 2.25 plus a draw of 0.5 makes 2 whole
    // wins, so 40; a draw of 0.8 makes 3, so 60. The draws spread the moments at which neighbours
    // win, and as they repeat at each call, a score does not jump back and forth.
    for (auto& [player, pace] : paces)
        scores[player] = int(pace * days / rules.step + random.NextDouble()) * rules.step;
    SetPlayerScores(world, board.scoreType, scores);
}

// ---- Groups ----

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

static Leaderboard GroupWithRoom(World& world, const Leaderboard& league, int players) {
    // Takes the group with the latest registration. league_groups holds only registered players,
    // so the neighbours do not count against the 8 places.
    Json last = world.db.Row(R"(SELECT board, count(*) AS players FROM league_groups WHERE league = ?
                                GROUP BY board ORDER BY max(rowid) DESC)",
                             league.id);
    if (!last.is_null() && last["players"] < placesForPlayers) return FindLeaderboard(world, last["board"]);
    Leaderboard group = league;
    group.id = World::NewId("group");
    OpenLeaderboard(world, group);
    // A group for 30 gets 30 - 8 = 22 neighbours, and 8 places stay free for players.
    const int count = players - placesForPlayers;
    // The number of groups so far goes into the seed, so each group draws its neighbours anew. The
    // new group is not counted yet, since RegisterToLeague adds its first row later.
    const auto groups =
        world.db.Value<int>("SELECT count(DISTINCT board) FROM league_groups WHERE league = ?", league.id);
    std::vector<std::string> neighbours = SamplePlayers(world);
    DiceOf(fmt::format("{} {}", league.id, *groups)).ShuffleList(neighbours, count);
    for (int i = 0; i < count; ++i) JoinLeaderboard(world, group, neighbours.at(i));
    return group;
}

static std::optional<std::string> RankedClanOf(World& world, const std::string& player) {
    return world.db.Value<std::string>("SELECT clan FROM score_clans WHERE player = ?", player);
}

std::string OwnBucket(World& world, const Leaderboard& board, const std::string& player) {
    return RulesOf(world, board).groups == LeagueGroups::Everybody ? RankedClanOf(world, player).value_or("") : "";
}

// The id comes from the clan, so its first member to register opens the board and the others find
// the same one. The insert runs each time and adds regulars who have come into the clan since.
static Leaderboard GroupOfClan(World& world, const Leaderboard& league, const std::string& player) {
    const auto clan = RankedClanOf(world, player);
    if (!clan) throw Refusal{422, "the player has no clan"};
    Leaderboard group = league;
    group.id = fmt::format("{}-{}", league.id, *clan);
    OpenLeaderboard(world, group);
    world.db.Run("INSERT OR IGNORE INTO board_players SELECT ?, player, ?, NULL, NULL FROM score_clans JOIN regulars "
                 "USING (player) WHERE clan = ?",
                 group.id, league.starts, *clan);
    return group;
}

static Leaderboard NewGroupFor(World& world, const Leaderboard& league, const std::string& player) {
    const EventLeague rules = RulesOf(world, league);
    if (rules.groups == LeagueGroups::Everybody) return league;
    if (rules.groups == LeagueGroups::Clan) return GroupOfClan(world, league, player);
    return GroupWithRoom(world, league, rules.players);
}

// ---- Routes ----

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
    // Registering again keeps the group, even if the player has changed his clan.
    if (!GroupOf(world, league, call.player)) {
        const Leaderboard group = NewGroupFor(world, league, call.player);
        JoinLeaderboard(world, group, call.player);
        world.db.Run("INSERT INTO league_groups VALUES (?, ?, ?)", league.id, call.player, group.id);
    }
    return {204};
}

static Answer GetMyTeam(World& world, const Call& call) {
    auto group = GroupOf(world, LeagueOf(world, call), call.player);
    if (!group) throw Refusal{404, "the player is not in this league"};
    // Regulars of a clan's group are entered with the start as their time of joining, so they
    // count; whoever registers after the start does not. The answer is at least 1.
    const auto players = world.db.Value<int>("SELECT count(*) FROM board_players WHERE board = ? AND joined <= ?",
                                             group->id, group->starts);
    return {200,
            "application/vnd.vantrel.teams.team.v2+json",
            {{"playerRank", ToJson(RankOnLeaderboard(world, *group, call.player))},
             {"participantsAtStartNumber", std::max(players.value_or(0), 1)},
             {"links", World::Links({{"team-leaderboard", group->Path()}})}}};
}

extern const ServerFeature leaguesFeature = {
    .name = "leagues",
    .tables = {R"(CREATE TABLE league_groups (
        league TEXT NOT NULL REFERENCES boards ON DELETE CASCADE,
        player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        board TEXT NOT NULL REFERENCES boards ON DELETE CASCADE,
        PRIMARY KEY (league, player)))",
               R"(CREATE TABLE event_leagues (
        league TEXT PRIMARY KEY REFERENCES boards ON DELETE CASCADE,
        rules TEXT NOT NULL))"},
    .routes =
        {
            {"GET /teams/leagues/{league}", &GetLeague},
            {"PUT /teams/leagues/{league}/registration", &RegisterToLeague},
            {"GET /teams/leagues/{league}/my-team", &GetMyTeam},
        },
};
