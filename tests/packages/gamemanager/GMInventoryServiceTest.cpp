/*
 * Checks that item amounts agree on the devices and the server whatever happens to the patches
 * between them. A transaction changes a device's amounts at once and stays pending until a patch
 * has carried it up; Settle awaits that, and Load merges in the server's state. Trouble is queued
 * on the server before the change that it should hit, and Calm ends it and brings the device back
 * online. New accounts hold 2000 coins, where the expected sums begin. The last tests cover items
 * whose quantity is the time they end, and the links that the client follows.
 */
#include "DevicesTest.h"
#include "packages/CommunicationServices/Http/HttpResponse.h"

namespace {
constexpr auto patchRoute = "PATCH /inventory";
constexpr int allTries = 3;  // the client repeats a call that gets no answer

struct Purse : DevicesTest::Device {
    GMInventoryService& Service() { return game->InventoryService; }
    // Looks the manager up at each use, so it stays right after Launch has replaced the game.
    ItemManager* operator->() { return &Service().Provider().Items; }
    int Coins() { return (*this)->GetQuantity("Coin"); }
    std::size_t Pending() { return (*this)->GetInventoryState().Transactions.size(); }
    void Earn(int coins, const std::string& receipt = "") {
        EXPECT_TRUE((*this)->NewTransaction().Give("Coin", coins).WithReceipt(receipt).TryPerform());
    }
    // The path contains the current player's id, so it changes with SwitchTo or Reset. Take it
    // beforehand to find the former file.
    std::string File() { return folder.path + "/" + game->Id() + "/inventory.data"; }
};

struct InventoryClient : DevicesTest {
    Purse phone, tablet;

    void Settle(Purse& device) { Await(device->WaitForPendingTransactionsCompleteAsync()); }
    void StartOffline(Purse& device) {
        Launch(device);
        // Launch has made a new service, so its content is set again each time, before
        // BuildInventory uses it.
        device.Service().content.defaultCatalog = [] {
            return *UnencryptedFileSystem("data").LoadFile("Inventory/catalog.data.json");
        };
        device.Service().content.timeLimitedItems = {"InfiniteLives"};
        Await(device.Service().BuildInventory());
        Settle(device);
    }
    void Load(Purse& device) {
        Await(device->ReloadData());
        Settle(device);
    }
    void Start(Purse& device) {  // as the game does
        StartOffline(device);
        LogIn(device);
        Load(device);
    }
    void StartBoth() {  // on the phone's account
        Start(phone);
        Start(tablet);
        SwitchTo(tablet, phone.game->Id());
        Settle(tablet);
        server->TakeCalls();
    }
    void Earn(Purse& device, int coins, const std::string& receipt = "") {
        device.Earn(coins, receipt);
        Settle(device);
    }
    int ServerCoins(const std::string& player) {
        return server->With([&](World& world) {
            auto sql = Sql("SELECT quantity FROM inventory_items WHERE item = 'Coin' AND player = ?");
            return world.db.Value<int>(sql, player).value_or(-1);
        });
    }
    int ServerCoins() { return ServerCoins(phone.game->Id()); }
    std::string PathOf(const char* document) { return "/inventory/" + phone.game->Id() + "/" + document; }
    // After a call without an answer a device counts as offline for a while.  Its next frame notices the change.
    void EndTroubles(Purse& device) {
        server->With([](World& world) { world.troubles.clear(); });
        // No call is made: this made-up response tells the device that the network works again.
        HttpResponse answered;
        answered.NetworkSuccess = true;
        device.connectivity->HandleUpdate(0);
        device.connectivity->ProcessResponse({}, &answered, 0);
    }
    void Calm(Purse& device) {
        EndTroubles(device);
        // This is the next frame, in which the device notices that it is online. Only then can
        // Settle wait for patches that were held up.
        device.connectivity->HandleUpdate(0);
        Settle(device);
    }
    // A patch must be on its way, or the loop doesn't end. The log is emptied as it is read, so
    // later checks won't find this patch.
    void UntilPatchArrives() {
        while (TakeCalls(patchRoute).empty()) Frame();
    }
    // The patch is applied, but the device has not learnt that yet.
    void EarnUnconfirmed(int coins, const std::string& receipt = "") {
        server->Add({.route = patchRoute, .times = 1000, .loseAnswer = true});
        Earn(phone, coins, receipt);
        EndTroubles(phone);
        EXPECT_GT(phone.Pending(), 0u);
    }
};
}

