/*
 * Drives the purchase service against a scripted store, server and clock, and writes what it
 * reports into one string that the tests compare. A purchase opens a sheet, whose callback the
 * fixture keeps until the test answers it; the service then reports the purchase as completed,
 * failed or deferred. Switching the device on again replaces the store and the service but keeps
 * the folder, so whatever is still known afterwards was stored there. A delivered purchase comes
 * back at each start until it is confirmed.
 */
#include "packages/iap/IapService.h"

#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/iap/TestStore.h"

#include <gtest/gtest.h>

namespace {
// Time stands still until a test moves it, so waits of hours cost nothing.
struct SetClock : ITimeProvider {
    DateTime UtcNow() override { return now; }
    DateTime now = DateTime::FromText("2030-06-03T10:00:00Z");
};

// Answers at once with the status and body that the test has set, and notes each address followed
// by a space, so that one string shows both which requests were made and how many.
struct ScriptedServer : IHttpRequestProvider {
    Task<HttpResponse> SendRequest(HttpRequest request) override {
        asked += request.Url + " ";
        co_return HttpResponse{.ResultCode = status, .NetworkSuccess = true, .Body = body};
    }
    std::string asked, body;
    int status = 200;
};

// A store on a device that can be switched off and on again.
struct Store : testing::Test {
    MainLoop loop;
    TemporaryFolder folder;
    UnencryptedFileSystem files{folder.path};
    EncryptedFileSystem encryptedFiles{folder.path, "a pass phrase"};
    ConnectivityService connectivity{[] { return NetworkReachability::ReachableViaLocalAreaNetwork; }};
    SetClock clock;
    ScriptedServer server;
    TestStoreCatalogue catalogue = {.products = {{"coins", {"500 coins", "0.99"}}, {"feast", {"Feast", "49.99"}}}};
    TestStore::Answered answer;  // the sheet that is open
    // The service's reports in the order they came, until Heard takes them.
    std::string heard;

    // What is lost when the device is switched off. The catalogue, the files, the clock and the
    // server lie outside it and outlive a restart. The store comes before the service, which is
    // built from it.
    struct Device {
        explicit Device(Store& test)
            : store(test.catalogue, test.files),
              service({store, test.server, test.connectivity, test.clock, test.files, test.encryptedFiles,
                       "brevlin.test"}) {}
        TestStore store;
        IapService service;
    };
    std::optional<Device> device;

    Store() { SwitchOn(); }
    // Serves both the first start and each restart, always over the same folder.
    void SwitchOn() {
        device.reset();
        device.emplace(*this);
        // Keeps the callback instead of calling it, so a purchase stays open until the test
        // decides how the player answers.
        device->store.askPlayer = [this](const IapProduct&, TestStore::Answered given) { answer = std::move(given); };
        // The handlers are added before the service starts and the products are fetched, because
        // unconfirmed purchases are delivered again during this start and would otherwise go
        // unheard.
        device->service.onPurchaseCompleted.Add(this, &Store::OnCompleted);
        device->service.onPurchaseFailed.Add(this, &Store::OnFailed);
        device->service.onPurchaseDeferred.Add(this, [this](const std::string& id) { heard += id + " deferred; "; });
        device->service.Initialize();
        // One of the three is not in the catalogue, and that must not make the fetch fail.
        device->store.FetchAdditionalProducts({"coins", "feast", "unknown"},
                                              [](auto failure) { EXPECT_FALSE(failure); });
    }
    // A purchase that ends the attempt under way reads "coins bought from Home", with the context
    // given to PurchaseProduct. One that arrives without an attempt reads "coins bought by
    // itself", and an approval adds ", approved".
    void OnCompleted(const IapService::Completed& completed) {
        heard += fmt::format("{} bought{}{}; ", completed.purchase.product.id,
                             completed.endsAttempt ? " from " + completed.context : " by itself",
                             completed.isDeferred ? ", approved" : "");
        // Kept because confirming takes the purchase itself, and because the text above does not
        // show the order.
        last = completed.purchase;
        order = completed.order;
    }
    void OnFailed(const std::string& id, PurchaseFailureReason reason) {
        // The reason is printed as JSON, so it appears in quotes in the expected texts.
        heard += fmt::format("{} {}; ", id, PrintJson(ToJson(reason)));
    }
    // Empties the record as it reads it, so each comparison covers only what happened since the
    // last one.
    std::string Heard() { return std::exchange(heard, ""); }
    IapPurchase last;
    Json order;
};
}

