// Days of a new player, who touches whatever is on the screen, in a game that is killed again and again.  `tools/weeks`
// lives on for weeks, with a server that has its troubles.
#include "CoinWeek.h"
#include "CuriousPlayer.h"
#include "TroubledServer.h"
#include "UnaskedPopups.h"
#include "Visit.h"
#include "engine/Screen.h"
#include "game/ChildGame.h"
#include "game/account/Phone.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/shop/purchases/IAPManager.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/iap/TestStore.h"

#include <fstream>

namespace {
// Time within a visit: its beginning plus the main loop's real time, cut to whole seconds. At a
// realTime of 19.9 it is 19 seconds after the beginning.
struct ClockOfVisit : ITimeProvider {
    explicit ClockOfVisit(std::int64_t begins) : begins(DateTime::FromEpochSeconds(begins)) {}
    DateTime UtcNow() override { return begins + std::chrono::seconds(std::int64_t(MainLoop::Current().realTime)); }
    const DateTime begins;
};

// Tells of every change of an amount once it is on the disk, and of every purchase: paid, and granted.
struct Bookkeeper : Tracked {
    explicit Bookkeeper(bool neverPays) : neverPays(neverPays) {}
    // Called after each of the player's actions. Until the items are ready, it only looks for
    // them. Then it tells once what is held, before it listens for changes, because the parent
    // checks the first change against that stock. From then on it keeps the receipts up to date
    // and tells of purchases.
    void Step() {
        if (items) {
            // Changes up to here have been told as they happened. A receipt that is the newest now
            // must not be named as the cause of a later gain.
            settledReceipt = NewestReceipt();
            return TellPurchases();
        }
        Ref<ItemManager> found = ServiceManager::Get<ItemManager>();
        if (!found || !found->IsReady()) return;
        items = found;
        settledReceipt = NewestReceipt();
        TellAll();
        items->InventoryLoaded.Add(this, &Bookkeeper::TellAll);
        items->InventoryChanged.Add(this, [this](const std::string& item, int before) {
            const int now = items->GetQuantity(item);
            if (!Grows(item))
                ChildGame::Parent().Say({{"item", item},
                                         {"from", before},
                                         {"to", now},
                                         {"cause", now > before ? Payer() : Front()},
                                         {"receipt", items->GetInventoryState().Transactions.back().Receipt}});
        });
    }
    static std::string Front() { return CuriousPlayer::NameOfFront(); }
    // As the receipt names it.  Those of hampers don't, but each kind of them has a popup of its own.
    std::string Payer() const {
        const std::string receipt = NewestReceipt();
        // Without a new receipt, or with one for a reward, what is in front says more about the
        // cause.
        if (receipt == settledReceipt || receipt.starts_with("reward")) return Front();
        const auto path = Split(receipt, "/events/");  // "https://.../events/race/3/race-1"
        // The example above gives "event race". A receipt without that path gives what stands
        // before its first colon, so "purchase:7" gives "purchase".
        return path.size() > 1 ? "event " + Split(path[1], "/").front() : Split(receipt, ":").front();
    }
    std::string NewestReceipt() const {
        const auto& receipts = items->GetInventoryState().Receipts;
        return receipts.empty() ? "" : receipts.back();
    }
    // Runs at the start and again whenever the inventory is loaded, so the parent takes stock anew
    // instead of booking the difference as a change.
    void TellAll() {
        Json amounts = Json::object();
        for (const ItemInstance& item : items->GetInventoryState().ItemList)
            if (!Grows(item.DefinitionID)) amounts[item.DefinitionID] = items->GetQuantity(item.DefinitionID);
        ChildGame::Parent().Say({{"held", amounts}});
    }
    void TellPurchases() {
        Ref<IAPManager> purchases = Project().IAPManager;
        if (!purchases) return;
        Ref<TestStore> store = Ref(&purchases->GetGameIapService().Store()).As<TestStore>();
        // Set anew on each call, since the store is only to be had once the purchases exist. Every
        // question to the player is then answered with a refusal.
        if (neverPays)
            store->askPlayer = [](const IapProduct&, const TestStore::Answered& answer) {
                answer(TestStore::Answer::Cancel);
            };
        // Ledger and receipts are gone through from the beginning each time, and TellOnce keeps
        // back what has been told.
        for (const TestStore::Entry& entry : store->Ledger())
            if (entry.isPaid) TellOnce("paid", "purchase:" + entry.transactionID);
        for (const std::string& receipt : items->GetInventoryState().Receipts)
            if (receipt.starts_with("purchase:")) TellOnce("granted", receipt);
    }
    void TellOnce(const std::string& what, const std::string& receipt) {
        // The key holds both words, so one receipt can be told as paid and later as granted. The
        // set lasts for this process only: a later visit tells the same again, which the parent's
        // sets absorb.
        if (told.insert(what + receipt).second) ChildGame::Parent().Say({{what, receipt}});
    }
    // Hearts and items that accumulate change with time and not only by bookings, so the books
    // leave them out.
    bool Grows(const std::string& item) const {
        const ItemDefinition* definition = items->FetchDefinition(item);
        return item == "Heart" || (definition && definition->Accumulation());
    }
    const bool neverPays;  // money
    Ref<ItemManager> items;
    std::string settledReceipt;  // what is paid under it has been told
    std::set<std::string> told;
};
}