TEST_F(InventoryClient, SendsWhatWasPlayedBeforeTheLoginAndThenOnePatchForEachBurst) {
    StartOffline(phone);
    Earn(phone, -300);
    EXPECT_TRUE(server->TakeCalls().empty());
    server->Add({.route = "GET /inventory/", .seconds = 0.5});  // what was played is to be sent meanwhile
    LogIn(phone);
    Load(phone);
    EXPECT_EQ(TakeCalls("GET " + PathOf("definitions")).size(), 1u);
    // The initial 2000 less the 300 spent offline: the login must not replace offline play with
    // the server's amounts.
    EXPECT_EQ(ServerCoins(), 1700);
    EXPECT_EQ(ToJson(phone->GetCatalogState()),
              ToJson(OfflineInventoryProvider::Parse<CatalogState>(*phone.Service().content.defaultCatalog())));

    server->TakeCalls();
    // The rewards are given without awaiting anything between them, so they gather in one patch.
    // It carries the resulting amount, 1700 + 100 = 1800, not the single rewards, and the receipts
    // stay on the device.
    for (int reward = 0; reward < 100; ++reward) phone.Earn(1, fmt::format("reward:{}", reward));
    Settle(phone);
    const std::vector<Call> patches = TakeCalls(patchRoute);
    ASSERT_EQ(patches.size(), 1u);
    EXPECT_TRUE(patches[0].Body.starts_with(
        R"({"version":2,"items":[{"itemId":"Coin","quantity":1800,"accumulationTimerStart":null},)"));
    EXPECT_FALSE(patches[0].Body.contains("reward"));
    EXPECT_EQ(phone.Pending(), 0u);
    EXPECT_TRUE(phone->HasReceipt("reward:0"));
    EXPECT_EQ(warnings, std::vector<std::string>());
}

TEST_F(InventoryClient, EndsWithTheSumOfWhatTwoGamesDidWhateverGoesWrong) {
    StartBoth();
    const std::string version = "GET " + PathOf("version"), items = "GET " + PathOf("items");
    // With loseAnswer the server applies the patch but its answer is lost; with gone the patch
    // never arrives. The device sees no answer in either case, yet must not count the first twice
    // or lose the second.
    const std::vector<Trouble> rounds[] = {
        {},
        {{.route = patchRoute, .seconds = 0.1}},
        {{.route = patchRoute, .loseAnswer = true}},  // its repetition gets a 409
        {{.route = patchRoute, .times = allTries, .loseAnswer = true}},
        {{.route = patchRoute, .times = allTries, .status = 504, .loseAnswer = true}},
        {{.route = patchRoute, .times = allTries, .status = 503}},
        {{.route = patchRoute, .times = allTries, .gone = true}},
        {{.route = patchRoute, .cut = true}},
        {{.route = patchRoute, .status = 200, .body = "{}"}},
        {{.route = patchRoute, .status = 204}},
        {{.route = patchRoute, .times = 1000, .status = 409}},
        {{.route = version, .times = allTries, .status = 500}},  // the patch is outdated, and gets a 409
        {{.route = items, .times = allTries, .status = 500}},
        {{.route = items, .status = 200, .body = R"({"version": 99})"}},
        {{.route = items, .status = 200, .body = R"({"version": 0, "items": []})"}},  // a stale answer
        {{.route = items,
          .status = 200,
          .body = R"({"version": 99, "items": [{"itemId": "Coin"}, {"itemId": "Coin"}]})"}},
    };
    int sum = 2000;
    for (const auto& troubles : rounds) {
        for (auto [device, coins] : {std::pair(&phone, 100), std::pair(&tablet, -7)}) {
            for (const Trouble& trouble : troubles) server->Add(trouble);
            Earn(*device, coins);
            sum += coins;
            Calm(*device);
        }
        // A change of 0 makes each device synchronise once more. The phone goes first and can miss
        // what the tablet sends after it, hence the load. Each round adds 100 - 7 = 93, so the
        // first ends at 2093.
        for (Purse* device : {&phone, &tablet}) Earn(*device, 0);
        Load(phone);
        EXPECT_EQ((std::vector{phone.Coins(), tablet.Coins(), ServerCoins()}), std::vector(3, sum))
            << "round " << &troubles - rounds;
    }
}

