// One player's items in two whole games, and on the local game server.
#include "game/OnlineSession.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"

namespace {
// One whole game that keeps its save in the given folder and ends with the object. A temporary
// that only calls GoOnline is therefore a complete visit: start, exchange with the server, end.
struct Spender : OnlineSession {
    using OnlineSession::OnlineSession;
    // Reads the inventory of the running project, so the object it is called on matters only by
    // keeping a game alive.
    static IPlayerInventory& Inventory() { return Project().Player->Inventory; }
    void GoOnline() {
        Connect();
        StepUntil([] {
            const InventoryState& state = ServiceManager::Get<ItemManager>()->GetInventoryState();
            // An empty list alone would not do, since it is also empty before the first contact if
            // nothing was spent. The patch shows that the server has answered. Called again in a
            // running game, this waits until new transactions are through.
            return state.LastPatch && state.Transactions.empty();
        });
    }
};

// Leaves a save with a payment that the game has sent but has no answer to. With arrives the
// server has booked it and the answer is lost; without it the request itself is lost. The game
// cannot tell the two apart.
void PayAndEndWithoutAnswer(const std::string& folder, TestServer& server, int price, bool arrives) {
    {
        Spender cutOff(folder, server.settings);
        cutOff.GoOnline();
        // Drops the calls of the login, so that a PATCH found below belongs to this payment.
        server.TakeCalls();
        server.Add({.route = "PATCH /inventory", .times = 1000, .loseAnswer = arrives, .gone = !arrives});
        EXPECT_TRUE(cutOff.Inventory().TryTake("Coin", price));
        cutOff.StepUntil([&] {
            return std::ranges::any_of(server.TakeCalls(), [](const Call& call) { return call.Method == "PATCH"; });
        });
    }
    // Cleared after the game has ended, since one of its retries could otherwise still get an
    // answer.
    server.With([](World& world) { world.troubles.clear(); });
}
}

TEST(InventoryOnTwoDevices, WhatIsSpentOfflineStaysSpentAndReachesTheOtherGamesCounter) {
    TestServer server;
    TemporaryFolder first, second;
    Spender(first.path, server.settings).GoOnline();
    // Copying the folder of a finished game makes a second device of the same player, with the
    // same save and 2000 coins.
    std::filesystem::copy(first.path, second.path, std::filesystem::copy_options::recursive);
    {
        Spender offline(first.path, {.offline = true});
        offline.Connect();
        EXPECT_TRUE(offline.Inventory().TryTake("Coin", 900));
    }
    Spender(first.path, server.settings).GoOnline();

    Spender other(second.path, server.settings);
    other.Connect();
    // The copied save still says 2000, so a change can only have come from the server. The 900
    // spent offline leave 1100, which the label has to show as well.
    other.StepUntil([] { return Spender::Inventory().GetQuantity("Coin") != 2000; });
    other.Wait(1);
    EXPECT_EQ(other.TextOf("coins totalCurrencyLabel"), "1,100");
    EXPECT_EQ(other.logged.Take(), "");
}

TEST(InventoryOnTwoDevices, AnOpenGameHearsOfWhatTheOtherHasBoughtOnceThePlayerIsBack) {
    TestServer server;
    TemporaryFolder folder;
    Spender tablet(folder.path, server.settings);
    tablet.GoOnline();
    int coins = tablet.Inventory().GetQuantity("Coin");
    auto buyOnPhone = [&](int bought) {
        // Writes to the database directly, as if another device had sent a patch. The version
        // rises together with the quantity.
        server.With([=](World& world) {
            world.db.Run("UPDATE inventory_items SET quantity = quantity + ? WHERE item = 'Coin'", bought);
            world.db.Run("UPDATE inventories SET version = version + 1");
        });
        coins += bought;
    };
    auto isKnown = [&] { return tablet.Inventory().GetQuantity("Coin") == coins; };
    buyOnPhone(2500);
    // One step paused and one resumed: the return from the pause is what makes the game ask again.
    for (bool isPaused : {true, false}) {
        tablet.game.engine.input.isPaused = isPaused;
        tablet.Step();
    }
    tablet.StepUntil(isKnown);
    buyOnPhone(-1900);
    TimeUtils::SetDebugTimeOffset(5 * 60);    // without a touch
    // The pointer moves without a press. After five minutes without a touch this has to be enough
    // to fetch the new quantity.
    tablet.game.engine.input.mouse = {9, 9};  // on its way to the first touch
    tablet.StepUntil(isKnown);
    buyOnPhone(-100);
    // The offset is set and not added, so this is five minutes after the last one.
    TimeUtils::SetDebugTimeOffset(10 * 60);
    tablet.TouchAt({});
    tablet.StepUntil(isKnown);
}

