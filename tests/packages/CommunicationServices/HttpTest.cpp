/*
 * Sends requests through the provider to a local test server and compares both ends: the response
 * that the caller gets and the calls that the server saw. A Trouble handed to server->Add shapes
 * the next answers, and TakeCalls returns the calls so far and forgets them, so a test often
 * empties the list before it goes on. The tests at the end need no server and check the parts of
 * addresses, the way to a local server for a browser, and the masking of secrets in text.
 */
#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CommunicationServices/Http/HttpTrafficMonitor.h"
#include "packages/CommunicationServices/Http/Url.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/NetworkTest.h"

namespace {
using Lines = std::vector<std::string>;

struct Http : NetworkTest {
    const std::string url = "https://api.brevlin.test/time/now/utc";
    HttpResponse Send(HttpRequestBuilder& request) { return Await(provider->SendRequest(request.Build())); }
    HttpResponse Get(const std::string& url, unsigned timeout = 60) {
        return Send(HttpRequestBuilder().WithUrl(url).WithTimeoutSeconds(timeout).Get());
    }
};

// Runs inside Build, so the header is already in the built request, and an exception from here
// reaches whoever calls Build. It is attached by pointer and has to outlive its use.
struct Signature : IHttpMiddleware {
    std::string value = "Bearer abc";
    std::string Name() const override { return "Signature"; }
    void PrepareRequest(HttpRequest& request) override {
        if (value.empty()) throw std::runtime_error("no credentials");
        request.Headers["Authorization"] = value;
    }
};

// The dash tells a missing header from an empty one.
std::string HeaderOf(const HttpRequest& request, const char* name) {
    auto found = request.Headers.find(name);
    return found == request.Headers.end() ? "-" : found->second;
}
}

