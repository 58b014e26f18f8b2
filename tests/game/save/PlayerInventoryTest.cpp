#include "game/save/PlayerInventory.h"

#include "game/RunningGame.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/models/player/PlayerBehaviour.h"

namespace {
// Holds at most 1000 of anything, and knows no "Gem".
struct SmallPurse : IInventoryEngine {
    int GetQuantity(const std::string&) const override { return quantity; }
    Result TryAddItem(const std::string& item, int more) override {
        if (item == "Gem") return std::unexpected(std::vector<std::string>{"no such item"});
        quantity = std::min(quantity + more, 1000);
        return {};
    }
    Result TryRemoveItem(const std::string& item, int less) override { return TryAddItem(item, -less); }
    int quantity = 700;
};

struct PlayersInventory : RunningGame {
    PlayersInventory() { inventory.engine = &purse; }
    SmallPurse purse;
    PlayerInventory inventory{*Project().GameDataModelProvider};
};
}

TEST_F(PlayersInventory, BlocksOnlyWhatWasReallyAddedAndShowsItAsItLands) {
    EXPECT_FALSE(inventory.Add("Gem", 5, true));
    EXPECT_FALSE(inventory.TryTake("Gem", 5));
    EXPECT_EQ(logged.Take(), "no such item\nno such item\n");
    EXPECT_EQ(inventory.GetBlockedQuantity("Gem"), 0);

    EXPECT_TRUE(inventory.Add("Coin", 500, true));
    EXPECT_EQ(inventory.GetQuantity("Coin"), 1000);
    EXPECT_EQ(inventory.GetShownQuantity("Coin"), 700);
    inventory.SubtractItemFromInventoryBlock("Coin", 200);
    EXPECT_EQ(inventory.GetShownQuantity("Coin"), 900);
    inventory.SubtractItemFromInventoryBlock("Coin", 300);
    EXPECT_EQ(inventory.GetShownQuantity("Coin"), 1000);
}

TEST_F(PlayersInventory, SpendingNearlyAllAfterTheFirstDayMarksAPotentialSpenderOnce) {
    int signals = 0;
    Project().SignalBus->Subscribe<PotentialSpenderSignal>(this, [&signals] { ++signals; });
    Project().Player->Model<PlayerBehaviour>()->FirstBootDate = TimeUtils::GetUtcNow();
    inventory.TryTake("Coin", 610);
    EXPECT_EQ(signals, 0);
    clock.skipped = 25h;
    Step();
    inventory.TryTake("Coin", 1);
    inventory.TryTake("Coin", 1);
    EXPECT_EQ(signals, 1);
}