TEST(InventoryOnTwoDevices, WhatIsSpentReachesTheServerAlsoIfItsCatalogueDidNotComeAtTheLogin) {
    TestServer server;
    TemporaryFolder device;
    Spender(device.path, server.settings).GoOnline();
    // Three refusals make the login go by without the catalogue, and the payment below is made in
    // that state.
    server.Add({.route = "GET /inventory", .times = 3, .status = 503});
    Spender phone(device.path, server.settings);
    phone.Connect();
    EXPECT_TRUE(phone.Inventory().TryTake("Coin", 900));
    // Asks the database and not the game, whose own quantity falls at once: 2000 - 900 = 1100.
    phone.StepUntil([&] {
        return server.With([](World& world) {
            return world.db.Value<int>("SELECT quantity FROM inventory_items WHERE item = 'Coin'") == 1100;
        });
    });
}

TEST(InventoryOnTwoDevices, AReceiptCountsOnBothAlsoWithoutItemsAndWhoLosesHisSaveIsPaidAnewUntilTheServersIsMerged) {
    TestServer server;
    TemporaryFolder phone, tablet;
    Spender(phone.path, server.settings).GoOnline();
    std::filesystem::copy(phone.path, tablet.path, std::filesystem::copy_options::recursive);
    {
        Spender first(phone.path, server.settings);
        first.GoOnline();
        EXPECT_EQ(first.Inventory().Grant({}, "avatar:1", false), GrantResult::Granted);
        EXPECT_EQ(first.Inventory().Grant({{"Coin", 50}}, "reward:level:8", false), GrantResult::Granted);
        // Waits until both receipts have reached the server before this game ends.
        first.GoOnline();
    }
    {
        Spender other(tablet.path, server.settings);
        other.GoOnline();
        EXPECT_EQ(other.Inventory().Grant({}, "avatar:1", false), GrantResult::PaidElsewhere);
    }
    // Cutting the player's state to 100 bytes makes it unreadable, and the receipts are lost with
    // it. The inventory's own quantity survives.
    for (auto& file : std::filesystem::recursive_directory_iterator(phone.path))
        if (file.path().string().contains("PlayerStateDataStore")) std::filesystem::resize_file(file, 100);
    {
        Spender offline(phone.path, {.offline = true});
        offline.Connect();
        EXPECT_EQ(offline.Inventory().Grant({{"Coin", 50}}, "reward:level:8", false), GrantResult::Granted);
        // 2000 and the first 50 are still there, and the reward is paid a second time because
        // offline nothing knows of the receipt.
        EXPECT_EQ(offline.Inventory().GetQuantity("Coin"), 2100);
    }
    Spender back(phone.path, server.settings);
    back.GoOnline();
    // The server's state brings the receipt back, and the second 50 are taken away again.
    EXPECT_EQ(back.Inventory().GetQuantity("Coin"), 2050);
}

TEST(InventoryOnTwoDevices, BoughtCoinsWaitAMinuteForASaveThatTheServerRefuses) {
    TestServer server;
    TemporaryFolder phone;
    Spender device(phone.path, server.settings);
    device.GoOnline();
    // The save would carry the receipt of the purchase. While it is refused, the coins are held
    // back for a minute: not sent after 50 seconds, but free to go after 65.
    server.Add({.route = "PUT /player-state", .times = 1000, .status = 413});
    EXPECT_EQ(device.Inventory().Grant({{"Coin", 500}}, "purchase:1", false), GrantResult::Granted);
    auto areSent = [] { return ServiceManager::Get<ItemManager>()->GetInventoryState().Transactions.empty(); };
    device.Wait(50);
    EXPECT_FALSE(areSent());
    device.Wait(15);
    device.StepUntil(areSent);
}

