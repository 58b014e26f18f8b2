// What players have agreed to, the secret behind their tokens, and how they are forgotten.
#include "Clans.h"
#include "packages/CommunicationServices/Aes256Encryptor.h"

static constexpr auto listType = "application/vnd.vantrel.player-summary.consent-list.v2+json";
static constexpr auto addressType = "application/vnd.vantrel.player-summary.consent.v1+json";
// At 16 characters it is as long as one AES block.
static constexpr auto tokenVector = "sugar-and-spices";  // as in the game's Settings/AccountSettings.json

static constexpr const char* services[] = {"targeted-sales",     "terms-of-service",     "targeted-ads",
                                           "push-notifications", "xrb-terms-of-service", "xrb-privacy-policy"};

// The list and the address of the page to read share a path.
static Answer GetConsent(World& world, const Call& call) {
    // Without consent-list in the Accept header the caller gets only the address, and the table is
    // not read.
    if (!call.Header("Accept").contains("consent-list"))
        return {200, addressType, {{"consent_url", fmt::format("https://www.{}/terms", World::domain)}}};
    Json list = Json::array();
    // The array decides the rows and their order, so a service the player never answered is listed
    // too, as version v1, timestamp 0 and not given.
    for (const char* service : services) {
        Json row = world.db.Row("SELECT given, version, chosen FROM consents WHERE player = ? AND service = ?",
                                call.player, service);
        bool isKnown = !row.is_null();
        // Consent and timestamp go out as text, "true" and "1700000000" for instance, although
        // PutConsent takes them in as a bool and a number.
        list.push_back({{"service", service},
                        {"consent-version", isKnown ? row["version"] : "v1"},
                        {"timestamp", isKnown ? fmt::format("{}", row["chosen"].get<std::int64_t>()) : "0"},
                        {"consent-given", isKnown && row["given"] == 1 ? "true" : "false"}});
    }
    return {200, listType, {{"required-consents", list}}};
}

static Answer PutConsent(World& world, const Call& call) {
    const std::string& service = call.parts.at("service");
    // The service comes from the path. Without this check a row could be stored under a name that
    // GetConsent never lists.
    if (std::ranges::find(services, service) == std::end(services)) throw Refusal{404, "no such consent"};
    // Player and service form the primary key, so a new choice replaces the earlier one. The
    // values have no column names and must keep the order of the table below.
    world.db.Run("INSERT OR REPLACE INTO consents VALUES (?, ?, ?, ?, ?)", call.player, service,
                 call.Member<bool>("consent-given"), call.Member("consent-version"),
                 call.Member<std::int64_t>("consent-timestamp"));
    return {204};
}

// Creates the secret on first use. If the player already has one, the insert is ignored and the
// new value dropped, which is why the result is read back from the table. The cut to 32 characters
// gives the length of an AES-256 key.
static std::string SecretOf(World& world, const std::string& player) {
    world.db.Run("INSERT OR IGNORE INTO player_secrets VALUES (?, ?)", player, World::NewSecret().substr(0, 32));
    return *world.db.Value<std::string>("SELECT secret FROM player_secrets WHERE player = ?", player);
}

static Answer GetSecret(World& world, const Call& call) {
    return {200,
            "application/vnd.vantrel.player-summary.secret.v1+json",
            {{"secret", SecretOf(world, call.player)}, {"links", Json::array()}}};
}

// The token has to decrypt, under the secret that GetSecret hands to this player, to JSON whose
// playerId is his own id. Failed decryption and a DataError both count as no match. The check
// creates a secret if the player has none yet.
static bool IsTokenOf(World& world, const std::string& player, const std::string& token) try {
    auto text = Aes256Encryptor::Decrypt(token, SecretOf(world, player), tokenVector);
    return text && ParseJson(*text).value("playerId", "") == player;
} catch (const DataError&) { return false; }

static Answer RemovePlayer(World& world, const Call& call) {
    const Json data = call.Member<Json>("data");
    // The test for an object comes first because value() throws on other kinds of JSON.
    if (!data.is_object() || !IsTokenOf(world, call.player, data.value("removalToken", "")))
        throw Refusal{422, "the token is not this player's"};
    // This runs while the player's row still exists, so that a clan he led can pass to someone
    // else.
    LeaveAnyClan(world, call.player);
    world.db.Run("INSERT INTO deleted_players VALUES (?)", call.player);
    // Consents and the secret go with this row through ON DELETE CASCADE, so they need no
    // statements of their own.
    world.db.Run("DELETE FROM players WHERE id = ?", call.player);
    return {201,
            "application/vnd.vantrel.gdpr-service.removal-request.v1+json",
            {{"data", {{"id", World::NewId("removal")}}}}};
}

// The removal route has no player in its path: the handler takes him from the call, and the token
// must agree.
extern const ServerFeature consentsFeature = {
    .name = "consents",
    .tables =
        {
            R"(CREATE TABLE consents (
                player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
                service TEXT NOT NULL,
                given INTEGER NOT NULL,
                version TEXT NOT NULL,
                chosen INTEGER NOT NULL,
                PRIMARY KEY (player, service)))",
            R"(CREATE TABLE player_secrets (
                player TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE,
                secret TEXT NOT NULL))",
        },
    .routes =
        {
            {"GET /player-summary/{me}/consent", &GetConsent},
            {"PUT /player-summary/{me}/consent/{service}", &PutConsent},
            {"GET /player-summary/{me}/secret", &GetSecret},
            {"POST /gdpr-service/removal-requests", &RemovePlayer},
        },
};
