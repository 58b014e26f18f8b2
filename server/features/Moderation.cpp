// The word lists of moderation, reports about what players have written, and what comes of them: bans and new names.
#include "Moderation.h"

// One constant serves both the lookup in GetBannedWords and the content entry at the end, so the
// file that is read is the one that is described there.
static constexpr auto bannedWordsFile = "banned-words.json";

namespace {
// Serves as the described shape of the file. GetBannedWords builds none of these but passes the
// JSON on as it stands.
struct BannedWords {
    std::map<std::string, std::vector<std::string>> lists;  // by language; each replaces the game's own list
    void Describe(Fields& fields) { fields("lists", lists).Required(); }
};
}

// Without the file the answer holds an empty object instead of a refusal. With it, at() counts on
// "lists" being there, which Describe marks as required.
static Answer GetBannedWords(World& world, const Call&) {
    const ServerContent::File* file = world.content.Find(bannedWordsFile);
    return {200,
            "application/vnd.vantrel.moderation.profanity-filter-settings.v1+json",
            {{"data", file ? file->json.at("lists") : Json::object()}, {"links", Json::array()}}};
}

static Answer TakeReport(World& world, const Call& call) {
    const std::string resource = call.Member("resource_id"), type = call.Member("resource_type");
    if (type != "player" && type != "clan" && type != "message") throw Refusal{422, "nobody can report that"};
    // Comes after the check of the type, so a banned player who names a wrong type gets 422 and
    // not 403.
    if (IsBannedFrom(world, call.player, "report")) throw Refusal{403, "the player may not report"};
    const Json reported = call.Member<Json>("resource_data", nullptr);
    // The primary key is reporter, type and resource. A second report of the same thing therefore
    // inserts no row, and Run's result of zero becomes the 409. The first report stays as it was,
    // even if the new one brings other data.
    if (!world.db.Run("INSERT OR IGNORE INTO reports VALUES (?, ?, ?, ?, ?)", call.player, type, resource, reported,
                      world.Now()))
        throw Refusal{409, "the player has reported it already"};
    // The id is made for the answer alone and isn't stored; the row is found by its three key
    // columns.
    return {201,
            "application/vnd.vantrel.moderation.report.v1+json",
            {{"data",
              {{"id", World::NewId("report")},
               {"type", "report"},
               {"attributes", {{"resource-id", resource}}},
               {"links", Json::array()}}}}};
}

// ---- What moderators decide.  Here the tester is one. ----

static void Notify(World& world, const std::string& player, const std::string& kind, Json notice) {
    // Callers rely on this check: BanPlayer and RenamePlayer don't look for the player themselves.
    if (!world.db.Has("SELECT 1 FROM players WHERE id = ?", player)) throw Refusal{404, "no such player"};
    notice["id"] = World::NewId("decision");
    notice["updated-at"] = std::to_string(world.Now().ToEpochSeconds());
    // There is one row for each player and kind, so a new chat ban replaces the old one, expiry
    // included, instead of adding to it.
    world.db.Run("INSERT OR REPLACE INTO moderation_decisions VALUES (?, ?, ?)", player, kind, PrintJson(notice));
}

// Gives an object with the kinds as its members, such as {"chat-ban": {"expire-at": "1000", ...}},
// and an empty one if nothing was decided. Bans that have run out are still in it; IsBannedFrom is
// what compares the time.
Json DecisionsAbout(World& world, const std::string& player) {
    Json decisions = Json::object();
    for (const Json& row : world.db.Rows("SELECT kind, notice FROM moderation_decisions WHERE player = ?", player))
        decisions[row["kind"].get<std::string>()] = ParseJson(row["notice"].get<std::string>());
    return decisions;
}

// The key is built as BanPlayer builds it, what + "-ban", so both must change together. No such
// member means no ban, and a ban without "expire-at" lasts for good. With "expire-at" of "1000"
// the player is banned at second 999 and free at 1000.
bool IsBannedFrom(World& world, const std::string& player, const std::string& what) {
    const Json ban = DecisionsAbout(world, player).value(what + "-ban", Json());
    return !ban.is_null()
           && (!ban.contains("expire-at")
               || std::stoll(ban["expire-at"].get<std::string>()) > std::int64_t(world.Now().ToEpochSeconds()));
}

static Answer BanPlayer(World& world, const Call& call) {
    const std::string from = call.Member("from");
    if (from != "chat" && from != "custom-name" && from != "report") throw Refusal{422, "from: nobody is banned there"};
    Json ban = Json::object();
    // Zero or no hours leaves "expire-at" out, which IsBannedFrom reads as a ban for good. A
    // negative number gives a time already past, so it ends an earlier ban of the same kind.
    if (const int hours = call.Member<int>("hours", 0))  // else for good
        ban["expire-at"] = std::to_string((world.Now() + std::chrono::hours(hours)).ToEpochSeconds());
    Notify(world, call.Member("player"), from + "-ban", ban);
    return {204};
}

static Answer RenameClan(World& world, const Call& call) {
    const std::string clan = call.Member("clan");
    // An UPDATE for an unknown id would change nothing and still end in 204, hence the question
    // first.
    if (!world.db.Has("SELECT 1 FROM clans WHERE id = ?", clan)) throw Refusal{404, "no such clan"};
    world.db.Run("UPDATE clans SET name = ? WHERE id = ?", call.Member("name"), clan);
    // Each member gets a notice of his own, with the id of the clan but not the new name.
    for (const Json& row : world.db.Rows("SELECT player FROM clan_members WHERE clan = ?", clan))
        Notify(world, row["player"], "clan-name-changed", {{"clan-id", clan}});
    return {204};
}

static Answer RenamePlayer(World& world, const Call& call) {
    const std::string player = call.Member("player");
    // Changes one member inside the stored JSON and leaves the rest of the profile and its
    // "updated" time alone. For an unknown player it touches no row, and Notify then answers 404.
    world.db.Run(R"(UPDATE profiles SET data = json_set(data, '$."display-name"', ?) WHERE player = ?)",
                 call.Member("name"), player);
    Notify(world, player, "player-name-changed", Json::object());
    return {204};
}

// The primary keys carry logic: TakeReport's INSERT OR IGNORE and Notify's INSERT OR REPLACE do
// their work only through them. "resource" has no foreign key, since it may name a player, a clan
// or a message.
extern const ServerFeature moderationFeature = {
    .name = "moderation",
    .tables = {R"(CREATE TABLE reports (
        reporter TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        type TEXT NOT NULL,
        resource TEXT NOT NULL,
        data TEXT,
        reported TEXT NOT NULL,
        PRIMARY KEY (reporter, type, resource)))",
               R"(CREATE TABLE moderation_decisions (
        player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        kind TEXT NOT NULL,
        notice TEXT NOT NULL,
        PRIMARY KEY (player, kind)))"},
    .routes = {{"GET /moderation/banned-words", &GetBannedWords},
               {"POST /moderation/reports", &TakeReport},
               {"POST /tester/ban", &BanPlayer, Access::Tester},
               {"POST /tester/rename-clan", &RenameClan, Access::Tester},
               {"POST /tester/rename-player", &RenamePlayer, Access::Tester}},
    .content = {{bannedWordsFile, &ReadsAs<BannedWords>}},
};
