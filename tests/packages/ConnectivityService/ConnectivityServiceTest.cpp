/*
 * Checks how the connectivity service decides whether the game is online and how it averages
 * response times. The fixture hands it a network state the tests can change, feeds it made-up
 * responses and writes each change of status into one string. A changed network or override takes
 * effect at the next HandleUpdate, while a response counts as soon as it is processed.
 */
#include "packages/ConnectivityService/ConnectivityService.h"

#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CommunicationServices/Http/HttpResponse.h"

#include <gtest/gtest.h>

namespace {
struct Connectivity : testing::Test {
    MainLoop loop;
    NetworkReachability network = NetworkReachability::ReachableViaLocalAreaNetwork;
    ConnectivityService service{[this] { return network; }};
    HttpRequestBuilder request = HttpRequestBuilder().WithTimeoutSeconds(5);
    std::string heard;

    Connectivity() { service.OnConnectionStatusChanged.Add(this, &Connectivity::OnChanged); }
    void OnChanged(bool isOnline) { heard += isOnline ? "online " : "offline "; }
    void Succeed(unsigned milliseconds, int status = 200) {
        HttpResponse response{.ResultCode = status, .NetworkSuccess = true, .RoundTripTimeMilliseconds = milliseconds};
        service.ProcessResponse(request, &response, 0);
    }
};
}

TEST_F(Connectivity, FollowsTheNetworkAndTheLastExchange) {
    // The first update changes nothing and adds no word. The four after it give one each: the
    // network goes, the override connects in spite of that, the other override disconnects
    // although the network is back, and without an override the network counts again.
    service.HandleUpdate(0);
    network = NetworkReachability::NotReachable;
    service.HandleUpdate(0);
    service.ConnectivityOverrideState = ConnectivityOverrideStates::OverrideToConnected;
    service.HandleUpdate(0);
    service.ConnectivityOverrideState = ConnectivityOverrideStates::OverrideToUnconnected;
    network = NetworkReachability::ReachableViaCarrierDataNetwork;
    service.HandleUpdate(0);
    service.ConnectivityOverrideState = ConnectivityOverrideStates::NoOverride;
    service.HandleUpdate(0);
    EXPECT_EQ(heard, "offline online offline online ");

    // No response at all means offline. An error status such as 500 still means online, because
    // something answered.
    service.ProcessResponse(request, nullptr, 0);
    EXPECT_FALSE(service.ConnectionStatus());
    Succeed(1, 500);  // a server answered
    EXPECT_TRUE(service.ConnectionStatus());
    // Status and NetworkSuccess are those of a good answer, so it is the HTML content type that
    // gives it away, as when a public network puts its own page in between.
    HttpResponse page{.ResultCode = 200, .Headers = {{"Content-Type", "text/html; charset=utf-8"}}};
    page.NetworkSuccess = true;
    service.ProcessResponse(request, &page, 0);
    EXPECT_FALSE(service.ConnectionStatus()) << "it is not the server's";
    // With a shelf life of 0 the failure is forgotten at the next loop update, and the service is
    // online again without a new exchange.
    service.SetErrorShelfLifeInMilliseconds(0);
    service.ProcessResponse(request, nullptr, 0);
    loop.Update(0.01);
    EXPECT_TRUE(service.ConnectionStatus());
}

TEST_F(Connectivity, MeasuresTheLastTenExchanges) {
    EXPECT_FALSE(service.connectivityQoS.averageTimerMilliseconds);
    for (int i = 0; i < 9; ++i) Succeed(1000);
    Succeed(300);
    Succeed(9000);  // counts as the time-out
    EXPECT_EQ(service.connectivityQoS.timerMillisecondsValues.size(), 10u);
    // Eleven exchanges were made, so the first 1000 has dropped out and eight remain. The 9000
    // counts as 5000, the request's time-out of 5 seconds: (8000 + 300 + 5000) / 10 = 1330.
    EXPECT_EQ(service.connectivityQoS.averageTimerMilliseconds, (8 * 1000 + 300 + 5000) / 10);
}
