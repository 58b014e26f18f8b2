/*
 * Keeps one JSON object for each player, which he reads and replaces as a whole. Every upload gets
 * a new tag, which goes out as ETag with the answer and with later reads. A game that sends the
 * tag back in If-Match replaces only the state it has seen; otherwise it gets 412 and has to read
 * again.
 */
#include "server/World.h"

static constexpr auto playerStateType = "application/vnd.vantrel.player-state.state.v1+json";

// HTTP writes entity tags in quotes. The table holds them bare, so they are quoted both for
// sending and for comparing with If-Match.
static std::string QuotedTag(const std::string& tag) { return '"' + tag + '"'; }

static Answer GetPlayerState(World& world, const Call& call) {
    Json row = world.db.Row("SELECT data, tag, modified FROM player_states WHERE player = ?", call.player);
    if (row.is_null()) throw Refusal{404, "no player state"};
    Json body = {{"data", ParseJson(row["data"].get<std::string>())}, {"last_modified", row["modified"]}};
    return {200, playerStateType, body, {{"ETag", QuotedTag(row["tag"])}}};
}

// An upload that names no tag is taken, unless it asks to be the first.
static Answer PutPlayerState(World& world, const Call& call) {
    Json data = call.Member<Json>("data");
    if (!data.is_object()) throw Refusal{422, "the player state is no object"};
    auto current = world.db.Value<std::string>("SELECT tag FROM player_states WHERE player = ?", call.player);
    // A tag is also refused when nothing is stored, since there is no state it could match.
    if (std::string expected = call.Header("If-Match");
        !expected.empty() && (!current || expected != QuotedTag(*current)))
        throw Refusal{412, "the player state has changed"};
    // "If-None-Match: *" is how a game asks to be the first; it passes only while the player has
    // no row.
    if (current && call.Header("If-None-Match") == "*") throw Refusal{412, "there is a player state already"};
    std::string tag = World::NewId("state");
    DateTime now = world.Now();
    world.db.Run("INSERT OR REPLACE INTO player_states VALUES (?, ?, ?, ?)", call.player, PrintJson(data), tag, now);
    return {.status = 204, .headers = {{"ETag", QuotedTag(tag)}, {"LastModified", now.ToText()}}};
}

extern const ServerFeature playerStatesFeature = {
    .name = "player states",
    .tables = {R"(CREATE TABLE player_states (
        player TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE,
        data TEXT NOT NULL,
        tag TEXT NOT NULL,
        modified TEXT NOT NULL))"},
    .routes = {{"GET /player-state/{me}", &GetPlayerState}, {"PUT /player-state/{me}", &PutPlayerState}},
};
