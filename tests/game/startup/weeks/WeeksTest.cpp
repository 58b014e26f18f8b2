// Days of a new player, who touches whatever is on the screen, in a game that is killed again and again.  `tools/weeks`
// lives on for weeks, with a server that has its troubles.
#include "CuriousPlayer.h"
#include "Visit.h"
#include "engine/Screen.h"
#include "game/ChildGame.h"
#include "game/account/Phone.h"
#include "game/shop/purchases/IAPManager.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/iap/TestStore.h"

#include <fstream>

namespace {
struct ClockOfVisit : ITimeProvider {
    explicit ClockOfVisit(std::int64_t begins) : begins(DateTime::FromEpochSeconds(begins)) {}
    DateTime UtcNow() override { return begins + std::chrono::seconds(std::int64_t(MainLoop::Current().realTime)); }
    const DateTime begins;
};

// Tells of every change of an amount once it is on the disk, and of every purchase: paid, and granted.
struct Bookkeeper : Tracked {
    void Step() {
        if (items) return TellPurchases();
        Ref<ItemManager> found = ServiceManager::Get<ItemManager>();
        if (!found || !found->IsReady()) return;
        items = found;
        TellAll();
        items->InventoryLoaded.Add(this, &Bookkeeper::TellAll);
        items->InventoryChanged.Add(this, [this](const std::string& item, int before) {
            if (!Grows(item))
                ChildGame::Parent().Say({{"item", item}, {"from", before}, {"to", items->GetQuantity(item)}});
        });
    }
    void TellAll() {
        Json amounts = Json::object();
        for (const ItemInstance& item : items->GetInventoryState().ItemList)
            if (!Grows(item.DefinitionID)) amounts[item.DefinitionID] = items->GetQuantity(item.DefinitionID);
        ChildGame::Parent().Say({{"held", amounts}});
    }
    void TellPurchases() {
        Ref<IAPManager> purchases = Project().IAPManager;
        if (!purchases) return;
        for (const TestStore::Entry& entry : Ref(&purchases->GetGameIapService().Store()).As<TestStore>()->Ledger())
            if (entry.isPaid) TellOnce("paid", "purchase:" + entry.transactionID);
        for (const std::string& receipt : items->GetInventoryState().Receipts)
            if (receipt.starts_with("purchase:")) TellOnce("granted", receipt);
    }
    void TellOnce(const std::string& what, const std::string& receipt) {
        if (told.insert(what + receipt).second) ChildGame::Parent().Say({{what, receipt}});
    }
    bool Grows(const std::string& item) const {
        const ItemDefinition* definition = items->FetchDefinition(item);
        return item == "Heart" || (definition && definition->Accumulation());
    }
    Ref<ItemManager> items;
    std::set<std::string> told;
};
}

TEST(Weeks, DISABLED_OneVisit) {
    Visit visit;
    FromJson(ChildGame::Order(), visit);
    SetLogSink([](LogLevel level, const std::string& line) {
        if (level >= LogLevel::Error)
            ChildGame::Parent().Say({{"error", line}, {"isException", level == LogLevel::Fatal}});
    });
    ClockOfVisit clock(visit.begins);
    Bookkeeper books;
    Bot bot({.player = visit.player,
             .network = visit.network,
             .greetsNewPlayers = true,
             .hasFirstHour = true,
             .clock = &clock},
            false);
    bot.frame = 1 / 20.0f;  // a slow phone
    bot.game.Start();
    CuriousPlayer player(bot, visit.seed);
    for (float end = float(visit.seconds); bot.time < end && !bot.game.engine.input.quits;) {
        const float before = bot.time;
        player.Go();
        if (bot.game.engine.scenes.ActiveName() == "LauncherScene") end += bot.time - before;
        books.Step();
        ChildGame::Parent().Say({{"now", clock.UtcNow().ToEpochSeconds()},
                                 {"level", Project().Player ? Project().Player->ReachedLevel() : 0},
                                 {"begun", player.LevelsBegun()}});
    }
    ChildGame::Parent().Say({{"touched", ToJson(player.Touched())}, {"diary", player.Diary()}});
    if (player.LevelsBegun() == 0)
        ChildGame::Parent().Say({{"error", fmt::format("nobody could play:\n{}\n{}", fmt::join(player.Diary(), "\n"),
                                                       Describe(bot.game.engine.Root()))},
                                 {"isException", true}});
    bot.game.engine.Quit();
    bot.Step();
}

namespace {
struct Belongings {
    static Belongings OfPlayer() {
        Belongings all = {.level = Project().Player->ReachedLevel(),
                          .kitchen = ToJson(*Project().Player->Model<KitchenCustomizationModel>())};
        for (const ItemInstance& item : ServiceManager::Get<ItemManager>()->GetInventoryState().ItemList)
            if (item.DefinitionID != "Heart") all.items[item.DefinitionID] = item.RawQuantity;  // hearts grow
        return all;
    }
    int level = 0;
    Json kitchen;
    std::map<std::string, int> items;
};

// The device, the server, and what the player must own.
struct Home {
    TemporaryFolder device, world;
    TestServer server{world.path};
    std::mt19937 random{1};
    std::int64_t now = DateTime::UtcNow().ToEpochSeconds();
    std::map<std::string, int> owned;
    std::map<std::string, std::int64_t> granted, spent;
    std::map<std::string, int> touched;
    std::set<std::string> paid, redeemed;  // receipts of purchases
    int level = 0, levelsBegun = 0, kills = 0, visits = 0;
    std::string diaries;  // the folder for those of all visits that were not killed

    void Follow(std::int64_t time) {
        now = time;
        const auto behind = now - server.With([](World& world) { return world.Now().ToEpochSeconds(); });
        if (behind > 0) server.AdvanceClock(std::chrono::seconds(behind));
    }

