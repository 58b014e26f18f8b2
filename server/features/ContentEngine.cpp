// The content catalogue: the settings blocks of content/settings/, the archives that are made of the folders in
// content/archives/, and the timed events.
#include "Downloads.h"
#include "TimedEvents.h"

// ---- Settings and archives ----

static constexpr std::string_view settingsFolder = "settings/";

// Both links name the same path, and the fixed dates keep an entry open from 2020 to 2100.
static Json OtaReference(const std::string& path) {
    return {{"start-at", "2020-01-01T00:00:00Z"},
            {"end-at", "2100-01-01T00:00:00Z"},
            {"links", World::Links({{"self", path}, {"content", path}})}};
}

// Settings and archives share this envelope and differ only in type and data. The name serves as
// both package id and ota name.
static Answer OtaAnswer(const std::string& name, const std::string& type, Json data) {
    return {200,
            "application/vnd.vantrel.ota.ota.v2+json",
            {{"content-analytics-id",
              {{"experimentId", ""},
               {"packageId", name},
               {"segmentId", ""},
               {"experimentLabel", nullptr},
               {"iteration", "1"},
               {"otaName", name}}},
             {"type", type},
             {"data", std::move(data)}}};
}

// Undoes the path that GetServedSettings builds: "settings/sales.json" gives "sales", 5 characters
// from position 9. The path must start with the folder and contain ".json".
static std::string SettingsKeyOf(const std::string& path) {
    return path.substr(settingsFolder.size(), path.rfind(".json") - settingsFolder.size());
}

// Regular sales come again in rounds: the file holds the dates of the first one.
static Json DatedFromToday(Json settings, DateTime now) {
    if (!settings.contains("sales")) return settings;
    // These point into the function's own copy of the settings, so the dates can be changed in
    // place while the loaded file keeps those of the first round.
    std::vector<Json*> dated;
    std::int64_t begin = INT64_MAX, end = 0;
    for (Json& sale : settings["sales"])
        if (sale.value("endTime", 0) > 0) {
            // Sales with no endTime, or with 0, have no dates to move and stay as they are. The
            // others together span one round, from the earliest start to the latest end.
            dated.push_back(&sale);
            begin = std::min<std::int64_t>(begin, sale.value("startTime", 0));
            end = std::max<std::int64_t>(end, sale["endTime"]);
        }
    // With no dated sale, begin and end still hold their starting values and give no length for a
    // round.
    if (dated.empty()) return settings;
    // Whole rounds that have passed. With begin 1000, end 1700 and now 2500 that is 1500 / 700 =
    // 2, so each date moves by 1400: a sale from 1000 to 1300 now runs from 2400 to 2700. One
    // shift for all of them keeps the gaps between sales.
    const std::int64_t rounds = (now.ToEpochSeconds() - begin) / (end - begin);
    for (Json* sale : dated)
        for (const char* date : {"startTime", "endTime"})
            (*sale)[date] = sale->value(date, std::int64_t()) + rounds * (end - begin);
    return settings;
}

static Answer GetServedSettings(World& world, const Call& call) {
    const std::string& key = call.parts.at("key");
    const ServerContent::File* file = world.content.Find(fmt::format("{}{}.json", settingsFolder, key));
    if (!file) throw Refusal{404, "no such settings"};
    // The dates are worked out at each request, so the rounds move on without a change to the
    // file.
    return OtaAnswer(key, "json", {{"payload", DatedFromToday(file->json, world.Now())}, {"type", key}});
}

static Answer GetServedArchive(World& world, const Call& call) {
    // Link, digest and size come from the same description that the download handler checks its
    // requests against.
    for (const Download& archive : ArchivesOf(world))
        if (archive.name == call.parts.at("name"))
            return OtaAnswer(
                archive.name, "zip",
                {{"link", archive.link}, {"md5", archive.md5}, {"name", archive.name}, {"size", archive.size}});
    throw Refusal{404, "no such archive"};
}

// ---- The index ----

static Answer GetContentIndex(World& world, const Call& call) {
    Json otas = Json::array();
    // The index holds references only, and the payload comes from a second request. These paths
    // must therefore match the routes below.
    for (const std::string& path : world.content.List(std::string(settingsFolder)))
        otas.push_back(OtaReference("/contentengine/settings/" + SettingsKeyOf(path)));
    for (const Download& archive : ArchivesOf(world))
        otas.push_back(OtaReference("/contentengine/archives/" + archive.name));
    return {200,
            "application/vnd.vantrel.content.v3+json",
            {{"live-ops",
              {{"game-events", ListedEvents(world, call.player)},
               {"ota", otas},
               {"announcements", Json::array()},
               {"shops", Json::array()}}}}};
}

extern const ServerFeature contentEngineFeature = {
    .name = "content engine",
    .routes = {{"GET /contentengine", &GetContentIndex},
               {"GET /contentengine/settings/{key}", &GetServedSettings},
               {"GET /contentengine/archives/{name}", &GetServedArchive}},
};
