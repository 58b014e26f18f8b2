/*
 * Tests what a Shop offers a player, in which order and under which ids, by serving it settings
 * and comparing the product ids that come back. The fixture puts scripted sales, a scripted piggy
 * bank and a feature switch behind the interfaces the shop asks, so a test changes a plain field
 * and asks again. Goods go in through Sell, while sales and the bank take part once their pointers
 * are set on the shop. The closing checks run CheckProducts and CheckPrices over JSON against a
 * store list built in the test.
 */
#include "ShopBench.h"
#include "game/settings/IFeatureFlags.h"
#include "game/settings/TestSettings.h"
#include "game/shop/catalogue/PriceCheck.h"
#include "game/shop/catalogue/ProductCheck.h"
#include "game/shop/sales/SalesSettingsModel.h"

namespace {
struct ScriptedSales : ISales {
    std::vector<SaleItem> CurrentActiveSales() const override { return active; }
    std::vector<SaleItem> active;
};

// The item is handed out even while isActive is false, which lets a test look up a bank whose
// event is over.
struct ScriptedPiggyBank : Tracked, IPiggyBank {
    bool HasActivePiggyBankEvent() const override { return isActive; }
    std::optional<ShopItem> GetPiggyBankAsShopItem() const override {
        return ShopItem{.productID = "Pig", .purchaseID_GP = "pig_1"};
    }
    int GetCurrentCoins() const override { return 10; }
    int GetMaxCapacity() const override { return 20; }
    std::optional<Duration> GetTimeRemainingInEvent() const override { return {}; }
    bool isActive = true;
};

struct OffersSwitch : IFeatureFlags {
    bool PlayOnOffersEnabled() const override { return isOn; }
    bool ContextualPlayOnMessagesEnabled() const override { return false; }
    bool WelcomeBackGiftEnabled() const override { return false; }
    bool isOn = true;
};

// A shop with goods of its own, and the prices of the shipped test store: B1 costs 4.99, B2 19.99, C1 0.99, C2 2.99.
struct Catalogue : RunningGame, ShopOf {
    static inline const Json goods = ParseJson(R"({
        "bundles": [{"productID": "B1", "purchaseID_GP": "bundle_snack_box", "visibleInCuratedView": true},
                    {"productID": "B2", "purchaseID_GP": "bundle_chefs_banquet", "visibleInCuratedView": true}],
        "packs": [{"productID": "C1", "purchaseID_GP": "coins_500", "visibleInCuratedView": true},
                  {"productID": "C2", "purchaseID_GP": "coins_1600"},
                  {"productID": "Unpriced", "purchaseID_GP": "nowhere"}]})");
    // Settings and offers stand before own because its constructor takes both, and members are
    // built in the order of declaration.
    TestSettings settings;
    OffersSwitch offers;
    Shop own;
    ScriptedSales sales;
    ScriptedPiggyBank bank;

    Catalogue() : ShopOf(game), own(purchases.GetGameIapService(), history, settings.provider, &offers) {
        // GetItems leaves out what has no price, so no test may start before the purchases are
        // ready.
        EXPECT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
        Sell(Json::object());
    }
    // Each call starts from a fresh copy of goods, so changes do not add up. They replace whole
    // top-level members: new "packs" drop C1 and C2 but keep the bundles.
    void Sell(const Json& changes) {
        Json all = goods;
        all.update(changes);
        settings.Serve({{ShopSettingsModel::key, all}});
        own.RefreshSettings();
    }
    // One id fills three fields: "S1" becomes the product id and the sale id, and "sale_S1" the
    // purchase id.
    void PutOnSale(const std::string& id, const std::string& replaced = "") {
        sales.active.push_back({.shopItem = {.productID = id, .purchaseID_GP = "sale_" + id, .saleId = id},
                                .saleID = id,
                                .replacingOtherProductID = replaced});
        own.sales = &sales;
    }
    // A space follows each id, the last one too, so expected texts end in a space and no items
    // give an empty text.
    static std::string Ids(const std::vector<ShopItem>& items) {
        std::string ids;
        for (const ShopItem& item : items) ids += item.productID + " ";
        return ids;
    }
    std::string Curated() const {
        const auto [items, areAnyLeft] = own.GetCuratedItems();
        return Ids(items) + (areAnyLeft ? "and more" : "");
    }
};
}

