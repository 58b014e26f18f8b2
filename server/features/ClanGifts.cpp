// Requests for lives in clans, and the gifts that answer them.
#include "ClanGifts.h"

#include "ClanChat.h"
#include "base/Guid.h"

// Stores requests for lives and the lives sent in answer. A request comes from PostRequest or
// AskForLives, HelpWithLives records who helps with it, and SendLife then puts a gift in the
// recipient's list, which GetGifts shows until TakeGift marks the gift as taken. The help has to
// be recorded before the life is sent, because SendLife looks for it. A life names its request by
// the second in which the request was created, so that time also serves as a key between the two
// halves.
static constexpr auto lifeRequestType = "application/vnd.vantrel.clans.clan-gift-request.v2+json",
                      createdType = "application/vnd.vantrel.gifts.assigned-list.v2+json";
// This limits what RequestsWhere lists. Neither HelpWithLives nor SendLife looks at the age of a
// request.
static constexpr Duration openTime = 24h;
static constexpr int livesRewardType = 8;

// ---- Requests.  Only the newest of each player is shown; late lives may still belong to an earlier one. ----

static Json RequestsWhere(World& world, const std::string& clan, const std::string& id) {
    Json requests = Json::array();
    // An empty id lists the whole clan, and a given id narrows the list to that request. The
    // newest request is sought by player alone, so asking in a new clan also hides what he asked
    // for in the old one. The rowid decides which is newer, since two requests may carry the same
    // second. The column created holds milliseconds, hence the factor 1000.
    for (const Json& row : world.db.Rows(R"(
             SELECT r.*, (SELECT json_group_array(player) FROM gift_helps WHERE request = r.id) AS helpers
             FROM gift_requests r
             WHERE r.clan = ? AND ? IN ('', r.id) AND r.created >= ?
                   AND NOT EXISTS (SELECT 1 FROM gift_requests WHERE player = r.player AND rowid > r.rowid)
             ORDER BY r.created)",
                                         clan, id, (world.Now() - openTime).ToEpochSeconds() * 1000)) {
        // The subquery yields the text of a JSON array, which is '[]' when nobody has helped, so
        // the count is then 0.
        const Json helpers = ParseJson(row["helpers"].get<std::string>());
        requests.push_back({{"id", row["id"]},
                            {"type", "clan-gift-request"},
                            {"links", Json::array()},
                            {"attributes",
                             {{"clan-id", row["clan"]},
                              {"player-id", row["player"]},
                              {"contributors", helpers},
                              {"contributor-count", helpers.size()},
                              {"created-at", row["created"]},
                              {"gift-data", ParseJson(row["gift"].get<std::string>())}}}});
    }
    return requests;
}

static std::string AddRequest(World& world, const std::string& clan, const std::string& player, int helpers,
                              const Json& gift) {
    // The time is taken in whole seconds and stored in milliseconds, so dividing it by 1000 gives
    // back exactly the second that a gift names.
    const std::string id = World::NewId("gift-request");
    world.db.Run("INSERT INTO gift_requests VALUES (?, ?, ?, ?, ?, ?)", id, clan, player, helpers, PrintJson(gift),
                 world.Now().ToEpochSeconds() * 1000);
    return id;
}

void AskForLives(World& world, const std::string& clan, const std::string& player) {
    // Membership is not checked here and no earlier request is looked for, so the caller has to
    // pass a member and decide when it is time to ask. The gift is a JSON null, as there is no
    // game that sent one.
    AddRequest(world, clan, player, 5, nullptr);
}

// The same gift again is the same request, whose answer was lost.
static Answer PostRequest(World& world, const Call& call) {
    const std::string& clan = call.parts.at("clan");
    RequireMember(world, clan, call.player);
    const Json data = call.Member<Json>("data"),
               attributes = data.is_object() ? data.value("attributes", Json()) : Json();
    // The test for an object has to come first, since value() throws on other kinds of JSON.
    if (!attributes.is_object() || !attributes.value("max_contributors", Json()).is_number_integer())
        throw Refusal{422, "no such request"};
    const Json gift = attributes.value("gift_data", Json());
    // A repeat is recognised by the printed gift, together with player and clan. The same gift in
    // another clan, or a changed gift in this one, makes a new request.
    std::string id = world.db
                         .Value<std::string>("SELECT id FROM gift_requests WHERE player = ? AND clan = ? AND gift = ?",
                                             call.player, clan, PrintJson(gift))
                         .value_or("");
    // The number of helpers is brought into 1 to 10: 0 becomes 1, and 50 becomes 10.
    if (id.empty())
        id = AddRequest(world, clan, call.player, std::clamp(attributes["max_contributors"].get<int>(), 1, 10), gift);
    return {201, lifeRequestType, {{"data", RequestsWhere(world, clan, id).at(0)}, {"links", Json::array()}}};
}