// The child's side of Home::PlayFor: plays one visit by the order it was given and reports in JSON
// lines. It is disabled because it can do nothing without such an order.
TEST(Weeks, DISABLED_OneVisit) {
    Visit visit;
    FromJson(ChildGame::Order(), visit);
    // In place before the game is made, so that errors during its start are told, too.
    SetLogSink([](LogLevel level, const std::string& line) {
        if (level >= LogLevel::Error)
            ChildGame::Parent().Say({{"error", line}, {"isException", level == LogLevel::Fatal}});
    });
    ClockOfVisit clock(visit.begins);
    Bookkeeper books(visit.neverPays);
    Bot bot({.player = visit.player,
             .network = visit.network,
             .greetsNewPlayers = true,
             .hasFirstHour = true,
             .clock = &clock},
            false);
    bot.frame = 1 / 20.0f;  // a slow phone
    bot.game.Start();
    CuriousPlayer player(bot, visit.seed);
    UnaskedPopups unasked;
    for (float end = float(visit.seconds); bot.time < end && !bot.game.engine.input.quits;) {
        const float before = bot.time;
        player.Go();
        unasked.Follow();
        // Time in the launcher doesn't use up the visit: an action that took 2 seconds and ends
        // there moves the end by 2 seconds.
        if (bot.game.engine.scenes.ActiveName() == "LauncherScene") end += bot.time - before;
        books.Step();
        // The parent needs this line after every action: it moves the server's clock by it and
        // decides by it when to kill.
        ChildGame::Parent().Say({{"now", clock.UtcNow().ToEpochSeconds()},
                                 {"level", Project().Player ? Project().Player->ReachedLevel() : 0},
                                 {"begun", player.LevelsBegun()}});
    }
    // Only a visit that isn't killed gets here, so touches, diary and unasked popups are known for
    // whole visits only.
    ChildGame::Parent().Say(
        {{"touched", ToJson(player.Touched())}, {"diary", player.Diary()}, {"unasked", unasked.Visits()}});
    // Marked as an exception so that the parent counts it as a failure even while the server has
    // trouble.
    if (player.LevelsBegun() == 0)
        ChildGame::Parent().Say({{"error", fmt::format("nobody could play:\n{}\n{}", fmt::join(player.Diary(), "\n"),
                                                       Describe(bot.game.engine.Root()))},
                                 {"isException", true}});
    bot.game.engine.Quit();
    bot.Step();
}