TEST_F(InventoryClient, ConfirmsAPatchWhoseAnswerWasLostAtTheNextChangeOrStart) {
    Start(phone);
    EarnUnconfirmed(100);
    // The version can't be asked for either, so the device must learn in another way that its 100
    // arrived. The sum is 2000 + 100 + 10; counting the patch twice would give 2210.
    server->Add({.route = "GET " + PathOf("version"), .times = allTries, .status = 500});
    Earn(phone, 10);
    Calm(phone);
    EXPECT_EQ(ServerCoins(), 2110);

    EarnUnconfirmed(1000, "purchase:1");
    StartOffline(phone);
    Earn(phone, 5);  // the server is ahead only by this device's own patch, so it doesn't win
    Start(phone);
    EXPECT_EQ(phone.Coins(), 3115);
    EXPECT_EQ(ServerCoins(), 3115);
}

TEST_F(InventoryClient, KeepsAChangeThatIsMadeWhileAMergedPatchIsUnderWay) {
    StartBoth();
    Earn(tablet, 500);
    server->TakeCalls();
    secondsOfFrame = 0.005;
    server->Add({.route = patchRoute, .seconds = 0.3});
    phone.Earn(20);
    UntilPatchArrives();
    // The tablet's 500 is already merged, 2000 + 500 + 20, while the server still holds back the
    // answer. The 1 earned now isn't in that patch and must follow in another.
    EXPECT_EQ(phone.Coins(), 2520);
    phone.Earn(1);
    Load(phone);  // nor does a load disturb it
    EXPECT_EQ(phone.Coins(), 2521);
    EXPECT_EQ(ServerCoins(), 2521);
    EXPECT_EQ(phone.Pending(), 0u);
}

TEST_F(InventoryClient, KeepsWhatWasPlayedOfflineWhileAnotherDeviceHasMovedOn) {
    StartBoth();
    StartOffline(phone);
    Earn(phone, 30, "reward:1");  // which the save marks as paid
    Earn(phone, -100);
    Earn(tablet, -500);
    Start(phone);
    // The tablet has left the server at 1500, and the phone brings its own 30 - 100 on top: 1430.
    EXPECT_EQ(std::pair(phone.Coins(), ServerCoins()), std::pair(1430, 1430));
}

TEST_F(InventoryClient, KeepsAChangeThatDidNotArriveThoughOthersHaveMadeTheSame) {
    StartBoth();
    // Both devices earn the same 55, so an equal amount on the server doesn't prove whose patch
    // arrived. The tablet's answer comes through in the first round and is lost in the second.
    // Each round adds 110, which makes 2220.
    for (bool areAnswersLost : {false, true}) {
        server->Add({.route = patchRoute, .times = 1000, .gone = true});
        Earn(phone, 55);
        EndTroubles(phone);
        if (areAnswersLost) server->Add({.route = patchRoute, .times = 1000, .loseAnswer = true});
        Earn(tablet, 55);
        EndTroubles(tablet);
        for (Purse* device : {&phone, &tablet, &phone}) Calm(*device), Load(*device);
    }
    EXPECT_EQ(ServerCoins(), 2220);
}

