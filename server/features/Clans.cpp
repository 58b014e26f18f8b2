// Clans: who is in them, who leads them, and who may come in.
#include "Clans.h"

#include "ClanChat.h"

// Keeps clans, their members, bans and requests to join, and answers the calls about them. Reading
// goes through the view clan_facts, which adds member count, helps and score to each clan. Every
// joining ends in AddClanMember and every leaving or kick in RemoveMember, which keep clan_members
// and score_clans in step and tell the clan. Calls reserved for the leader pass through LedClan.
// Many calls first look whether their effect is there already, so that a repeat succeeds without
// doing it twice.
static constexpr auto clanType = "application/vnd.vantrel.clans.clan.v1+json",
                      clanListType = "application/vnd.vantrel.clans.clan-list.v1+json",
                      assignmentType = "application/vnd.vantrel.clans.clan-assignment.v1+json",
                      requestType = "application/vnd.vantrel.clans.clan-request.v1+json";
// How long a kicked player stays out, unless the leader asks for a permanent ban.
static constexpr Duration shortBan = 24h;

static void Require(bool holds, int status, const char* otherwise) {
    // The throw ends the call, so code after a Require may rely on the condition. It guards
    // nothing inside its own arguments, which are worked out before it runs.
    if (!holds) throw Refusal{status, otherwise};
}

// ---- What is answered about them ----

static Json AnsweredClan(World& world, const Call& call, const Json& clan) {
    // A ban without an end is permanent: coalesce puts the present in its place, and the
    // comparison holds. A ban that has ended stays in the table but no longer matches.
    const Json ban =
        world.db.Row("SELECT ends FROM clan_bans WHERE clan = ? AND player = ? AND coalesce(ends, ?3) >= ?3",
                     clan["id"], call.player, world.Now());
    // The end stays null both without a ban and with a permanent one; player-banned tells these
    // apart.
    Json end;
    if (!ban.is_null() && !ban["ends"].is_null())
        end = DateTime::FromText(ban["ends"].get<std::string>()).ToEpochSeconds();
    return {{"type", "clan"},
            {"id", clan["id"]},
            {"name", clan["name"]},
            {"description", clan["description"]},
            {"image", clan["image"]},
            {"language", clan["language"]},
            {"locale", clan["region"]},
            {"owner", clan["owner"]},
            {"max-members", clan["max_members"]},
            {"minimum-level", clan["minimum_level"]},
            {"require-approval", clan["require_approval"] != 0},
            {"num-members", clan["members"]},
            {"score", clan["score"]},
            {"weekly-helps", clan["helps"]},
            {"flagged", false},
            {"player-banned", !ban.is_null()},
            {"player-ban-end-time", end}};
}

static Json FindClan(World& world, const std::string& id) {
    // The view joins clans with their members, so a clan without a member is not found here even
    // if its row exists.
    const Json clan = world.db.Row("SELECT * FROM clan_facts WHERE id = ?", id);
    Require(!clan.is_null(), 404, "no such clan");
    return clan;
}

static Answer ClanAnswer(World& world, const Call& call, const std::string& id) {
    // The clan is read afresh, so a caller that has just changed it answers with the new values.
    return {200, clanType, {{"data", AnsweredClan(world, call, FindClan(world, id))}}};
}

static Answer ClanListAnswer(World& world, const Call& call, const Json& clans) {
    Json list = Json::array();
    // The ban is looked up for each clan in turn, so a longer list costs more queries; the callers
    // limit its size.
    for (const Json& clan : clans) list.push_back({{"data", AnsweredClan(world, call, clan)}});
    return {200, clanListType, {{"data", list}}};
}

