/*
 * Tests the player's items from the catalog to the stored file: transactions, growth with time,
 * damaged or refused files, and merging with amounts that come from elsewhere. An ItemManager
 * works on an OfflineInventoryProvider, which reads and writes two files in a folder named after
 * the player. Start builds both anew over the same files, so calling it again is a restart of the
 * game. Changes wait in the stored Transactions, and the merging tests replay such pending changes
 * directly with InventoryRules.
 */
#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/InventoryRuntime/InventoryRules.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/InventoryRuntime/OfflineInventoryProvider.h"

#include <gtest/gtest.h>

namespace {
// Keys come in both spellings and a module's type as a name or a number; type 2 is written back as
// Max. Endless has no initial amount and so starts at 0.
constexpr auto catalogText = R"({"DefinitionList": [
    {"ID": "Coin", "InitialAllocation": 500, "Modules": [{"Type": "Min", "Value": 0}]},
    {"id": "Energy", "initialAllocation": 2, "modules": [{"Type": 2, "Value": 5}, {"Type": "Accumulation", "Rate": 30}]},
    {"ID": "Crumb", "InitialAllocation": 4},
    {"ID": "Endless"}]})";
constexpr auto inventoryPath = "p1/inventory.data", catalogPath = "p1/catalog.data";
constexpr int most = std::numeric_limits<int>::max();

using Changes = std::vector<std::pair<std::string, int>>;

struct Inventory : testing::Test {
    TemporaryFolder folder;
    UnencryptedFileSystem files{folder.path};
    DateTime now = DateTime::FromEpochSeconds(1'000'000);
    std::optional<OfflineInventoryProvider> provider;
    std::optional<ItemManager> items;
    std::string logged, heard;
    // The sink writes to logged, which is therefore declared before it. The former sink is kept to
    // be put back by the destructor.
    LogSink before = SetLogSink([this](LogLevel level, const std::string& text) {
        if (level >= LogLevel::Warn) logged += text + "\n";
    });

    Inventory() {
        DebugManager::Initialise(
            ConfigurationBuilder().AddAppender("Console", {}).AttachAppenderToRoot("Console").BuildXml());
    }
    ~Inventory() override { SetLogSink(before); }

    // The manager goes first because it was built on the provider that is replaced next. The clock
    // is set before loading, and the listener is added after it, so heard holds no changes from
    // the loading itself.
    void Start(const std::string& player = "p1") {
        items.reset();
        provider.emplace(player, files, [] { return catalogText; });
        provider->deviceTime = [this] { return now; };
        items.emplace(*provider).LoadStoredData();
        items->InventoryChanged.Add(this, [this](const std::string& id, int previous) {
            heard += fmt::format("{} {} to {}; ", id, previous, items->GetQuantity(id));
        });
    }
    void Write(const std::string& path, const std::string& text) { ASSERT_TRUE(files.SaveFile(path, text)); }
    Json Stored() { return ParseJson(*files.LoadFile(inventoryPath)); }
    // Gives one coin; true if the transaction was performed, so a receipt that was paid before
    // gives false.
    bool Pay(const std::string& receipt) {
        return items->NewTransaction().Give("Coin", 1).WithReceipt(receipt).TryPerform().has_value();
    }
};
}

// ---- Transactions ----