TEST_F(Store, KnowsItsPricesToTheCent) {
    IapService& service = device->service;
    EXPECT_EQ(service.GetProductPriceString("coins"), "€0.99");
    // The price is a whole number of millionths: 49.99 becomes 49'990'000, with no rounding.
    EXPECT_EQ(service.GetProductPrice("feast"), 49'990'000);
    // An unknown product has an empty price and its purchase is refused, without an exception in
    // either case.
    EXPECT_EQ(service.GetProductPriceString("unknown"), "");
    EXPECT_FALSE(service.PurchaseProduct("unknown", "Home"));
}

TEST_F(Store, EndsEachAttemptOnce) {
    IapService& service = device->service;
    const std::pair<TestStore::Answer, const char*> answers[] = {
        {TestStore::Answer::Buy, "coins bought from Home; "},
        {TestStore::Answer::Cancel, "coins \"UserCancelled\"; "},
        {TestStore::Answer::Fail, "coins \"PaymentDeclined\"; "},
        {TestStore::Answer::AskParent, "coins deferred; "}};
    for (const auto& [given, expected] : answers) {
        ASSERT_TRUE(service.PurchaseProduct("coins", "Home"));
        EXPECT_FALSE(service.PurchaseProduct("feast", "Home"));  // one at a time
        answer(given);
        EXPECT_EQ(Heard(), expected);
        // Each of the four answers frees the service for the next purchase, including the one that
        // still waits for a parent.
        EXPECT_FALSE(service.IsPurchaseOrRestoreInProgress());
    }
    device->store.askPlayer = [](const IapProduct&, const TestStore::Answered& given) {
        given(TestStore::Answer::Fail);
    };
    EXPECT_TRUE(service.PurchaseProduct("coins", "Home"));  // the store answers before its call returns
    EXPECT_EQ(Heard(), "coins \"PaymentDeclined\"; ");
}

// Restarts once without confirming, which delivers the same transaction again, and once after
// confirming, which delivers nothing.
TEST_F(Store, DeliversAPurchaseAtEveryStartUntilItIsConfirmed) {
    device->service.PurchaseProduct("coins", "Home");
    answer(TestStore::Answer::Buy);
    const std::string transaction = last.transactionID;
    Heard();
    SwitchOn();
    EXPECT_EQ(Heard(), "coins bought by itself; ");
    EXPECT_EQ(last.transactionID, transaction);
    device->service.ConfirmPendingPurchase(last);
    SwitchOn();
    EXPECT_EQ(Heard(), "");
}

TEST_F(Store, AnAbandonedAttemptBlocksNothingAndStillDelivers) {
    IapService& service = device->service;
    service.PurchaseProduct("coins", "Home");
    // A copy, because the purchase of the feast replaces the stored callback with its own.
    const auto late = answer;
    service.AbandonPurchase();
    ASSERT_TRUE(service.PurchaseProduct("feast", "Home"));
    late(TestStore::Answer::Buy);
    // The abandoned attempt is reported as deferred. The purchase that comes after all belongs to
    // no attempt, so it arrives by itself and leaves the one for the feast open.
    EXPECT_EQ(Heard(), "coins deferred; coins bought by itself; ");
    EXPECT_TRUE(service.IsPurchaseOrRestoreInProgress());  // that for the feast
}