static Json MembersWhere(World& world, const std::string& clan, const std::string& player) {
    Json members = Json::array();
    // An empty clan or player leaves that condition out, so one query serves both the list of a
    // clan and the single membership of a player. Owner and membership are joined so that is-owner
    // can be told for each row.
    for (const Json& row : world.db.Rows(R"(
             SELECT m.*, c.owner, p.data FROM clan_members m JOIN clans c ON c.id = m.clan
                    LEFT JOIN profiles p ON p.player = m.player
             WHERE (?1 = '' OR m.clan = ?1) AND (?2 = '' OR m.player = ?2))",
                                         clan, player)) {
        // Stays null for a member without a stored profile, who is listed all the same.
        Json profile;
        if (row["data"].is_string())
            profile = {{"data", ParseJson(row["data"].get<std::string>())}, {"flagged", false}};
        members.push_back({{"type", "clan-assignment"},
                           {"id", row["id"]},
                           {"clan", row["clan"]},
                           {"player", row["player"]},
                           {"is-owner", row["player"] == row["owner"]},
                           {"is-first-clan", row["is_first"] != 0},
                           {"joined-at", DateTime::FromText(row["joined"].get<std::string>()).ToEpochSeconds()},
                           {"weekly-helps", row["weekly_helps"]},
                           {"player-profile", profile}});
    }
    return members;
}

static std::string ClanOf(World& world, const std::string& player) {  // "" without one
    // One value is enough, because clan_members.player is UNIQUE and nobody can be in two clans.
    return world.db.Value<std::string>("SELECT clan FROM clan_members WHERE player = ?", player).value_or("");
}

static Answer MembershipAnswer(World& world, const std::string& player) {
    // The empty clan means whichever he is in. At most one row comes back, for the same reason as
    // in ClanOf.
    const Json member = MembersWhere(world, "", player);
    Require(!member.empty(), 404, "the player has no clan");
    return {200, assignmentType, {{"data", member[0]}}};
}

// ---- Finding a clan ----

static Answer GetOneClan(World& world, const Call& call) { return ClanAnswer(world, call, call.parts.at("clan")); }

static Answer SearchClans(World& world, const Call& call) {
    // An empty text switches its filter off, and an empty name is found in every name. The
    // question marks are filled by position, so a new condition needs its argument at the same
    // place. The size is brought into 1 to 100.
    return ClanListAnswer(world, call,
                          world.db.Rows(R"(
        SELECT * FROM clan_facts
        WHERE instr(lower(name), lower(?)) > 0 AND ? IN ('', region) AND ? IN ('', language) AND members BETWEEN ? AND ?
              AND ? IN ('', iif(require_approval, 'true', 'false')) AND minimum_level <= ?
              AND ? IN ('', iif(helps > 0, '1', '0'))
        ORDER BY members DESC, name LIMIT ?)",
                                        call.Query("name"), call.Query("locale"), call.Query("language"),
                                        call.Query<int>("min_members", 0), call.Query<int>("max_members", 100000),
                                        call.Query("requires_approval"), call.Query<int>("player_level", 100000),
                                        call.Query("active"), std::clamp(call.Query<int>("size", 25), 1, 100)));
}

// Those of the player's region and language come first.
static Answer RecommendClans(World& world, const Call& call) {
    // Each comparison yields 1 or 0, so clans that fit in both region and language come first with
    // 2, then those with 1. Among equals the open ones precede those that require approval. Full
    // clans, and those the player is in already, are left out.
    return ClanListAnswer(world, call,
                          world.db.Rows(R"(
        SELECT * FROM clan_facts
        WHERE members < max_members AND minimum_level <= ?1
              AND id NOT IN (SELECT clan FROM clan_bans WHERE player = ?2
                             UNION SELECT clan FROM clan_members WHERE player = ?2)
        ORDER BY (region = ?3) + (language = ?4) DESC, require_approval, members DESC, name LIMIT ?5)",
                                        call.Query<int>("player_level", 1), call.player, call.Query("locale"),
                                        call.Query("language"), std::clamp(call.Query<int>("size", 20), 1, 100)));
}

static Answer GetMembership(World& world, const Call& call) {
    // This call also moves the made-up players on. It does so before the membership is read, so a
    // request accepted in this moment already shows in the answer.
    LetNeighboursAct(world);
    return MembershipAnswer(world, call.parts.at("player"));
}

static Answer GetMembers(World& world, const Call& call) {
    const std::string& clan = call.parts.at("clan");
    // The result is not needed; the call is here for its 404, as an unknown clan would otherwise
    // give an empty list.
    FindClan(world, clan);
    return {
        200, "application/vnd.vantrel.clans.clan-assignment-list.v2+json", {{"data", MembersWhere(world, clan, "")}}};
}

// ---- Coming and going ----

