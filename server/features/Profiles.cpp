/*
 * Stores one JSON object for each player, which he alone writes and others may read. The decisions
 * of moderators live in a table of their own and are merged in only when a player reads his own
 * profile. So neither replacing nor deleting a profile removes a ban.
 */
#include "Moderation.h"

// Every player may read every profile.  What moderators have decided only he is told himself.
static Answer GetProfile(World& world, const Call& call) {
    Json row = world.db.Row("SELECT data, updated FROM profiles WHERE player = ?", call.parts.at("player"));
    if (row.is_null()) throw Refusal{404, "no profile"};
    Json profile = {
        {"data", ParseJson(row["data"].get<std::string>())}, {"updated_at", row["updated"]}, {"flagged", false}};
    // The kinds become members beside "data", such as "chat-ban", not inside it.
    if (call.player == call.parts.at("player")) profile.update(DecisionsAbout(world, call.player));
    return {200, "application/vnd.vantrel.player-profiles.profile.v3+json", profile};
}

static Answer PutProfile(World& world, const Call& call) {
    Json data = call.Member<Json>("data");
    if (!data.is_object()) throw Refusal{422, "the profile is no object"};
    std::int64_t now = world.Now().ToEpochSeconds();
    // Replaces the whole profile; members missing from the upload are gone afterwards.
    world.db.Run("INSERT OR REPLACE INTO profiles VALUES (?, ?, ?)", call.player, PrintJson(data), now);
    return {200, "application/vnd.vantrel.player-profiles.profile.v1+json", {{"updated-at", now}}};
}

static Answer DeleteProfile(World& world, const Call& call) {
    // Deleting a profile that isn't there gives 204 too, unlike reading it.
    world.db.Run("DELETE FROM profiles WHERE player = ?", call.player);
    return {204};
}

extern const ServerFeature profilesFeature = {
    .name = "profiles",
    .tables = {R"(CREATE TABLE profiles (
        player TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE,
        data TEXT NOT NULL,
        updated INTEGER NOT NULL))"},
    .routes =
        {
            {"GET /player-profiles/profiles/{player}", &GetProfile},
            {"PUT /player-profiles/profiles/{me}", &PutProfile},
            {"DELETE /player-profiles/profiles/{me}", &DeleteProfile},
        },
};