TEST_F(Inventory, AppliesATransactionAsAWholeOrNotAtAll) {
    // Gives and takes of one item are netted: 5 given and 3 taken are stored as +2. An item
    // without a minimum stops at 0, and what is stored is the real change: taking 10 of 4 crumbs
    // stores 4. Of several errors all are reported and nothing is changed. The last case sums to 2
    // × 2147483647, so the total has to be computed in more than an int.
    struct Case {
        Changes gives, takes;
        std::string heard, pending, errors;
    } cases[] = {
        {{{"Coin", 5}}, {{"Coin", 3}}, "Coin 500 to 502; ", R"({"+":{"Coin":2},"-":{}})", ""},
        {{{"Coin", 3}}, {{"Coin", 3}}, "Coin 500 to 500; ", R"({"+":{"Coin":0},"-":{}})", ""},
        {{{"Crumb", 1}}, {{"Coin", 9}}, "Coin 500 to 491; Crumb 4 to 5; ", R"({"+":{"Crumb":1},"-":{"Coin":9}})", ""},
        {{}, {{"Crumb", 10}}, "Crumb 4 to 0; ", R"({"+":{},"-":{"Crumb":4}})", ""},
        {{{"Crumb", -7}}, {}, "Crumb 4 to 0; ", R"({"+":{"Crumb":-4},"-":{}})", ""},
        {{}, {{"Endless", 1}}, "", "", ""},
        {{{"Crumb", 1}, {"Gem", 1}},
         {{"Coin", 501}},
         "",
         "",
         "Error changing Coin amount: Player has 500 of this item and taking 501 would make it fall behind minimum "
         "allowed value of 0; Item Gem is undefined"},
        {{{"Energy", 4}},
         {},
         "",
         "",
         "Error changing Energy amount: Player has 2 of this item and adding 4 would exceed maximum allowed value of "
         "5"},
        {{{"Crumb", most}, {"Crumb", most}},
         {},
         "",
         "",
         "Error changing Crumb amount: Player has 4 of this item and adding 4294967294 would exceed maximum allowed "
         "value of 2147483647"},
    };
    for (const Case& each : cases) {
        (void)files.DeleteFile(inventoryPath);
        Start();
        // A new player's initial amounts are pending transactions too. Counting them first shows
        // whether the case added one of its own.
        const std::size_t allocations = Stored()["Transactions"].size();
        auto transaction = items->NewTransaction();
        for (auto& [id, quantity] : each.gives) transaction.Give(id, quantity);
        for (auto& [id, quantity] : each.takes) transaction.Take(id, quantity);
        auto result = transaction.TryPerform();
        EXPECT_EQ(result ? "" : fmt::format("{}", fmt::join(result.error(), "; ")), each.errors);
        // A transaction can be tried once, whether it succeeded or not.
        EXPECT_FALSE(transaction.TryPerform());
        // Emptied here, so that the next case hears just its own changes.
        EXPECT_EQ(std::exchange(heard, ""), each.heard);
        const Json pending = Stored()["Transactions"];
        EXPECT_EQ(pending.size() > allocations ? PrintJson(pending.back()) : "", each.pending);
    }
}

TEST_F(Inventory, PaysEachOfTheLatestReceiptsOnceAlsoAfterARestart) {
    Start();
    EXPECT_TRUE(Pay("purchase:first"));
    // Together with the purchase these are 200 receipts, as many as are remembered.
    for (int reward = 1; reward < 200; ++reward) EXPECT_TRUE(Pay(fmt::format("reward:{}", reward)));
    Start();
    EXPECT_FALSE(Pay("purchase:first"));
    // The 201st receipt pushes out the oldest, the purchase, so the list now begins with reward:1.
    EXPECT_TRUE(Pay("reward:200"));
    EXPECT_EQ(Stored()["Receipts"].front(), "reward:1");
    // 500 initial coins, 200 payments before the restart and one after it.
    EXPECT_EQ(items->GetQuantity("Coin"), 701);

    // So many unsent changes are summed up, but for the payments that another device may make as well.
    for (int change = 0; change < 100; ++change) EXPECT_TRUE(Pay(""));
    const auto& pending = items->GetInventoryState().Transactions;
    EXPECT_LE(pending.size(), InventoryState::receiptsKept + InventoryState::unsentKept);
    // Summing up must not change the total: the initial 500 and the 301 payments are all in the
    // pending changes.
    EXPECT_EQ(NetChanges(pending)["Coin"], 801);
}

TEST_F(Inventory, GrowsWithTheClockKeepsItsProgressAndNeverShrinks) {
    Start();
    auto next = [&] {
        return items->FetchDefinition("Energy")->TimeToNextIncrement(*items->GetInventoryState().Find("Energy"), now);
    };
    auto pass = [&](std::chrono::minutes time) {
        now = now + time;
        items->HandleUpdate(0);
    };
    // At one energy in 30 minutes, 75 minutes give two, and 15 minutes of progress remain.
    pass(75min);
    EXPECT_TRUE(items->NewTransaction().Give("Energy", 0).TryPerform());
    EXPECT_TRUE(items->NewTransaction().Take("Energy", 1).TryPerform());
    // Neither giving 0 nor taking 1 may reset the timer: of the 30 minutes 15 are over, so 15 are
    // left.
    EXPECT_EQ(next(), 15min);
    // Ten hours would give far more, but the maximum is 5, and at the maximum there is no next
    // increment.
    pass(10h);
    EXPECT_EQ(next(), std::nullopt);
    EXPECT_TRUE(items->NewTransaction().Take("Energy", 1).TryPerform());
    // Leaving the maximum starts a full 30 minutes; the time spent there doesn't count.
    EXPECT_EQ(next(), 30min);
    // The clock is set back by two days. Nothing more is heard, so the amount stays at 4.
    pass(-48h);
    EXPECT_EQ(heard, "Energy 2 to 4; Energy 4 to 4; Energy 4 to 3; Energy 3 to 5; Energy 5 to 4; ");
}

// ---- The files ----

