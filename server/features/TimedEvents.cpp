// Timed events: the folders of content/events/, which come again every fortnight, and those that a tester has started.
#include "TimedEvents.h"

#include "Giveaways.h"
#include "Leaderboards.h"

static constexpr Duration day = 24h;
static constexpr Duration listedBefore = 3h, listedAfter = 7 * day;  // an event that is not listed is forgotten
// Runs that a tester starts are numbered from here on, far above what RunsOfTheFortnight counts up
// to, so the number alone tells the two kinds apart.
static constexpr int firstTestersRun = 1'000'000;

namespace {
// One run of an event. Name and number together identify it: in the paths, in both tables and in
// the name of its league. Its span is half-open, so at endAt itself it no longer runs.
struct Occurrence {
    std::string event;
    int number;
    DateTime startAt, endAt;
    EventFile::Run run = {};

    // Run 31 of chain-offer has the league "chain-offer-31", so each run has a league of its own.
    std::string League() const { return fmt::format("{}-{}", event, number); }
    bool IsTesters() const { return number >= firstTestersRun; }
    // An event that starts at 12:00 is listed from 09:00 on, and until just before seven days have
    // passed since its end.
    bool IsListed(DateTime now) const { return startAt - listedBefore <= now && now < endAt + listedAfter; }
    bool IsRunning(DateTime now) const { return startAt <= now && now < endAt; }
};
}

// ---- The calendar ----

static std::string PathOf(const std::string& name) { return fmt::format("events/{}/event.json", name); }

// Gives nothing where the folder has no event.json. A tester's row can outlast the content that it
// names, and Calendar then passes over it.
static std::optional<EventFile> TryFindEvent(World& world, const std::string& name) {
    const ServerContent::File* file = world.content.Find(PathOf(name));
    if (!file) return std::nullopt;
    EventFile event;
    FromJson(file->json, event);
    return event;
}

// For callers that cannot go on without the event: the request ends with a 404.
static EventFile FindEvent(World& world, const std::string& name) {
    auto event = TryFindEvent(world, name);
    if (!event) throw Refusal{404, "no such event"};
    return *event;
}

// Gives the runs of the fortnight before, the present one and the next, whether they are listed or
// not. The callers choose among them by time.
static std::vector<Occurrence> RunsOfTheFortnight(World& world, const std::string& name, const EventFile& event) {
    if (event.isOnlyForTesters) return {};
    // An event without runs is one single occurrence, number 0, which in effect is always on.
    if (event.runs.empty())
        return {{name, 0, DateTime::FromText("2020-01-01T00:00:00Z"), DateTime::FromText("2100-01-01T00:00:00Z")}};
    std::vector<Occurrence> occurrences;
    // Counts whole fortnights since the first Monday: 15 days after it, present is 1.
    const int present = int((world.Now() - EventFile::firstMonday) / EventFile::fortnight),
              count = int(event.runs.size());
    // A run of the round before can still be listed, as it stays for seven days after its end, and
    // the next round shows three hours ahead. Nothing comes before round 0, so no number is
    // negative.
    for (int round = std::max(present - 1, 0); round <= present + 1; ++round)
        for (int i = 0; i < count; ++i) {
            const EventFile::Run& run = event.runs[i];
            const auto [start, end] = run.In(round);
            // The numbers go on from round to round: with 3 runs, the run at index 1 of round 10
            // is number 31. Adding a run to the file, or taking one away, therefore gives other
            // numbers to the occurrences, and stored rows and leagues go by number.
            occurrences.push_back({name, round * count + i, start, end, run});
        }
    return occurrences;
}

// Those that a tester has started, and those whose end he has moved.
static std::vector<Occurrence> TestersRuns(World& world) {
    std::vector<Occurrence> occurrences;
    for (const Json& row : world.db.Rows("SELECT * FROM testersEvents ORDER BY number"))
        occurrences.push_back(
            {row["event"], row["number"], DateTime::FromText(row["startAt"]), DateTime::FromText(row["endAt"])});
    return occurrences;
}

