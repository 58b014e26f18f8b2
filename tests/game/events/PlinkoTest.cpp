/*
 * Plays the board from the paid drop to the claimed reward and then a drop without money.
 * Afterwards bare coins fall over the same field, outside the controller, to show where they can
 * land.
 */
#include "EventBench.h"
#include "game/events/plinko/PlinkoController.h"

using Plinko = EventBench;

TEST_F(Plinko, PaysTheSlotIntoWhichTheCoinFalls) {
    OpenIdleHome();
    Ref<PlinkoController> board =
        LoadScreen<PlinkoController>("Prefabs/UI/Popups/PlinkoEvent/PlinkoGame", &game.engine.Root());
    ASSERT_TRUE(WaitFor([&] { return board->CanDrop(); }));
    // Leaves 100 coins, which the two drops below must use up between them without a debt.
    Project().Player->Inventory.TryTake("Coin", Coins() - 100);
    board->DropCoin();
    board->DropCoin();
    EXPECT_EQ(Coins(), 0);
    ASSERT_TRUE(WaitFor([&] { return board->CollectedRewardIndex().has_value(); }));
    board->ClaimReward();
    board->ClaimReward();
    ASSERT_TRUE(board->CanDrop());
    Project().Player->Inventory.TryTake("Coin", Coins());
    board->DropCoin();
    EXPECT_TRUE(board->CanDrop());
    EXPECT_NE(logged.Take().find("enough gold"), std::string::npos);

    std::set<int> slots;
    for (float x = -330; x <= 330; x += 10) {
        CoinFall fall(board->Field(), {x, 380});
        // 900 frames of 1/60 are 15 seconds, after which a coin counts as stuck.
        for (int frame = 0; frame < 900 && !fall.Slot(); ++frame) fall.Update(1.f / 60);
        ASSERT_TRUE(fall.Slot()) << "a coin from " << x << " gets stuck";
        slots.insert(*fall.Slot());
    }
    EXPECT_EQ(slots.size(), 5u);
}
