// The local server has no routes for these clients, so their answers are canned.
#include "DevicesTest.h"

namespace {
struct SharedScore {
    int score = 0;
    // Gives the field its name in JSON, as in {"score":3}.
    void Describe(Fields& fields) { fields("score", score); }
};

struct MultiplayerClients : DevicesTest {
    Device phone;

    // Launching and logging in send requests of their own. They are taken here, so that a test
    // counts only the calls it makes itself.
    MultiplayerClients() {
        Launch(phone);
        LogIn(phone);
        server->TakeCalls();
    }
    GMSharedStateService& States() { return phone.game->SharedStateService; }
    GMMatchmakingService& Matchmaking() { return phone.game->MatchmakingService; }
    // An answer with an error status still counts as a response, so a refusal comes back as 403 or
    // 404 and can be told from no answer at all.
    template<class Response> int StatusOf(Task<std::optional<Response>> call) {  // -1: no response
        std::optional<Response> response = Await(call);
        return response ? response->StatusCode : -1;
    }
};
}

// Runs one table twice. Logged in, each call must send exactly one request, which the server
// refuses; after a new launch without a login, the same calls must send nothing.
TEST_F(MultiplayerClients, SendTheseRequestsOnceAndOnlyOnline) {
    const std::string state = "application/vnd.vantrel.player-shared-states.state.v1+json",
                      opponent = "application/vnd.vantrel.matchmaking.opponent.v1+json";
    struct Case {
        // Kept as a function because it runs twice, and because the canned answer must be in place
        // before the request goes out.
        std::function<int()> call;
        // The status that the server is told to answer with, and that the caller must get back.
        int refusal;
        // The accept text also serves as the expected content type where there is a body. An empty
        // accept or body switches off the check of that header.
        std::string request, accept, body;
    } cases[] = {
        {[&] { return StatusOf(States().CreateSharedState("c", {}, SharedScore{3})); }, 403,
         "POST /multiplayer/shared-states/states", state,
         R"({"channel":"c","externalId":null,"sharedStateData":{"score":3},"playerLinkExternalIds":null,)"
         R"("linkedPlayers":[]})"},
        {[&] { return StatusOf(States().GetSharedStateList<Json>("a&b", 0, 10)); }, 403,
         "GET /multiplayer/shared-states/states?channel=a%26b&page[offset]=0&page[limit]=10",
         "application/vnd.vantrel.player-shared-states.state-list.v1+json", ""},
        {[&] { return StatusOf(States().UpdateSharedState("s/1", SharedScore{4})); }, 404,
         "PATCH /multiplayer/shared-states/states/s%2F1", state,
         R"({"data":{"attributes":{"externalId":null,"sharedStateData":{"score":4}},"id":null,"meta":null,)"
         R"("relationships":null},"WasError":false,"StatusCode":0,"ResponseContentType":null,"ErrorMessage":null,)"
         R"("Headers":null})"},
        {[&] { return StatusOf(States().DeleteSharedState("s?1")); }, 404,
         "DELETE /multiplayer/shared-states/states/s%3F1", "", ""},
        {[&] { return StatusOf(Matchmaking().Register("g", 1, 2, "s", true)); }, 403,
         "PUT /multiplayer/matchmaking/opponents/me", opponent,
         R"({"data":{"id":null,"playerId":null,"group":"g","intParam01":1,"intParam02":2,"strParam01":"s",)"
         R"("boolParam01":true}})"},
        {[&] { return StatusOf(Matchmaking().Update("o#1", "add", "intParam01", 5)); }, 404,
         "PATCH /multiplayer/matchmaking/opponents/o%231", opponent,
         R"({"data":{"operations":[{"op":"add","field":"intParam01","value":5}]}})"},
        {[&] { return StatusOf(Matchmaking().GetOpponents("g h", 5, {.strParam01Filter = "x&size=9"})); }, 403,
         "GET /multiplayer/matchmaking/opponents?group=g%20h&size=5&strParam01=x%26size%3D9",
         "application/vnd.vantrel.matchmaking.opponent-results.v1+json", ""},
    };
    for (auto& [call, refusal, request, accept, body] : cases) {
        // The answer is a refusal on purpose: with the count of calls below, it shows that a
        // refused request is not sent again.
        server->Add({.status = refusal});
        EXPECT_EQ(call(), refusal) << request;
        std::vector<Call> calls = server->TakeCalls();
        // Has to stop the test on failure, since the lines below read the first call.
        ASSERT_EQ(calls.size(), 1u) << request;
        // Ids and query values must arrive escaped: s/1 becomes s%2F1, so it stays one part of the
        // path, and x&size=9 becomes x%26size%3D9, so it cannot add a second size.
        EXPECT_EQ(calls[0].Method + " " + calls[0].Url, request);
        EXPECT_EQ(calls[0].Body, body);
        EXPECT_TRUE(calls[0].Header("Authorization").starts_with("Bearer ")) << request;
        if (!accept.empty()) EXPECT_EQ(calls[0].Header("Accept"), accept);
        if (!body.empty()) EXPECT_EQ(calls[0].Header("Content-Type"), accept);
    }
    // Launches the phone again but does not log in, which is the state in which these clients must
    // not send.
    Launch(phone);
    // No answers are canned here, as none should be needed; -1 is how StatusOf reports a missing
    // response.
    for (const Case& offline : cases) EXPECT_EQ(offline.call(), -1) << offline.request;
    EXPECT_TRUE(server->TakeCalls().empty());
}

