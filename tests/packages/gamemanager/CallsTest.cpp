/*
 * Sends calls through the dispatcher and the service to a test server and checks which are
 * repeated, what they carry and what typed result comes back. A test queues answers with Add,
 * awaits the call, then compares the result with the calls that the server logged and the warnings
 * that were collected. Once the queue is used up the server answers normally, which for the time
 * route is a 200. The fixture is also the clock and counts the session renewals.
 */
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/gamemanager/GMCAuthenticator.h"
#include "packages/gamemanager/RouteDispatcher.h"
#include "packages/gamemanager/ServiceBase.h"
#include "packages/gamemanager/UrlEncoder.h"
#include "server/NetworkTest.h"

namespace {
using Lines = std::vector<std::string>;

// The level starts at 7 so that a test can tell a value that was read from one that was left
// alone: a body of null leaves 7, while {"level":3} gives 3.
struct TimeResponse : BaseResponse {
    Json data;
    int level = 7;
    void Describe(Fields& fields) {
        fields("data", data);
        fields("level", level);
    }
};

struct Calls : NetworkTest, ITimeProvider {
    int renewals = 0;
    DateTime now = DateTime::FromText("2026-01-01T12:00:00Z");
    // From here on the order of the members matters: the dispatcher gets the addresses of auth and
    // connectivity, the service those of the dispatcher, routes and store, and the route takes its
    // URL from routes.
    ConnectivityService connectivity{ReachabilityFor(server->settings)};
    GMCAuthenticator auth{{"qj", "brevlin.test", this}, [this] { return Renew(); }};
    Routes routes{"brevlin.test"};
    DataStore store;
    RouteDispatcher dispatcher{&auth, &connectivity, &*provider};
    ServiceBase service{&dispatcher, &routes, &store};
    RouteDefinition time{.Key = RouteKeys::Unused,
                         .Url = routes.HttpDomain() + "/time/now/utc",
                         .AcceptHeader = {"application/vnd.vantrel.time.now-utc.v1+json"}};

    DateTime UtcNow() override { return now; }
    Task<ResponseType> Renew() {
        ++renewals;
        co_return ResponseType::Success;
    }
    Calls() {
        secondsOfFrame = 0.1;
        // An hour is far enough from expiry that renewals come only from 401 answers, unless a
        // test shortens it.
        auth.SessionExpiry = now + 1h;
    }
};
}

TEST_F(Calls, AreTriedAgainWhenThatMayHelp) {
    struct Case {
        std::vector<int> statuses;  // of the first attempts
        std::vector<int> expectedErrors;
        int result, attempts, renewals;
        std::size_t warnings;
    } cases[] = {
        {{}, {}, 200, 1, 0, 0},         {{503}, {}, 200, 2, 0, 1},      {{500, 500, 500}, {}, 500, 3, 0, 2},
        {{404}, {404}, 404, 1, 0, 0},   {{404, 408}, {}, 200, 3, 0, 0}, {{401, 401}, {401}, 401, 2, 1, 0},
        {{401, 503}, {}, 200, 3, 1, 1}, {{422}, {}, 422, 1, 0, 0},
    };
    // The statuses are used up one per attempt. With {401, 503} the 401 renews the session, the
    // 503 leaves a warning and the third attempt gets 200: 3 attempts, 1 renewal, 1 warning. Three
    // 500s end the call with two warnings, one for each repetition. A 404 is repeated without a
    // warning, unless ExpectedErrors lists it and so makes it final.
    for (auto& [statuses, expectedErrors, result, attempts, expectedRenewals, expectedWarnings] : cases) {
        SCOPED_TRACE(fmt::format("{}", fmt::join(statuses, " ")));
        for (int status : statuses) server->Add({.status = status});
        renewals = 0, warnings.clear(), time.ExpectedErrors = expectedErrors;
        EXPECT_EQ(Await(dispatcher.PerformRoute(time)).ResultCode, result);
        // TakeCalls also empties the log, so each case counts only its own attempts.
        EXPECT_EQ(server->TakeCalls().size(), attempts);
        EXPECT_EQ(renewals, expectedRenewals);
        EXPECT_EQ(warnings.size(), expectedWarnings);
    }
}

TEST_F(Calls, AreNotTriedAgainAfterTwentySecondsUnlessOnlyTheSessionWasOld) {
    // With frames that count as a whole second, the wait for the half-second answer uses up the
    // twenty seconds. The 503 is then final, but the 401 still gets a second attempt, which finds
    // no queued answer and returns 200.
    secondsOfFrame = 1;
    for (auto [status, result] : {std::pair(503, 503), {401, 200}}) {
        server->Add({.seconds = 0.5, .status = status});
        EXPECT_EQ(Await(dispatcher.PerformRoute(time)).ResultCode, result);
    }
}

