/*
 * Feeds finished requests to a TrafficMonitorService by raising the provider's event by hand, then
 * looks at the list it keeps. A request is taken in when its event is raised and shows in the list
 * after HandleUpdate, so each test updates before it looks. The last tests need no service: they
 * check that an item hides secrets in its texts.
 */
#include "packages/TrafficMonitor/TrafficMonitorService.h"

#include <gtest/gtest.h>

namespace {
struct TrafficMonitor : testing::Test {
    MainLoop loop;
    // Offline, as the tests need its event and no network.
    KavonHttpRequestProvider provider{{.offline = true}};
    TrafficMonitorService service{&provider};

    void SetUp() override { service.Init(); }
    void Finish(const std::string& url) { provider.OnLoggedRequest.Raise({.Request = {.Url = url}}); }
};
}

TEST_F(TrafficMonitor, AnnouncesARequestOnceItIsCounted) {
    std::vector<int> announced;
    service.OnMonitorListUpdated.Add(this, [&] { announced.push_back(service.LastRequestIndex()); });
    Finish("a");
    service.OnStopMonitor();
    Finish("unseen");
    service.OnStartMonitor();
    Finish("b");
    service.HandleUpdate(0);
    service.HandleUpdate(0);
    // Each listener call already sees the number of its own request. The one that ended while the
    // monitor was stopped has used up no number, so "b" is 2 and not 3.
    EXPECT_EQ(announced, (std::vector{1, 2}));
    EXPECT_EQ(service.TrafficMonitorList().back().Url(), "b");
}

TEST_F(TrafficMonitor, KeepsTheNewest500UnderTheirNumbers) {
    for (int number = 1; number <= 1200; ++number) {
        Finish(std::to_string(number));
        // Requests 11 to 1100 wait for a single update, more than the list may hold. After that
        // they come one by one, so both ways of overflowing are tried.
        if (number == 10 || number >= 1100) service.HandleUpdate(0);
    }
    ASSERT_EQ(service.RequestCount(), 500);
    // 1200 - 500 + 1 = 701. The numbers go on counting when old items leave, so a number is not a
    // position in the list.
    EXPECT_EQ(service.TrafficMonitorList().front().Index(), 701);
    for (const auto& item : service.TrafficMonitorList()) ASSERT_EQ(item.Url(), std::to_string(item.Index()));
}

TEST(HttpTrafficMonitorItem, ShowsNoSecretInAnyText) {
    HttpTrafficMonitorItem item(1,
                                std::make_shared<HttpReport>(HttpReport{{.Headers = {{"authorization", "Bearer abc"}},
                                                                         .Body = R"({"device-secret":"abc"})",
                                                                         .Method = "POST",
                                                                         .Url = "https://h/p?token=abc&x=1"},
                                                                        {.ResultCode = 502,
                                                                         .Headers = {{"Set-Cookie", "id=abc"}},
                                                                         .RoundTripTimeMilliseconds = 12,
                                                                         .Body = "\xff password=abc"}}));
    EXPECT_EQ(item.GetFormattedRawRequestData(),
              "POST https://h/p?token=***&x=1\nauthorization: Bearer ***\n\n{\"device-secret\":\"***\"}\nBytes: \n23");
    // The byte 0xFF cannot occur in UTF-8 and is shown as U+FFFD. The 14 bytes are those received:
    // 1 for it, 1 for the space and 12 for the password, although the shown text is longer.
    EXPECT_EQ(item.GetFormattedRawResponseData(),
              "Response: 502\nSet-Cookie: ***\n\n\uFFFD password=***\nElapsed Time: \n12ms\nBytes: \n14");
    EXPECT_EQ(item.GetJsonRequestBody(), "{\n  \"device-secret\": \"***\"\n}");
    EXPECT_EQ(item.GetJsonResponseBody(), "\uFFFD password=***");
}

TEST(HttpTrafficMonitorItem, LeavesOutWhatAPlayerHasTypedAboutHimself) {
    HttpTrafficMonitorItem item(
        1, std::make_shared<HttpReport>(
               HttpReport{.Request = {.Body = R"({"name":"Ada","email":"ada@example.org"})", .HasPrivateBody = true}}));
    // Nothing in this body looks like a secret by its key, so the flag has to hide it as a whole.
    EXPECT_EQ(item.GetJsonRequestBody(), "***");
    EXPECT_FALSE(item.GetFormattedRawRequestData().contains("Ada"));
}
