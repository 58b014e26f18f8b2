// The made-up members of clans talk a little, ask for lives and give some, so that a player who is alone meets it all.
#include "ClanChat.h"
#include "ClanGifts.h"
#include "base/RandomNumberProvider.h"

// Makes the sample members of a clan chat, help with lives and ask for them. LetThemHaveTalked
// writes a past into the tables when the samples are made. Later LetNeighboursTalk takes one step
// per call: it lists the clan's sample members and hands them to Talk, Help and Ask. Those keep no
// state of their own; whose turn it is and whether enough time has passed follow from the counts
// and times of stored rows.
static constexpr auto talkFile = "clan-talk.json";
static constexpr int secondsToAnswer = 5, secondsToHelp = 8, secondsOfSilence = 240, secondsBetweenRequests = 1800;
static constexpr int messagesAtFirst = 7, livesFromNeighbours = 3;

namespace {
struct ClanTalk {
    std::map<std::string, std::vector<std::string>> smallTalk, answers;  // by language; English for all others
    void Describe(Fields& fields) {
        fields("smallTalk", smallTalk).Required();
        fields("answers", answers).Required();
    }
};
}

static std::optional<ClanTalk> ReadTalk(World& world) {
    // Without the file there is no talk and no invented past, but Help and Ask do not need it and
    // go on.
    const ServerContent::File* file = world.content.Find(talkFile);
    if (!file) return std::nullopt;
    ClanTalk talk;
    FromJson(file->json, talk);
    return talk;
}

static const std::vector<std::string>& In(const std::map<std::string, std::vector<std::string>>& lines,
                                          const std::string& language) {
    auto found = lines.find(language);
    // The lines for "en" have to be there, as at() throws without them. The result refers into the
    // map, so the ClanTalk must outlive it.
    return found == lines.end() ? lines.at("en") : found->second;
}

// ---- What happened before the first player came ----

static void LetThemHaveTalked(World& world, RandomNumberProvider& random) {
    const std::optional<ClanTalk> talk = ReadTalk(world);
    if (!talk) return;
    Json messages = Json::array(), requests = Json::array();
    const std::int64_t now = world.Now().ToEpochSeconds() * 1000;
    std::string clan;
    int number = 0;
    std::vector<std::string> lines;
    // Rows of one clan must come together, because a change of clan resets the number and the
    // lines. The order by m.id is the one NeighboursIn uses, so that an index means the same
    // member in both.
    for (const Json& member : world.db.Rows("SELECT m.clan, m.player, c.language FROM clan_members m "
                                            "JOIN clans c ON c.id = m.clan ORDER BY m.clan, m.id")) {
        if (member["clan"] != clan) {
            clan = member["clan"];
            number = 0;
            lines = In(talk->smallTalk, member["language"]);
            // Each clan shuffles its own copy, and each member takes the line at his own number,
            // so no entry of the list is used twice in one clan.
            random.ShuffleList(lines);
        }
        // The second member asked ten minutes ago, 600000 ms, which is recent enough for the
        // request to be listed.
        if (number == 1)
            requests.push_back(
                {{"id", "request-" + clan}, {"clan", clan}, {"player", member["player"]}, {"at", now - 600000}});
        if (number < std::min<int>(messagesAtFirst, int(lines.size()))) {
            // The square makes messages denser towards the present. Member 0 gets 7 * 7 half
            // hours, that is 24.5 hours ago, and member 6 gets half an hour, each moved further
            // back by a random part.
            const std::int64_t hours = messagesAtFirst - number;
            messages.push_back({{"id", fmt::format("message-{}-{}", clan, number)},
                                {"clan", clan},
                                {"player", member["player"]},
                                {"text", lines[number]},
                                {"at", now - hours * hours * 1800000 - random.Next(600000)}});
        }
        ++number;
    }
    // The rows go in as one JSON array and one statement, instead of an insert for each message.
    world.db.Run(R"(INSERT INTO chat_messages SELECT value->>'id', value->>'clan', value->>'player', 'PLAYER',
                           value->>'text', value->>'at', FALSE, FALSE FROM json_each(?))",
                 messages);
    world.db.Run(R"(INSERT INTO gift_requests SELECT value->>'id', value->>'clan', value->>'player', 5, 'null',
                           value->>'at' FROM json_each(?))",
                 requests);
}

// ---- What they do while a player listens ----

static std::vector<std::string> NeighboursIn(World& world, const std::string& clan) {
    std::vector<std::string> neighbours;
    // The fixed order matters: Talk, Help and Ask choose by index and expect the same member there
    // at the next call.
    for (const Json& row : world.db.Rows("SELECT m.player FROM clan_members m JOIN players p ON p.id = m.player "
                                         "WHERE m.clan = ? AND p.is_sample ORDER BY m.id",
                                         clan))
        neighbours.push_back(row["player"]);
    return neighbours;
}

