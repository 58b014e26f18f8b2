// One player's items in two whole games, and on the local game server.
#include "game/OnlineSession.h"
#include "game/save/Player.h"

namespace {
struct Spender : OnlineSession {
    using OnlineSession::OnlineSession;
    static IPlayerInventory& Inventory() { return Project().Player->Inventory; }
    void GoOnline() {
        Connect();
        StepUntil([] {
            const InventoryState& state = ServiceManager::Get<ItemManager>()->GetInventoryState();
            return state.LastPatch && state.Transactions.empty();
        });
    }
};
}

TEST(InventoryOnTwoDevices, WhatIsSpentOfflineStaysSpentAndReachesTheOtherGamesCounter) {
    TestServer server;
    TemporaryFolder first, second;
    Spender(first.path, server.settings).GoOnline();
    std::filesystem::copy(first.path, second.path, std::filesystem::copy_options::recursive);
    {
        Spender offline(first.path, {.offline = true});
        offline.Connect();
        EXPECT_TRUE(offline.Inventory().TryTake("Coin", 900));
    }
    Spender(first.path, server.settings).GoOnline();

    Spender other(second.path, server.settings);
    other.Connect();
    other.StepUntil([] { return Spender::Inventory().GetQuantity("Coin") != 2000; });
    other.Wait(1);
    EXPECT_EQ(other.TextOf("coins totalCurrencyLabel"), "1,100");
    EXPECT_EQ(other.logged.Take(), "");
}