// While a tester's event runs, it takes the place of all others of its type.  To read all events takes time: whoever
// asks for one gives its name.
static std::vector<Occurrence> Calendar(World& world, const std::string& only = "") {
    const std::vector<Occurrence> testers = TestersRuns(world);
    std::set<std::string> taken;
    std::vector<Occurrence> calendar;
    for (Occurrence occurrence : testers)
        if (auto event = occurrence.IsTesters() ? TryFindEvent(world, occurrence.event) : std::nullopt) {
            // Only a tester's own runs get here. A row with an ordinary number just moves an end,
            // further down. The run comes from the file's part for testers and is open to every
            // level, whatever the file says.
            occurrence.run = event->tester;
            occurrence.run.isForEveryLevel = true;
            calendar.push_back(occurrence);
            // All testers' runs are looked at even if one name is asked for, because another event
            // of the same type can displace that one. Once the tester's event is over, its type is
            // free again without any clean-up.
            if (occurrence.IsRunning(world.Now())) taken.insert(event->type);
        }
    for (const std::string& path : world.content.List("events/")) {
        const std::string name = Split(path, "/").at(1);
        // The list has all files below events/, so a folder counts once, by its event.json. The
        // name is compared before the file is read, since reading is the slow part.
        if (path != PathOf(name) || (!only.empty() && name != only)) continue;
        const EventFile event = FindEvent(world, name);
        if (taken.contains(event.type)) continue;
        for (Occurrence& occurrence : RunsOfTheFortnight(world, name, event)) {
            // A moved end is matched by event and number, so it cuts short this one run, and the
            // next round takes place as the file says.
            for (const Occurrence& moved : testers)
                if (moved.event == name && moved.number == occurrence.number) occurrence.endAt = moved.endAt;
            calendar.push_back(occurrence);
        }
    }
    return calendar;
}

Json ListedEvents(World& world, const std::string& player) {
    Json events = Json::array();
    for (const Occurrence& occurrence : Calendar(world)) {
        // The list goes by IsListed, not IsRunning: events that are about to start and those
        // lately ended are in it too.
        if (!occurrence.IsListed(world.Now())) continue;
        const std::string path = fmt::format("/contentengine/events/{}/{}", occurrence.event, occurrence.number);
        const Json links =
            World::Links({{"self", path}, {"content", path}, {"player-data", path + "/players/" + player}});
        events.push_back({{"content-analytics-id", occurrence.event},
                          {"start-at", occurrence.startAt.ToText()},
                          {"end-at", occurrence.endAt.ToText()},
                          {"links", links}});
    }
    return events;
}

// ---- One event ----

static Occurrence CalledOccurrence(World& world, const Call& call) {
    // Calendar gives all testers' runs even when it is asked for one name, so the name is compared
    // again here. The run is compared as text: "031" does not find number 31, and a word in its
    // place is a 404 rather than a failed conversion.
    for (const Occurrence& occurrence : Calendar(world, call.parts.at("event")))
        if (occurrence.event == call.parts.at("event") && std::to_string(occurrence.number) == call.parts.at("run"))
            return occurrence;
    throw Refusal{404, "no such event"};
}

static Answer GetEventContent(World& world, const Call& call) {
    const Occurrence occurrence = CalledOccurrence(world, call);
    const EventFile event = FindEvent(world, occurrence.event);
    const std::vector<std::string> accepted = Split(call.Header("Accept"), ",");
    // The event's media type must be one whole entry between the commas of the Accept header. A
    // wildcard does not match it.
    if (std::ranges::find(accepted, event.MediaType()) == accepted.end())
        throw Refusal{406, "the game does not know this type of event"};
    const std::string& name = occurrence.event;
    const std::string address = World::DownloadLink(fmt::format("/packs/events/{}/", name));
    const Json downloads = EventFile::DownloadsIn(world.packs + "/events/" + name, address);
    // The number belongs to the occurrence and not to the run in the file, so it is put into a
    // copy before the content is made.
    EventFile::Run run = occurrence.run;
    run.number = occurrence.number;
    return {200, event.MediaType(), event.ContentFor(name, run, call.Header("Accept-Language"), downloads)};
}

// Neighbours take days for their scores.  In an event that a tester has started, they hurry.
static void OpenLeagueOf(World& world, const EventFile& event, const Occurrence& occurrence) {
    EventLeague league = *event.league;
    // Both days of a run count: from 1 to 3 makes 3 days. The first run stands for all, and an
    // event without runs counts as one day.
    const double days = event.runs.empty() ? 1 : event.runs[0].to - event.runs[0].from + 1;
    // A 3-day event that a tester runs for 30 minutes has a haste of 3 * 24 h / 30 min = 144, so
    // its neighbours get in half an hour the scores of three days.
    const double haste = occurrence.IsTesters() ? days * day / (occurrence.endAt - occurrence.startAt) : 1;
    league.leastPerDay *= haste;
    league.mostPerDay *= haste;
    OpenEventLeague(world, occurrence.League(), occurrence.startAt, occurrence.endAt, league);
}

// This GET also has an effect: it opens the league or the giveaway of the run before it answers
// with the links. For a giveaway, its links replace those of a league.
static Answer GetEventPlayerData(World& world, const Call& call) {
    const Occurrence occurrence = CalledOccurrence(world, call);
    const EventFile event = FindEvent(world, occurrence.event);
    Json links = Json::array();
    if (event.league) OpenLeagueOf(world, event, occurrence), links = EventLeagueLinks(occurrence.League());
    if (event.isGiveaway) links = OpenGiveaway(world, occurrence.League());
    return {200,
            "application/vnd.vantrel.events.instances.player-data.v2+json",
            {{"collectableItemId", event.league ? occurrence.League() : event.collectableItemId}, {"links", links}}};
}

