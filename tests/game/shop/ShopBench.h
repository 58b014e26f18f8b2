#pragma once
#include "game/RunningGame.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/catalogue/ShopSettingsModel.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "game/shop/screen/ShopPopup.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/iap/TestStore.h"

// What a running game sells, and what was bought.  The start-up has ended.
struct ShopOf {
    explicit ShopOf(Game& game)
        : store(game.Initialization().startup.Get<TestStore>()),
          shop(game.Initialization().startup.Get<Shop>()),
          purchases(*Project().IAPManager),
          history(game.Initialization().startup.Get<PurchaseHistoryTracker>()) {
        store.isReachable = [] { return true; };
    }
    TestStore& store;
    Shop& shop;
    IAPManager& purchases;
    PurchaseHistoryTracker& history;

    static int Owned(const std::string& item) { return Project().Player->Inventory.GetQuantity(item); }
    static int Shown(const std::string& item) { return Project().Player->Inventory.GetShownQuantity(item); }
    // The store forgets a purchase once the save is on the disk, which takes real time and not the game's.
    bool IsAllConfirmed(Bot& bot) const {
        return bot.WaitFor([&] {
            ServiceManager::Get<GameManagerService>()->PlayerStateService.WaitForDisk();
            return purchases.IsReady() && store.Ledger().empty();
        });
    }
    ShopItem Item(const std::string& productId) const {
        const std::vector<ShopItem> items = shop.GetItems(/*getAllItemsEvenIfNoPriceAvailable=*/true);
        return *std::ranges::find(items, productId, &ShopItem::productID);
    }
};
