/*
 * Creates players, logs them in and keeps their sessions. Login finds the player by a social
 * account or by his device, or makes a new one, and then opens a session through NewSession. The
 * token of a session is good for an hour and leads back to the player in PlayerWithToken. The id
 * and secret serve RenewSession, which opens a further session. A world also gets sample players,
 * whose ids other features fetch with SamplePlayers.
 */
#include "Players.h"

#include "Devices.h"
#include "SocialLinks.h"
#include "base/Base64.h"
#include "base/RandomNumberProvider.h"

static constexpr int samplePlayerCount = 300;
static constexpr auto tokenLifetime = 1h;

// The table gets only hashes, so the secret and the token can be read nowhere but in this result.
// The credentials are hashed as the whole header, "Basic " included, so that RenewSession can hash
// what arrives without taking it apart. Changing the form here would shut out the sessions already
// stored.
Json NewSession(World& world, const std::string& player) {
    std::string id = World::NewId("session"), secret = World::NewSecret(), token = World::NewSecret();
    DateTime expires = world.Now() + tokenLifetime;
    std::string credentials = "Basic " + ToBase64(id + ":" + secret);  // the header with which the game renews it
    world.db.Run("INSERT INTO sessions VALUES (?, ?, ?, ?)", World::Hash(credentials), World::Hash(token), player,
                 expires);
    return {{"session-id", id},
            {"session-secret", secret},
            {"session-token", token},
            {"session-expires", expires.ToText()}};
}

// An unknown token and an expired one both give nothing. At the very moment of expiry the token is
// already void.
std::optional<std::string> PlayerWithToken(World& world, const std::string& token) {
    return world.db.Value<std::string>("SELECT player FROM sessions WHERE token_hash = ? AND token_expires > ?",
                                       World::Hash(token), world.Now());
}

// Sorted by id, as SQL promises no order otherwise, and AddNeighbours gives out regions and clans
// by position.
std::vector<std::string> SamplePlayers(World& world) {
    std::vector<std::string> ids;
    for (const Json& row : world.db.Rows("SELECT id FROM players WHERE is_sample ORDER BY id"))
        ids.push_back(row["id"]);
    return ids;
}

static void AddSamplePlayers(World& world, RandomNumberProvider& random) {
    for (int i = 0; i < samplePlayerCount; ++i) {
        // The two draws stand in separate declarators, which fixes their order. "high" has 64 bits
        // so that the shift by 32 loses nothing: draws of 1 and 2 give player-0000000100000002.
        std::uint64_t high = random.GetUint(), number = high << 32 | random.GetUint();
        world.db.Run("INSERT INTO players VALUES (?, TRUE)", fmt::format("player-{:016x}", number));
    }
}

// A device that the server knows logs in as its player; any other gets a new one.
static DeviceLogin LogInDevice(World& world, const Call& call, std::string& player) {
    // Missing members count as empty, so a first login without any device data goes on to the new
    // player below.
    DeviceLogin device{call.Member("device-id", ""), call.Member("device-secret", "")};
    if (auto known = PlayerOfDevice(world, device)) {
        player = *known;
        return device;
    }
    player = World::NewId("player");
    // The player's row has to be there before NewSession stores a session that refers to it.
    world.db.Run("INSERT INTO players VALUES (?, FALSE)", player);
    return NewDevice(world, player);
}

static Answer Login(World& world, const Call& call) {
    std::string player;
    DeviceLogin device;
    // An account of a network decides alone: the device named in the call isn't looked up, and a
    // new one is made for the owner. The push token is set only on the other path.
    if (!call.Member("socialPlatform", "").empty()) {
        player = OwnerOfSocialAccount(world, call);
        device = NewDevice(world, player);
    } else {
        if (call.Member("game-code").empty()) throw Refusal{422, "the game code is empty"};
        device = LogInDevice(world, call, player);
        SetPushToken(world, device, call.Member("device-token", ""));
    }
    Json body = NewSession(world, player);
    body["links"] = World::Links({{"self", "/players/" + player}});
    body["player-id"] = player;
    // Sent for known devices as well as new ones, so the game can store the pair without asking
    // which case it was.
    body["device-id"] = device.id;
    body["device-secret"] = device.secret;
    for (const char* echoed : {"game-code", "version", "platform", "device-token", "utc-offset"})
        body[echoed] = call.Member(echoed, "");
    return {200, "application/vnd.vantrel.players.login.v1+json", body};
}

// The old session stays good: the answer with the new one may get lost, and a game that is refused never logs in anew.
static Answer RenewSession(World& world, const Call& call) {
    const std::string& player = call.parts.at("player");
    // Asked before the session: sessions are declared to go with the player's row, so the other
    // order would answer 401 where 410 tells that he is deleted.
    if (world.db.Has("SELECT 1 FROM deleted_players WHERE id = ?", player)) throw Refusal{410, "the player is deleted"};
    // The expiry of the token plays no part, so a game can renew long after the hour is over. The
    // credentials must belong to the player in the path.
    if (!world.db.Has("SELECT 1 FROM sessions WHERE credentials_hash = ? AND player = ?",
                      World::Hash(call.Header("Authorization")), player))
        throw Refusal{401, "unknown session"};
    Json body = NewSession(world, player);
    body["links"] = World::Links({{"player", "/players/" + player}});
    return {200, "application/vnd.vantrel.players.session.v1+json", body};
}

static Answer GetPlayer(World& world, const Call& call) {
    std::map<std::string, std::string> links;
    // Each feature adds its own links, so this needs no change for a new one. If two use the same
    // relation, the later feature wins. "/players/{me}/social-links" becomes
    // "/players/player-1/social-links" for player-1.
    for (auto* feature : world.features)
        for (auto& [relation, path] : feature->playerLinks) links[relation] = Replaced(path, "{me}", call.player);
    return {200,
            "application/vnd.vantrel.players.player.v2+json",
            {{"player-id", call.player}, {"game-code", "qj"}, {"links", World::Links(links)}}};
}

static Answer AssociatePlayer(World& world, const Call& call) {
    std::string other = call.Member("associatedPlayerId");
    if (other.empty() || other == call.player) throw Refusal{422, "no other player"};
    // The pair has a direction, and repeating it changes nothing and still gives 204.
    world.db.Run("INSERT OR IGNORE INTO associations VALUES (?, ?)", call.player, other);
    return {204};
}

// Login and renewal are open to anyone because the caller has no valid token yet; RenewSession
// checks the credentials itself. deleted_players has no reference to players, so an id can stay
// there after the player's row has gone.
extern const ServerFeature playersFeature = {
    .name = "players",
    .tables =
        {
            "CREATE TABLE players (id TEXT PRIMARY KEY, is_sample INTEGER NOT NULL)",
            "CREATE TABLE deleted_players (id TEXT PRIMARY KEY)",
            R"(CREATE TABLE sessions (
                credentials_hash TEXT PRIMARY KEY,
                token_hash TEXT NOT NULL UNIQUE,
                player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
                token_expires TEXT NOT NULL))",
            R"(CREATE TABLE associations (
                player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
                other TEXT NOT NULL,
                PRIMARY KEY (player, other)))",
        },
    .routes =
        {
            {"POST /players/login", &Login, Access::Anyone},
            {"PUT /session/{player}", &RenewSession, Access::Anyone},
            {"GET /players/{me}", &GetPlayer},
            {"PUT /players/{me}/associations", &AssociatePlayer},
        },
    .addSamples = &AddSamplePlayers,
};
