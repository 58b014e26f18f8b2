/*
 * Searches settings of unknown shape for coin packs, piggy banks and sales, and compares their
 * prices in the test store. Collect walks the JSON and sorts what it finds into three lists;
 * CheckPrices fills them from all files first, so that offers from different files meet.
 */
#include "PriceCheck.h"

namespace {
struct Offer {
    IapProduct product;
    std::map<std::string, std::int64_t> payouts;

    std::int64_t Coins() const { return payouts.contains("Coin") ? payouts.at("Coin") : 0; }
    // The other offer's currencies must all be here in at least the same amount; extras don't
    // matter. An offer without payouts is therefore held by every other.
    bool HoldsAllOf(const Offer& other) const {
        return std::ranges::all_of(other.payouts, [this](const auto& payout) {
            auto own = payouts.find(payout.first);
            return own != payouts.end() && own->second >= payout.second;
        });
    }
};
struct Offers {
    std::vector<Offer> coinPacks, piggyBanks, sales;
};
}

static void Add(std::vector<Offer>& offers, const Json& item, const TestStoreCatalogue& store) {
    auto product = store.Find(item.value("purchaseID_GP", ""));
    // Without a product there is no price to compare, so the item is skipped.
    if (!product) return;
    Offer offer = {*std::move(product), {}};
    // Several payouts of one currency add up: 50 and 30 coins count as 80.
    for (const Json& payout : item.value("payouts", Json::array()))
        offer.payouts[payout.value("currency", "")] += payout.value("quantity", 0);
    // Replaces the coins from the payouts instead of adding to them, as the comparison is about
    // what the bank opens with.
    if (item.contains("StartingCoins")) offer.payouts["Coin"] = item.value("StartingCoins", 0);
    offers.push_back(std::move(offer));
}

static void Collect(const Json& settings, const TestStoreCatalogue& store, Offers& offers) {
    if (!settings.is_structured()) return;
    if (settings.is_object() && settings.contains("saleID") && settings.contains("shopItem"))
        Add(offers.sales, settings["shopItem"], store);
    for (const auto& [key, value] : settings.items()) {
        if (key == "packs" || key == "PiggyBankTiers")
            for (const Json& item : value) Add(key == "packs" ? offers.coinPacks : offers.piggyBanks, item, store);
        // Goes on into every value, also those just added, so offers are found at any depth; plain
        // values end the descent.
        Collect(value, store, offers);
    }
}

std::vector<std::string> CheckPrices(const std::vector<Json>& settings, const TestStoreCatalogue& store) {
    Offers offers;
    for (const Json& file : settings) Collect(file, store, offers);
    std::vector<std::string> complaints;
    // Coins per price are compared by cross-multiplication, which avoids division. A bank with 100
    // coins at 2,000,000 against a pack with 80 at 1,000,000 gives 100,000,000 < 160,000,000, so
    // it is reported. Dearer packs are left out, since the bank's price would not buy them.
    for (const Offer& bank : offers.piggyBanks)
        for (const Offer& pack : offers.coinPacks)
            if (pack.product.priceInMicros <= bank.product.priceInMicros
                && bank.Coins() * pack.product.priceInMicros < pack.Coins() * bank.product.priceInMicros)
                complaints.push_back(
                    fmt::format("the piggy bank {} begins with {} coins for {}, and {} is a better deal",
                                bank.product.id, bank.Coins(), bank.product.localizedPriceString, pack.product.id));
    // Every ordered pair is checked, so two sales with equal price and contents are each reported
    // against the other.
    for (const Offer& sale : offers.sales)
        for (const Offer& other : offers.sales)
            if (sale.product.id != other.product.id && other.product.priceInMicros <= sale.product.priceInMicros
                && other.HoldsAllOf(sale))
                complaints.push_back(fmt::format("the sale {} holds no more than {}, which costs no more",
                                                 sale.product.id, other.product.id));
    return complaints;
}
