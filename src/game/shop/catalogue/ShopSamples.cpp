#include "ShopSamples.h"

#include "game/framework/time/TimeUtils.h"

namespace {
struct SampleSales : ISales {
    std::vector<SaleItem> CurrentActiveSales() const override {
        const std::int64_t now = TimeUtils::GetUtcNow();
        SaleItem starter = {
            .shopItem = {.productID = "SampleStarter",
                         .purchaseID_GP = "coins_1600",
                         .payouts = {{"Coin", 4000}, {"InGameBoostDamageCell", 3}, {"PreGameBoostAreaBomb", 3}},
                         .bundleName = "Heading[Bundle_HouseWarming]",
                         .saleId = "SampleStarter",
                         .isStarterBundle = true},
            .saleID = "SampleStarter",
            .rosetteType = RosetteType::eGeneric,
            .endTime = int(now + 86400)};
        SaleItem feast = {.shopItem = {.productID = "SampleSale",
                                       .purchaseID_GP = "bundle_sunday_roast",
                                       .payouts = {{"Coin", 12000},
                                                   {"InfiniteLives", 21600},
                                                   {"PreGameBoostLineBomb", 5},
                                                   {"PreGameBoostAreaBomb", 5},
                                                   {"PreGameBoostColorBomb", 5}},
                                       .bundleName = "Heading[Bundle_RoyalFeast]",
                                       .saleId = "SampleSale"},
                          .saleID = "SampleSale",
                          .rosetteType = RosetteType::ePercent,
                          .valueRosetteTextID = "Info[Sale_PercentOff]",
                          .salePercentage = 60,
                          .endTime = int(now + 19200)};
        return {starter, feast};
    }
};

struct SamplePiggyBank : IPiggyBank {
    bool HasActivePiggyBankEvent() const override { return true; }
    std::optional<ShopItem> GetPiggyBankAsShopItem() const override {
        return ShopItem{.productID = "SamplePiggyBank",
                        .purchaseID_GP = "coins_1600",
                        .payouts = {{"Coin", GetCurrentCoins()}},
                        .specialType = SpecialShopItemType::ePiggy};
    }
    int GetCurrentCoins() const override { return 1800; }
    int GetMaxCapacity() const override { return 2400; }
    std::optional<Duration> GetTimeRemainingInEvent() const override { return 26h; }
};

struct SampleBonus : IFirstPurchaseBonus {
    bool CanDisplayOffer() const override { return true; }
    std::string ItemId() const override { return "Sample"; }
    std::optional<int> SecondsLeft() const override { return 200000; }
};
}

struct ShopSamples::Samples {
    SampleSales sales;
    SamplePiggyBank piggyBank;
    SampleBonus bonus;
};

ShopSamples::ShopSamples() : samples(std::make_unique<Samples>()) {}
ShopSamples::~ShopSamples() = default;

IPiggyBank& ShopSamples::PiggyBank() { return samples->piggyBank; }

void ShopSamples::FillEmptySlots(Shop& shop) {
    if (!shop.sales) shop.sales = &samples->sales;
    if (!shop.piggyBank) shop.piggyBank = &samples->piggyBank;
    if (!shop.firstPurchaseBonus) shop.firstPurchaseBonus = &samples->bonus;
}