// Half of them, rounded up: 5 give 3, 1 gives 1, and 0 gives 0.
int NeighboursOnline(World& world, const std::string& clan) { return int(NeighboursIn(world, clan).size() + 1) / 2; }

static std::int64_t SecondsSince(World& world, const Json& milliseconds) {
    // What has never happened counts as very long ago, so it passes the waiting times compared
    // with it here.
    return milliseconds.is_null() ? INT32_MAX : world.Now().ToEpochSeconds() - milliseconds.get<std::int64_t>() / 1000;
}

static void Talk(World& world, const std::string& clan, const std::vector<std::string>& neighbours) {
    const std::optional<ClanTalk> talk = ReadTalk(world);
    if (!talk) return;
    // A message is for the neighbours when a player wrote it who is no sample. Notices of another
    // type are not, and neither is a message whose writer is no longer among the players.
    const Json last = world.db.Row(R"(
        SELECT m.sent, m.type = 'PLAYER' AND NOT p.is_sample AS is_for_us,
               (SELECT count(*) FROM chat_messages WHERE clan = ?1) AS number
        FROM chat_messages m LEFT JOIN players p ON p.id = m.player WHERE m.clan = ?1 ORDER BY m.sent DESC LIMIT 1)",
                                   clan);
    const bool isForUs = !last.is_null() && last["is_for_us"] == 1;
    // A player's message is answered after 5 seconds. The answer itself is then the last message
    // and comes from a sample, so the next one waits for 240 seconds of silence.
    if (SecondsSince(world, last.is_null() ? Json() : last["sent"]) < (isForUs ? secondsToAnswer : secondsOfSilence))
        return;
    const std::string language =
        world.db.Value<std::string>("SELECT language FROM clans WHERE id = ?", clan).value_or("");
    const auto& lines = In(isForUs ? talk->answers : talk->smallTalk, language);
    // The count of messages chooses both speaker and line, and each new message moves them on.
    // After 9 messages, 4 neighbours and 10 lines give the speaker at index 1 and the line at
    // index 9.
    const std::size_t number = last.is_null() ? 0 : last["number"].get<std::size_t>();
    AddChatMessage(world, clan, neighbours[number % neighbours.size()], lines[number % lines.size()]);
}

// One after another, and not all that was asked for: friends shall help, too.
static void Help(World& world, const std::string& clan, const std::vector<std::string>& neighbours) {
    for (const Json& request : world.db.Rows(R"(
             SELECT r.*, (SELECT count(*) FROM gift_helps WHERE request = r.id) AS helps
             FROM gift_requests r JOIN players p ON p.id = r.player WHERE r.clan = ? AND NOT p.is_sample)",
                                             clan)) {
        const int helps = request["helps"];
        // The helps of friends count here too, so each of them leaves one less for the neighbours.
        // The limit also keeps the index below within the list.
        if (helps >= std::min<int>(livesFromNeighbours, int(neighbours.size()))) continue;
        // The waits grow with the helps: the first comes after 8 seconds, the second after 16, the
        // third after 24, counted from the request.
        if (SecondsSince(world, request["created"]) < secondsToHelp * (helps + 1)) continue;
        // The help must come first, since SendLifeOf stores a life only when it finds that help.
        HelpWithLives(world, request["id"], neighbours[helps]);
        SendLifeOf(world, request["id"], neighbours[helps]);
    }
}

static void Ask(World& world, const std::string& clan, const std::vector<std::string>& neighbours) {
    // An aggregate always yields a row. With no requests its time is NULL, which SecondsSince
    // takes for long ago.
    const Json last = world.db.Row("SELECT max(created) AS time, count(*) AS number FROM gift_requests r "
                                   "JOIN players p ON p.id = r.player WHERE r.clan = ? AND p.is_sample",
                                   clan);
    // The number of earlier requests moves the turn on: with 5 neighbours and one request so far
    // the member at index 2 asks, and after two requests the one at index 3.
    if (SecondsSince(world, last["time"]) >= secondsBetweenRequests)
        // The one at index 1 has asked before the first player came, and would only take his own place.
        AskForLives(world, clan, neighbours[(last["number"].get<std::size_t>() + 1) % neighbours.size()]);
}

void LetNeighboursTalk(World& world, const std::string& clan) {
    const std::vector<std::string> neighbours = NeighboursIn(world, clan);
    // Talk and Ask divide by the number of neighbours, so an empty list must not reach them.
    if (neighbours.empty()) return;
    Talk(world, clan, neighbours);
    Help(world, clan, neighbours);
    Ask(world, clan, neighbours);
}

// The samples are built from clan_members and the clans' languages, so they have to be added after
// SettleNeighbours has written those.
extern const ServerFeature clanNeighboursTalkFeature = {
    .name = "clan neighbours' talk",
    .content = {{talkFile, &ReadsAs<ClanTalk>}},
    .addSamples = &LetThemHaveTalked,
};
