/*
 * Replaces the sales controller of a running game with one that reads its sales from the test.
 * Serve turns short JSON into complete settings, Running steps the game and lists what is active,
 * and Skip moves the clock. A change made by Serve, Skip or isOnline becomes visible in the sales
 * once frames have run, so tests call Running or Step afterwards.
 */
#pragma once
#include "ShopBench.h"
#include "game/content/OTAContentManager.h"
#include "game/framework/application/UpdateController.h"
#include "game/menu/HomeServices.h"
#include "game/settings/TestSettings.h"
#include "game/shop/sales/SalesController.h"
#include "game/shop/sales/SalesDataModel.h"
#include "game/shop/sales/SalesSettingsModel.h"
#include "game/shop/sales/StarterBundleSettingsModel.h"
#include "packages/ConnectivityService/ConnectivityService.h"

// A running game whose sales are those that the test serves.  They take the place of the shipped ones.
struct SalesBench : RunningGame, ShopOf {
    SalesBench() : ShopOf(game) {
        // The shipped controller is taken off the update loop and the purchase callback before the
        // new one is added. With both attached, two controllers would write sales for the same
        // player.
        auto& shipped = game.Initialization().startup.Get<SalesController>();
        Project().UpdateController->RemoveCallback(&shipped, &SalesController::UpdateSalesController);
        Project().UpdateController->RegisterCallback(&sales, &SalesController::UpdateSalesController);
        purchases.OnItemRedeemed.Remove(&shipped, &SalesController::OnItemRedeemed);
        purchases.OnItemRedeemed.Add(&sales, &SalesController::OnItemRedeemed);
        shop.sales = &sales;
        HomeServices::Current().sales = &sales;
        (void)sales.Init();
        store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    }
    // In short: {"id": "A", "type": "eTargeted", ...} with the members of a SaleItem.
    void Serve(const std::string& regular, const std::string& starterBundles = "") {
        // Expects objects separated by commas without the surrounding brackets. An empty text
        // gives an empty list, which is how a test withdraws its sales.
        auto block = [](const char* list, const std::string& text) {
            Json entries = ParseJson("[" + text + "]");
            for (Json& sale : entries) {
                const std::string id = sale["saleID"];
                // The store id defaults to that of a coin pack, while the payout of 10 coins
                // differs from the pack's, so a test can tell which of the two was granted.
                sale["shopItem"] = {{"productID", id},
                                    {"purchaseID_GP", sale.value("product", "coins_500")},
                                    {"bundleName", "Heading[Sale]"},
                                    {"payouts", {{{"currency", "Coin"}, {"quantity", 10}}}}};
                // This key is a shorthand of the bench and is removed once its value has moved
                // into the shop item.
                sale.erase("product");
            }
            return Json{{list, entries}};
        };
        // Both lists are served each time, so a call without starter bundles also withdraws those
        // of an earlier call.
        settings.Serve({{SalesSettingsModel::key, block("sales", regular)},
                        {StarterBundleSettingsModel::key, block("starterBundles", starterBundles)}});
    }
    std::string Running() {
        Step();
        Step();
        std::string ids;
        for (const SaleItem& sale : sales.ActiveSaleItems()) ids += sale.saleID + " ";
        return ids;
    }
    void Skip(std::chrono::seconds time) { clock.skipped += time; }
    Ref<SalesDataModel> Saved() { return Project().Player->Model<SalesDataModel>(); }

    TestSettings settings;
    bool isOnline = true;
    // The flag is read anew at each query, so a test can go offline and back in the middle.
    ConnectivityService connectivity{[this] {
        return isOnline ? NetworkReachability::ReachableViaLocalAreaNetwork : NetworkReachability::NotReachable;
    }};
    OTAContentManager downloads;
    // Stays the last member, because its initialiser uses those declared above it.
    SalesController sales{{.player = *Project().Player,
                           .settings = settings.provider,
                           .store = purchases.GetGameIapService(),
                           .connectivity = connectivity,
                           .downloads = downloads,
                           .featureFlags = Project().FeatureFlags}};
};
