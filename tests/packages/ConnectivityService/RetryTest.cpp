/*
 * Checks when a failed action is tried again: after a pause, or at once when the connection comes
 * back. The fixture's action just counts, so each test has to report the outcome itself with
 * Failed or Succeeded, and a new try is planned only after Failed. Time passes in steps of one
 * second inside TriesWithin.
 */
#include "packages/ConnectivityService/Retry.h"

#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CommunicationServices/Http/HttpResponse.h"

#include <gtest/gtest.h>

namespace {
struct Retries : testing::Test {
    MainLoop loop;
    NetworkReachability network = NetworkReachability::ReachableViaLocalAreaNetwork;
    ConnectivityService connectivity{[this] { return network; }};
    int tries = 0;
    Retry retry{&connectivity, [this] { ++tries; }, {.firstSeconds = 100, .longestSeconds = 1000}};

    // How many there were in that time.
    int TriesWithin(int seconds) {
        const int before = tries;
        for (int i = 0; i < seconds; ++i) {
            connectivity.HandleUpdate(1);
            loop.Update(1), loop.EndFrame();
        }
        return tries - before;
    }
    // An answer with status 500 is enough to count as connected; null stands for no answer and
    // makes the service offline.
    void Exchange(bool isAnswered) {
        HttpResponse answer{.ResultCode = 500, .NetworkSuccess = true};
        connectivity.ProcessResponse(HttpRequestBuilder(), isAnswered ? &answer : nullptr, 0);
    }
};
}

TEST_F(Retries, ComeAfterAPauseAndNotAfterASuccess) {
    retry.Failed();
    // A second report during the pause must not plan a second try.
    retry.Failed();
    EXPECT_EQ(TriesWithin(201), 1);
    EXPECT_EQ(TriesWithin(1101), 0);  // it has not told yet how it ended
    retry.Failed();
    retry.Succeeded();
    EXPECT_EQ(TriesWithin(1101), 0);
    // However many failures came before, 1101 seconds are enough for one more try, as the pause
    // stops growing at its limit of 1000.
    for (int i = 0; i < 20; ++i) {
        retry.Failed();
        EXPECT_EQ(TriesWithin(1101), 1);
    }
}

TEST_F(Retries, ComeAtOnceWhenTheWorldIsWellAgain) {
    for (int i = 0; i < 8; ++i) retry.Failed(), TriesWithin(1101);  // so that a pause is long
    network = NetworkReachability::NotReachable;
    retry.Failed();
    EXPECT_EQ(TriesWithin(3000), 0);
    network = NetworkReachability::ReachableViaLocalAreaNetwork;
    EXPECT_EQ(TriesWithin(2), 1);

    Exchange(false);
    // The service is offline when this failure is reported, so the answer after it is a change and
    // cuts the long pause short. In the last part it is online already, and the same answer leaves
    // the retry waiting.
    retry.Failed();
    Exchange(true);
    EXPECT_EQ(TriesWithin(2), 1);
    retry.Failed();
    Exchange(true);  // which is no news
    EXPECT_TRUE(retry.IsWaiting());
}

TEST_F(Retries, MayFailAgainAtOnceOrEndWhileTheyWait) {
    std::optional<Retry> stubborn;
    // The action reports its failure while it is still running, so the retry must accept a new
    // plan from inside its own call. The reference to stubborn is used only once a try runs, when
    // the optional is filled.
    stubborn.emplace(&connectivity, [&] { ++tries, stubborn->Failed(); }, Retry::Pause{1, 1});
    stubborn->Failed();
    EXPECT_GE(TriesWithin(10), 5);
    // Destroyed in the middle of a pause, it must take the planned try with it, which would
    // otherwise call into an object that is gone.
    stubborn.reset();
    EXPECT_EQ(TriesWithin(10), 0);
}