void AddClanMember(World& world, const std::string& clan, const std::string& player) {
    // Room is counted here once more, whatever the caller has checked, so each way in respects
    // max_members. An unknown clan fails the same test and gets the 409 as well.
    Require(world.db.Has("SELECT 1 FROM clans c WHERE id = ? AND "
                         "(SELECT count(*) FROM clan_members WHERE clan = c.id) < max_members",
                         clan),
            409, "the clan is full");
    // A row is inserted only the first time a player joins a clan, and then Run returns 1.
    // RemoveMember leaves the row alone, so a later clan is not his first.
    const bool isFirst = world.db.Run("INSERT OR IGNORE INTO clan_veterans VALUES (?)", player) > 0;
    // The player must be without a clan: a second row for him breaks the UNIQUE rule and fails,
    // where OR REPLACE would silently move him.
    world.db.Run("INSERT INTO clan_members VALUES (?, ?, ?, ?, 0, ?)", World::NewId("assignment"), clan, player,
                 world.Now(), isFirst);
    // The leaderboards sum over score_clans, so it has to follow clan_members; RemoveMember takes
    // the row out again.
    world.db.Run("INSERT OR REPLACE INTO score_clans VALUES (?, ?)", player, clan);
    // His open requests to other clans lapse now. Answered ones stay, which is why whoever accepts
    // a request has to mark it before calling this.
    world.db.Run("DELETE FROM clan_requests WHERE player = ? AND answer IS NULL", player);
    TellClanAbout(world, clan, player, "JOINED");
}

// A clan without its leader is led by the member who has come farthest, and one without members ends.
static void RemoveMember(World& world, const std::string& clan, const std::string& player, const char* how) {
    // Nothing was deleted when he is not a member, so a repeated call tells the clan nothing.
    // LeaveAnyClan relies on this when ClanOf gives an empty id.
    if (!world.db.Run("DELETE FROM clan_members WHERE clan = ? AND player = ?", clan, player)) return;
    world.db.Run("DELETE FROM score_clans WHERE clan = ? AND player = ?", clan, player);
    // An emptied clan must go before the next statement, which would otherwise find no successor
    // and write NULL into owner, a column that forbids it.
    world.db.Run("DELETE FROM clans WHERE id = ?1 AND NOT EXISTS (SELECT 1 FROM clan_members WHERE clan = ?1)", clan);
    // This changes a row only when the one who left was the leader. The left join lets members
    // without a score be chosen; their NULL sorts last, so they follow only when nobody has a
    // level. Among equal levels the one who joined first leads.
    world.db.Run(R"(UPDATE clans SET owner = (
                        SELECT m.player FROM clan_members m LEFT JOIN player_scores s
                               ON s.player = m.player AND s.type = 'game_level'
                        WHERE m.clan = ?1 ORDER BY s.value DESC, m.joined LIMIT 1)
                    WHERE id = ?1 AND owner = ?2)",
                 clan, player);
    // The notice comes after the removal, so the one who has gone is no member any more when it is
    // sent.
    TellClanAbout(world, clan, player, how);
}

void LeaveAnyClan(World& world, const std::string& player) {
    RemoveMember(world, ClanOf(world, player), player, "LEFT");
}

static void CheckEntry(World& world, const Call& call, const Json& clan) {
    // The order settles which refusal a player sees when several apply: his own clan, then the
    // ban, the level and the room.
    Require(ClanOf(world, call.player).empty(), 409, "the player has a clan already");
    // Asking AnsweredClan keeps the rule for ended bans in one place, so what a player is shown
    // and what he is allowed agree.
    Require(AnsweredClan(world, call, clan)["player-banned"] == false, 403, "the player is banned from the clan");
    // A player without a stored level counts as level 1, so a clan with a minimum of 1 is open to
    // him.
    const int level =
        world.db.Value<int>("SELECT value FROM player_scores WHERE player = ? AND type = 'game_level'", call.player)
            .value_or(1);
    Require(clan["minimum_level"] <= level, 403, "the player's level is too low");
    Require(clan["members"] < clan["max_members"], 409, "the clan is full");
}

