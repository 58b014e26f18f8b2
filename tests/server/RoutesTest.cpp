/*
 * Sends calls to a world inside the test process and checks statuses, bodies, stored rows and log
 * lines. The first tests use the world that the fixture brings, and move its clock instead of
 * waiting. NotesFeature puts a small feature of its own into a world on the disk, which Restart
 * closes and opens again after a test has changed the feature. The last test builds a world from
 * event files and calls Dispatch directly, following which events a new player is offered as time
 * passes and as testers start and end them.
 */
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/WorldTest.h"
#include "server/features/Players.h"

TEST_F(WorldTest, RefusesCallsThatAreWrong) {
    Login me = NewPlayer(), other = NewPlayer();
    std::string associations = "PUT /players/" + me.id + "/associations";
    std::string profile = "/player-profiles/profiles/" + me.id;
    // The cases run in this order on one world, and some rest on earlier ones: the player state is
    // missing (404) until a later case stores it, and the other player can read the profile
    // because its owner has just put it there.
    struct Case {
        std::string route, body, credentials;
        int status;
    } cases[] = {
        {"GET /players/" + me.id, "", me.bearer, 200},
        {"GET /players/" + other.id, "", me.bearer, 403},
        {"GET /players/" + me.id, "", "", 401},
        {"GET /players/" + me.id, "", "Bearer ", 401},
        {"GET /players/%zz", "", me.bearer, 400},
        {"GET /players/", "", me.bearer, 404},
        {"GET /players/" + me.id + "/more", "", me.bearer, 404},
        {"DELETE /players/" + me.id, "", me.bearer, 404},
        {"POST /players/login", "{\"game-", "", 400},
        {"POST /players/login", "", "", 400},
        {"POST /players/login", "[]", "", 422},
        {"POST /players/login", "{}", "", 422},
        {"POST /players/login", R"({"game-code": "qj", "version": []})", "", 422},
        {"PUT /session/" + me.id, "", me.basic, 200},
        {"PUT /session/" + other.id, "", me.basic, 401},
        {"PUT /session/nobody", "", me.basic, 401},
        {associations, R"({"associatedPlayerId": "x'); DROP TABLE players; --"})", me.bearer, 204},
        {"GET /player-state/" + me.id, "", me.bearer, 404},
        {"PUT /player-state/" + me.id, R"({"data": "text"})", me.bearer, 422},
        {"PUT /player-state/" + me.id, R"({"data": {}})", me.bearer, 204},
        {"PUT /player-state/" + me.id, R"({"data": {}})", other.bearer, 403},
        {"GET /player-state/" + me.id, "", other.bearer, 403},
        {"PUT " + profile, R"({"data": "{}"})", me.bearer, 422},
        {"PUT " + profile, R"({"data": {}})", me.bearer, 200},
        {"PUT " + profile, R"({"data": {}})", other.bearer, 403},
        {"DELETE " + profile, "", other.bearer, 403},
        {"GET " + profile, "", other.bearer, 200},
        {"GET " + profile, "", "", 401},
        {associations, R"({"associatedPlayerId": null})", me.bearer, 422},
        {"PUT /devices/" + other.answer["device-id"].get<std::string>(),
         PrintJson({{"token", "t"}, {"device-secret", me.answer["device-secret"]}}), me.bearer, 403},
        {"POST /tester/calm", "", me.bearer, 401},
        {"POST /tester/trouble", R"({"staus": 503})", "Bearer " + world->testerKey, 422},
        {"POST /tester/trouble", R"({"status": 5030})", "Bearer " + world->testerKey, 422},
        {"POST /tester/trouble", R"({"times": 0})", "Bearer " + world->testerKey, 422},
    };
    for (auto& [route, body, credentials, status] : cases)
        EXPECT_EQ(Send(route, body, credentials).status, status) << route << " " << body;
    // Two rows are the two players made at the top. That the table can still be counted also shows
    // that the SQL text in the association was kept as a plain value.
    EXPECT_EQ(world->db.Value<int>("SELECT count(*) FROM players WHERE NOT is_sample"),
              2);  // a refused login is undone
}

TEST_F(WorldTest, KeepsEachDeviceOfAPlayerLoggedInUntilItsTokenExpires) {
    Login phone = NewPlayer();
    Json device = phone.answer;
    Login tablet(Send("POST /players/login", PrintJson(device)).body);
    EXPECT_EQ(tablet.id, phone.id);
    // The device id stays right and only the secret is wrong: the login is not refused, but it
    // leads to another player.
    device["device-secret"] = "guessed";
    EXPECT_NE(Login(Send("POST /players/login", PrintJson(device)).body).id, phone.id);

    auto statusWith = [&](const std::string& bearer) { return Send("GET /players/" + phone.id, "", bearer).status; };
    EXPECT_EQ(statusWith(phone.bearer), 200);
    EXPECT_EQ(statusWith(tablet.bearer), 200);
    // Tokens are dead after exactly this long, while the Basic credentials of the session still
    // serve to get new ones.
    world->AdvanceClock(24h);
    EXPECT_EQ(statusWith(phone.bearer), 401);
    for (int renewal = 0; renewal < 2; ++renewal) {  // with the same session: the first answer may have been lost
        Json renewed = Send("PUT /session/" + phone.id, "", phone.basic).body;
        EXPECT_EQ(renewed["links"], World::Links({{"player", "/players/" + phone.id}}));
        EXPECT_EQ(statusWith("Bearer " + renewed["session-token"].get<std::string>()), 200);
    }
    // The served time follows the moved clock, which is now 24 hours ahead; the hour less leaves
    // room for the time the test takes.
    EXPECT_GT(DateTime::FromText(Send("GET /time/now/utc").body["data"]["time"]), DateTime::UtcNow() + 23h);

    // Deletion is imitated in the tables: the id leaves one and enters the other. The answer is
    // then 410, where an id that was never known gets 401.
    world->db.Run("DELETE FROM players WHERE id = ?", phone.id);
    world->db.Run("INSERT INTO deleted_players VALUES (?)", phone.id);
    EXPECT_EQ(Send("PUT /session/" + phone.id, "", phone.basic).status, 410);
}

TEST_F(WorldTest, HasTheSameSamplePlayersEverywhereAndOtherIdsAtRandom) {
    std::vector<std::string> samples = SamplePlayers(*world);
    std::string first = NewPlayer().id;
    EXPECT_EQ(samples.size(), 300u);
    EXPECT_EQ(SamplePlayers(*world), samples);
    // A second world made from nothing must agree on the samples, yet give its first new player
    // another id than the first world did.
    world.emplace(":memory:", "server/content");
    EXPECT_EQ(SamplePlayers(*world), samples);
    EXPECT_NE(NewPlayer().id, first);
}

TEST_F(WorldTest, ShipsContentThatIsInOrder) { EXPECT_EQ(world->content.Complaints(), std::vector<std::string>()); }

namespace {
struct Note {
    std::string text;
    // Required makes a body of {} fail with 422. A member that is not described here is a fault
    // too, as the misspelt file below shows.
    void Describe(Fields& fields) { fields("text", text).Required(); }
};

// The row is written before the call is refused or fails, so a test can see whether the write is
// taken back. A body that cannot be read throws earlier, before the statement runs.
Answer PutNote(World& world, const Call& call) {
    world.db.Run("INSERT INTO notes (title, text) VALUES (?, ?)", call.parts.at("title"), call.Read<Note>().text);
    if (call.Query("then") == "refuse") throw Refusal{409, "too late"};
    if (call.Query("then") == "fail") world.db.Run("SELECT nothing FROM nowhere");
    return {204};
}

Answer GetNotes(World& world, const Call& call) {
    return {200, "application/json", world.db.Rows("SELECT * FROM notes LIMIT ?", call.Query<int>("limit", 10))};
}

// A world on the disk, with a feature that a test changes between its starts.
struct NotesFeature : WorldTest {
    TemporaryFolder folder, content;
    // The world is handed a pointer to this, so a test changes it in place and calls Restart for
    // the change to count.
    ServerFeature notes = {
        .name = "notes",
        .tables = {"CREATE TABLE notes (title TEXT, text TEXT)"},
        .routes = {{"PUT /notes/{title...}", &PutNote, Access::Anyone}, {"GET /notes", &GetNotes, Access::Anyone}},
        .playerLinks = {{"notes", "/notes?of={me}"}},
        .content = {{"notes/", &ReadsAs<Note>}},
    };
    std::string log;
    // The sink writes into this object, so the destructor has to put the earlier one back. As a
    // member it is set before the constructor's body, and so catches what the first start logs.
    LogSink before = SetLogSink([this](LogLevel, const std::string& line) { log += line + "\n"; });

    NotesFeature() { Restart(); }
    ~NotesFeature() override { SetLogSink(before); }
    void Restart() {
        ServerFeatures features = AllServerFeatures();
        features.push_back(&notes);
        // emplace destroys the old world before it makes the new one, so the file is closed before
        // it is opened again.
        world.emplace(folder.path + "/world.sqlite", content.path, features);
    }
    std::string Notes() { return PrintJson(Send("GET /notes").body); }
    void Write(const std::string& path, const std::string& text) {
        ASSERT_TRUE(UnencryptedFileSystem(content.path).SaveFile(path, text));
    }
};
}

TEST_F(NotesFeature, RunsACallAsOneTransaction) {
    EXPECT_EQ(Send("PUT /notes/a?then=refuse", R"({"text": "1"})").status, 409);
    EXPECT_EQ(Send("PUT /notes/b?then=fail", R"({"text": "2"})").status, 500);
    EXPECT_TRUE(log.contains("SELECT nothing FROM nowhere")) << log;
    EXPECT_EQ(Send("PUT /notes/c", "{}").status, 422);
    // The title takes the rest of the path, slash included. %E9 alone is not UTF-8 and is read as
    // Latin-1 é, while %E2%82%AC is the UTF-8 of €; both come out right in one title.
    EXPECT_EQ(Send("PUT /notes/caf%E9/%E2%82%AC", R"({"text": "4"})").status, 204);
    // One row is left of four calls: the refused, the failed and the unreadable one have stored
    // nothing.
    EXPECT_EQ(Notes(), R"([{"title":"café/€","text":"4"}])");
    EXPECT_EQ(Send("GET /notes?limit=0").body.size(), 0u);
    EXPECT_EQ(Send("GET /notes?limit=many").status, 422);
}

TEST_F(NotesFeature, AddsItsTablesSamplesAndLinksToAWorldThatExists) {
    Login me = NewPlayer();
    // The tables work as a list of steps: this file has been through the first one, and only the
    // added step may run on it.
    notes.tables.push_back("ALTER TABLE notes ADD COLUMN likes INTEGER DEFAULT 7");
    notes.addSamples = [](World& world, RandomNumberProvider&) {
        world.db.Run("INSERT INTO notes (title) VALUES ('a')");
    };
    Restart();
    // The second restart shows that nothing is done twice: there is still one sample row, and
    // adding the column again would be an error in SQLite.
    Restart();
    EXPECT_EQ(Notes(), R"([{"title":"a","text":null,"likes":7}])");
    Json links = Send("GET /players/" + me.id, "", me.bearer).body["links"];
    EXPECT_EQ(std::ranges::count(links, World::Links({{"notes", "/notes?of=" + me.id}})[0]), 1);

    // The database must be closed before its file is read as plain bytes. Finding the id there
    // proves that the player has been written, so that not finding the secrets means something.
    world.reset();
    std::string stored = *UnencryptedFileSystem(folder.path).LoadFile("world.sqlite");
    EXPECT_TRUE(stored.contains(me.id));
    for (const char* secret : {"session-secret", "session-token", "device-secret"})
        EXPECT_FALSE(stored.contains(me.answer[secret].get<std::string>())) << secret;
}

TEST_F(NotesFeature, FollowsItsContentAndLeavesOutWhatIsBroken) {
    using Lines = std::vector<std::string>;
    Write("notes/good.json", R"({"text": "old"})");
    Write("notes/cut.json", "{\n\"text\": ");
    Write("notes/misspelt.json", R"({"text": "", "txet": ""})");
    // This is no JSON either, but its name does not end in .json, so it is listed without being
    // parsed.
    Write("notes/picture.png", "{");
    // Called for its side effect: a request makes the world look at its content again. The second
    // call shows that a fault already logged is not logged anew.
    Notes();
    Notes();
    EXPECT_EQ(world->content.List("notes/"), (Lines{"notes/good.json", "notes/picture.png"}));
    Lines lines = Split(Replaced(log, content.path, ""), "\n");
    ASSERT_EQ(lines.size(), 3u) << log;  // each is named once
    EXPECT_TRUE(lines[0].starts_with("/notes/cut.json: parse error at line 2")) << log;
    EXPECT_EQ(lines[1], "/notes/misspelt.json: there is no member txet");

    Write("notes/good.json", R"({"text": "new"})");
    Write("notes/cut.json", R"({"text": "mended"})");
    std::filesystem::remove(content.path + "/notes/picture.png");
    Notes();
    EXPECT_EQ(world->content.List("notes/"), (Lines{"notes/cut.json", "notes/good.json"}));
    EXPECT_EQ(world->content.Find("notes/good.json")->json["text"], "new");
    // The one left is misspelt.json, which nobody has mended.
    EXPECT_EQ(world->content.Complaints().size(), 1u);
}

TEST(ServedEvents, ComeAgainEachFortnightAndWheneverATesterWants) {
    TemporaryFolder content;
    // The text given must begin with the type and close its quote: race", "runs": [] becomes
    // {"type": "race", "runs": []}.
    auto put = [&](const std::string& name, const std::string& rest) {
        (void)UnencryptedFileSystem(content.path)
            .SaveFile("events/" + name + "/event.json", R"({"type": ")" + rest + "}");
    };
    put("race", R"(race", "runs": [{"from": 3, "to": 4}, {"from": 12, "to": 14}])");
    put("sprint", R"(race", "runs": [{"from": 6, "to": 6}], "testerStarts": "picnic")");
    put("picnic", R"(picnic", "runs": [{"from": 5, "to": 5}])");
    put("draw", R"(draw", "onlyForTesters": true)");
    World world(":memory:", content.path);
    auto ask = [&](const std::string& url, const std::string& key, const std::string& body = "") {
        Call call;
        call.Method = body.empty() ? "GET" : "POST", call.Url = url, call.Body = body;
        call.Headers["Authorization"] = "Bearer " + key;
        Answer answer = Dispatch(world, call);
        EXPECT_EQ(answer.status, 200) << answer.body.dump();
        return answer.body;
    };
    // Each list is asked for by a new player, as a token would not outlive the jumps of the clock.
    // Rounding to hours hides the moments that the test itself takes.
    auto offered = [&] {
        const std::string player = ask("/players/login", "", R"({"game-code": "qj"})")["session-token"];
        std::string list;
        for (const Json& event : ask("/contentengine", player)["live-ops"]["game-events"]) {
            const std::string link = event["links"][0]["href"];
            const Duration untilStart = DateTime::FromText(event["start-at"]) - world.Now();
            // The 8 is the length of /events/, so a link that ends in /events/race/729 gives
            // race/729.
            list += fmt::format("{} in {} h; ", link.substr(link.find("/events/") + 8),
                                std::chrono::round<std::chrono::hours>(untilStart).count());
        }
        return list;
    };
    world.AdvanceClock(DateTime::FromText("2040-01-02T00:00:00Z") - world.Now());  // the Monday of a new fortnight
    // Days count from 1 on Monday. Day 12 of the fortnight before was Friday 30 December, 72 hours
    // ago; that run is still offered though its day 14 is over. Run 730 begins on day 3, 48 hours
    // ahead, and is not offered yet.
    EXPECT_EQ(offered(), "race/729 in -72 h; ");
    world.AdvanceClock(45h);
    EXPECT_EQ(offered(), "race/729 in -117 h; race/730 in 3 h; ");

    auto command = [&](const std::string& json) { return ask("/tester/events", world.testerKey, json)["events"]; };
    command(R"({"start": "sprint", "minutes": 120})");
    EXPECT_EQ(offered(), "sprint/1000000 in 0 h; picnic/1000001 in 0 h; ");  // it takes the place of the other race
    command(R"({"start": "picnic", "minutes": 120})");
    EXPECT_EQ(offered(), "sprint/1000000 in 0 h; picnic/1000002 in 0 h; ");  // a fresh one, without the old progress
    // Only the picnic is left among the tester's events, though the next list still offers the
    // ended sprint, now beside the ordinary races that it had kept out.
    EXPECT_EQ(command(R"({"end": "sprint"})")[0]["event"], "picnic");
    EXPECT_EQ(offered(), "sprint/1000000 in 0 h; picnic/1000002 in 0 h; race/729 in -117 h; race/730 in 3 h; ");

    world.AdvanceClock(25h);  // the ordinary race runs, and must not come back in place of the tester's
    command(R"({"start": "race"})");
    for (const Json& event : command(R"({"end": "race"})"))
        EXPECT_GT(DateTime::FromText(event["startAt"]), world.Now()) << event;
}