static Answer GetRequestsForLives(World& world, const Call& call) {
    const std::string& clan = call.parts.at("clan");
    RequireMember(world, clan, call.player);
    return {200,
            "application/vnd.vantrel.clans.clan-gift-request-list.v2+json",
            {{"data", RequestsWhere(world, clan, "")}, {"links", Json::array()}}};
}

void HelpWithLives(World& world, const std::string& request, const std::string& helper) {
    const Json found = world.db.Row(
        "SELECT *, (SELECT count(*) FROM gift_helps WHERE request = id) AS helps FROM gift_requests WHERE id = ?",
        request);
    // The request's own row says which clan the helper must belong to, so it has to be found
    // before membership can be checked.
    if (found.is_null()) throw Refusal{404, "no such request"};
    if (found["player"] == helper) throw Refusal{403, "nobody helps himself"};
    RequireMember(world, found["clan"], helper);
    // This stands before the check for a full request, so that a repeated call still succeeds.
    // With 5 of 5 helps given, one of the five gets a quiet return, while a sixth player gets the
    // 409.
    if (world.db.Has("SELECT 1 FROM gift_helps WHERE request = ? AND player = ?", request, helper)) return;
    if (found["helps"] >= found["most_helps"]) throw Refusal{409, "others have helped already"};
    // The help and the weekly count change together. The early return above keeps a repeat from
    // being counted twice, and the clan's own total is the sum of these counts in clan_facts.
    world.db.Run("INSERT INTO gift_helps VALUES (?, ?)", request, helper);
    world.db.Run("UPDATE clan_members SET weekly_helps = weekly_helps + 1 WHERE player = ?", helper);
}

static Answer HelpMember(World& world, const Call& call) {
    // The clan in the path is not read; the request alone decides which clan is meant.
    HelpWithLives(world, call.parts.at("request"), call.player);
    return {204};
}

// ---- Gifts ----

static Answer GetGifts(World& world, const Call& call) {
    Json assigned = Json::array();
    // The left joins keep a gift in the list when its sender has no profile or has left his clan.
    // Those fields are null then.
    for (const Json& row : world.db.Rows(R"(
             SELECT g.*, p.data, m.clan, c.name FROM gifts g LEFT JOIN profiles p ON p.player = g.sender
                    LEFT JOIN clan_members m ON m.player = g.sender LEFT JOIN clans c ON c.id = m.clan
             WHERE g.recipient = ? AND NOT g.is_taken ORDER BY g.rowid)",
                                         call.player)) {
        const Json profile = row["data"].is_string() ? ParseJson(row["data"].get<std::string>()) : Json();
        assigned.push_back({{"id", row["id"]},
                            {"collected", false},
                            {"sender",
                             {{"id", row["sender"]},
                              {"profile",
                               {{"player_id", row["sender"]},
                                {"clan_id", row["clan"]},
                                {"clan_name", row["name"]},
                                {"data", profile}}}}},
                            {"gift_data", ParseJson(row["gift"].get<std::string>())},
                            {"links", World::Links({{"self", "/gifts/assignment/" + row["id"].get<std::string>()}})}});
    }
    return {200, "application/vnd.vantrel.gifts.assigned-list.v3+json", {{"assigned", assigned}}};
}