TEST_F(Calls, CarryCredentialsToOurOwnHostsOnly) {
    auth.SessionToken = "token-1";
    time.Auth = AuthType::SessionAuth;
    for (std::string host : {"api.brevlin.test", "elsewhere.test"}) {
        time.Url = "https://" + host + "/time/now/utc";
        EXPECT_TRUE(Await(dispatcher.PerformRoute(time)).Success());
    }
    auto calls = server->TakeCalls();
    EXPECT_EQ(calls[0].Headers["Authorization"], "Bearer token-1");
    EXPECT_EQ(calls[0].Headers["X-Game-Code"], "qj");
    EXPECT_FALSE(calls[1].Headers.contains("Authorization"));
    EXPECT_FALSE(calls[1].Headers.contains("X-Game-Code"));

    auth.SessionId = "me";
    auth.SessionSecret = "secret";
    time.Url = "https://api.brevlin.test/time/now/utc";
    // This type sends the id and secret, not the token that is still set: "me:secret" in Base64 is
    // bWU6c2VjcmV0.
    time.Auth = AuthType::NewSession;
    Await(dispatcher.PerformRoute(time));
    EXPECT_EQ(server->TakeCalls()[0].Headers["Authorization"], "Basic bWU6c2VjcmV0");
}

TEST_F(Calls, TakeTheirBodiesAlongToOurOwnHosts) {
    // A 307 asks for the same method and body at the new address. Only one answer is queued, so
    // the repeated call reaches the server's own login.
    server->Add({.status = 307, .headers = {{"Location", "https://cdn.brevlin.test/players/login"}}});
    EXPECT_FALSE(Await(service.PerformManagedRoute(RouteKeys::Login, "a/b", R"({"game-code":"qj"})")).WasError);
}

TEST_F(Calls, RenewASessionThatIsAboutToExpire) {
    auth.SessionToken = "token-1";
    // The limit lies between 29 and 31 seconds, and a call without authentication ignores it.
    // Renew leaves SessionExpiry as it is, so each round sets it anew.
    for (auto [type, left, expected] :
         {std::tuple(AuthType::SessionAuth, 31s, 0), {AuthType::SessionAuth, 29s, 1}, {AuthType::NoAuth, 29s, 0}}) {
        renewals = 0;
        auth.SessionExpiry = now + left;
        time.Auth = type;
        Await(dispatcher.PerformRoute(time));
        EXPECT_EQ(renewals, expected) << left.count();
    }
}

TEST_F(Calls, EndInTypedResults) {
    const std::string unreadable = "An error occurred parsing the provided JSON. Look at the console for more details";
    struct Case {
        int status;
        std::string type, body;
        bool wasError;
        int statusCode, level;
        std::string message, warning;
    } cases[] = {
        {200, time.AcceptHeader[0], R"({"level":3,"more":1})", false, 200, 3, "", ""},
        {200, "application/json", R"({"Level":"3"})", false, 200, 3, "",
         "Response for Unused included Content-Type 'application/json' which was not included in the list of "
         "permissible content types"},
        {200, "", "null", false, 200, 7, "",
         "Unused had body but did not declare a content type, falling back to Accept type."},
        {204, time.AcceptHeader[0], "", false, 204, 7, "", ""},
        {200, time.AcceptHeader[0], R"({"session-token":"abc)", true, 0, 7, unreadable,
         "Deserialisation failed! Malformed data! Error: "},
        {200, time.AcceptHeader[0], R"({"level":"high"})", true, 0, 7, unreadable,
         "Data validation failed!Malformed data! Error: 'level: "},
        {422, "", "too late", true, 422, 7, "too late", ""},
    };
    // A key in another case and a number in quotes are accepted, so {"Level":"3"} gives 3.
    // Unreadable JSON and a value of the wrong type end with status code 0 though the server sent
    // 200, whereas a 422 keeps its code and its body becomes the message.
    for (auto& [status, type, body, wasError, statusCode, level, message, warning] : cases) {
        SCOPED_TRACE(body);
        warnings.clear();
        HttpHeaders headers;
        if (!type.empty()) headers["Content-Type"] = type;
        server->Add({.status = status, .body = body, .headers = headers});
        auto response = Await(service.PerformManagedRoute<TimeResponse>(time));
        EXPECT_EQ(response.WasError, wasError);
        EXPECT_EQ(response.StatusCode, statusCode);
        EXPECT_EQ(response.level, level);
        EXPECT_EQ(response.ErrorMessage, message);
        // The bool counts as 0 or 1, so a case allows exactly one warning or none.
        ASSERT_EQ(warnings.size(), !warning.empty());
        if (!warning.empty()) EXPECT_TRUE(warnings[0].starts_with(warning)) << warnings[0];
        // The body that is cut off within its session token contains "abc", which must not reach
        // the log.
        if (!warning.empty()) EXPECT_EQ(warnings[0].find("abc"), std::string::npos) << warnings[0];
    }
    time.Auth = AuthType::SessionAuth;  // without a token: nothing is sent
    server->TakeCalls();
    EXPECT_EQ(Await(service.PerformManagedRoute<TimeResponse>(time)).ErrorMessage,
              "Attempting to perform authenticated request with no SessionToken");
    time.Url = "nowhere";
    EXPECT_TRUE(Await(service.PerformManagedRoute<TimeResponse>(time)).WasError);
    EXPECT_TRUE(server->TakeCalls().empty());
}

