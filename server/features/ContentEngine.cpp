// The content catalogue: the settings blocks of content/settings/, the archives that are made of the folders in
// content/archives/, and the events of content/events/.
#include "Downloads.h"

// ---- Settings and archives ----

static constexpr std::string_view settingsFolder = "settings/", eventsFolder = "events/";

static Json OtaReference(const std::string& path) {
    return {{"start-at", "2020-01-01T00:00:00Z"},
            {"end-at", "2100-01-01T00:00:00Z"},
            {"links", World::Links({{"self", path}, {"content", path}})}};
}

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

static std::string SettingsKeyOf(const std::string& path) {
    return path.substr(settingsFolder.size(), path.rfind(".json") - settingsFolder.size());
}

// Regular sales follow one another in rounds, so that one always runs: the file holds the dates of the first round.
static Json DatedFromToday(Json settings, DateTime now) {
    if (!settings.contains("sales")) return settings;
    std::vector<Json*> dated;
    std::int64_t begin = INT64_MAX, end = 0;
    for (Json& sale : settings["sales"])
        if (sale.value("endTime", 0) > 0) {
            dated.push_back(&sale);
            begin = std::min<std::int64_t>(begin, sale.value("startTime", 0));
            end = std::max<std::int64_t>(end, sale["endTime"]);
        }
    if (dated.empty()) return settings;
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
    return OtaAnswer(key, "json", {{"payload", DatedFromToday(file->json, world.Now())}, {"type", key}});
}

static Answer GetServedArchive(World& world, const Call& call) {
    for (const Download& archive : ArchivesOf(world))
        if (archive.name == call.parts.at("name"))
            return OtaAnswer(
                archive.name, "zip",
                {{"link", archive.link}, {"md5", archive.md5}, {"name", archive.name}, {"size", archive.size}});
    throw Refusal{404, "no such archive"};
}

// ---- Events ----

namespace {
// An event's folder is named after it, and holds an event.json.
struct ServedEvent {
    std::optional<DateTime> startAt;  // none: when the server's world began
    double startAfterHours = 0;       // after that
    double lastsHours = 24;
    double everyHours = 0;  // 0: it does not come again
    std::string type;       // a media type, which tells the game what kind of event this is
    Json componentViews = Json::array(), components = Json::object(), customPayload = Json::object();
    std::string collectableItemId;

    struct Run {
        int number;
        DateTime startAt, endAt;
    };
    std::optional<Run> CurrentOrNextRun(World& world) const;

    void Describe(Fields& fields) {
        fields("startAt", startAt);
        fields("startAfterHours", startAfterHours);
        fields("lastsHours", lastsHours);
        fields("everyHours", everyHours);
        fields("type", type).Required();
        fields("componentViews", componentViews);
        fields("components", components);
        fields("customPayload", customPayload);
        fields("collectableItemId", collectableItemId);
    }
};
}

static Duration HoursOf(double hours) {
    return std::chrono::duration_cast<Duration>(std::chrono::duration<double, std::ratio<3600>>(hours));
}

static DateTime BeginningOfTheWorld(World& world) {
    if (!world.Recall("beginning")) world.Remember("beginning", world.Now().ToText());
    return DateTime::FromText(*world.Recall("beginning"));
}

std::optional<ServedEvent::Run> ServedEvent::CurrentOrNextRun(World& world) const {
    const DateTime first = (startAt ? *startAt : BeginningOfTheWorld(world)) + HoursOf(startAfterHours);
    const Duration lasts = HoursOf(lastsHours), every = HoursOf(everyHours);
    const DateTime now = world.Now();
    if (now < first + lasts) return Run{0, first, first + lasts};
    if (every <= 0s) return std::nullopt;
    int number = int((now - first) / every);
    if (now >= first + every * number + lasts) ++number;
    return Run{number, first + every * number, first + every * number + lasts};
}

static std::string EventFile(const std::string& name) { return fmt::format("{}{}/event.json", eventsFolder, name); }

static ServedEvent FindEvent(World& world, const Call& call) {
    const ServerContent::File* file = world.content.Find(EventFile(call.parts.at("event")));
    if (!file) throw Refusal{404, "no such event"};
    ServedEvent event;
    FromJson(file->json, event);
    return event;
}

static Json EventReference(const std::string& player, const std::string& name, const ServedEvent::Run& run) {
    const std::string path = fmt::format("/contentengine/events/{}/{}", name, run.number);
    return {{"content-analytics-id", name},
            {"start-at", run.startAt.ToText()},
            {"end-at", run.endAt.ToText()},
            {"links", World::Links({{"self", path}, {"content", path}, {"player-data", path + "/players/" + player}})}};
}

static Answer GetEventContent(World& world, const Call& call) {
    const ServedEvent event = FindEvent(world, call);
    const std::string &name = call.parts.at("event"), &run = call.parts.at("run");
    return {200,
            event.type,
            {{"content", {{"component-views", event.componentViews}, {"components", event.components}}},
             {"assets", Json::array()},
             {"locale-text", Json::array()},
             {"content-analytics-id",
              {{"experimentId", ""},
               {"packageId", name},
               {"segmentId", ""},
               {"experimentLabel", nullptr},
               {"iteration", run},
               {"eventName", name},
               {"packageInstanceUuid", name + "-" + run}}},
             {"links", Json::array()},
             {"custom-payload", event.customPayload}}};
}

static Answer GetEventPlayerData(World& world, const Call& call) {
    return {200,
            "application/vnd.vantrel.events.instances.player-data.v2+json",
            {{"collectableItemId", FindEvent(world, call).collectableItemId}, {"links", Json::array()}}};
}

static Answer EndEventOfPlayer(World& world, const Call& call) {
    (void)FindEvent(world, call);
    (void)call.Member<DateTime>("terminatedAt");
    (void)call.Member<bool>("hasCompletedEvent");
    return {204};
}

// ---- The index ----

static Answer GetContentIndex(World& world, const Call& call) {
    Json events = Json::array(), otas = Json::array();
    for (const std::string& path : world.content.List(std::string(eventsFolder))) {
        const std::string name = Split(path, "/").at(1);
        if (path != EventFile(name)) continue;
        ServedEvent event;
        FromJson(world.content.Find(path)->json, event);
        if (auto run = event.CurrentOrNextRun(world)) events.push_back(EventReference(call.player, name, *run));
    }
    for (const std::string& path : world.content.List(std::string(settingsFolder)))
        otas.push_back(OtaReference("/contentengine/settings/" + SettingsKeyOf(path)));
    for (const Download& archive : ArchivesOf(world))
        otas.push_back(OtaReference("/contentengine/archives/" + archive.name));
    return {200,
            "application/vnd.vantrel.content.v3+json",
            {{"live-ops",
              {{"game-events", events}, {"ota", otas}, {"announcements", Json::array()}, {"shops", Json::array()}}}}};
}

extern const ServerFeature contentEngineFeature = {
    .name = "content engine",
    .routes = {{"GET /contentengine", &GetContentIndex},
               {"GET /contentengine/settings/{key}", &GetServedSettings},
               {"GET /contentengine/archives/{name}", &GetServedArchive},
               {"GET /contentengine/events/{event}/{run}", &GetEventContent},
               {"GET /contentengine/events/{event}/{run}/players/{me}", &GetEventPlayerData},
               {"PUT /contentengine/events/{event}/{run}/players/{me}", &EndEventOfPlayer}},
    .content = {{"events/", &ReadsAs<ServedEvent>}},
};