TEST(InventoryOnTwoDevices, APatchWithoutAnAnswerCountsOnceWhateverTheOtherDeviceHasDone) {
    const struct {
        const char* what;
        bool hasArrived;
        std::vector<int> pricesOnOther;
        // Each case starts from 2000. The first two end at 2000 - 900 - 100 - 100 = 900, the last
        // two at 2000 - 900 - 900 = 200. Sending an arrived patch again would take 900 too much,
        // and dropping a lost one 900 too little.
        int coinsAtEnd;
        bool isOtherKilled = false;
    } cases[] = {{"it had arrived, and the other one went on from it", true, {100, 100}, 900},
                 {"it had not", false, {100, 100}, 900},
                 {"it had not, and the other one has spent just as much", false, {900}, 200},
                 {"the same, but the other one has no answer either", false, {900}, 200, true}};
    for (const auto& [what, hasArrived, pricesOnOther, coinsAtEnd, isOtherKilled] : cases) {
        SCOPED_TRACE(what);
        TestServer server;
        TemporaryFolder phone, tablet;
        Spender(phone.path, server.settings).GoOnline();
        std::filesystem::copy(phone.path, tablet.path, std::filesystem::copy_options::recursive);
        PayAndEndWithoutAnswer(phone.path, server, 900, hasArrived);
        if (isOtherKilled) {
            // The tablet's patch arrives and only its answer is lost, so both devices come back
            // with an open payment of 900.
            PayAndEndWithoutAnswer(tablet.path, server, pricesOnOther.front(), true);
        } else {
            Spender other(tablet.path, server.settings);
            other.GoOnline();
            for (int price : pricesOnOther) {
                EXPECT_TRUE(other.Inventory().TryTake("Coin", price));
                // Waits after each price, so that two prices become two patches and the server
                // moves on twice.
                other.StepUntil(
                    [] { return ServiceManager::Get<ItemManager>()->GetInventoryState().Transactions.empty(); });
            }
            other.Wait(1);
        }
        // Here the phone has to find out whether its 900 were booked. An equal payment by the
        // tablet must not pass for its own.
        Spender(phone.path, server.settings).GoOnline();
        if (isOtherKilled) Spender(tablet.path, server.settings).GoOnline();
        const auto coins = server.With([](World& world) {
            return world.db.Value<int>("SELECT quantity FROM inventory_items WHERE item = 'Coin'");
        });
        EXPECT_EQ(coins, coinsAtEnd);
    }
}

TEST(InventoryOnTwoDevices, APatchCountsOnceThatArrivesWhileTheOtherDeviceWaitsForARefusedSave) {
    TestServer server;
    TemporaryFolder phone, tablet;
    {
        Spender first(phone.path, server.settings);
        first.GoOnline();
        EXPECT_TRUE(first.Inventory().TryTake("Coin", 100));
        first.GoOnline();
    }
    std::filesystem::copy(phone.path, tablet.path, std::filesystem::copy_options::recursive);
    // The phone's 900 are lost on the way for now and are booked by hand further down, as a patch
    // that arrives late.
    PayAndEndWithoutAnswer(phone.path, server, 900, /*arrives=*/false);
    server.Add({.route = "PUT /player-state", .times = 1000, .status = 503});
    {
        Spender other(tablet.path, server.settings);
        other.GoOnline();
        EXPECT_TRUE(other.Inventory().TryTake("Coin", 100));
        // The refused save holds the tablet's 100 back for a minute, so after 59 seconds they are
        // still unsent. The late patch then gets in just before them.
        other.Wait(59);
        server.With([](World& world) {
            world.db.Run("UPDATE inventory_items SET quantity = quantity - 900 WHERE item = 'Coin'");
            world.db.Run("UPDATE inventories SET version = version + 1");
        });
        other.Wait(5);
        other.StepUntil([] { return ServiceManager::Get<ItemManager>()->GetInventoryState().Transactions.empty(); });
        server.With([](World& world) { world.troubles.clear(); });
        // Brings the tablet's state to the server, now that saves are accepted again, before the
        // phone returns.
        Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
        other.Wait(2);
    }
    Spender back(phone.path, server.settings);
    back.GoOnline();
    // 2000 - 100 - 900 - 100 = 900. Had the phone sent its payment again, nothing would be left.
    EXPECT_EQ(back.Inventory().GetQuantity("Coin"), 900);
}
