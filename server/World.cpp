/*
 * Opens the database and the content, and brings the tables and samples of each feature in once.
 * Two small tables carry its memory: one lists the steps already done, the other holds single
 * values such as the clock's offset. The rest makes ids and hashes and hands out planned troubles.
 */
#include "World.h"

#include "base/RandomNumberProvider.h"
#include "packages/FileManagement/Cipher.h"

#include <openssl/sha.h>

static std::vector<ContentRule> ContentRulesOf(const ServerFeatures& features) {
    std::vector<ContentRule> rules;
    for (auto* feature : features) rules.insert(rules.end(), feature->content.begin(), feature->content.end());
    return rules;
}

World::World(const std::string& databaseFile, const std::string& contentFolder, ServerFeatures given)
    : features(std::move(given)),
      db(databaseFile),
      content(contentFolder, ContentRulesOf(features)) {
    // One transaction, so that a failing step leaves neither half a feature nor a mark that it is
    // done.
    db.Transaction([&] {
        db.Run("CREATE TABLE IF NOT EXISTS installed (step TEXT PRIMARY KEY)");
        db.Run("CREATE TABLE IF NOT EXISTS remembered (name TEXT PRIMARY KEY, value TEXT NOT NULL)");
        for (auto* feature : features) Install(*feature);
    });
}

void World::Install(const ServerFeature& feature) {
    // The text itself is the mark: a statement that is edited counts as new and runs again.
    for (Sql statement : feature.tables)
        if (IsFirstTime(statement.text)) db.Run(statement);
    if (!feature.addSamples || !IsFirstTime(fmt::format("samples:{}", feature.name))) return;
    std::uint32_t seed = 1;  // of its own, so that one feature's samples don't depend on another's
    // For a name "ab": 1 * 31 + 97 = 128, then 128 * 31 + 98 = 4066. Long names wrap around, which
    // is fine for unsigned numbers.
    for (unsigned char c : std::string_view(feature.name)) seed = seed * 31 + c;
    RandomNumberProvider random(seed);
    feature.addSamples(*this, random);
}

bool World::IsFirstTime(const std::string& step) {
    std::string withoutLayout = Replaced(Replaced(step, " ", ""), "\n", "");
    // Asking also records the step: a known one is ignored and changes 0 rows.
    return db.Run("INSERT OR IGNORE INTO installed VALUES (?)", withoutLayout) > 0;
}

std::optional<std::string> World::Recall(const std::string& name) {
    return db.Value<std::string>("SELECT value FROM remembered WHERE name = ?", name);
}

void World::Remember(const std::string& name, const std::string& value) {
    db.Run("INSERT OR REPLACE INTO remembered VALUES (?, ?)", name, value);
}

static Duration ClockOffset(World& world) { return Duration(std::stoll(world.Recall("clock offset").value_or("0"))); }

DateTime World::Now() { return DateTime::FromEpochSeconds((DateTime::UtcNow() + ClockOffset(*this)).ToEpochSeconds()); }

void World::AdvanceClock(Duration duration) {
    // Adds to the former offset, so repeated calls add up.
    Remember("clock offset", std::to_string((ClockOffset(*this) + duration).count()));
}

std::string World::NewId(const std::string& kind) { return kind + "-" + ToHex(RandomBytes(8)); }
std::string World::NewSecret() { return ToHex(RandomBytes(24)); }

// The same secret gives the same 64 digits, so a record can be found by the hash.
std::string World::Hash(const std::string& secret) {
    std::string hash(SHA256_DIGEST_LENGTH, 0);
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(),
           reinterpret_cast<unsigned char*>(hash.data()));
    return ToHex(hash);
}

Json World::Links(const std::map<std::string, std::string>& pathsByRelation) {
    Json links = Json::array();
    for (auto& [relation, path] : pathsByRelation) links.push_back({{"rel", relation}, {"href", Link(path)}});
    return links;
}

std::optional<Trouble> World::TakeTrouble(const Call& call) {
    std::string route = call.Method + " " + call.Url;
    auto found = std::ranges::find_if(troubles, [&](const Trouble& trouble) {
        bool matches = trouble.route.empty() ? call.Method != "SOCKET" : route.starts_with(trouble.route);
        return matches && trouble.times > 0;
    });
    if (found == troubles.end()) return std::nullopt;
    // Copied first, as erasing ends the original. With `times` 2, two matching calls get it.
    Trouble trouble = *found;
    if (--found->times == 0) troubles.erase(found);
    return trouble;
}