// A call whose answer was lost comes again: what it asked for has happened then.
static Answer JoinClan(World& world, const Call& call) {
    const Json clan = FindClan(world, call.parts.at("clan"));
    // The checks are skipped for one who is in this clan already; otherwise the repeat would be
    // refused with "the player has a clan already".
    if (clan["id"] != ClanOf(world, call.player)) {
        CheckEntry(world, call, clan);
        Require(clan["require_approval"] == 0, 403, "the leader decides who may join");
        AddClanMember(world, clan["id"], call.player);
    }
    return MembershipAnswer(world, call.player);
}

static Answer LeaveClan(World& world, const Call& call) {
    // The answer is 204 whether or not he was a member, which makes a repeat harmless.
    RemoveMember(world, call.parts.at("clan"), call.player, "LEFT");
    return {204};
}

// ---- What the leader decides ----

namespace {
// The body that FoundClan and ChangeClan share. Only the name is required; ReadClan adds the
// limits on length that Describe does not express.
struct PostedClan {
    std::string name, description, language, locale, image;
    bool requireApproval = false;
    int minimumLevel = 0;

    void Describe(Fields& fields) {
        fields.Hyphenated();
        fields("name", name).Required();
        fields("description", description);
        fields("language", language);
        fields("locale", locale);
        fields("image", image);
        fields("requireApproval", requireApproval);
        fields("minimumLevel", minimumLevel);
    }
};
}

static PostedClan ReadClan(const Call& call) {
    PostedClan clan = call.Read<PostedClan>();
    // A name of blanks alone is refused, though the name is stored untrimmed. The length is
    // counted in bytes, so letters outside ASCII use up more of the 100.
    Require(!Trimmed(clan.name).empty() && clan.name.size() <= 100, 422, "no such name");
    Require(clan.description.size() <= 1000, 422, "the description is too long");
    return clan;
}

static Answer FoundClan(World& world, const Call& call) {
    const PostedClan clan = ReadClan(call);
    // This has to come before the clan is inserted, as AddClanMember would fail only after the row
    // is there.
    Require(ClanOf(world, call.player).empty(), 409, "the player has a clan already");
    const std::string id = World::NewId("clan");
    // The columns are named because the table has more of them, and those left out get their
    // defaults, such as 50 for max_members.
    world.db.Run("INSERT INTO clans (id, name, image, region) VALUES (?, ?, ?, ?)", id, clan.name, clan.image,
                 clan.locale);
    world.db.Run("UPDATE clans SET owner = ?, description = ?, language = ?, minimum_level = ?, require_approval = ? "
                 "WHERE id = ?",
                 call.player, clan.description, clan.language, clan.minimumLevel, clan.requireApproval, id);
    // The founder joins like everyone else, which needs the clan's row to exist. The answer below
    // in turn needs him as a member, since clan_facts shows no clan without one.
    AddClanMember(world, id, call.player);
    return ClanAnswer(world, call, id);
}

static std::string LedClan(World& world, const Call& call) {
    // An unknown clan gives 404 and a foreign one 403. Some callers use this for the refusal alone
    // and drop the id.
    const Json clan = FindClan(world, call.parts.at("clan"));
    Require(clan["owner"] == call.player, 403, "only the leader may do that");
    return clan["id"];
}

static Answer ChangeClan(World& world, const Call& call) {
    // The leader is checked before the body is read, so others get the 403 whatever they have
    // sent.
    const std::string id = LedClan(world, call);
    const PostedClan clan = ReadClan(call);
    world.db.Run("UPDATE clans SET name = ?, image = ?, region = ?, description = ?, language = ?, minimum_level = ?, "
                 "require_approval = ? WHERE id = ?",
                 clan.name, clan.image, clan.locale, clan.description, clan.language, clan.minimumLevel,
                 clan.requireApproval, id);
    return ClanAnswer(world, call, id);
}

static std::string PlayerOfMembership(World& world, const Call& call) {  // "" when he has gone
    // Both ids have to match, so a membership of another clan cannot be reached through this one.
    return world.db
        .Value<std::string>("SELECT player FROM clan_members WHERE clan = ? AND id = ?", call.parts.at("clan"),
                            call.parts.at("assignment"))
        .value_or("");
}

