/*
 * Answers the calls with which a game logs in, renews its session, reads its player, registers its
 * device and asks the time. Login finds the player of a device or makes one, and NewSession gives
 * him an id, a secret and a token; RenewSession later takes the id and secret as proof and issues
 * new ones. The table at the end ties each handler to its route. Handlers listed without
 * Access::Anyone use call.player at once, so it must be set before they run.
 */
#include "World.h"

#include <openssl/evp.h>

// The Z at the end stands for UTC, hence gmtime and not local time. The text has 20 characters,
// which fits into 32 with its closing zero.
static std::string TimeText(int secondsFromNow) {
    std::time_t time = std::time(nullptr) + secondsFromNow;
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", std::gmtime(&time));
    return text;
}

static std::string Base64(const std::string& text) {
    // EVP_EncodeBlock writes 4 characters for every 3 bytes begun and a closing zero. For 4 bytes
    // that is 8 + 1 = 9, and 4 * 4 / 3 + 4 gives just 9. The length it returns leaves out the
    // zero, so resize cuts the text to what counts.
    std::string result(text.size() * 4 / 3 + 4, 0);
    result.resize(EVP_EncodeBlock((unsigned char*)result.data(), (const unsigned char*)text.data(), (int)text.size()));
    return result;
}

static Json Links(std::initializer_list<std::pair<const char*, std::string>> links) {
    Json list = Json::array();
    for (auto& [relation, address] : links) list.push_back({{"rel", relation}, {"href", address}});
    return list;
}

static Json NewSession(World& world, Player& player) {
    std::string id = world.NewId("session"), secret = world.NewId("secret");
    // Kept as "id:secret", the form that Basic authorisation encodes, so RenewSession can compare
    // directly. Older pairs stay valid for renewing, while the token is replaced.
    player.sessions.insert(id + ":" + secret);
    player.sessionToken = world.NewId("token");
    return {{"session-id", id},
            {"session-secret", secret},
            {"session-token", player.sessionToken},
            {"session-expires", TimeText(world.sessionSeconds)}};
}

// Looks through all players for one with both the id and the secret of the device; a missing field
// counts as an empty string. A deleted player is passed over, so his device gets a new player with
// a new id and secret. The reference leads into world.players, so what Login changes through it is
// kept.
static Player& PlayerOfDevice(World& world, const Json& request) {
    for (auto& [id, player] : world.players)
        if (player.deviceId == request.value("device-id", "")
            && player.deviceSecret == request.value("device-secret", "") && !player.isDeleted)
            return player;
    std::string id = world.NewId("player");
    return world.players[id] = {.id = id, .deviceId = world.NewId("device"), .deviceSecret = world.NewId("secret")};
}

static Answer Login(World& world, const Call& call) {
    Json request = Json::parse(call.Body);
    // Checked before the player is looked up, so a refused login leaves no new player behind.
    if (request.value("game-code", "").empty()) return {422, "application/json", "a game code is missing"};
    Player& player = PlayerOfDevice(world, request);
    player.deviceToken = request.value("device-token", "");
    Json body = {{"links", Links({{"self", world.Link("/players/" + player.id)}})},
                 {"player-id", player.id},
                 {"device-id", player.deviceId},
                 {"device-secret", player.deviceSecret}};
    // These fields go back as they came; one that was not sent comes back as null.
    for (const char* echoed : {"game-code", "version", "platform", "device-token", "utc-offset"})
        body[echoed] = request.value(echoed, Json());
    body.update(NewSession(world, player));
    return {200, "application/vnd.vantrel.players.login.v1+json", body};
}

// Open to anyone, because the pair in the header is the proof and is checked here. An unknown or
// deleted player gives 410 before the header is looked at; a missing or wrong pair gives 401.
static Answer RenewSession(World& world, const Call& call) {
    auto found = world.players.find(call.parts[0]);
    if (found == world.players.end() || found->second.isDeleted) return {410, "application/json", "gone"};
    Player& player = found->second;
    auto given = call.Headers.find("Authorization");
    bool isKnown = given != call.Headers.end() && std::ranges::any_of(player.sessions, [&](auto& session) {
                       // For the stored pair "a:b" the header must be "Basic YTpi".
                       return given->second == "Basic " + Base64(session);
                   });
    if (!isKnown) return {401, "application/json", "unknown session"};
    Json body = NewSession(world, player);
    body["links"] = Links({{"player", world.Link("/players/" + player.id)}});
    return {200, "application/vnd.vantrel.players.session.v1+json", body};
}

static Answer GetPlayer(World& world, const Call& call) {
    // A player may read nobody but himself, whatever id the route names.
    if (call.parts[0] != call.player->id) return {403, "application/json", "another player"};
    return {200,
            "application/vnd.vantrel.players.player.v2+json",
            {{"player-id", call.player->id},
             {"game-code", "qj"},
             {"links", Links({{"inventory", world.Link("/inventory/definitions")},
                              {"profile", world.Link("/profiles/" + call.player->id)}})}}};
}

static Answer AssociatePlayer(World&, const Call& call) {
    std::string other = Json::parse(call.Body).value("associatedPlayerId", "");
    // Nobody can be associated with himself or with an empty id.
    if (other.empty() || other == call.player->id) return {422, "application/json", "no other player"};
    call.player->associatedIds.push_back(other);
    return {204};
}

static Answer PutDevice(World&, const Call& call) {
    Json request = Json::parse(call.Body);
    // The id in the route and the secret in the body must both belong to the calling player's
    // device; otherwise nothing is changed.
    if (call.parts[0] != call.player->deviceId || request.value("device-secret", "") != call.player->deviceSecret)
        return {403, "application/json", "another device"};
    call.player->deviceToken = request.value("token", "");
    return {200,
            "application/vnd.vantrel.devices.device.v2+json",
            {{"platform", "android"}, {"utc-offset", request["utc-offset"]}, {"token", call.player->deviceToken}}};
}

static Answer Now(World&, const Call&) {
    return {200, "application/vnd.vantrel.time.now-utc.v1+json", {{"data", {{"time", TimeText(0)}}}}};
}

// What stands for an asterisk reaches the handler in call.parts, the first one as parts[0].
const std::vector<Route> playerRoutes = {
    {"POST /players/login", &Login, Access::Anyone},
    {"PUT /session/*", &RenewSession, Access::Anyone},
    {"GET /players/*", &GetPlayer},
    {"PUT /players/*/associations", &AssociatePlayer},
    {"PUT /devices/*", &PutDevice},
    {"GET /time/now/utc", &Now, Access::Anyone},
};
