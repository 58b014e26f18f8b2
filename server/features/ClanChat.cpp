// The chat of each clan: its members listen on a websocket, and what they write is kept.
#include "ClanChat.h"

#include "Moderation.h"

static constexpr std::size_t longestText = 500;  // in bytes
// Limits what the history shows; older messages stay in the table.
static constexpr int keptMessages = 150;

// Throws instead of returning a result, so callers just go on after it.
void RequireMember(World& world, const std::string& clan, const std::string& player) {
    if (!world.db.Has("SELECT 1 FROM clan_members WHERE clan = ? AND player = ?", clan, player))
        throw Refusal{403, "only members may do that"};
}

// SQLite keeps truth values as integers; the comparisons make them true or false in the JSON.
static Json AnsweredMessage(const Json& row) {
    return {{"message_id", row["id"]},     {"message_type", row["type"]}, {"player_id", row["player"]},
            {"message", row["text"]},      {"time_sent", row["sent"]},    {"flagged", row["flagged"] != 0},
            {"hidden", row["hidden"] != 0}};
}

// Only queues letters, also for the writer's own sockets, which get the message this way like the
// others.
static void TellListeners(World& world, const std::string& clan, const Json& message) {
    for (const World::Listener& listener : world.listeners)
        if (listener.channel == clan) world.letters.push_back({listener.socket, PrintJson(message)});
}

// No two messages of a clan have the same time, so that all games show them in one order.
static void Add(World& world, const std::string& clan, const std::string& player, const char* type,
                const std::string& text) {
    const std::string id = World::NewId("message");
    // Without GROUP BY, max() gives one row even for a clan with no messages, where coalesce makes
    // it 0. If the last message has 5000 and the clock says 5000, the new one gets 5001; if the
    // clock says 7000, it gets 7000.
    world.db.Run(R"(INSERT INTO chat_messages
                    SELECT ?1, ?2, ?3, ?4, ?5, max(?6, coalesce(max(sent), 0) + 1), FALSE, FALSE
                    FROM chat_messages WHERE clan = ?2)",
                 id, clan, player, type, text, world.Now().ToEpochSeconds() * 1000);
    // Read back from the table, because the time was only settled there.
    TellListeners(world, clan, AnsweredMessage(world.db.Row("SELECT * FROM chat_messages WHERE id = ?", id)));
}

void AddChatMessage(World& world, const std::string& clan, const std::string& player, const std::string& text) {
    Add(world, clan, player, "PLAYER", text);
}

void TellClanAbout(World& world, const std::string& clan, const std::string& player, const std::string& event) {
    // A player without a profile gives the text "null", which parses to an empty JSON value.
    const std::string profile =
        world.db.Value<std::string>("SELECT data FROM profiles WHERE player = ?", player).value_or("null");
    // Each message refers to its clan's row, so nothing is added when the clan is gone.
    if (world.db.Has("SELECT 1 FROM clans WHERE id = ?", clan))
        Add(world, clan, player, ("ADMIN:CLAN_PLAYER_" + event).c_str(), PrintJson({{"profile", ParseJson(profile)}}));
    if (event == "JOINED") return;
    // For other events than joining, the player's own sockets for this clan are closed. Their
    // empty letters are queued after the news, so the player still gets that.
    for (const World::Listener& listener : world.listeners)
        if (listener.channel == clan && listener.player == player) world.letters.push_back({listener.socket, ""});
}

// ---- The websocket ----

// Everybody sees at once who comes and goes.
static void TellCount(World& world, const std::string& clan) {
    // A set, as a player may have several sockets: two of one player and one of another count as
    // 2, before the neighbours are added. The count is sent but not stored, so it never shows up
    // in the history.
    std::set<std::string> players;
    for (const World::Listener& listener : world.listeners)
        if (listener.channel == clan) players.insert(listener.player);
    TellListeners(world, clan,
                  {{"message_id", World::NewId("count")},
                   {"message_type", "ADMIN:CONNECTION_COUNT"},
                   {"message", std::to_string(int(players.size()) + NeighboursOnline(world, clan))},
                   {"time_sent", world.Now().ToEpochSeconds() * 1000}});
}

static Answer EnterChannel(World& world, const Call& call) {
    RequireMember(world, call.Query("channel"), call.player);
    // The address is the socket's key, by which letters reach it and LeaveChannel finds it.
    world.listeners.push_back({call.Url, call.Query("channel"), call.player});
    return {204};
}

static Answer LeaveChannel(World& world, const Call& call) {
    auto listener = std::ranges::find(world.listeners, call.Url, &World::Listener::socket);
    // A socket that EnterChannel refused was never listed, so finding none is no error.
    if (listener == world.listeners.end()) return {204};
    // Copied before the listener is erased; the count follows after that, so that it leaves out
    // the one who went.
    const std::string clan = listener->channel;
    world.listeners.erase(listener);
    TellCount(world, clan);
    return {204};
}

// TakeText has already checked the membership.
static Answer SendChatMessage(World& world, const Call& call, const std::string& clan) {
    if (IsBannedFrom(world, call.player, "chat")) throw Refusal{403, "the player may not write"};
    const auto data = call.Member<Json>("data");
    const std::string text = data.is_object() ? Trimmed(data.value("message", "")) : "";
    // Measured after trimming: 500 bytes pass, 501 don't, and blanks alone count as empty.
    if (text.empty() || text.size() > longestText) throw Refusal{422, "no such message"};
    AddChatMessage(world, clan, call.player, text);
    return {204};
}

static Answer GetHistory(World& world, const std::string& clan) {
    Json history = Json::array();
    // The inner query picks the newest messages, the outer one puts them in order of time. Of 200,
    // the 51st to the 200th come back, oldest first.
    for (const Json& row : world.db.Rows("SELECT * FROM (SELECT * FROM chat_messages WHERE clan = ? ORDER BY sent DESC "
                                         "LIMIT ?) ORDER BY sent",
                                         clan, keptMessages))
        history.push_back(AnsweredMessage(row));
    return {.body = history};
}

static Answer TakeText(World& world, const Call& call) {
    const std::string clan = call.Query("channel"), request = call.Member("message");
    // Checked for each text and not just on entering, since a membership can end while the socket
    // is open.
    RequireMember(world, clan, call.player);
    if (request == "sendmessage") return SendChatMessage(world, call, clan);
    if (request == "requesthistory") return GetHistory(world, clan);
    // The answer itself is empty; the count goes as a letter to all listeners of the clan.
    if (request == "countconnections") return TellCount(world, clan), Answer{204};
    throw Refusal{422, "no such request"};
}

// Comes for each open websocket, so a clan with three of them gets three calls in every round.
static Answer TakeBeat(World& world, const Call& call) {
    LetNeighboursTalk(world, call.Query("channel"));
    return {204};
}

// The end of a socket is open to anyone: its token may have expired meanwhile, and the listener
// must go all the same. A clan's messages are deleted along with its row.
extern const ServerFeature clanChatFeature = {
    .name = "clan chat",
    .tables = {R"(CREATE TABLE chat_messages (
        id TEXT PRIMARY KEY,
        clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
        player TEXT NOT NULL,
        type TEXT NOT NULL,
        text TEXT NOT NULL,
        sent INTEGER NOT NULL,
        flagged INTEGER NOT NULL,
        hidden INTEGER NOT NULL))",
               "CREATE INDEX messages_of_clan ON chat_messages (clan, sent)"},
    .routes = {{"SOCKET /", &EnterChannel},
               {"TEXT /", &TakeText},
               {"BEAT /", &TakeBeat},
               {"END /", &LeaveChannel, Access::Anyone}},
};