static Answer PromoteMember(World& world, const Call& call) {
    const std::string player = PlayerOfMembership(world, call);
    Require(!player.empty(), 409, "the player is no member");
    // After the first call the caller leads no longer, and LedClan would refuse his repeat. If the
    // player is the owner already, that check is therefore skipped. Otherwise LedClan runs while
    // the arguments are worked out, before the update does.
    if (FindClan(world, call.parts.at("clan"))["owner"] != player)
        world.db.Run("UPDATE clans SET owner = ? WHERE id = ?", player, LedClan(world, call));
    return {204};
}

static Answer RemoveMemberByLeader(World& world, const Call& call) {
    const std::string clan = LedClan(world, call), player = PlayerOfMembership(world, call);
    // For a member who has gone the name is empty, which differs from the caller, so he passes on
    // to the quiet 204 below and gets no ban.
    Require(player != call.player, 409, "leaders leave by themselves");
    if (player.empty()) return {204};
    const bool isForGood = call.Query("permanent") == "true";
    // A NULL end makes the ban permanent. The key is clan and player, so kicking him again after a
    // return replaces the old ban with a new end.
    world.db.Run("INSERT OR REPLACE INTO clan_bans VALUES (?, ?, ?)", clan, player,
                 isForGood ? Json() : Json((world.Now() + shortBan).ToText()));
    RemoveMember(world, clan, player, "KICKED");
    return {204};
}

// ---- Requests to join ----

static Answer RequestAnswer(const Json& request) {
    // Taking the null here lets callers pass on the result of a lookup without a check of their
    // own.
    Require(!request.is_null(), 404, "no such request");
    return {200,
            requestType,
            {{"data",
              {{"type", "clan-request"},
               {"id", request["id"]},
               {"clan", request["clan"]},
               {"requester", request["player"]}}}}};
}

void AddClanRequest(World& world, const std::string& clan, const std::string& player) {
    // This drops answered requests too, so after a new request the old answer can no longer be
    // asked for.
    world.db.Run("DELETE FROM clan_requests WHERE player = ?", player);  // one at a time
    // The NULL is the answer: it marks the request as open, and each query for waiting requests
    // looks for it.
    world.db.Run("INSERT INTO clan_requests VALUES (?, ?, ?, ?, NULL)", World::NewId("request"), clan, player,
                 world.Now());
}

static Answer RequestToJoin(World& world, const Call& call) {
    const Json clan = FindClan(world, call.parts.at("clan"));
    // Used twice: first to see whether a request is open already, then to read the one just made,
    // whose id is created inside AddClanRequest.
    auto find = [&] {
        return world.db.Row("SELECT * FROM clan_requests WHERE clan = ? AND player = ? AND answer IS NULL", clan["id"],
                            call.player);
    };
    if (find().is_null()) {
        // The entry rules are checked only for a new request. A repeat returns the open one, even
        // if the clan has filled up since.
        CheckEntry(world, call, clan);
        AddClanRequest(world, clan["id"], call.player);
    }
    return RequestAnswer(find());
}

static Json FindRequest(World& world, const Call& call) {
    return world.db.Row("SELECT * FROM clan_requests WHERE clan = ? AND id = ?", call.parts.at("clan"),
                        call.parts.at("request"));
}

static Answer GetRequest(World& world, const Call& call) {
    const Json request = FindRequest(world, call);
    // A declined request looks like one that does not exist, while an accepted one is still found.
    Require(!request.is_null() && request["answer"] != "declined", 404, "no such request");
    return RequestAnswer(request);
}

static Answer GetRequests(World& world, const Call& call) {
    const std::string clan = LedClan(world, call);
    Json list = Json::array();
    for (const Json& row :
         world.db.Rows("SELECT * FROM clan_requests WHERE clan = ? AND answer IS NULL ORDER BY asked", clan))
        list.push_back(RequestAnswer(row).body["data"]);
    return {200, "application/vnd.vantrel.clans.clan-request-list.v1+json", {{"data", list}}};
}

static Answer AcceptRequest(World& world, const Call& call) {
    const std::string clan = LedClan(world, call);
    const Json request = FindRequest(world, call);
    // A missing row is a 409 here and not a 404, because requests vanish when the player asks
    // elsewhere or joins another clan.
    Require(!request.is_null(), 409, "the player has withdrawn the request");
    const std::string player = request["player"];
    // If he is in this clan already, as after a repeated call, nothing is changed and the answer
    // is his membership.
    if (ClanOf(world, player) != clan) {
        Require(ClanOf(world, player).empty(), 409, "the player has a clan by now");
        // Marked before he joins, since AddClanMember deletes his unanswered requests and would
        // take this one along.
        world.db.Run("UPDATE clan_requests SET answer = 'accepted' WHERE id = ?", request["id"]);
        AddClanMember(world, clan, player);
    }
    return MembershipAnswer(world, player);
}