TEST_F(Calls, KeepTheLatestAnswersByTheirTypes) {
    const std::string inventory = "application/vnd.vantrel.inventory.v1+json";
    time.Key = RouteKeys::GetInventory;
    time.AcceptHeader = {inventory};
    routes.Add(time);
    struct Case {
        std::string body;
        HttpHeaders headers;
        bool wasError;
        int kept;
    } cases[] = {
        {R"({"a":1})", {{"Content-Type", inventory}}, false, 1},
        {"", {{"Content-Type", inventory}}, false, 1},
        {R"({"a":2})", {}, false, 2},
        {R"({"a":3})", {{"Content-Type", "application/json"}}, false, 2},
        {"null", {{"Content-Type", inventory}}, true, 2},
    };
    // The store lives through the whole loop, so kept includes what earlier answers left. An empty
    // body keeps 1, a missing Content-Type counts as the Accept type and stores 2, and
    // application/json succeeds but isn't stored. Here a null body is an error, unlike for
    // TimeResponse.
    for (auto& [body, headers, wasError, kept] : cases) {
        server->Add({.status = 200, .body = body, .headers = headers});
        EXPECT_EQ(Await(service.PerformManagedRoute(RouteKeys::GetInventory)).WasError, wasError) << body;
        EXPECT_EQ(store.Inventory["a"], kept) << body;
    }
    EXPECT_EQ(Await(service.PerformManagedRoute(RouteKeys::GetPlayer)).ErrorMessage,
              "No Route available for key GetPlayer");
}

TEST_F(Calls, ReadTheErrorListOfARefusal) {
    const std::pair<const char*, int> cases[] = {
        {R"({"errors":[{"clientCode":1001,"detail":"used","status":422},{"clientCode":2}]})", 1001},
        {R"({"errors":[]})", 0},
        {R"({"errors":[{"clientCode":1},{"clientCode":"many"}]})", 0},
        {"<html>", 0},
        {"", 0},
    };
    // One unreadable entry voids the whole list: "many" in second place gives 0, not the 1 before
    // it. Absent fields are allowed.
    for (auto [body, firstCode] : cases) {
        server->Add({.status = 422, .body = body});
        auto response = Await(service.PerformManagedRoute<BaseResponseWithErrors>(time));
        EXPECT_EQ(response.ErrorMessage, body);
        EXPECT_EQ(response.GetFirstError() ? response.GetFirstError()->clientCode : 0, firstCode) << body;
        EXPECT_EQ(DataResponse(5, response).Data, 0);
    }
}

TEST(UrlEncoder, EscapesAsTheGameServerReadsIt) {
    struct Case {
        const char *text, *encoded;
    } cases[] = {{"a b-c", "a%20b%2Dc"}, {"(ok)!", "(ok)!"}, {"é", "%E9"}, {"€", "%E2%82%AC"}};
    // The hyphen is escaped although URLs allow it plain. The é goes out as the single byte E9,
    // but the € as its three UTF-8 bytes.
    for (auto& [text, encoded] : cases) EXPECT_EQ(UrlEncode(text), encoded);
    EXPECT_EQ(UrlDecode("%41%42%e9"), "ABé");
    // An escape that is cut off at the end is dropped, while one with wrong digits throws.
    EXPECT_EQ(UrlDecode("ab%4"), "ab");
    EXPECT_THROW(UrlDecode("%zz"), DataError);
    HttpQueryStringCollection query;
    EXPECT_EQ(query.ToText(), "");
    // A name that is added twice keeps its first place and joins its values to "5,6", whose comma
    // is then escaped.
    EXPECT_EQ(query.Add("name", "Top Chefs").Add("min", "5").Add("min", "6").ToText(), "name=Top%20Chefs&min=5%2C6");
}