TEST_F(InventoryClient, KeepsAChangeThatNeverArrivedThoughItsDeviceHasGotAnotherId) {
    StartBoth();
    std::vector<SentPatch> notes;
    for (Purse* device : {&phone, &tablet}) {
        GMInventoryProvider& provider = device->Service().Provider();
        // Both devices write to and read from one list, as if it were a place that they share. The
        // comma expression stores the note and then reports success.
        provider.noteForAll = [&](const SentPatch& copy) { return notes.push_back(copy), true; };
        provider.fetchNotes = [&] {
            TaskSource<std::optional<std::vector<SentPatch>>> answer;
            answer.Finish(notes);
            return answer.task;
        };
    }
    Earn(phone, 1);
    for (const char* id : {"this device", "a copy of it"}) {
        // The two lost patches go out under different device ids, so the id alone can't tell the
        // phone which are its own. Both must still be counted: 2000 + 1 + 500 + 500 + 30 = 3031.
        phone.Service().Provider().deviceId = [id] { return id; };
        server->Add({.route = patchRoute, .times = 1000, .gone = true});
        Earn(phone, 500);
        EndTroubles(phone);
    }
    Earn(tablet, 30);
    Load(phone);
    EXPECT_EQ(std::pair(phone.Coins(), ServerCoins()), std::pair(3031, 3031));
}

TEST_F(InventoryClient, CountsAPatchOnceThatArrivesAfterTheGameHasGivenItUp) {
    Start(phone);
    server->TakeCalls();
    // The server logs these patches although they have no effect. That lets the test send the same
    // body by hand once the game has given it up. Counting the 500 twice would give 3010 instead
    // of 2510.
    server->Add({.route = patchRoute, .times = allTries, .gone = true});
    Earn(phone, 500);
    InventoryModel late;
    FromJson(ParseJson(TakeCalls(patchRoute).front().Body), late);
    Calm(phone);
    (void)Await(phone.Service().Server.PatchInventory(late));
    Earn(phone, 10);
    EXPECT_EQ(std::pair(phone.Coins(), ServerCoins()), std::pair(2510, 2510));
}

TEST_F(InventoryClient, DoesNotRepeatWhatTheServerHasRefused) {
    Start(phone);
    server->Add({.route = patchRoute, .times = allTries, .status = 422});
    Earn(phone, 100);
    Calm(phone);
    server->TakeCalls();
    Earn(phone, 10);
    // The refused patch set the coins to 2100, and that amount must not go out again. The 100
    // isn't lost, though: it goes up within the next amount, 2000 + 100 + 10.
    for (const Call& patch : TakeCalls(patchRoute)) EXPECT_FALSE(patch.Body.contains("2100"));
    EXPECT_EQ(ServerCoins(), 2110);
}

TEST_F(InventoryClient, NeverSendsInitialAmountsInPlaceOfThoseThatItsFileHasLost) {
    // The file is cut short, is valid JSON without items, or has lost only its coins because their
    // entry bears another name.
    const std::function<std::string(std::string)> damages[] = {
        [](std::string text) { return text.substr(0, 10); },
        [](std::string) { return R"({"ItemList": []})"; },
        [](std::string text) { return text.replace(text.find("Coin"), 4, "Cxin"); },
    };
    Start(phone);
    int coins = 2000;
    for (const auto& damage : damages) {
        Earn(phone, 700);
        const UnencryptedFileSystem files(phone.folder.path + "/" + phone.game->Id());
        ASSERT_TRUE(files.SaveFile("inventory.data", damage(*files.LoadFile("inventory.data"))));
        StartOffline(phone);
        Earn(phone, -100);
        Start(phone);
        // Each round adds 700 before the damage and takes 100 offline after it. The device can't
        // know its true amount then, so the server's must be kept and only the -100 applied.
        coins += 600;
        EXPECT_EQ(std::pair(phone.Coins(), ServerCoins()), std::pair(coins, coins));
    }
}

TEST_F(InventoryClient, GivesAServerThatHasLostItsDataTheAmountsBack) {
    Start(phone);
    Earn(phone, 700);
    server->With([](World& world) {
        world.db.Run("DELETE FROM inventories");
        world.db.Run("DELETE FROM inventory_items");
    });
    // The server has no rows left, so this patch must restore the full 2000 + 700 + 10, not just
    // the last 10.
    Earn(phone, 10);
    EXPECT_EQ(std::pair(phone.Coins(), ServerCoins()), std::pair(2710, 2710));
}