TEST_F(Http, TellsWhetherAServerWasReachedAndWhatItSaid) {
    NetworkSettings settings = server->settings;
    // One byte less than the longest body below, which therefore has to be refused.
    settings.mostBytesOfAnswer = 100'000;
    provider.emplace(settings);
    // networkSuccess means that an answer came whole, even a 404, while success also needs a good
    // status. Without a whole answer the code is 0.
    struct Case {
        Trouble trouble;
        bool success, networkSuccess;
        int code;
        std::string error, body;
    } cases[] = {
        {{.times = 0}, true, true, 200, "", "data"},
        {{.status = 204}, true, true, 204, "", ""},
        {{.status = 304}, false, true, 304, "", ""},
        {{.status = 404, .body = "lost"}, false, true, 404, "ProtocolError", "lost"},
        {{.cut = true}, false, false, 0, "ConnectionError", ""},
        {{.status = 200, .body = std::string(100'001, 'x')}, false, false, 0, "DataProcessingError", ""},
        {{.seconds = 100}, false, false, 0, "ConnectionError", ""},
    };
    for (auto& [trouble, success, networkSuccess, code, error, body] : cases) {
        SCOPED_TRACE(ToJson(trouble).dump().substr(0, 100));
        server->Add(trouble);
        // The late answer gets a short timeout, so that it is given up after one second instead of
        // sixty.
        HttpResponse response = Get(url, trouble.seconds > 0 ? 1 : 60);
        EXPECT_EQ(response.Success(), success);
        EXPECT_EQ(response.NetworkSuccess, networkSuccess);
        EXPECT_EQ(response.ResultCode, code);
        // Only the kind of error before the colon is compared; without a colon the whole text is.
        EXPECT_EQ(response.ErrorResultString.substr(0, response.ErrorResultString.find(':')), error);
        // An empty body is found in any text, so this checks only the cases that name one.
        EXPECT_NE(response.Body.find(body), std::string::npos);
    }
    server.reset();
    EXPECT_FALSE(Get(url).NetworkSuccess);
}

TEST_F(Http, WaitsForAnAnswerForAsLongAsMoreOfItComes) {
    // 400 bytes at 200 a second take about two seconds, twice the timeout. It must succeed,
    // because the timeout counts the silence between bytes and not the whole transfer.
    server->Add({.bytesPerSecond = 200, .status = 200, .body = std::string(400, 'x')});
    EXPECT_TRUE(Get(url, 1).Success());
    // Forgets the call above, so that the loop below waits for the late one.
    server->TakeCalls();

    server->Add({.seconds = 100});  // the clock of requests stands still unless an answer is late
    // Nobody awaits it; it only has to be under way while the next request stalls.
    const Task<HttpResponse> late = provider->SendRequest({.Method = "GET", .Url = url});
    while (server->TakeCalls().empty()) Frame();
    server->Add({.status = 200, .body = "x", .headers = {{"Content-Length", "400"}}});  // it stops after one byte
    EXPECT_FALSE(Get(url, 1).NetworkSuccess);
}

TEST_F(Http, GivesUpAConnectionOnWhichNobodyAnswersAnyMore) {
    server->Add({.dead = true});
    EXPECT_TRUE(Get(url).Success());
    EXPECT_TRUE(Get(url).Success()) << "over another connection";
}

TEST_F(Http, TrustsOnlyWhomTheSettingsName) {
    // Without the caFile the server's certificate comes from an unknown authority.
    provider.emplace(NetworkSettings{.hosts = server->settings.hosts});
    EXPECT_FALSE(Get(url).NetworkSuccess);
    // Leads another name to the same server and knows its authority, so only the names in the
    // certificate can give it away.
    provider.emplace(NetworkSettings{.hosts = {{"nobody.test", server->settings.hosts.begin()->second}},
                                     .caFile = server->settings.caFile});
    EXPECT_FALSE(Get("https://nobody.test/time/now/utc").NetworkSuccess);  // the certificate is for other names
}

TEST_F(Http, SendsWhatTheBuilderSays) {
    auto builder = [&] { return HttpRequestBuilder().WithUrl(url + "?a=b%20c").AddHeader("Accept", "x/y"); };
    HttpRequestBuilder requests[] = {builder().Post("p"), builder().Put(""),  builder().Patch("{}"),
                                     builder().Get(),     builder().Delete(), builder().Head()};
    for (auto& request : requests) Send(request);
    Lines seen;
    for (const Call& call : server->TakeCalls())
        seen.push_back(call.Method + " " + call.Body + " " + HeaderOf(call, "Content-Length"));
    // An empty PUT still states a length of 0, while requests without a body state none.
    EXPECT_EQ(seen, (Lines{"POST p 1", "PUT  0", "PATCH {} 2", "GET  -", "DELETE  -", "HEAD  -"}));

    Send(builder().Post("{}").AddHeader("Content-Type", "a/b"));
    EXPECT_EQ(HeaderOf(server->TakeCalls()[0], "Content-Type"), "a/b");

    // The line break would turn one header into two. The whole header is dropped, so neither name
    // may arrive.
    requests[0].AddHeader("X-Forged", "a\r\nX-Other: b");
    Send(requests[0]);
    Call call = server->TakeCalls()[0];
    // The address already holds %20, which must not be escaped a second time.
    EXPECT_EQ(call.Url, "/time/now/utc?a=b%20c");
    EXPECT_EQ(HeaderOf(call, "Accept"), "x/y");
    EXPECT_EQ(HeaderOf(call, "User-Agent"), "Brevlin");
    // A body does not bring a Content-Type with it; one is sent only if the caller names it, as
    // above.
    for (auto name : {"Content-Type", "Expect", "X-Forged", "X-Other"}) EXPECT_EQ(HeaderOf(call, name), "-") << name;
}

TEST_F(Http, LeavesCredentialsBehindWhenRedirectedToAnotherHost) {
    Signature signature;
    // Each round makes two calls, the first one and the one it is redirected to, which gives the
    // four lines below. Only the very last goes to a foreign host and has lost its Authorization.
    for (std::string host : {"api.brevlin.test", "elsewhere.test"}) {
        server->Add({.status = 302, .headers = {{"Location", "https://" + host + "/time/now/utc"}}});
        EXPECT_TRUE(Send(HttpRequestBuilder().WithUrl(url).AttachMiddleware(&signature).Get()).Success());
    }
    Lines seen;
    for (const Call& call : server->TakeCalls())
        seen.push_back(HeaderOf(call, "Host") + " " + HeaderOf(call, "Authorization"));
    EXPECT_EQ(seen, (Lines{"api.brevlin.test Bearer abc", "api.brevlin.test Bearer abc", "api.brevlin.test Bearer abc",
                           "elsewhere.test -"}));
}

TEST_F(Http, RepeatsAWriteWholeAndAtItsOwnHostsOrNotAtAll) {
    // An empty followedAs means that the redirect is not followed and the caller gets the 3xx
    // answer itself. A 301, 302, 307 or 308 would repeat the write with its body, so it has to
    // stay within the own domain and on https. A 303 turns a POST into a GET without a body, which
    // may go to another host, but not to another kind of address such as file.
    struct Case {
        std::string method;
        int status;
        std::string location, followedAs;
    } cases[] = {
        {"PUT", 301, "/moved", "PUT api.brevlin.test body"},
        {"PATCH", 302, "https://cdn.brevlin.test/", "PATCH cdn.brevlin.test body"},
        {"POST", 302, "/moved", "POST api.brevlin.test body"},
        {"POST", 303, "https://elsewhere.test/", "GET elsewhere.test "},
        {"PUT", 303, "/moved", ""},
        {"POST", 307, "https://elsewhere.test/", ""},
        {"POST", 308, "http://api.brevlin.test/", ""},
        {"POST", 303, "file:///etc/passwd", ""},
    };
    for (auto& [method, status, location, followedAs] : cases) {
        SCOPED_TRACE(fmt::format("{} {} {}", method, status, location));
        server->Add({.status = status, .body = "moved", .headers = {{"Location", location}}});
        // Queued only if it will be fetched; otherwise it would be left over and answer the next
        // case.
        if (!followedAs.empty()) server->Add({.status = 200, .body = "done"});
        auto response =
            Await(provider->SendRequest({.Body = "body", .Method = method, .Url = url, .OwnDomain = server->domain}));
        EXPECT_EQ(response.ResultCode, followedAs.empty() ? status : 200);
        EXPECT_EQ(response.Body, followedAs.empty() ? "moved" : "done");
        auto calls = server->TakeCalls();
        // A single call means that nothing was followed, and this is compared as an empty text.
        EXPECT_EQ(calls.size() < 2 ? "" : calls[1].Method + " " + calls[1].Header("Host") + " " + calls[1].Body,
                  followedAs);
    }
    // The address redirects to itself. After a limited number of rounds the caller gets the last
    // 302 as the result.
    server->Add({.times = 100, .status = 302, .headers = {{"Location", url}}});
    EXPECT_EQ(Get(url).ResultCode, 302);  // a circle ends
}

TEST_F(Http, DownloadsIntoAFileAndKeepsErrorsOutOfIt) {
    TemporaryFolder folder;
    const std::string body(300'000, 'x');
    struct Case {
        Trouble trouble;
        std::string file, error;
        // A size of -1 is not checked, since part of the body may have been written or the target
        // is no ordinary file. Size 0 means that the file is there but the body of the error was
        // kept out of it.
        std::int64_t size;
    } cases[] = {
        {{.status = 200, .body = body}, folder.path + "/file", "", 300'000},
        {{.status = 404, .body = body}, folder.path + "/page", "ProtocolError", 0},
        {{.status = 200, .body = body, .cut = true}, folder.path + "/cut", "ConnectionError", -1},
        {{.status = 302, .headers = {{"Location", "http://api.brevlin.test/"}}},
         folder.path + "/http",
         "ConnectionError",
         0},
        {{.status = 200, .body = body}, "/dev/full", "DataProcessingError", -1},
    };
    // Watches the downloads, to show further down that their bodies do not end up in the reports.
    HttpTrafficMonitor monitor(&*provider);
    monitor.StartMonitoring();
    for (auto& [trouble, file, error, size] : cases) {
        SCOPED_TRACE(file);
        server->Add(trouble);
        // Shared by the caller and the transfer, so the caller can read the progress and set
        // isAborted while it runs.
        auto download = std::make_shared<HttpDownload>(file);
        HttpResponse response = Await(provider->Download({.Method = "GET", .Url = url}, download));
        EXPECT_EQ(response.ErrorResultString.substr(0, response.ErrorResultString.find(':')), error);
        if (size >= 0) EXPECT_EQ(std::int64_t(std::filesystem::file_size(file)), size);
        if (error.empty()) EXPECT_EQ(download->receivedBytes, download->expectedBytes);
    }
    for (auto& report : monitor.RequestList) EXPECT_EQ(report->Response.Body, "");

    // At this speed the body would take 300 seconds, so only the abort can end the test soon.
    server->Add({.bytesPerSecond = 1000, .status = 200, .body = body});
    auto download = std::make_shared<HttpDownload>(folder.path + "/endless");
    Task<HttpResponse> answer = provider->Download({.Method = "GET", .Url = url}, download);
    while (download->receivedBytes == 0) Frame();
    // Set after the first bytes have come, so it stops a running transfer and not one that has yet
    // to start.
    download->isAborted = true;
    EXPECT_FALSE(Await(answer).NetworkSuccess);
}

TEST_F(Http, ContactsNobodyWhenOffline) {
    NetworkSettings settings = server->settings;
    settings.offline = true;
    provider.emplace(settings);
    EXPECT_FALSE(Get(url).NetworkSuccess);
    // The server is still up and would have noted a call.
    EXPECT_TRUE(server->TakeCalls().empty());
}

TEST_F(Http, IsWatchedByTheTrafficMonitor) {
    HttpTrafficMonitor monitor(&*provider);
    Get(url);
    monitor.StartMonitoring();
    // Starting twice must not count a request twice.
    monitor.StartMonitoring();
    std::vector<Task<HttpResponse>> tasks;
    // All are under way before the first is awaited, so the monitor has to match each answer with
    // its own request.
    for (int i = 0; i < 20; ++i)
        tasks.push_back(provider->SendRequest(HttpRequestBuilder().WithUrl(url).Get().Build()));
    for (auto& task : tasks) Await(task);
    EXPECT_EQ(monitor.TotalRequests(), 20u);
    EXPECT_EQ(monitor.RequestList[3]->Response.ResultCode, 200);
    monitor.StopMonitoring();
    Get(url);
    EXPECT_EQ(monitor.TotalRequests(), 20u);
}

TEST_F(Http, EndsInTheMiddleOfACall) {
    // Both requests of this test hang, so neither can end by an answer.
    server->Add({.times = 2, .seconds = 100});
    HttpRequest request = HttpRequestBuilder().WithUrl(url).Get().Build();
    auto orphan = provider->SendRequest(request);
    while (server->TakeCalls().empty()) Frame();
    provider.reset();
    // Destroying the provider has to end its open requests with a failure, or whoever awaits one
    // would wait forever.
    EXPECT_FALSE(Await(orphan).NetworkSuccess);

    provider.emplace(server->settings);
    auto stopped = provider->SendRequest(request);
    loop.Stop();
    // Asked directly instead of awaited, because the loop no longer runs.
    EXPECT_TRUE(stopped.IsEnded());
}

TEST_F(Http, BuildsRequestsStepByStep) {
    Signature signature;
    HttpRequestBuilder builder;
    builder.AddHeader("A", "1").AddHeader("A", "2").AddHeader("a", "").AddHeader("", "3");
    // Names are compared without regard to case, so "a" meets "A". An empty name is passed over
    // without a warning.
    EXPECT_EQ(warnings, (Lines{"Header A has been overwritten\nOld Value: 1\nNew Value: 2",
                               "Header a has been overwritten\nOld Value: 2\nNew Value: "}));
    warnings.clear();
    HttpRequest request = builder.Post("body").Get().AttachMiddleware(&signature).AttachMiddleware(&signature).Build();
    // The later method wins, but the body given to Post stays, as the text below shows.
    EXPECT_EQ(warnings, Lines{"Duplicate Method call, tried to make request GET, when it is already POST"});
    // The middleware was attached twice and is listed once. The text is fit for a log, since the
    // token is masked, while the request keeps the real value.
    EXPECT_EQ(request.ToText(), "GET \nTimeout: 0 seconds\nA: 2\nAuthorization: Bearer ***\n\nMiddleware:\nSignature\n"
                                "body\n");
    EXPECT_EQ(builder.Headers(), request.Headers);
    // An address without a scheme is found out only in Build, not in WithUrl.
    EXPECT_THROW(builder.WithUrl("api.brevlin.test/x").Build(), UrlError);
    signature.value = "";
    EXPECT_THROW(builder.WithUrl(url).Build(), std::runtime_error);
}

TEST(Url, HasParts) {
    // The parts are scheme, host, port, path and query. The host becomes lower case, the port
    // follows from the scheme if none is given, and an empty path becomes "/". The user and the
    // part after # are dropped. What stands before an @ is a user, even if it looks like a host,
    // so the third address leads to evil.test.
    struct Case {
        const char *text, *parts;
    } cases[] = {
        {"https://user@API.x.test:8443/a b/c?q=1 2#top", "https|api.x.test|8443|/a%20b/c|?q=1%202"},
        {"wss://ws.x.test?channel=é", "wss|ws.x.test|443|/|?channel=%C3%A9"},
        {"https://api.x.test@evil.test/", "https|evil.test|443|/|"},
        {"/players", "not an absolute address: \"/players\""},
        {"", "not an absolute address: \"\""},
    };
    for (auto& [text, parts] : cases) {
        std::string found;
        try {
            Url url(text);
            found = fmt::format("{}|{}|{}|{}|{}", url.scheme, url.host, url.port, url.path, url.query);
        } catch (const UrlError& error) { found = error.what(); }
        EXPECT_EQ(found, parts);
    }
    EXPECT_TRUE(Url("https://api.x.test").IsWithin("x.test"));
    // Comparing the ends of the names would accept this one; a dot has to stand before the domain.
    EXPECT_FALSE(Url("https://api.evilx.test").IsWithin("x.test"));
}

TEST(NetworkSettings, LeadABrowserToThePagesOfALocalServer) {
    // A listed host is replaced by its address and https by http, while path, query and fragment
    // stay. Other addresses come back unchanged, even those that are no web pages.
    const NetworkSettings network = {.hosts = {{"www.brevlin.test", "127.0.0.1:8080"}}};
    for (auto [address, shown] :
         {std::pair("https://www.brevlin.test/terms?a=b#terms", "http://127.0.0.1:8080/terms?a=b#terms"),
          {"https://example.org/terms", "https://example.org/terms"},
          {"mailto:a@example.org?subject=b", "mailto:a@example.org?subject=b"}})
        EXPECT_EQ(network.ForBrowser(address), shown);
}

TEST(Secrets, AreMaskedWhereverTheyStand) {
    // The name decides, and the telling word must end it: "session-token" and "tokens" are masked,
    // "passwordRequired" is not. In headers the word Bearer and the space at the end stay. Quotes
    // escaped within a value and brackets within strings do not end it, also when the JSON is
    // itself printed inside a string. Lists and objects are masked as a whole. A value that is cut
    // off is masked to the end of the text, while null and empty values stay as they are.
    struct Case {
        const char *text, *masked;
    } cases[] = {
        {"authorization: Bearer abc\r\nAccept: x", "authorization: Bearer ***\r\nAccept: x"},
        {"cookie: abc \r\ntoken: Bearer abc ", "cookie: *** \r\ntoken: Bearer *** "},
        {"Set-Cookie: session=abc; Path=/\r\nAccept: x", "Set-Cookie: ***\r\nAccept: x"},
        {"cookie:   \r\ntoken: ", "cookie:   \r\ntoken: "},
        {R"({"session-token":"a\"b","player-id":"7","DeviceSecret" : "x"})",
         R"({"session-token":"***","player-id":"7","DeviceSecret" : "***"})"},
        {R"("{\"token\":\"a\\\"b\",\"id\":\"7\"}")", R"("{\"token\":\"***\",\"id\":\"7\"}")"},
        {"GET wss://ws/?channel=1&token=abc&x=2 now", "GET wss://ws/?channel=1&token=***&x=2 now"},
        {R"({"password":"cut off)", R"({"password":"***)"},
        {R"({"token":null,"tokens":["a"],"secret":)", R"({"token":null,"tokens":[***],"secret":)"},
        {R"({"secrets": {"a":["x]}","y\\"],"b":"}z"},"id":[7]})", R"({"secrets": {***},"id":[7]})"},
        {R"("{\"tokens\":[\"a\\\"]\",\"b\"],\"id\":7}")", R"("{\"tokens\":[***],\"id\":7}")"},
        {R"({"cookies":[],"tokens":[["cut off)", R"({"cookies":[],"tokens":[***)"},
        {R"({"password": 4711,"passwordRequired":true,"secret":'x'})",
         R"({"password": ***,"passwordRequired":true,"secret":***})"},
        {"no SessionToken", "no SessionToken"},
    };
    for (auto& [text, masked] : cases) EXPECT_EQ(MaskSecrets(text), masked);
}