TEST_F(Catalogue, ListsWhatTheStorePricesInTheOrderForThisPlayer) {
    EXPECT_EQ(Ids(own.GetItems()), "B1 B2 C1 C2 ");
    EXPECT_EQ(Ids(own.GetItems(/*getAllItemsEvenIfNoPriceAvailable=*/true)), "B1 B2 C1 C2 Unpriced ");
    Sell({{"sortingStrategyForSpenders", "ByHighestPrice"}, {"sortingStrategyForNonSpenders", "Unheard"}});
    EXPECT_EQ(Ids(own.GetItems()), "B1 B2 C1 C2 ");
    // The purchase turns the player into a spender, whose strategy sorts by price: 19.99, 4.99,
    // 2.99, 0.99. Until then the unknown strategy name leaves the order of the settings.
    history.AddPurchase("C1", "coins_500", "T1", 0, "USD", 1);
    EXPECT_EQ(Ids(own.GetItems()), "B2 B1 C2 C1 ");
}

TEST_F(Catalogue, SalesStandOnTopAndThePiggyBankFirst) {
    PutOnSale("S1");
    PutOnSale("S2", "C1");
    own.piggyBank = &bank;
    // The sale added last comes first, and C1 is missing because S2 replaces it.
    EXPECT_EQ(Ids(own.GetItems()), "Pig S2 S1 B1 B2 C2 ");
    bank.isActive = false;
    // A sale that names itself as replaced must stay in the list, and C1 returns since nothing
    // replaces it now.
    sales.active[1].replacingOtherProductID = "S2";  // itself
    EXPECT_EQ(Ids(own.GetItems()), "S2 S1 B1 B2 C1 C2 ");
}

TEST_F(Catalogue, TheCuratedListIsTheFirstOneForThisPlayer) {
    const Json list = ParseJson(R"({"curatedShopConfigurations": [
        {"Name": "Others", "ValidationCriteria": {"MinLevelReached": 999}, "ProductIDs": ["C2"]},
        {"Name": "All", "ProductIDs": ["C1", "Unpriced", "Nothing"], "SalePositionIndex": 2}]})");
    Sell(list);
    // "Others" asks for level 999 and is passed over, or C2 would show. Of the ids in "All" only
    // C1 remains, as one has no price and the other is not sold.
    EXPECT_EQ(Curated(), "C1 and more");
    PutOnSale("S1");
    // With a single listed item, a sale at SalePositionIndex 2 comes out second.
    EXPECT_EQ(Curated(), "C1 S1 and more");
    sales.active.clear();
    // A curated list with nothing to show falls back to visibleInCuratedView. B1, B2 and C1 carry
    // that mark, and the limit of 1 drops B2 but does not count the pack C1.
    Sell(ParseJson(
        R"({"curatedShopConfigurations": [{"ProductIDs": ["Unpriced"]}], "maxNumSpecialPacksInCuratedView": 1})"));
    EXPECT_EQ(Curated(), "B1 C1 and more");  // by the marks of the items
    Sell(ParseJson(R"({"maxNumSpecialPacksInCuratedView": 0})"));
    EXPECT_EQ(Curated(), "C1 and more");
}

TEST_F(Catalogue, LimitsAndEarlierPurchasesCountUnderEitherId) {
    const ShopItem once = {.productID = "B1", .purchaseLimit = 1}, after = {.hasPurchasedIaps = {"bundle_snack_box"}},
                   before = {.hasNotPurchasedIaps = {"B1"}};
    // Asks the history anew at each call, so the same three rules can be compared before and after
    // the purchase.
    auto eligible = [&] {
        return std::tuple(own.IsEligible(once, 1), own.IsEligible(after, 1), own.IsEligible(before, 1));
    };
    EXPECT_EQ(eligible(), std::tuple(true, false, true));
    // One purchase carries both ids and flips all three answers, though one rule names the
    // purchase id and another the product id.
    history.AddPurchase("B1", "bundle_snack_box", "T1", 0, "USD", 5);
    EXPECT_EQ(eligible(), std::tuple(false, true, false));
}

TEST_F(Catalogue, FindsWhatWasPaidForAlsoAfterItsSale) {
    own.piggyBank = &bank;
    bank.isActive = false;
    settings.Serve(
        {{ShopSettingsModel::key, goods},
         {SalesSettingsModel::key,
          ParseJson(R"({"sales": [{"saleID": "Old", "shopItem": {"productID": "Old", "purchaseID_GP": "old"}}]})")}});
    PutOnSale("S1");
    // The sale now shares its purchase id with the pack C1, and the lookup must prefer the running
    // sale.
    sales.active[0].shopItem.purchaseID_GP = "coins_500";
    // "Pig" is found although its event is off, and "Old" although it stands only in the sales
    // settings and not among the active sales.
    for (const auto& [id, expected] :
         {std::pair("coins_500", "S1"), {"pig_1", "Pig"}, {"coins_1600", "C2"}, {"old", "Old"}})
        EXPECT_EQ(own.GetItemByPlatformPurchaseId(id).value().productID, expected);
    EXPECT_FALSE(own.GetItemByPlatformPurchaseId("unheard"));
}