TEST_F(InventoryClient, KeepsTheShippedCatalogueWhenTheServersIsEmpty) {
    StartOffline(phone);
    LogIn(phone);
    // An empty catalogue must not replace the shipped one, or Coin would be unknown to the change
    // below.
    server->Add({.route = "GET " + PathOf("definitions"), .status = 200, .body = R"({"items": []})"});
    Load(phone);
    Earn(phone, 10);
    EXPECT_EQ(phone.Coins(), 2010);
}

TEST_F(InventoryClient, NeverCarriesItemsFromOneAccountToAnother) {
    Start(phone);
    Earn(phone, 700);
    StartOffline(tablet);  // it has no account of its own yet
    Earn(tablet, 55);
    // The account's items can't be read yet. Until they can, the tablet shows the initial 2000 and
    // not the 2055 that it had before the switch.
    server->Add({.route = "GET /inventory", .times = 1000, .status = 500});
    SwitchTo(tablet, phone.game->Id());
    Settle(tablet);
    EXPECT_EQ(tablet.Coins(), 2000);
    Calm(tablet);
    Load(tablet);
    EXPECT_EQ(tablet.Coins(), 2700);

    Purse other;
    Start(other);
    secondsOfFrame = 0.005;
    server->TakeCalls();
    server->Add({.route = patchRoute, .seconds = 0.3});
    tablet.Earn(1);
    UntilPatchArrives();
    // The patch for the phone's account is still unanswered here. The 10 earned next belong to the
    // other account, making 2010, and the 1 is found again on return, making 2701.
    SwitchTo(tablet, other.game->Id());  // before the answer
    Earn(tablet, 10);
    EXPECT_EQ(ServerCoins(other.game->Id()), 2010);
    SwitchTo(tablet, phone.game->Id());
    Settle(tablet);
    EXPECT_EQ(tablet.Coins(), 2701);

    const std::string file = tablet.File();
    tablet.game->Reset();
    Settle(tablet);
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(tablet.Coins(), 2000);
}

TEST_F(InventoryClient, KeepsEitherSideAfterARelink) {
    Start(phone);
    Earn(phone, 700);
    Start(tablet);
    Earn(tablet, 55);
    // Copied before the switch replaces the tablet's items. It holds 2055, which at the end takes
    // the place of the server's 2700.
    const InventoryState own = tablet->GetInventoryState();
    const std::string formerId = tablet.game->Id(), formerFile = tablet.File();
    SwitchTo(tablet, phone.game->Id());

    tablet.Service().SwitchPlayerWithRemoteState(formerId,
                                                 *Await(tablet.Service().Server.GetRemoteInventory()).Inventory);
    EXPECT_EQ(tablet.Coins(), 2700);
    EXPECT_FALSE(std::filesystem::exists(formerFile));

    Await(tablet.Service().UseLocalStateWithRemotePlayer(own));
    Settle(tablet);
    EXPECT_EQ(ServerCoins(), 2055);
}

TEST_F(InventoryClient, MovesTheEndsThatWereReckonedByAWrongClock) {
    constexpr int now = 1'800'000'000, day = 86'400, year = 365 * day;  // the right time
    const struct {
        const char* what;
        int agreed, end, movedBy, expected;
    } cases[] = {
        {"a year ahead", 0, now + year + 600, -year, now + 600},
        {"a year ahead, and over", 0, now + year - 9, -year, now - 9},
        {"a year ahead, but only after it was won", 0, now + 600, -year, now + 600},
        {"a day back", 0, now - day + 600, day, now + 600},
        {"a day back, added to what was over", now - 3600, now - 3000, day, now + 600},
        {"a day back, added to what still runs", now + 3600, now + 4200, day, now + 4200},
        {"nothing was added", now + 3600, now + 3600, day, now + 3600},
    };
    // The agreed end was settled with the server, and the other one was set offline after it. With
    // now - 3600 agreed and now - 3000 set, 600 seconds were added to something that was over, so
    // they run from now and give now + 600. An end that moving would spoil stays as it is: now +
    // 600 isn't set back by a year, nor is now + 4200 moved on by a day.
    for (const auto& each : cases) {
        Purse device;
        auto set = [&](int end) {
            const int before = device->GetQuantity("InfiniteLives");
            // Transactions work by difference, so the wanted end is reached by giving what is
            // lacking.
            EXPECT_TRUE(device->NewTransaction().Give("InfiniteLives", end - before).TryPerform());
        };
        Start(device);
        if (each.agreed) set(each.agreed);
        Settle(device);
        StartOffline(device);
        if (each.end != each.agreed) set(each.end);
        device.Service().Provider().MoveEnds(each.movedBy, now);
        EXPECT_EQ(device->GetQuantity("InfiniteLives"), each.expected) << each.what;
    }
}