TEST_F(Store, RemembersForADayThatAPurchaseWaitedForApproval) {
    // One wait on each side of a day: after 23 hours the purchase still counts as approved, after
    // 25 it is an ordinary one.
    for (const auto& [wait, expected] :
         {std::pair(23h, "coins bought by itself, approved; "), std::pair(25h, "coins bought by itself; ")}) {
        device->service.PurchaseProduct("coins", "Home");
        answer(TestStore::Answer::AskParent);
        clock.now = clock.now + wait;
        SwitchOn();
        // Drops what has been heard so far, so that only the parent's decision is compared.
        Heard();
        device->store.Decide(device->store.Ledger().front().transactionID, true);
        EXPECT_EQ(Heard(), expected);
        // Closes this purchase before the next round, which takes the front of the ledger for its
        // own.
        device->service.ConfirmPendingPurchase(last);
    }
}

TEST_F(Store, KeepsAnOrderOverARestartUntilItIsConfirmed) {
    device->service.PurchaseProduct("coins", "Home", "on sale");
    answer(TestStore::Answer::AskParent);
    // A second attempt for the same product, with another order, is cancelled. It must not replace
    // or remove the order of the first, which still waits.
    device->service.PurchaseProduct("coins", "Home", "for the usual price");
    answer(TestStore::Answer::Cancel);
    SwitchOn();
    device->store.Decide(device->store.Ledger().front().transactionID, true);
    EXPECT_EQ(order, "on sale");
    device->service.ConfirmPendingPurchase(last);
}

// Two purchases of one product wait at the same time, so an order kept by product alone would lose
// one of the two.
TEST_F(Store, KeepsAnOrderForEachPurchaseThatIsStillOpen) {
    for (const char* given : {"on sale", "on another sale"}) {
        device->service.PurchaseProduct("coins", "Home", given);
        answer(TestStore::Answer::AskParent);
    }
    SwitchOn();
    std::set<std::string> delivered;
    std::vector<IapPurchase> purchases;
    // Walks a copy, since a decision may change the ledger during the loop.
    for (const auto& entry : std::vector(device->store.Ledger())) {
        device->store.Decide(entry.transactionID, true);
        delivered.insert(order.get<std::string>());
        purchases.push_back(last);
    }
    // A set, because it does not matter which purchase brings which order, only that neither is
    // lost or delivered twice.
    EXPECT_EQ(delivered, (std::set<std::string>{"on sale", "on another sale"}));
    for (const IapPurchase& purchase : purchases) device->service.ConfirmPendingPurchase(purchase);
    device->service.PurchaseProduct("coins", "Home");
    answer(TestStore::Answer::AskParent);
    device->store.Decide(device->store.Ledger().front().transactionID, true);
    // With the earlier purchases confirmed, one made without an order must not pick up an old one.
    EXPECT_EQ(order, Json());
}

TEST_F(Store, FetchesTheExchangeRatesOnceADay) {
    // Gives 0 while there are no rates, so a failed first fetch shows as a wrong number and not as
    // a crash.
    auto rate = [&] {
        auto* rates = device->service.CurrencyExchangeRates();
        return rates ? rates->rates.at("EUR") : 0;
    };
    server.body = R"({"base": "USD", "rates": {"EUR": 0.5}, "timestamp": 1906711200})";  // now
    (void)device->service.GetExchangeRates();
    EXPECT_EQ(rate(), 0.5);
    clock.now = clock.now + 23h;
    (void)device->service.GetExchangeRates();
    // One address after two calls: at 23 hours the stored rates still served.
    EXPECT_EQ(std::exchange(server.asked, ""), "https://exchange-rates.brevlin.test/latest.json ");

    clock.now = clock.now + 1h;
    // The rates are now 24 hours old. First comes an error status with a good body, then a good
    // status with a body that is no set of rates. The pairs hold copies, so changing the server's
    // body within the loop does not affect them.
    for (const auto& [status, body] : {std::pair(500, server.body), std::pair(200, std::string("{\"base\": 1}"))}) {
        server.status = status;
        server.body = body;
        (void)device->service.GetExchangeRates();
        // Asked anew in both rounds: a failed fetch does not count as the one for the day, and the
        // old rates stay in use.
        EXPECT_NE(std::exchange(server.asked, ""), "");
        EXPECT_EQ(rate(), 0.5);
    }
}