TEST_F(MultiplayerClients, ReadTheServersLists) {
    // The second entry has no attributes and null for its meta and relationships. It must still be
    // read as an entry and not spoil the list.
    server->Add({.status = 200, .body = R"({"meta":{"totalItems":2},"links":{"next":null},"data":[
        {"id":"s1","attributes":{"externalId":null,"sharedStateData":{"score":7}},
         "meta":{"createdAt":"1970-01-01T00:00:09Z","updatedAt":"1970-01-01T00:00:10Z"},
         "relationships":{"playerLinks":[{"data":{"meta":{"playerId":"p1"}}},{"data":{"meta":{"playerId":"p2"}}}]}},
        {"id":"s2","meta":null,"relationships":null}]})"});
    auto states = Await(States().GetSharedStateList<SharedScore>("c", 0, 10)).value();
    ASSERT_EQ(states.data.size(), 2u);
    EXPECT_EQ(states.meta.totalItems, 2);
    EXPECT_EQ(states.data[0].attributes.sharedStateData.score, 7);
    // The two times differ by a second, 9 for the creation and 10 for the update, so mixing them
    // up would show.
    EXPECT_EQ(states.data[0].meta.updatedAt.ToEpochSeconds(), 10);
    EXPECT_EQ(states.data[0].relationships.GetPlayerIds(), (std::vector<std::string>{"p1", "p2"}));
    // Null relationships read as no players, so callers need no check of their own.
    EXPECT_TRUE(states.data[1].relationships.GetPlayerIds().empty());

    // One profile holds data and the other null, to show what ToObject makes of each.
    server->Add({.status = 200, .body = R"({"data":{"opponents":[{"playerId":"p1","playerProfile":{"data":{"score":3}}},
                                                                 {"playerId":"p2","playerProfile":{"data":null}}]}})"});
    auto opponents = Await(Matchmaking().GetOpponents("g", 2)).value().data.opponents;
    ASSERT_EQ(opponents.size(), 2u);
    EXPECT_EQ(opponents[0].playerProfile.ToObject<SharedScore>().score, 3);
    // With null for its data, the profile gives an object with its default values, here a score of
    // 0.
    EXPECT_EQ(opponents[1].playerProfile.ToObject<SharedScore>().score, 0);
}