// A life belongs to a request that its sender has helped with, and each help is one life.
static bool SendLife(World& world, const std::string& sender, const std::string& recipient, const Json& gift) {
    // Whatever is not an object with a Payload object and the reward type for lives yields false,
    // not an error, so PostGifts can report the recipient as not found.
    const Json payload = gift.is_object() ? gift.value("Payload", Json()) : Json();
    if (!payload.is_object() || payload.value("rewardType", Json()) != livesRewardType) return false;
    // The giftID is the second in which the request was created: 1700000000000 in the table
    // matches a giftID of 1700000000. The join with gift_helps is what demands a recorded help
    // from this sender.
    const auto request = world.db.Value<std::string>(
        R"(SELECT r.id FROM gift_requests r JOIN gift_helps h ON h.request = r.id
           WHERE r.player = ? AND h.player = ? AND r.created / 1000 = ?)",
        recipient, sender, payload.value("giftID", Json()));
    if (!request) return false;
    // UNIQUE (request, sender) makes a second life for the same help a row that is ignored. The
    // result is still true, so a sender who repeats the call hears that the gift was sent.
    world.db.Run("INSERT OR IGNORE INTO gifts VALUES (?, ?, ?, ?, ?, FALSE)", Guid::New().ToText(), *request, sender,
                 recipient, PrintJson(gift));
    return true;
}

void SendLifeOf(World& world, const std::string& request, const std::string& helper) {
    // Builds a gift in the shape that SendLife reads, with the giftID derived from the request so
    // that the lookup finds it again. Call it after HelpWithLives: without the help SendLife
    // stores nothing, and its result is dropped here.
    const Json row = world.db.Row("SELECT player, created FROM gift_requests WHERE id = ?", request);
    const Json payload = {{"rewardType", livesRewardType}, {"giftID", row["created"].get<std::int64_t>() / 1000}};
    SendLife(world, helper, row["player"],
             {{"Type", "Gift"}, {"Sender", {{"platform", "Facebook"}, {"id", helper}}}, {"Payload", payload}});
}

static Answer PostGifts(World& world, const Call& call) {
    Json notFound = Json::array(), sent = Json::array();
    for (const std::string& recipient : call.Member<std::vector<std::string>>("recipients")) {
        // Each recipient is handled alone, so one without a fitting request lands in notFound
        // while the others still get their lives. The status is 201 in either case.
        const bool isSent = SendLife(world, call.player, recipient, call.Member<Json>("payload"));
        isSent ? sent.push_back({{"player-id", recipient}, {"collected", false}}) : notFound.push_back(recipient);
    }
    return {201, createdType, {{"not-found", notFound}, {"gifts", sent}}};
}

static Answer TakeGift(World& world, const Call& call) {
    // The row is marked, not deleted, so UNIQUE (request, sender) goes on blocking a second life
    // for the same help. Taking a gift twice matches the row again and succeeds; a 404 means that
    // the id is unknown or belongs to another recipient.
    if (!world.db.Run("UPDATE gifts SET is_taken = TRUE WHERE id = ? AND recipient = ?", call.parts.at("gift"),
                      call.player))
        throw Refusal{404, "no such gift"};
    return {200, "application/json", Json::object()};
}

// Helps vanish with their request, but gifts.request has no foreign key. A life already sent
// therefore outlives the request and the clan it came from.
extern const ServerFeature clanGiftsFeature = {
    .name = "clan gifts",
    .tables = {R"(CREATE TABLE gift_requests (
        id TEXT PRIMARY KEY,
        clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
        player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        most_helps INTEGER NOT NULL,
        gift TEXT NOT NULL,
        created INTEGER NOT NULL))",
               R"(CREATE TABLE gift_helps (
        request TEXT NOT NULL REFERENCES gift_requests ON DELETE CASCADE,
        player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        PRIMARY KEY (request, player)))",
               R"(CREATE TABLE gifts (
        id TEXT PRIMARY KEY,
        request TEXT NOT NULL,
        sender TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        recipient TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
        gift TEXT NOT NULL,
        is_taken INTEGER NOT NULL,
        UNIQUE (request, sender)))"},
    .routes =
        {
            {"GET /clans/{clan}/gift-requests", &GetRequestsForLives},
            {"POST /clans/{clan}/gift-requests", &PostRequest},
            {"PUT /clans/{clan}/gift-requests/{request}/contributors", &HelpMember},
            {"GET /gifts/assignments", &GetGifts},
            {"POST /gifts/assignments", &PostGifts},
            {"DELETE /gifts/assignment/{gift}", &TakeGift},
        },
};