    void Book(const std::string& item, int from, int to) {
        EXPECT_EQ(owned[item], from) << item;
        owned[item] = to;
        (to > from ? granted : spent)[item] += std::abs(std::int64_t(to) - from);
    }

    void PlayFor(int seconds, bool isKilled) {
        const std::int64_t begins = now;
        const std::int64_t lasts = isKilled ? std::int64_t(random() % seconds) : 10 * seconds;
        int begunHere = 0;
        const Visit visit = {device.path + "/player", server.settings, begins, seconds, unsigned(random())};
        ChildGame game("OneVisit", ToJson(visit));
        while (const auto heard = game.Hear()) {
            const Json& line = *heard;
            if (line.contains("held")) {
                std::map<std::string, int> held;
                FromJson(line["held"], held);
                if (!owned.empty()) EXPECT_EQ(held, owned) << "after " << kills << " kills";
                owned = held;
            } else if (line.contains("item")) {
                Book(line["item"], line["from"], line["to"]);
            } else if (line.contains("paid")) {
                paid.insert(line["paid"]);
            } else if (line.contains("granted")) {
                redeemed.insert(line["granted"]);
            } else if (line.contains("error")) {
                const std::string error = line["error"];
                const bool isPatience = error.contains("Spending long time");  // before a popup, say
                // What the server did wrong may well be in the log, too.
                if (!isPatience && (!hasTrouble || line["isException"])) ADD_FAILURE() << error;
            } else if (line.contains("now")) {
                Follow(line["now"]);
                level = std::max(level, line["level"].get<int>());
                begunHere = line["begun"];
            } else if (line.contains("touched")) {
                for (auto& [name, times] : line["touched"].items()) touched[name] += times.get<int>();
                if (diaries.empty()) continue;
                std::ofstream diary(fmt::format("{}/{}.txt", diaries, ++visits));
                for (const Json& entry : line["diary"]) diary << entry.get<std::string>() << "\n";
            }
            if (now - begins >= lasts) game.Kill();
        }
        const int end = game.Wait();
        alarm(300);  // each visit may last as long as a test
        levelsBegun += begunHere;
        kills += isKilled;
        if (!isKilled) EXPECT_EQ(end, 0) << "the game has ended badly";
    }

    void MakeTrouble() {
        server.With([](World& world) { world.troubles.clear(); });
        const int times = 1 + int(random() % 40);
        const Trouble troubles[] = {{.times = times, .gone = true},
                                    {.times = times, .status = 503},
                                    {.times = times, .seconds = 3},
                                    {.times = times, .cut = true},
                                    {.times = times, .loseAnswer = true}};
        hasTrouble = random() % 3 > 0;
        if (hasTrouble) server.Add(troubles[random() % std::size(troubles)]);
    }
    bool hasTrouble = false;

    // All that the player has, on the device and on the server, is there on another device after signing in.
    void ExpectTheSameOnAnotherDevice() {
        server.With([](World& world) { world.troubles.clear(); });
        Belongings here;
        {
            Phone phone(device, server);
            if (!SocialFlow::Current()->IsFacebookLinked()) {  // the bot may have done so
                phone.SignIn();
                phone.Touch("SignInSuccessButton");
                phone.Finish();
            }
            here = Belongings::OfPlayer();
            phone.Until("the server", [&] { return ItemsOnServer(phone.Id()) == here.items; });
            for (const std::string& receipt : paid)
                EXPECT_TRUE(redeemed.contains(receipt) || ServiceManager::Get<ItemManager>()->HasReceipt(receipt))
                    << receipt;
        }
        TemporaryFolder second;
        Phone phone(second, server);
        phone.SignIn();
        phone.Confirm("TakeSaveButton");
        phone.Finish();
        const Belongings there = Belongings::OfPlayer();
        EXPECT_EQ(there.level, here.level);
        EXPECT_EQ(there.items, here.items);
        EXPECT_EQ(there.kitchen, here.kitchen);
    }
    std::map<std::string, int> ItemsOnServer(const std::string& player) {
        std::map<std::string, int> items;
        for (const Json& row : server.With([&](World& world) {
                 return world.db.Rows("SELECT item, quantity FROM inventory_items WHERE player = ?", player);
             }))
            if (row["item"] != "Heart") items[row["item"]] = row["quantity"];
        return items;
    }
};
}

TEST(Weeks, BeginWithBalancedBooks) {
    Home home;
    home.PlayFor(60, /*isKilled=*/true);
    home.PlayFor(60, /*isKilled=*/false);
    home.ExpectTheSameOnAnotherDevice();
}

TEST(Weeks, EndWithBalancedBooks) {
    const char* days = std::getenv("BREVLIN_DAYS");
    if (!days) GTEST_SKIP();
    Home home;
    home.diaries = "build/weeks";
    std::filesystem::create_directories(home.diaries);
    for (int day = 0; day < std::stoi(days); ++day) {
        const std::int64_t morning = home.now;
        for (int visit = 0; visit < 8; ++visit) {
            home.MakeTrouble();
            home.PlayFor(100, /*isKilled=*/visit % 2 == 0);
        }
        fmt::print("day {}: level {}, {} levels begun, {} kills\n", day + 1, home.level, home.levelsBegun, home.kills);
        std::fflush(stdout);
        home.Follow(std::max(home.now, morning + 24 * 3600));
    }
    home.ExpectTheSameOnAnotherDevice();
    for (const auto& [item, quantity] : home.owned)
        fmt::print("{:28} granted {:8} spent {:8} held {:8}\n", item, home.granted[item], home.spent[item], quantity);
    for (const auto& [name, times] : home.touched) fmt::print("{:5} {}\n", times, name);
}