TEST_F(InventoryClient, AddsUpTheTimeThatEachDeviceWasGiven) {
    constexpr int now = 1'800'000'000, halfAnHour = 1800;
    StartBoth();
    for (Purse* device : {&phone, &tablet}) {  // the tablet has not heard of the phone's
        device->Service().Provider().gameTime = [] { return DateTime::FromEpochSeconds(now); };
        // The quantity is an end time, and adding two of them like coins would exceed a 32-bit
        // int. What must be added are the durations: twice 1800 seconds from the same moment give
        // now + 3600.
        EXPECT_TRUE((*device)->NewTransaction().Give("InfiniteLives", now + halfAnHour).TryPerform());
        Settle(*device);
    }
    Load(phone);
    EXPECT_EQ(phone->GetQuantity("InfiniteLives"), now + 2 * halfAnHour);
}

TEST_F(InventoryClient, AddsTimeOnceThoughTheOthersChangeTwiceBeforeItIsSent) {
    constexpr int now = 1'800'000'000, halfAnHour = 1800;
    StartBoth();
    // Keeps the tablet's change unsent while the phone makes two, so that each load merges it with
    // a newer server state. Its 1800 seconds must still count once, which makes 3 * 1800 in all.
    tablet.Service().Provider().isSettled = [](auto&) { return false; };
    for (Purse* device : {&tablet, &phone, &phone}) {
        device->Service().Provider().gameTime = [] { return DateTime::FromEpochSeconds(now); };
        const int end = (*device)->GetQuantity("InfiniteLives");
        // Time is added to an end that still runs, or else to now. From 0 this gives now + 1800,
        // and from now + 1800 it gives 1800 more.
        EXPECT_TRUE(
            (*device)->NewTransaction().Give("InfiniteLives", std::max(end, now) + halfAnHour - end).TryPerform());
        Settle(*device);
        Load(tablet);
    }
    EXPECT_EQ(tablet->GetQuantity("InfiniteLives"), now + 3 * halfAnHour);
}

TEST_F(InventoryClient, FollowsNoLinkThatLeadsAwayFromTheGameServer) {
    // Another subdomain, plain http, another port and a bare path: none of these is accepted as
    // the game server's address.
    for (std::string base : {"https://cdn.brevlin.test", "http://api.brevlin.test", "https://api.brevlin.test:8", ""}) {
        StartOffline(phone);
        LogIn(phone);
        Settle(phone);
        // Links that are already known would hide the test's own, which come with the definitions
        // queued below.
        phone.Service().Server.ForgetLinks();
        server->TakeCalls();
        const Json links = {{{"rel", "items"}, {"href", base + PathOf("items")}},
                            {{"rel", "version"}, {"href", base + PathOf("version")}}};
        server->Add({.route = "GET " + PathOf("definitions"),
                     .status = 200,
                     .body = PrintJson({{"items", {{{"itemId", "Coin"}}}}, {"links", links}})});
        warnings.clear();
        Load(phone);
        Earn(phone, 1);
        EXPECT_FALSE(phone.Service().Server.CanCall()) << base;
        // The one call is that for the definitions; following a link would add another.
        EXPECT_EQ(TakeCalls("GET /inventory").size(), 1u) << base;
    }
}