namespace {
// What the running game says the player owns: level, items and saved data. OfPlayer reads the
// current services, so it needs a game that has started, and the result can be compared after that
// game is gone.
struct Belongings {
    static Belongings OfPlayer() {
        Belongings all = {.level = Project().Player->ReachedLevel(),
                          .save = Phone::Client().PlayerStateService.GetLocalData()["Data"]};
        for (const ItemInstance& item : ServiceManager::Get<ItemManager>()->GetInventoryState().ItemList)
            if (item.DefinitionID != "Heart") all.items[item.DefinitionID] = item.RawQuantity;  // hearts grow
        return all;
    }
    // In which two devices have to agree.  Each keeps its own statistics, pauses and time stamps.
    Json SharedRecords() const {
        // Works on a copy, because InStepWithServer compares the whole save with the server's.
        Json records = save;
        for (const char* name :
             {"PlayerBehaviour", "Vantrel.Core.Session.SessionDataModel", "Vantrel.ClanCacheDataModel",
              "Vantrel.MatchTwoLevelsProgressModel", "Vantrel.PlayerLivesStatusModel", "Vantrel.PlayerScoresCache",
              "Vantrel.SalesDataModel"})
            records.erase(name);
        return WithoutOrder(std::move(records));
    }
    // Makes two records equal if they differ only in the order of their lists or in the fields
    // named here. A list becomes the sorted texts of its parts, so [2, 1] and [1, 2] both give
    // ["1", "2"]. Equal parts stay as often as they occur.
    static Json WithoutOrder(Json json) {
        if (json.is_object())
            for (const char* name :
                 {"m_isNew", "m_lastUnlocked", "m_hasUpdatedMastery", "m_wasJustUnlocked",
                  "NextTimeAutoTaskReminderCanBeShown", "AutoTaskRemindersShown", "PreviousDishIdStamped",
                  "TutorialComplete", "CanShowIntroPopup", "CanShowUpgradePopup", "RewardHamperVisualId"})
                json.erase(name);
        // Inner parts come first, as a list inside a list must have lost its order before it is
        // printed and sorted.
        for (Json& part : json)
            if (part.is_structured()) part = WithoutOrder(std::move(part));
        if (!json.is_array()) return json;
        std::multiset<std::string> parts;
        for (const Json& part : json) parts.insert(PrintJson(part));
        return parts;
    }
    int level = 0;
    Json save;
    std::map<std::string, int> items;
};

struct Device {
    const std::string name;
    TemporaryFolder folder = {};
    std::map<std::string, int> held = {};  // when it told last
    bool isBehind = false;                 // the player has used the other one since
};

// The player's two devices, the server, and what he must own.
struct Home {
    Device phone{"phone"}, tablet{"tablet"};
    TemporaryFolder world;
    TroubledServer server{world.path};
    // A fixed seed, so that each run draws the same numbers as long as the same calls are made.
    std::mt19937 random{1};
    // The last two only add up for the final table. What the player must still have is in owned,
    // across both devices.
    std::map<std::string, std::int64_t> owned, granted, spent;
    std::map<std::string, int> touched;
    std::map<std::size_t, int> visitsByUnasked;  // how many visits home opened so many popups by themselves
    std::set<std::string> paid, redeemed;        // receipts of purchases
    int level = 0, levelsBegun = 0, kills = 0, visits = 0, paidOnBoth = 0;
    struct Payment {
        const Device* device = nullptr;
        std::map<std::string, int> amounts = {};
    };
    std::map<std::string, Payment> payments;  // by receipt
    std::string diaries;                      // the folder for those of all visits that were not killed
    bool neverPays = false;
    CoinWeek coins;

    // Takes one change that a device has told, and carries it over into what the player must own.
    void Book(Device& device, const std::string& item, int from, int to, const std::string& receipt) {
        // A change has to begin where the last one ended. If not, an amount has changed without
        // being told, or was lost.
        EXPECT_EQ(device.held[item], from) << item << " on the " << device.name;
        device.held[item] = to;
        (to > from ? granted : spent)[item] += std::abs(std::int64_t(to) - from);
        const bool isDate = ItemCurrencyId::IsInfinite(item);  // at which it ends
        if (!receipt.empty() && IsPaidOnBoth(device, receipt, item, isDate ? 0 : to - from)) return;
        // Of two end dates the later one counts, while amounts add up: from 50 to 70 adds 20 to
        // whatever is owned.
        owned[item] = isDate ? std::max<std::int64_t>(owned[item], to) : owned[item] + to - from;
    }
    // Then one of them takes it back, and what they have drawn by chance may differ: so nothing of it is counted on.
    bool IsPaidOnBoth(Device& device, const std::string& receipt, const std::string& item, int amount) {
        // The first device to book under a receipt becomes its owner here, and its amounts are
        // remembered. If the phone books 50 coins, owned grows by 50. If the tablet then books the
        // same receipt, those 50 are taken off again and the tablet's are not added.
        Payment& payment = payments[receipt];
        if (!payment.device) payment.device = &device;
        if (payment.device == &device) return payment.amounts[item] += amount, false;
        // The amounts are emptied right after this, so further bookings by the second device
        // neither count the receipt again nor take anything off twice.
        paidOnBoth += !payment.amounts.empty();
        for (const auto& [paid, quantity] : std::exchange(payment.amounts, {}))
            owned[paid] = ItemCurrencyId::IsInfinite(paid) ? 0 : owned[paid] - quantity;
        return true;
    }
    // The ends of unlimited items move with the clock, which jumps from visit to visit here.
    static std::map<std::string, int> WithoutDates(std::map<std::string, int> items) {
        std::erase_if(items, [](const auto& item) { return ItemCurrencyId::IsInfinite(item.first); });
        return items;
    }
    // Compares what a device holds at its start with what it told last, which shows whether a kill
    // has lost anything. After the other device was used, the two may differ, so nothing is
    // compared then.
    void TakeStock(Device& device, const Json& told) {
        std::map<std::string, int> held;
        FromJson(told, held);
        // Only the very first stock fills this. What a new player is given counts as owned from
        // the start.
        if (owned.empty()) owned.insert(held.begin(), held.end());
        if (!device.held.empty() && !device.isBehind)
            EXPECT_EQ(WithoutDates(held), WithoutDates(device.held)) << "after " << kills << " kills";
        device.held = std::move(held);
    }