static Answer EndEventOfPlayer(World& world, const Call& call) {
    const Occurrence occurrence = CalledOccurrence(world, call);
    // Player, event and number are the key, so a later report on the same run replaces the earlier
    // one. CalledOccurrence has refused unknown runs by then, so these leave no row.
    world.db.Run("INSERT OR REPLACE INTO eventEnds VALUES (?, ?, ?, ?, ?)", call.player, occurrence.event,
                 occurrence.number, call.Member<DateTime>("terminatedAt"), call.Member<bool>("hasCompletedEvent"));
    return {204};
}

// ---- For testers ----

static void StartNow(World& world, const std::string& name, int minutes) {
    // Comes first, so that an unknown name is refused before its rows are touched.
    const EventFile event = FindEvent(world, name);
    // Read before the delete, so that an event started again gets a number above that of its last
    // run, and with it a new league. If the highest number is 1000004, the next is 1000005,
    // whichever event had it.
    const int last = world.db.Value<int>("SELECT max(number) FROM testersEvents").value_or(0);
    world.db.Run("DELETE FROM testersEvents WHERE event = ? AND number >= ?", name, firstTestersRun);
    const int number = std::max(last + 1, firstTestersRun);
    const DateTime now = world.Now();
    world.db.Run("INSERT INTO testersEvents VALUES (?, ?, ?, ?)", name, number, now,
                 now + std::chrono::minutes(minutes));
    // An event can name another that starts along with it, for the same number of minutes. Each
    // call goes one step along that chain, so it must not lead back to an event already in it.
    if (!event.testerStarts.empty()) StartNow(world, event.testerStarts, minutes);
}

// Where a tester's event ends, the ordinary one whose place it had comes back: that ends, too.
static void EndNow(World& world, const std::string& name) {
    const DateTime now = world.Now();
    for (const Occurrence& occurrence : Calendar(world, name))
        if (occurrence.event == name && occurrence.IsRunning(now)) {
            // For a tester's run this shortens its own row. For an ordinary run it adds a row with
            // the ordinary number, which Calendar takes as a moved end.
            world.db.Run("INSERT OR REPLACE INTO testersEvents VALUES (?, ?, ?, ?)", name, occurrence.number,
                         occurrence.startAt, now);
            MoveEndOfLeague(world, occurrence.League(), now);
            // The calendar has changed with this row, so it is read afresh. Each call ends one
            // run, and the last finds none that is still running.
            return EndNow(world, name);
        }
}

// '{"start": "chain-offer", "minutes": 30}', '{"end": "chain-offer"}', or '{}'.  Answers with the calendar.
static Answer CommandEvents(World& world, const Call& call) {
    struct {
        std::string start, end;
        int minutes = 60;
        void Describe(Fields& fields) {
            fields("start", start);
            fields("end", end);
            fields("minutes", minutes);
        }
    } command;
    FromJson(call.Read<Json>(), command);
    // The length is kept between one minute and 20000, which is nearly 14 days: 0 becomes 1. If a
    // command has both names, the start comes before the end.
    if (!command.start.empty()) StartNow(world, command.start, std::clamp(command.minutes, 1, 20'000));
    if (!command.end.empty()) EndNow(world, command.end);
    Json calendar = Json::array();
    for (const Occurrence& occurrence : Calendar(world))
        if (world.Now() < occurrence.endAt)
            calendar.push_back({{"event", occurrence.event},
                                {"startAt", occurrence.startAt.ToText()},
                                {"endAt", occurrence.endAt.ToText()}});
    return {200, "application/json", {{"events", calendar}}};
}

// The rows of testersEvents name no player: what a tester starts or ends holds for everybody in
// this world.
extern const ServerFeature timedEventsFeature = {
    .name = "timed events",
    .tables = {"CREATE TABLE eventEnds (player TEXT REFERENCES players ON DELETE CASCADE, event TEXT, number INTEGER, "
               "terminatedAt TEXT, hasCompletedEvent INTEGER, PRIMARY KEY (player, event, number))",
               "CREATE TABLE testersEvents (event TEXT, number INTEGER, startAt TEXT, endAt TEXT, "
               "PRIMARY KEY (event, number))"},
    .routes = {{"GET /contentengine/events/{event}/{run}", &GetEventContent},
               {"GET /contentengine/events/{event}/{run}/players/{me}", &GetEventPlayerData},
               {"PUT /contentengine/events/{event}/{run}/players/{me}", &EndEventOfPlayer},
               {"POST /tester/events", &CommandEvents, Access::Tester}},
    .content = {{"events/", &ReadsAs<EventFile>, "/event.json"}},
};