TEST_F(Catalogue, OffersAreTheBundlesWhileTheirSwitchIsOn) {
    EXPECT_EQ(own.GetShopItems().size(), 2u);
    EXPECT_EQ(own.TryGetOfferModel("B2").value().PurchaseId, "bundle_chefs_banquet");
    // C1 is sold, but as a pack, so it makes no offer.
    EXPECT_FALSE(own.TryGetOfferModel("C1"));
    offers.isOn = false;
    EXPECT_TRUE(own.GetShopItems().empty());
    EXPECT_FALSE(own.TryGetOfferModel("B2"));
}

TEST_F(Catalogue, ComplainsOfProductsThatExistTwiceOrNotAtAll) {
    // The bundles stay as they were, so B1 now exists both as a bundle and as a pack.
    Sell(ParseJson(R"({"packs": [{"productID": "B1", "purchaseID_GP": "coins_500"}]})"));
    EXPECT_TRUE(logged.Take().contains("the shop sells two products \"B1\""));

    const TestStoreCatalogue sold = {.products = {{"known", {"", "1"}}}};
    const Json file = ParseJson(R"({"sales": [{"originalPricePurchaseID_GP": "unknown",
        "shopItem": {"purchaseID_GP": "known", "purchaseID_IOS": ""}}]})");
    EXPECT_EQ(CheckProducts(file, "settings", sold),
              std::vector<std::string>{"settings: TestStore.json lacks the product \"unknown\""});
}

// A bank is measured in coins per euro: poor_bank gives 1700 / 3.99, about 426, against about 535
// for coins, while fair_bank gives about 551. The dearer many_coins gives about 901, yet fair_bank
// passes, so that pack is not held against it.
TEST(Prices, NoPiggyBankIsWorseThanTheShopAndNoSaleThanAnother) {
    const TestStoreCatalogue store = {.products = {{"coins", {"", "2.99"}},
                                                   {"many_coins", {"", "9.99"}},
                                                   {"fair_bank", {"", "3.99"}},
                                                   {"poor_bank", {"", "3.99"}},
                                                   {"sale", {"", "4.99"}},
                                                   {"poor_sale", {"", "5.99"}},
                                                   {"other_sale", {"", "5.99"}}}};
    auto sale = [](const char* product, const char* payouts) {
        // Doubled braces come out of fmt as single ones, and the payouts are pasted in as raw
        // JSON, so several can be joined by commas.
        return fmt::format(R"({{"saleID": "S", "shopItem": {{"purchaseID_GP": "{}", "payouts": [{}]}}}})", product,
                           payouts);
    };
    const Json shop = ParseJson(R"({"packs": [
        {"purchaseID_GP": "coins", "payouts": [{"currency": "Coin", "quantity": 1600}]},
        {"purchaseID_GP": "many_coins", "payouts": [{"currency": "Coin", "quantity": 9000}]}],
        "PiggyBanks": [{"PiggyBankTiers": [{"purchaseID_GP": "fair_bank", "StartingCoins": 2200},
                                           {"purchaseID_GP": "poor_bank", "StartingCoins": 1700}]}]})");
    const Json sales = ParseJson(fmt::format(
        R"({{"sales": [{}, {}, {}]}})", sale("sale", R"({"currency": "Coin", "quantity": 3000})"),
        sale("poor_sale", R"({"currency": "Coin", "quantity": 3000})"),
        sale("other_sale", R"({"currency": "Coin", "quantity": 2000}, {"currency": "Hammer", "quantity": 1})")));
    // poor_sale holds the same 3000 coins as sale but costs 5.99 instead of 4.99. other_sale has
    // fewer coins at 5.99 and still passes, because its hammer is not in sale.
    EXPECT_EQ(CheckPrices({shop, sales}, store),
              (std::vector<std::string>{
                  "the piggy bank poor_bank begins with 1700 coins for €3.99, and coins is a better deal",
                  "the sale poor_sale holds no more than sale, which costs no more"}));
}