static Answer DeclineRequest(World& world, const Call& call) {
    LedClan(world, call);
    // Only an open request can be declined, so an accepted one keeps its answer. The call ends
    // with 204 even when no row fits.
    world.db.Run("UPDATE clan_requests SET answer = 'declined' WHERE clan = ? AND id = ? AND answer IS NULL",
                 call.parts.at("clan"), call.parts.at("request"));
    return {204};
}

// The owner is plain text without a foreign key, so RemoveMember has to name a successor itself.
// In clan_facts the inner join hides clans without members, while the left join keeps members
// without a level, and a clan with no levels at all scores 0.
extern const ServerFeature clansFeature = {
    .name = "clans",
    .tables =
        {
            R"(CREATE TABLE clans (
        id TEXT PRIMARY KEY,
        name TEXT NOT NULL,
        image TEXT NOT NULL,
        region TEXT NOT NULL))",
            "ALTER TABLE clans ADD description TEXT NOT NULL DEFAULT ''",
            "ALTER TABLE clans ADD language TEXT NOT NULL DEFAULT 'Int'",
            "ALTER TABLE clans ADD owner TEXT NOT NULL DEFAULT ''",
            "ALTER TABLE clans ADD max_members INTEGER NOT NULL DEFAULT 50",
            "ALTER TABLE clans ADD minimum_level INTEGER NOT NULL DEFAULT 1",
            "ALTER TABLE clans ADD require_approval INTEGER NOT NULL DEFAULT FALSE",
            R"(CREATE TABLE clan_members (
                id TEXT PRIMARY KEY,
                clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
                player TEXT NOT NULL UNIQUE REFERENCES players ON DELETE CASCADE,
                joined TEXT NOT NULL,
                weekly_helps INTEGER NOT NULL,
                is_first INTEGER NOT NULL))",
            "CREATE INDEX members_of_clan ON clan_members (clan)",
            "CREATE TABLE clan_veterans (player TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE)",
            R"(CREATE TABLE clan_requests (
                id TEXT PRIMARY KEY,
                clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
                player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
                asked TEXT NOT NULL,
                answer TEXT))",
            R"(CREATE TABLE clan_bans (
                clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
                player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
                ends TEXT,
                PRIMARY KEY (clan, player)))",
            R"(CREATE VIEW clan_facts AS
                SELECT c.*, count(m.id) AS members, sum(m.weekly_helps) AS helps, coalesce(sum(s.value), 0) AS score
                FROM clans c JOIN clan_members m ON m.clan = c.id
                     LEFT JOIN player_scores s ON s.player = m.player AND s.type = 'game_level'
                GROUP BY c.id)",
        },
    .routes =
        {
            {"GET /clans", &SearchClans},
            {"POST /clans", &FoundClan},
            {"GET /clans/recommend", &RecommendClans},
            {"GET /clans/assignments/{player}", &GetMembership},
            {"GET /clans/{clan}", &GetOneClan},
            {"PATCH /clans/{clan}", &ChangeClan},
            {"POST /clans/{clan}/join", &JoinClan},
            {"DELETE /clans/{clan}/leave", &LeaveClan},
            {"GET /clans/{clan}/assignments", &GetMembers},
            {"PATCH /clans/{clan}/assignments/{assignment}/promote", &PromoteMember},
            {"DELETE /clans/{clan}/assignments/{assignment}/kick", &RemoveMemberByLeader},
            {"POST /clans/{clan}/request-to-join", &RequestToJoin},
            {"GET /clans/{clan}/requests", &GetRequests},
            {"GET /clans/{clan}/requests/{request}", &GetRequest},
            {"POST /clans/{clan}/requests/{request}/accept", &AcceptRequest},
            {"POST /clans/{clan}/requests/{request}/decline", &DeclineRequest},
        },
};