TEST_F(Inventory, ReadsAndRepairsAFileOfTheFirstRelease) {
    Write(inventoryPath, R"({"ItemList": [
        {"Quantity": -3, "modulesMeta": [], "DefinitionID": "Coin"},
        {"Quantity": 1, "modulesMeta": [{"Type": "Accumulation", "TimerStartTimestamp": 998000}], "DefinitionID": "Energy"},
        {"Quantity": 7, "DefinitionID": "Retired"}],
        "Transactions": [{"+": {"Retired": 7}, "-": {}}]})");
    Start();
    // The timer started 2000 seconds before now, a little over 33 minutes, which adds one to the
    // stored 1. The file keeps the 1 and its timer, as the growth is computed when asked for.
    EXPECT_EQ(items->GetQuantity("Energy"), 2);
    // Coin is raised from -3 to its minimum of 0, and the repair is pending as +3. Retired is in
    // no catalog but is kept with its change. Crumb was not listed and gets its initial 4 as a
    // pending change, while Endless at 0 needs none.
    EXPECT_EQ(PrintJson(Stored()),
              R"({"ItemList":[{"Quantity":0,"modulesMeta":[],"DefinitionID":"Coin"},{"Quantity":1,"modulesMeta":[)"
              R"({"Type":"Accumulation","TimerStartTimestamp":998000}],"DefinitionID":"Energy"},)"
              R"({"Quantity":7,"modulesMeta":[],"DefinitionID":"Retired"},)"
              R"({"Quantity":4,"modulesMeta":[],"DefinitionID":"Crumb"},)"
              R"({"Quantity":0,"modulesMeta":[],"DefinitionID":"Endless"}],"Transactions":[)"
              R"({"+":{"Retired":7},"-":{}},{"+":{"Crumb":4},"-":{}},{"+":{"Coin":3},"-":{}}]})");
    // The catalog is stored in one spelling, whatever it was read in: here the entry that had
    // small letters and a type 2.
    EXPECT_EQ(PrintJson(ParseJson(*files.LoadFile(catalogPath))["DefinitionList"][1]),
              R"({"Modules":[{"Value":5,"Type":"Max"},{"Rate":30,"Type":"Accumulation"}],"ID":"Energy",)"
              R"("InitialAllocation":2})");
}

TEST_F(Inventory, SetsEveryDamagedFileAsideAndStartsWithoutIt) {
    const std::string damaged[] = {
        "",
        "null",
        R"({"ItemList": [{"Quan)",
        R"({"level": 5})",
        R"({"ItemList": [{"DefinitionID": "Coin", "modulesMeta": [{}]}], "DefinitionList": [{"ID": "A", "Modules": [{}]}]})",
    };
    // The files set aside in earlier rounds stay, so each round has to use the next number, from 1
    // to 5.
    for (int number = 1; const std::string& text : damaged) {
        for (std::string path : {inventoryPath, catalogPath}) Write(path, text);
        Start();
        EXPECT_EQ(items->GetQuantity("Coin"), 500) << text;
        for (std::string path : {inventoryPath, catalogPath}) {
            EXPECT_EQ(files.LoadFile(fmt::format("{}.unreadable-{}", path, number)), text);
            EXPECT_TRUE(logged.contains(path + " is damaged"));
        }
        // Cleared so that each round has to report its own damage.
        logged.clear();
        ++number;
    }
}

TEST_F(Inventory, ReportsARateOfZeroAndKeepsTheItem) {
    // Without a Rate it is 0, which would give no time to the next increment. The item must keep
    // its 3 through the hour below.
    Write(catalogPath,
          R"({"DefinitionList": [{"ID": "A", "InitialAllocation": 3, "Modules": [{"Type": "Accumulation"}]}]})");
    Start();
    now = now + 1h;
    EXPECT_EQ(items->GetQuantity("A"), 3);
    EXPECT_TRUE(logged.contains("Rate must be positive"));
}

TEST_F(Inventory, PaysNoReceiptThatTheDiskRefusesAndKeepsOtherChangesUntilItTakesThem) {
    Start();
    const std::string player = files.GetPath("p1"), away = files.GetPath("away");
    std::filesystem::rename(player, away);
    // The folder is now a link to itself, while the real one waits under another name with its
    // files intact.
    std::filesystem::create_symlink("p1", player);  // nothing can be written
    // A payment has to be on the disk before it counts, or a restart could pay the receipt again.
    // Other changes, like the one below, go on in memory.
    EXPECT_FALSE(Pay("reward:1"));
    EXPECT_TRUE(items->NewTransaction().Take("Coin", 100).TryPerform());
    EXPECT_EQ(heard, "Coin 500 to 400; ");

    std::filesystem::remove(player);
    std::filesystem::rename(away, player);
    // The file still says 500. Loading it must not undo the change that has not been saved yet.
    items->LoadStoredData();
    // Enough time passes for another attempt at saving; the restart that follows reads the 400
    // from the disk.
    items->HandleUpdate(10);
    Start();
    EXPECT_EQ(items->GetQuantity("Coin"), 400);
    // The refused receipt was not used up, so it can be paid now.
    EXPECT_TRUE(Pay("reward:1"));
}