    // Lets the player use one device for a while and books all that the child tells. The server's
    // clock follows the child's as the lines come in. Afterwards the other device counts as
    // behind.
    void PlayFor(int seconds, bool isKilled, Device& device, bool isOffline = false) {
        const std::int64_t begins = server.Now();
        // With 100 seconds, a killed visit ends somewhere from 0 to 99 seconds in. Any other ends
        // by itself, and 1000 seconds is the limit for one that doesn't: it is killed as well, and
        // then fails below for its status.
        const std::int64_t lasts = isKilled ? std::int64_t(random() % seconds) : 10 * seconds;
        int begunHere = 0;
        Visit visit = {device.folder.path + "/player", server.settings, begins, seconds, unsigned(random()), neverPays};
        visit.network.offline = isOffline;
        ChildGame game("OneVisit", ToJson(visit));
        while (const auto heard = game.Hear()) {
            const Json& line = *heard;
            if (line.contains("held")) {
                TakeStock(device, line["held"]);
            } else if (line.contains("item")) {
                Book(device, line["item"], line["from"], line["to"], line["receipt"]);
                if (line["item"] == "Coin") coins.Book(line["cause"], line["from"], line["to"]);
            } else if (line.contains("paid")) {
                paid.insert(line["paid"]);
            } else if (line.contains("granted")) {
                redeemed.insert(line["granted"]);
            } else if (line.contains("error")) {
                const std::string error = line["error"];
                const bool isPatience = error.contains("Spending long time");  // before a popup, say
                // What the server did wrong may well be in the log, too.
                if (!isPatience && (!server.HasTrouble() || line["isException"]))
                    ADD_FAILURE() << error << "\non the " << device.name << (isOffline ? ", offline" : "");
            } else if (line.contains("now")) {
                server.Follow(line["now"]);
                level = std::max(level, line["level"].get<int>());
                // The child counts from its own start, so the last number heard replaces the one
                // before and is added to the total only at the end.
                begunHere = line["begun"];
            } else if (line.contains("touched")) {
                for (auto& [name, times] : line["touched"].items()) touched[name] += times.get<int>();
                for (const Json& popups : line["unasked"]) ++visitsByUnasked[popups.size()];
                if (diaries.empty()) continue;
                std::ofstream diary(fmt::format("{}/{}.txt", diaries, ++visits));
                for (const Json& entry : line["diary"]) diary << entry.get<std::string>() << "\n";
            }
            // The loop goes on after this, so lines that were told before the kill are still
            // booked.
            if (server.Now() - begins >= lasts) game.Kill();
        }
        const int end = game.Wait();
        alarm(300);  // each visit may last as long as a test
        levelsBegun += begunHere;
        kills += isKilled;
        // A kill leaves a status that isn't 0, so only visits that were to end by themselves are
        // checked.
        if (!isKilled) EXPECT_EQ(end, 0) << "the game has ended badly";
        (&device == &phone ? tablet : phone).isBehind = true;
    }

