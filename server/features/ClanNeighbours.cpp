// The made-up players in clans, so that a player who is alone finds some, is let in, and gets company in his own.
#include "Clans.h"
#include "Players.h"
#include "base/RandomNumberProvider.h"

// Gives the sample clans their looks, members and leaders, and later lets made-up players act in
// clans. SettleNeighbours does the first part once, from the content file. LetNeighboursAct does
// the second when it is called: it accepts waiting requests and sends guests, judging by the times
// stored in the tables whether enough of them has passed. Joining goes through AddClanMember and
// AddClanRequest, as it does for other players.
static constexpr auto clansFile = "clans.json";
static constexpr Duration timeToAnswer = 15s, timeBetweenGuests = 45s;
// The query asks for at most this many members, the leader included. A clan of 6 still gets a
// guest and one of 7 does not, so a leader whom nobody else joins ends up with six.
static constexpr int guestsOfClan = 6;

namespace {
struct ClanSamples {
    std::vector<std::string> descriptions;
    std::vector<std::string> badges;
    std::vector<int> minimumLevels;
    std::vector<std::string> languages;
    void Describe(Fields& fields) {
        fields("descriptions", descriptions).Required();
        fields("badges", badges).Required();
        fields("minimumLevels", minimumLevels).Required();
        fields("languages", languages).Required();
    }
};
}

// Every clan differs, since the lists have different lengths.  Each fourth one lets players in on request only.
static void SettleNeighbours(World& world, RandomNumberProvider&) {
    const ServerContent::File* file = world.content.Find(clansFile);
    if (!file) return;
    ClanSamples samples;
    FromJson(file->json, samples);
    // The index wraps round: with 3 badges, clan number 4 gets the badge at index 1. The lists
    // must not be empty, since their size is the divisor.
    auto pick = [](const auto& list, int number) { return list[std::size_t(number) % list.size()]; };
    Json clans = Json::array();
    for (const Json& row : world.db.Rows("SELECT id FROM clans ORDER BY rowid")) {
        // The clans gathered so far give the number, counted from 0, so numbers 3, 7 and 11 are
        // the closed ones.
        const int number = int(clans.size());
        clans.push_back({{"id", row["id"]},
                         {"image", pick(samples.badges, number)},
                         {"description", pick(samples.descriptions, number)},
                         {"language", pick(samples.languages, number)},
                         {"level", pick(samples.minimumLevels, number)},
                         {"closed", number % 4 == 3}});
    }
    world.db.Run(R"(UPDATE clans SET (image, description, language, minimum_level, require_approval) =
                        (SELECT value->>'image', value->>'description', value->>'language', value->>'level',
                                value->>'closed' FROM json_each(?) WHERE value->>'id' = clans.id))",
                 clans);
    // The members have to be in place before the next two statements, which read clan_members. The
    // weekly helps are spread over 0 to 11 by rowid: rowid 5 gives 25 % 12 = 1.
    world.db.Run(R"(INSERT INTO clan_members
                    SELECT 'assignment-' || substr(player, 8), clan, player, ?, score_clans.rowid * 5 % 12, FALSE
                    FROM score_clans JOIN regulars USING (player))",
                 world.Now() - 24h * 30);
    // As veterans they no longer count as being in their first clan when AddClanMember puts them
    // into another.
    world.db.Run("INSERT INTO clan_veterans SELECT player FROM clan_members");
    // The highest game level leads. Each clan needs a member with such a score, since owner may
    // not be NULL.
    world.db.Run(R"(UPDATE clans SET owner = (
                        SELECT m.player FROM clan_members m JOIN player_scores s USING (player)
                        WHERE m.clan = clans.id AND s.type = 'game_level' ORDER BY s.value DESC LIMIT 1))");
}

static void AnswerRequests(World& world) {
    for (const Json& request : world.db.Rows(R"(
             SELECT r.id, r.clan, r.player FROM clan_requests r JOIN clan_facts c ON c.id = r.clan
                    JOIN players leader ON leader.id = c.owner
             WHERE r.answer IS NULL AND leader.is_sample AND c.members < c.max_members AND r.asked <= ?)",
                                             world.Now() - timeToAnswer)) {
        // The answer is written first, because AddClanMember deletes the player's unanswered
        // requests. Marked in time, the row stays and GetRequest can still find it.
        world.db.Run("UPDATE clan_requests SET answer = 'accepted' WHERE id = ?", request["id"]);
        AddClanMember(world, request["clan"], request["player"]);
    }
}

// One guest at a time comes to each clan that a player leads, or asks for it.
static void VisitClansOfPlayers(World& world) {
    // An open request holds back the next guest until the leader has answered. The latest joining
    // or asking, by whomever, starts the wait of 45 seconds anew.
    for (const Json& clan : world.db.Rows(R"(
             SELECT c.id, c.require_approval FROM clan_facts c JOIN players leader ON leader.id = c.owner
             WHERE NOT leader.is_sample AND c.members <= ?
                   AND NOT EXISTS (SELECT 1 FROM clan_requests WHERE clan = c.id AND answer IS NULL)
                   AND (SELECT max(time) FROM (SELECT joined AS time FROM clan_members WHERE clan = c.id
                                               UNION SELECT asked FROM clan_requests WHERE clan = c.id)) <= ?)",
                                          guestsOfClan, world.Now() - timeBetweenGuests)) {
        // One who has ever asked and whose request still stands, even declined, is not chosen, nor
        // is one banned from some clan. Ordering by id makes the choice repeatable.
        auto guest = world.db.Value<std::string>(R"(
            SELECT id FROM players WHERE is_sample AND id NOT IN (SELECT player FROM clan_members)
                   AND id NOT IN (SELECT player FROM clan_bans) AND id NOT IN (SELECT player FROM clan_requests)
            ORDER BY id LIMIT 1)");
        // The search does not depend on the clan, so when it finds nobody here it would find
        // nobody for the remaining clans.
        if (!guest) return;
        if (clan["require_approval"] != 0)
            AddClanRequest(world, clan["id"], *guest);
        else
            AddClanMember(world, clan["id"], *guest);
    }
}

void LetNeighboursAct(World& world) {
    // The two steps deal with different clans: the first with those led by a sample player, the
    // second with those led by others.
    AnswerRequests(world);
    VisitClansOfPlayers(world);
}

extern const ServerFeature clanNeighboursFeature = {
    .name = "clan neighbours",
    .content = {{clansFile, &ReadsAs<ClanSamples>}},
    .addSamples = &SettleNeighbours,
};