TEST_F(Inventory, NeverOverwritesAFileThatItCouldNotRead) {
    ASSERT_TRUE(files.CreateDirectory("p1"));
    std::filesystem::create_symlink("inventory.data", files.GetPath(inventoryPath));  // reading fails, renaming doesn't
    Start();
    // Works in memory although nothing can be stored, while the payment below needs the file and
    // is refused.
    EXPECT_TRUE(items->NewTransaction().Take("Coin", 100).TryPerform());
    EXPECT_FALSE(Pay("reward:1"));
    EXPECT_TRUE(std::filesystem::is_symlink(files.GetPath(inventoryPath)));
}

TEST_F(Inventory, HandsWhatWasCollectedBeforeTheLoginToTheFirstPlayerOnly) {
    Start("");
    EXPECT_TRUE(Pay("reward:1"));
    // These ids would lead to another folder than one of the player's own, so nothing may be
    // stored for them and the payment fails.
    for (auto id : {"../p1", "a/b", "a\\b", "..", "."}) {
        Start(id);
        EXPECT_FALSE(Pay("reward:2")) << id;
    }
    // The two files from the start without a player are still the only ones.
    EXPECT_EQ(FileSystem::GetAllFilesRecursively(folder.path)->size(), 2u);
    Start("p1");
    // The 500 initial coins and the one collected before the login. The second player below gets
    // the initial amount alone.
    EXPECT_EQ(items->GetQuantity("Coin"), 501);
    Start("p2");
    EXPECT_EQ(items->GetQuantity("Coin"), 500);
}

// ---- Merging ----

TEST_F(Inventory, ReplaysPendingChangesOnTheIncomingAmounts) {
    const auto catalog = OfflineInventoryProvider::Parse<CatalogState>(catalogText);
    // The incoming amount is empty if the item isn't listed there. With 100 incoming, -30 and +50
    // give 120. Limits hold as well: energy 4 + 3 stops at its maximum of 5, and a coin amount at
    // the largest int doesn't overflow. Endless is not summed, the larger value wins; adding its
    // two would not fit in an int.
    struct Case {
        std::string id;
        std::optional<int> incoming;
        int own;
        std::vector<int> changes;
        int merged;
    } cases[] = {
        {"Coin", 100, 0, {-30, 50}, 120},
        {"Coin", 20, 0, {-30, 50}, 40},  // the give pays the shortfall first
        {"Coin", 20, 0, {-30}, 0},
        {"Coin", most, 0, {50}, most},
        {"Coin", {}, 550, {500, 50}, 550},
        {"Coin", {}, 550, {50}, 550},  // the initial amount was not listed, and the server has none
        {"Energy", 4, 0, {3}, 5},
        {"Endless", 1'800'000'900, 1'800'000'600, {1'800'000'600}, 1'800'000'900},
        {"Endless", 1'800'000'100, 1'800'000'600, {1'800'000'600}, 1'800'000'600},
    };
    for (const Case& each : cases) {
        InventoryState local{.ItemList = {{each.id, each.own}}};
        for (int change : each.changes) local.AddPending(PendingTransaction::Of(each.id, change));
        std::vector<ItemInstance> incoming;
        if (each.incoming) incoming.push_back({each.id, *each.incoming});
        // The third member names the items whose larger amount is taken instead of replaying the
        // changes.
        InventoryState merged = InventoryRules{catalog, now, {"Endless"}}.MergeState(incoming, local);
        // The difference of the addresses is the index of the case, which works because each is a
        // reference into the array.
        EXPECT_EQ(merged.FindOrAdd(each.id).RawQuantity, each.merged) << "case " << &each - cases;
    }
}

TEST_F(Inventory, KeepsTheOwnTimerOnlyOfAnItemThatWasChangedHere) {
    const auto catalog = OfflineInventoryProvider::Parse<CatalogState>(catalogText);
    InventoryState local{.ItemList = {{"Energy", 1, {{999'900}}}}};
    // Takes local by reference, so the second call sees the change that is added in between.
    auto mergedTimer = [&] {
        return InventoryRules{catalog, now}.MergeState({{"Energy", 2, {{999'800}}}}, local).ItemList[0].TimerStart();
    };
    EXPECT_EQ(mergedTimer(), 999'800u);
    local.AddPending(PendingTransaction::Of("Energy", -1));
    // With a pending change the own timer counts, 999'900; without one the incoming 999'800 was
    // taken.
    EXPECT_EQ(mergedTimer(), 999'900u);
}