    // All that the player has had on either device is on both, and on the server.
    void ExpectTheSameOnBothDevices() {
        server.EndTrouble();
        // The phone goes first, so that its state is on the server before the tablet is brought
        // into step.
        Belongings here = InStepWithServer(phone), there;
        auto agree = [&] { return there.items == here.items && there.SharedRecords() == here.SharedRecords(); };
        // Each round brings the tablet and then the phone into step again, up to three times, and
        // stops as soon as they agree.
        for (int looks = 0; looks < 3 && !agree(); ++looks) {  // home may do by itself what an earlier visit has left
            there = InStepWithServer(tablet);
            here = InStepWithServer(phone);
        }
        EXPECT_EQ(there.level, here.level);
        EXPECT_EQ(there.items, here.items);
        // A difference prints just the fields in question, where a comparison would print both
        // whole saves.
        EXPECT_EQ(Json::diff(there.SharedRecords(), here.SharedRecords()), Json::array());
        for (const auto& [item, quantity] : owned)
            if (!ItemCurrencyId::IsInfinite(item)) EXPECT_GE(here.items.at(item), quantity) << item;
        // The next day is measured from what is really there, so a surplus of today can't hide a
        // loss of tomorrow.
        owned = {here.items.begin(), here.items.end()};
    }
    // He opens a hamper and a gift on one device, and both again on the other, which hasn't heard of that yet.
    void OpenTheSameGifts(int day) {
        // Checks that a receipt redeemed on both devices is paid once in the end. With 1000 coins
        // before, each device shows 1250 on its own, and after both have met the server it must
        // still be 1250, not 1500.
        constexpr int inHamper = 200, inGift = 50;
        {
            // Ends with this block, before InStepWithServer opens another session on the same
            // folder.
            Phone session(phone.folder, server);
            Made<GiftController>().GiveGiftsWithUniqueId({{.GiftID = fmt::format("day {}", day),
                                                           .giftedItemID = "Coin",
                                                           .giftedItemValue = inGift,
                                                           .isLocal = true}});
            const auto id = Made<RewardManager>().CreateReward(
                RewardType::eRecipeEvent, Reward{.items = {{"Coin", inHamper}}}, level, {.save = true});
            EXPECT_TRUE(id);
        }
        (void)InStepWithServer(phone);
        // The tablet has fetched the unopened hamper and gift by now, and the coins are those from
        // before either is opened.
        const int before = InStepWithServer(tablet).items["Coin"];
        for (Device* device : {&phone, &tablet}) {
            // Offline, so that the tablet can't learn that the phone has opened them already.
            Phone session(device->folder.path, {.offline = true});
            auto& rewards = Made<RewardManager>();
            const auto hamper =
                rewards.GetHamperReward(rewards.GetUnredeemedReward(RewardType::eRecipeEvent).value(), "");
            EXPECT_TRUE(rewards.Claim(*hamper.baseReward, RewardType::eRecipeEvent));
            EXPECT_EQ(Made<GiftController>().OpenGift(fmt::format("day {}_1", day), false), OpenGiftResult::Paid);
            EXPECT_EQ(Project().Player->Inventory.GetQuantity("Coin"), before + inHamper + inGift);
        }
        // The tablet comes a second time because the phone's receipts reach the server only after
        // its first turn, and must not change the amount.
        for (Device* device : {&tablet, &phone, &tablet})
            EXPECT_EQ(InStepWithServer(*device).items["Coin"], before + inHamper + inGift) << "on the " << device->name;
        // Both coin gifts were opened outside of PlayFor and so never booked. The amount is set
        // here instead.
        owned["Coin"] = before + inHamper + inGift;
    }
    // Opens a session on the device, signs in if need be, and waits until items and save on the
    // server equal the device's own. It returns what the player has then, which also becomes the
    // device's last known stock.
    Belongings InStepWithServer(Device& device) {
        Phone session(device.folder, server);
        if (!SocialFlow::Current()->IsFacebookLinked()) {  // the bot may have done so
            session.SignIn();
            // The phone signs in first and only has to confirm its success. The tablet is asked
            // about the save that exists by then, and takes it.
            if (&device == &phone)
                session.Touch("SignInSuccessButton");
            else
                session.Confirm("TakeSaveButton");
            session.Finish();
        }
        float nextSave = 0;
        // Looks again and again until both match. The first look that finds a difference asks for
        // a save at once, and later ones ask again after 5 seconds of the session's time, so that
        // a save isn't requested on each look.
        session.Until("the server", [&] {
            const Belongings own = Belongings::OfPlayer();
            if (ItemsOnServer(session.Id()) == own.items && SaveOnServer(session.Id()) == own.save) return true;
            if (session.time < nextSave) return false;
            Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
            nextSave = session.time + 5;
            return false;
        });
        // Whatever was paid for must have been granted: either a visit has told so, or the receipt
        // is in the inventory now. A kill between the two may delay this, but not beyond this
        // point.
        for (const std::string& receipt : paid)
            EXPECT_TRUE(redeemed.contains(receipt) || ServiceManager::Get<ItemManager>()->HasReceipt(receipt))
                << receipt;
        const Belongings all = Belongings::OfPlayer();
        device.held = all.items;
        // In step again, so the next visit's opening stock is compared strictly.
        device.isBehind = false;
        return all;
    }
    Json SaveOnServer(const std::string& player) {
        return server.With([&](World& world) {
            auto rows = world.db.Rows("SELECT data FROM player_states WHERE player = ?", player);
            // No row gives an empty Json, which differs from a save with content, so the waiting
            // goes on.
            return rows.empty() ? Json() : ParseJson(rows[0]["data"].get<std::string>())["Data"];
        });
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

// The short form that runs each time: one killed visit, then a whole one on the same phone, which
// has to find everything that the first had told.
TEST(Weeks, BeginWithBalancedBooks) {
    Home home;
    home.PlayFor(60, /*isKilled=*/true, home.phone);
    home.PlayFor(60, /*isKilled=*/false, home.phone);
    home.ExpectTheSameOnBothDevices();
}

TEST(Weeks, EndWithBalancedBooks) {
    const char* const wanted = std::getenv("BREVLIN_DAYS");
    if (!wanted) GTEST_SKIP();
    const int days = std::stoi(wanted);
    Home home;
    // Any value sets this, even 0, because only the presence of the variable is looked at.
    home.neverPays = std::getenv("BREVLIN_NEVER_PAYS");
    home.diaries = home.neverPays ? "build/weeks-without-paying" : "build/weeks";
    std::filesystem::create_directories(home.diaries);
    for (int day = 0; day < days; ++day) {
        const std::int64_t morning = home.server.Now();
        // Falls into the first ten minutes of the day, so new packs may appear in the middle of a
        // visit.
        home.server.PublishNewPacksAt(morning + std::int64_t(home.random() % 600));
        for (int visit = 0; visit < 8; ++visit) {
            home.server.MakeTrouble(home.random);
            // These are visits 3 and 7 from the second day on. Both are odd, so a visit on the
            // tablet is never one of those that are killed.
            const bool isOnTablet = day > 0 && visit % 4 == 3;  // once offline, and once online
            home.PlayFor(100, /*isKilled=*/visit % 2 == 0, isOnTablet ? home.tablet : home.phone,
                         /*isOffline=*/isOnTablet && visit == 3);
            // Visit 0 is followed by the time 2 hours after the morning, visit 7 by 16 hours. The
            // maximum keeps the clock from going back if a visit took longer.
            home.server.Follow(std::max(home.server.Now(), morning + (visit + 1) * 2 * 3600));  // and lives have grown
        }
        // The gifts come only after this check, as they need both devices signed in and in step
        // with the server.
        home.ExpectTheSameOnBothDevices();
        home.OpenTheSameGifts(day);
        fmt::print("day {}: level {}, {} levels begun, {} kills\n", day + 1, home.level, home.levelsBegun, home.kills);
        // Prints and empties the week's books after each seventh day and after the last. With 10
        // days, that is after day 7 as week 1 and after day 10 as week 2.
        if ((day + 1) % 7 == 0 || day + 1 == days) std::exchange(home.coins, {}).Print(day / 7 + 1);
        std::fflush(stdout);
        home.server.Follow(std::max(home.server.Now(), morning + 24 * 3600));
    }
    // Held is what the last check found, corrected by the gifts of the last day. Granted and spent
    // hold what the visits told, so they need not add up to it.
    for (const auto& [item, quantity] : home.owned)
        fmt::print("{:28} granted {:8} spent {:8} held {:8}\n", item, home.granted[item], home.spent[item], quantity);
    fmt::print("{} receipts were paid on both devices at first\n", home.paidOnBoth);
    for (const auto& [popups, times] : home.visitsByUnasked)
        fmt::print("{:5} visits home opened {} popups by themselves\n", times, popups);
    for (const auto& [name, times] : home.touched) fmt::print("{:5} {}\n", times, name);
}
