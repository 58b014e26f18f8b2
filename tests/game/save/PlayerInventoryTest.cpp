/*
 * Exercises the player's inventory through grants, exchanges and changes made behind its back, and
 * compares what is held, shown and announced. A grant may hold its items back from display: they
 * count at once in GetQuantity but reach GetShownQuantity only as their block is taken down. The
 * fixture writes down the shown quantity at each announcement, so its text proves both the order
 * and the moment. The running game starts with 2000 coins and 5 hearts, on which the expected
 * numbers rest.
 */
#include "game/save/PlayerInventory.h"

#include "game/RunningGame.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/InventoryRuntime/OfflineInventoryProvider.h"

namespace {
struct PlayersInventory : RunningGame {
    PlayersInventory() {
        inventory.OnItemChanged.Add(this, [this](const std::string& item) {
            heard += fmt::format("{} {}; ", item, inventory.GetShownQuantity(item));
        });
    }
    std::string TakeHeard() { return std::exchange(heard, ""); }

    IPlayerInventory& inventory = Project().Player->Inventory;
    std::string heard;
};
}

TEST_F(PlayersInventory, BlocksOnlyWhatWasReallyAddedAndShowsItAsItLands) {
    EXPECT_EQ(inventory.Grant({{"Coin", 5}, {"Gem", 5}}, "reward:1", true), GrantResult::Refused);
    EXPECT_EQ(logged.Take(), "Item Gem is undefined\n");
    // The refused grant has not used up "reward:1", so the same key can still be paid once.
    EXPECT_EQ(inventory.Grant({{"Coin", 200}, {"Heart", 1}, {"Coin", 100}}, "reward:1", true), GrantResult::Granted);
    EXPECT_EQ(inventory.Grant({{"Coin", 300}}, "reward:1", true), GrantResult::AlreadyPaid);
    EXPECT_EQ(inventory.GetQuantity("Coin"), 2300);
    inventory.SubtractItemFromInventoryBlock("Coin", 200);
    // Only 100 of the 300 coins are still blocked, so the shown quantity stops at the 2300 that
    // are held.
    inventory.SubtractItemFromInventoryBlock("Coin", 300);
    EXPECT_EQ(TakeHeard(), "Coin 2000; Heart 5; Coin 2200; Coin 2300; ");
}

TEST_F(PlayersInventory, AnItemAtItsMaximumHoldsBackNothingElse) {
    TemporaryFolder folder;
    OfflineInventoryProvider provider("p1", UnencryptedFileSystem(folder.path), [] {
        return R"({"DefinitionList": [{"ID": "Coin"},
            {"ID": "Hammer", "InitialAllocation": 3, "Modules": [{"Type": "Max", "Value": 5}]}]})";
    });
    ItemManager items(provider);
    items.LoadStoredData();
    PlayerInventory limited(Project().Player->Models);
    limited.SetItemManager(&items);
    EXPECT_EQ(limited.Grant({{"Coin", 100}, {"Hammer", 4}}, "purchase:1", true), GrantResult::Granted);
    EXPECT_EQ(logged.Take(), "Of 4 Hammer only 2 fit into the inventory\n");
    EXPECT_EQ(std::pair(limited.GetQuantity("Coin"), limited.GetQuantity("Hammer")), std::pair(100, 5));
    // Of the 4 hammers 2 fit, so 5 are held and 2 blocked, which leaves 3 shown.
    EXPECT_EQ(limited.GetShownQuantity("Hammer"), 3);
}

TEST_F(PlayersInventory, ExchangesAllOrNothing) {
    // The two prices for one item are added up: 2001 coins are more than the 2000 held.
    EXPECT_FALSE(inventory.TryExchange({{"Coin", 1500}, {"Coin", 501}}, {{"Heart", 5}}));
    EXPECT_FALSE(inventory.TryExchange({{"Coin", -1}}, {}));
    EXPECT_FALSE(inventory.TryExchange({{"Coin", 900}}, {{"Gem", 5}}));
    EXPECT_EQ(logged.Take(), "Item Gem is undefined\n");
    EXPECT_TRUE(inventory.TryExchange({{"Coin", 900}}, {{"Heart", 5}}));
    EXPECT_EQ(TakeHeard(), "Coin 1100; Heart 10; ");
}

TEST_F(PlayersInventory, AnnouncesWhatChangesFromOutsideButNotAsSpending) {
    Ref<ItemManager> items = ServiceManager::Get<ItemManager>();
    InventoryState state = items->GetInventoryState();
    state.FindOrAdd("Coin").RawQuantity = 70;
    items->SetInventoryState(state);
    EXPECT_EQ(TakeHeard(), "Coin 70; ");
    EXPECT_EQ(Project().Player->Model<PlayerBehaviour>()->TotalCoinsSpent, 0);
}

TEST_F(PlayersInventory, SpendingNearlyAllAfterTheFirstDayMarksAPotentialSpenderOnce) {
    int signals = 0;
    Project().SignalBus->Subscribe<PotentialSpenderSignal>(this, [&signals] { ++signals; });
    Project().Player->Model<PlayerBehaviour>()->FirstBootDate = TimeUtils::GetUtcNow();
    inventory.TryTake("Coin", 1910);
    EXPECT_EQ(signals, 0);
    // Moves past the first day; the 90 coins left by then gave no signal before.
    clock.skipped = 25h;
    Step();
    inventory.TryTake("Coin", 1);
    inventory.TryTake("Coin", 1);
    EXPECT_EQ(signals, 1);
}
