#include "ShopSamples.h"

#include "game/framework/time/TimeUtils.h"

namespace {
struct SampleSales : ISales {
    // The sales are built anew at each call, so their end times move along with the clock and a
    // caller that asks again finds them still running.
    std::vector<SaleItem> CurrentActiveSales() const override {
        return {ShopSamples::SaleOf(SaleType::eStarterBundle), ShopSamples::SaleOf(SaleType::eAllUsers)};
    }
};

struct SamplePiggyBank : Tracked, IPiggyBank {
    bool HasActivePiggyBankEvent() const override { return true; }
    std::optional<ShopItem> GetPiggyBankAsShopItem() const override {
        return ShopItem{.productID = "SamplePiggyBank",
                        .purchaseID_GP = "coins_1600",
                        .payouts = {{"Coin", GetCurrentCoins()}},
                        .specialType = SpecialShopItemType::ePiggy};
    }
    // With the capacity of 2400 this shows a piggy bank that is three quarters full. The payout
    // above uses the same number, so item and progress agree.
    int GetCurrentCoins() const override { return 1800; }
    int GetMaxCapacity() const override { return 2400; }
    std::optional<Duration> GetTimeRemainingInEvent() const override { return 26h; }
};

struct SampleBonus : IFirstPurchaseBonus {
    const FirstPurchaseBonusSettingsModel& Config() const override { return config; }
    bool CanDisplayOffer() const override { return true; }
    std::string ItemId() const override { return "Sample"; }
    // That is 2 days, 7 hours, 33 minutes and 20 seconds, and it does not count down between
    // calls.
    std::optional<int> SecondsLeft() const override { return 200000; }
    FirstPurchaseBonusSettingsModel config;
};
}

// Ends 86400 seconds, one day, after the call.
static SaleItem SampleStarterBundle() {
    return {.shopItem = {.productID = "SampleStarter",
                         .purchaseID_GP = "coins_1600",
                         .payouts = {{"Coin", 4000}, {"InGameBoostDamageCell", 3}, {"PreGameBoostAreaBomb", 3}},
                         .bundleName = "Heading[Sale_Starter]",
                         .saleId = "SampleStarter",
                         .isStarterBundle = true},
            .saleID = "SampleStarter",
            .saleType = SaleType::eStarterBundle,
            .rosetteType = RosetteType::eGeneric,
            .valueRosetteTextID = "Info[Sale_PercentOff]",
            .salePercentage = 60,
            .endTime = TimeUtils::GetUtcNow() + 86400};
}

// The payout of 7200 coins is 4800 and half as much again, which fits the percentage of 50. The
// end is a little over 11 hours after the call.
static SaleItem SampleExtra() {
    return {.shopItem = {.productID = "SampleExtra",
                         .purchaseID_GP = "coins_4800",
                         .payouts = {{"Coin", 7200}},
                         .bundleName = "Heading[Sale_JustForYou]",
                         .saleId = "SampleExtra"},
            .saleID = "SampleExtra",
            .saleType = SaleType::eTargeted,
            .descriptionKey = "Info[Sale_JustForYou]",
            .rosetteType = RosetteType::ePercent,
            .valueRosetteTextID = "Info[Sale_Extra]",
            .salePercentage = 50,
            .endTime = TimeUtils::GetUtcNow() + 40000};
}

// Sets no saleType, so the item keeps the default of SaleItem, whichever type was asked for. It
// ends 5 hours and 20 minutes after the call.
static SaleItem SampleDiscount() {
    return {.shopItem = {.productID = "SampleSale",
                         .purchaseID_GP = "bundle_sunday_roast",
                         .payouts = {{"Coin", 12000},
                                     {"InfiniteLives", 21600},
                                     {"PreGameBoostLineBomb", 5},
                                     {"PreGameBoostAreaBomb", 5},
                                     {"PreGameBoostColorBomb", 5}},
                         .bundleName = "Heading[Sale_WeekendFeast]",
                         .saleId = "SampleSale"},
            .saleID = "SampleSale",
            .rosetteType = RosetteType::ePercent,
            .valueRosetteTextID = "Info[Sale_PercentOff]",
            .salePercentage = 60,
            .endTime = TimeUtils::GetUtcNow() + 19200};
}

SaleItem ShopSamples::SaleOf(SaleType type) {
    // Types without a sample of their own get the discount: eAllUsers, which SampleSales asks for,
    // ends up there.
    if (type == SaleType::eStarterBundle) return SampleStarterBundle();
    return type == SaleType::eTargeted ? SampleExtra() : SampleDiscount();
}

struct ShopSamples::Samples {
    SampleSales sales;
    SamplePiggyBank piggyBank;
    SampleBonus bonus;
    // Stays null until FillEmptySlots has replaced the sales of a shop, which tells the destructor
    // whether there is anything to undo.
    Ref<Shop> shop;
    Ref<ISales> salesBefore;
};

ShopSamples::ShopSamples() : samples(std::make_unique<Samples>()) {}

ShopSamples::~ShopSamples() {
    // Earlier sales are put back if there were such an object, even one that had nothing running.
    if (samples->shop && samples->salesBefore) samples->shop->sales = samples->salesBefore;
}

IPiggyBank& ShopSamples::PiggyBank() { return samples->piggyBank; }

void ShopSamples::FillEmptySlots(Shop& shop) {
    // Sales count as empty also when the object exists but nothing is running; the other two slots
    // count as empty only when null. A second call for the same shop finds the samples running and
    // so does not overwrite salesBefore with them.
    if (!shop.sales || shop.sales->CurrentActiveSales().empty()) {
        samples->shop = &shop;
        samples->salesBefore = std::exchange(shop.sales, &samples->sales);
    }
    if (!shop.piggyBank) shop.piggyBank = &samples->piggyBank;
    if (!shop.firstPurchaseBonus) shop.firstPurchaseBonus = &samples->bonus;
}
