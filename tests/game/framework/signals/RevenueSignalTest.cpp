/*
 * Checks what the shop and gift signals derive from the data they are given. A revenue signal
 * reads the store's receipt while it is constructed and later turns the price into purchase
 * details, and a gift signal adds up its payouts.
 */
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/signals/ShopSignals.h"

#include <gtest/gtest.h>

TEST(RevenueSignal, ReadsTheReceiptOfEachStore) {
    // Apple's payload is itself the receipt, Google Play's is JSON that holds receipt and
    // signature, and Amazon's gives the receipt id while the user id serves as signature. A
    // missing signature is reported but the receipt is kept. An undefined store leaves both empty
    // without a complaint.
    struct {
        StoreVendor vendor;
        const char *payload, *receipt, *signature, *complaint;
    } cases[] = {
        {StoreVendor::Apple, "abc", "abc", "", ""},
        {StoreVendor::Apple, "", "", "", "[GameIAPService || PurchaseCompleted] Receipt is missing its payload."},
        {StoreVendor::GooglePlay, R"({"json": "{}", "signature": "s"})", "{}", "s", ""},
        {StoreVendor::GooglePlay, R"({"json": "{}"})", "{}", "", "Signature not found"},
        {StoreVendor::GooglePlay, "broken", "", "", "Signature not found"},
        {StoreVendor::Amazon, R"({"receiptJson": "{\"receiptId\": \"r\"}"})", "r", "user", ""},
        {StoreVendor::Undefined, "abc", "", "", ""}};
    for (auto& [vendor, payload, receipt, signature, complaint] : cases) {
        std::string said;
        // The sink refers to a string that lives for one round, so the former sink must be back
        // before the round ends.
        LogSink before = SetLogSink([&](LogLevel, const std::string& text) { said += text; });
        // Printing it as JSON escapes the quotes of payloads that are JSON themselves.
        StorePurchase purchase = {.receipt = PrintJson({{"Payload", payload}}), .amazonUserId = "user"};
        RevenueSignal signal(purchase, "Shop", true, vendor);
        SetLogSink(before);
        EXPECT_EQ(signal.Receipt, receipt) << payload;
        EXPECT_EQ(signal.ReceiptSignature, signature) << payload;
        EXPECT_EQ(said, complaint) << payload;
    }
}

TEST(RevenueSignal, NamesTheCurrencyOfItsPrice) {
    StorePurchase purchase = {.receipt = "{}", .isoCurrencyCode = "EUR", .localizedPrice = 2};
    EXPECT_EQ(RevenueSignal(purchase, "Shop", true, StoreVendor::Undefined).CreateIapDetails().Currency, "EUR");
    // With a converter the price is given in dollars, 2 * 1.5 = 3; without one it keeps the
    // currency of the purchase.
    purchase.toDollars = [](double amount, const std::string&) { return std::optional(amount * 1.5); };
    IAPDetails details = RevenueSignal(purchase, "Shop", true, StoreVendor::Undefined).CreateIapDetails();
    EXPECT_EQ(details.Currency, "USD");
    EXPECT_EQ(details.Price, 3);
}

TEST(GiftClaimedSignal, CountsCoinsTwice) {
    GiftClaimedSignal signal{.Context = "Hamper"};
    signal.AddPayout("Coin", 50);
    signal.AddPayout("PreGameBoostAreaBomb", 1);
    signal.AddPayout("Coin", 5);
    // Coins are in the total and also stand among the boosts under their own name, and repeated
    // payouts add up: 50 + 5 = 55.
    EXPECT_EQ(signal.CoinsAdded, 55);
    EXPECT_EQ(signal.BoostsAdded, (std::map<std::string, int>{{"Coin", 55}, {"PreGameBoostAreaBomb", 1}}));
}
