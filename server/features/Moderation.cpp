// The word lists of moderation, and reports about what players have written.
#include "server/World.h"

static constexpr auto bannedWordsFile = "banned-words.json";

namespace {
struct BannedWords {
    std::map<std::string, std::vector<std::string>> lists;  // by language; each replaces the game's own list
    void Describe(Fields& fields) { fields("lists", lists).Required(); }
};
}

static Answer GetBannedWords(World& world, const Call&) {
    const ServerContent::File* file = world.content.Find(bannedWordsFile);
    return {200,
            "application/vnd.vantrel.moderation.profanity-filter-settings.v1+json",
            {{"data", file ? file->json.at("lists") : Json::object()}, {"links", Json::array()}}};
}

static Answer TakeReport(World& world, const Call& call) {
    const std::string resource = call.Member("resource_id"), type = call.Member("resource_type");
    if (type != "player" && type != "clan" && type != "message") throw Refusal{422, "nobody can report that"};
    const Json reported = call.Member<Json>("resource_data", nullptr);
    if (!world.db.Run("INSERT OR IGNORE INTO reports VALUES (?, ?, ?, ?, ?)", call.player, type, resource, reported,
                      world.Now()))
        throw Refusal{409, "the player has reported it already"};
    return {201,
            "application/vnd.vantrel.moderation.report.v1+json",
            {{"data",
              {{"id", World::NewId("report")},
               {"type", "report"},
               {"attributes", {{"resource-id", resource}}},
               {"links", Json::array()}}}}};
}

extern const ServerFeature moderationFeature = {
    .name = "moderation",
    .tables = {R"(CREATE TABLE reports (
        reporter TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        type TEXT NOT NULL,
        resource TEXT NOT NULL,
        data TEXT,
        reported TEXT NOT NULL,
        PRIMARY KEY (reporter, type, resource)))"},
    .routes = {{"GET /moderation/banned-words", &GetBannedWords}, {"POST /moderation/reports", &TakeReport}},
    .content = {{bannedWordsFile, &ReadsAs<BannedWords>}},
};
