// Names, clans and scores for the made-up players, so that no leaderboard is empty.
#include "Leaderboards.h"
#include "Players.h"
#include "base/RandomNumberProvider.h"

static constexpr auto neighboursFile = "neighbours.json";

namespace {
// The shape of the file, from which AddNeighbours draws. Only localNames may be missing; then
// every name is put together from firstNames and lastNames.
struct NeighbourNames {
    std::vector<std::string> regions;  // where many live, several times
    std::vector<std::string> faces, firstNames, lastNames, clans;
    std::map<std::string, std::vector<std::string>> localNames;  // by region: some there write in their own script

    void Describe(Fields& fields) {
        fields("regions", regions).Required();
        fields("faces", faces).Required();
        fields("firstNames", firstNames).Required();
        fields("lastNames", lastNames).Required();
        fields("clans", clans).Required();
        fields("localNames", localNames);
    }
};
}

// The list must not be empty, as at() has no valid index then. The result refers into the list and
// lives no longer than it.
static const std::string& OneOf(const std::vector<std::string>& list, RandomNumberProvider& random) {
    return list.at(random.Next((int)list.size()));
}

static std::string NeighbourName(const NeighbourNames& names, const std::string& region, RandomNumberProvider& random) {
    auto local = names.localNames.find(region);
    // The coin is tossed only for a region that has local names, so the file's content also
    // decides how many numbers are drawn.
    if (local != names.localNames.end() && random.Next(2)) return OneOf(local->second, random);
    // A statement of its own fixes the order of the two draws. Within one expression the compiler
    // could choose it, and the same seed could give other names.
    const std::string& first = OneOf(names.firstNames, random);
    return first + " " + OneOf(names.lastNames, random);
}

// Few have come far, so that a beginner overtakes most of them in the first hour; some have won all levels.
static int LevelOfNeighbour(RandomNumberProvider& random) {
    constexpr int afterLastLevel = 101;
    // The fourth power pushes most draws down: 0.5 gives 0.0625 * 105 = 6.56, so level 8. A draw
    // of 0.99 gives 100.86, so 102, which is cut to 101.
    return std::min(2 + int(std::pow(random.NextDouble(), 4) * 105), afterLastLevel);
}

// Needs the rows of AddSamplePlayers to be there already; without them only clans are added.
// Everything is drawn from one sequence, so one more draw anywhere changes what comes after it.
static void AddNeighbours(World& world, RandomNumberProvider& random) {
    const ServerContent::File* file = world.content.Find(neighboursFile);
    if (!file) return;
    NeighbourNames names;
    FromJson(file->json, names);
    // Goes round the list by index instead of drawing, so a region named twice among four gets
    // half of the players. With four regions, index 5 takes entry 1.
    auto regionOf = [&](std::size_t index) { return names.regions.at(index % names.regions.size()); };

    Json clans = Json::array(), players = Json::array();
    std::set<std::string> taken;  // they meet in clans, races and ranks
    for (const std::string& name : names.clans)
        clans.push_back(
            {{"id", fmt::format("clan-{:08x}", random.GetUint())}, {"name", name}, {"region", regionOf(clans.size())}});
    for (const std::string& player : SamplePlayers(world)) {
        const std::string region = regionOf(players.size());
        // Five levels make one player level: level 8 gives 2, and 101 gives 21.
        const int level = LevelOfNeighbour(random), playerLevel = 1 + level / 5;
        Json clan = Json::object();
        // Founder and clan have the same index and so the same region. Later players join a drawn
        // clan in about half of the cases, whatever its region; the others keep the empty object
        // and thus an empty clan id.
        if (players.size() < clans.size())
            clan = clans[players.size()];  // its founder, so that no clan is empty
        else if (random.Next(2))
            clan = clans[random.Next((int)clans.size())];
        const std::string clanId = clan.value("id", "");
        std::string name = NeighbourName(names, region, random);
        // The condition both tests the name and records it. After twenty new draws the last name
        // is kept even if it is taken, so short lists can't make this loop for ever.
        for (int tries = 0; tries < 20 && !taken.insert(name).second; ++tries)
            name = NeighbourName(names, region, random);
        const Json profile = {{"display-name", name},
                              {"icon", OneOf(names.faces, random)},
                              {"gm-id", player},
                              {"level", playerLevel},
                              {"levels-played", level},
                              {"clan-id", clanId},
                              {"clan-name", clan.value("name", "")}};
        players.push_back({{"id", player},
                           {"region", region},
                           {"clan", clanId},
                           {"profile", profile},
                           {"scores", {{"game_level", level}, {"player_level", playerLevel}, {"trophies", 0}}},
                           {"won", random.Next(3)}});
    }

    // In few statements: every test that has a server waits for them.
    Database& db = world.db;
    // Printed once, as the four statements after the clans each unpack the same array with
    // json_each.
    const std::string given = PrintJson(players);
    db.Run("INSERT INTO clans (id, name, image, region) SELECT value->>'id', value->>'name', '', value->>'region' FROM "
           "json_each(?)",
           clans);
    db.Run("INSERT INTO regulars SELECT value->>'id', value->>'region' FROM json_each(?)", given);
    db.Run("INSERT INTO score_clans SELECT value->>'id', value->>'clan' FROM json_each(?) WHERE value->>'clan' <> ''",
           given);
    // The arrow -> keeps the profile as JSON text, where ->> gives a plain SQL value, as for the
    // id.
    db.Run("INSERT INTO profiles SELECT value->>'id', value->'profile', ? FROM json_each(?)",
           world.Now().ToEpochSeconds(), given);
    // The inner json_each makes a row of each score, with the member's name as key. The fourth
    // value is the score less "won", but not below 0: 8 with 2 won gives 6, and 0 trophies stay 0.
    db.Run(R"(INSERT INTO player_scores
              SELECT p.value->>'id', s.key, s.value, max(0, s.value - (p.value->>'won')), ''
              FROM json_each(?) p, json_each(p.value, '$.scores') s)",
           given);
}

extern const ServerFeature neighboursFeature = {
    .name = "neighbours",
    .content = {{neighboursFile, &ReadsAs<NeighbourNames>}},
    .addSamples = &AddNeighbours,
};
