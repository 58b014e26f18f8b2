// The events' part of the save on several devices of one player.
#include "packages/EventService/EventsPlayerState.h"

#include "base/RandomNumberProvider.h"

namespace {
// The tests' record, with one member or group for each kind of merge that they check. Stickers
// start at 5, and a merge has to count that five once, not once per device.
struct MarketSaveData : EventRecord {
    static constexpr auto Name = "MarketSaveData";
    int Stickers = 5, Streak = 0, Card = 0, LevelIsOpen = 0;
    std::vector<std::string> Bought, ToCollect, Collected;
    std::vector<int> Numbers;
    std::map<std::string, int> NotShownYet;
    void List(RecordMembers& members) override {
        members.AddsUp("Stickers", Stickers);
        members.Latest("Streak", Streak);
        members.StaysHere("LevelIsOpen", LevelIsOpen);
        members.Grows("Bought", Bought);
        // Listed as a pair with Collected: what one device has collected leaves the list on the
        // others. {gift, chest} here against a Collected of {gift} there leaves {chest}.
        members.GrowsUntil("Collected", "ToCollect", ToCollect);
        members.Grows("Collected", Collected);
        members.NotShown("NotShownYet", NotShownYet);
        // Ties Card and Numbers together, so that they are taken from one device and not mixed.
        // Card 7 with the two Numbers {3, 1} wins over card 9 with the single {2}, although 9 is
        // the larger card.
        members.BelongTo(Card, int(Numbers.size()));
        members.Grows("Card", Card);
        members.Grows("Numbers", Numbers);
    }
};

// A device with its own id and a clock that the test sets by hand. The clock function holds this,
// so a Device has to stay at the address where it was built; the random test holds its devices by
// unique_ptr for a vector that grows.
struct Device : EventsPlayerState {
    explicit Device(std::string id) {
        deviceId = [id] { return id; };
        now = [this] { return DateTime::FromEpochSeconds(time); };
    }
    std::int64_t time = 1000;
    MarketSaveData& Market() { return GetOrCreateEventData("market").GetSavedDataOfType<MarketSaveData>(); }
    int& Berries() {
        return GetOrCreateEventData("market").GetSavedDataOfType<SavedDataCollectedItems>().CollectedItems["berry"];
    }
    // The save has to be taken before Clear, or there would be nothing left to load.
    void Restart() {
        const Json saved = GetStateData();
        Clear();
        LoadStateData(saved);
    }
    // This device merges first, so what it hands back already contains both sides, and one meeting
    // brings the two to the same state.
    void Meet(Device& other) {
        MergeStateData(other.GetStateData());
        other.MergeStateData(GetStateData());
    }
};

struct OnDevices : testing::Test {
    Device phone{"phone"}, tablet{"tablet"};
};
}

TEST_F(OnDevices, EachMemberOfARecordMergesByItsKind) {
    // Both devices make this change under the same name, so its ten stickers count once after the
    // merge, unlike the plain += below.
    for (Device* device : {&phone, &tablet})
        device->ChangeOnce("market", "start", [&] { device->Market().Stickers += 10; });
    phone.Market().Stickers += 60;
    phone.Market().Bought = {"hat"};
    // The tablet pays for the same hat under the same name, so the eight stickers are taken once
    // in the merged sum.
    phone.ChangeOnce("market", "hat", [&] { phone.Market().Stickers -= 8; });
    phone.Market().ToCollect = {"gift", "chest"};
    phone.Market().Streak = 4;
    phone.Market().Card = 7, phone.Market().Numbers = {3, 1};
    phone.Market().LevelIsOpen = 1;
    phone.Berries() = 6;
    (void)phone.GetStateData();

    // The tablet's clock is five seconds ahead, which makes its Streak of 1 the later one. It wins
    // over the phone's 4, because the time decides and not the size.
    tablet.time += 5;
    tablet.Market().Stickers += 3;
    tablet.Market().Bought = {"scarf", "hat"};
    tablet.ChangeOnce("market", "hat", [&] { tablet.Market().Stickers -= 8; });
    tablet.Market().Collected = {"gift"};
    tablet.Market().Streak = 1;
    tablet.Market().Card = 9, tablet.Market().Numbers = {2};
    tablet.Berries() = 5;
    phone.Meet(tablet);
    // The second round repeats the checks after a restart and another meeting: nothing that was
    // merged before may be added again.
    for (int round = 0; round < 2; ++round) {
        for (Device* device : {&phone, &tablet}) {
            const MarketSaveData& market = device->Market();
            // That is 70. Before the meeting the phone had 67 and the tablet 10; the initial 5,
            // the start bonus and the price of the hat are in both, but count once.
            EXPECT_EQ(market.Stickers, 5 + 10 + 60 + 3 - 8);
            EXPECT_EQ(market.Bought, (std::vector<std::string>{"hat", "scarf"}));
            EXPECT_EQ(market.ToCollect, std::vector<std::string>{"chest"});
            EXPECT_EQ(market.Collected, std::vector<std::string>{"gift"});
            EXPECT_EQ(market.Streak, 1);
            EXPECT_EQ(market.Card, 7);
            EXPECT_EQ(market.Numbers, (std::vector{3, 1}));
            EXPECT_EQ(device->Berries(), 11);
        }
        EXPECT_EQ(phone.Market().LevelIsOpen, 1);
        EXPECT_EQ(tablet.Market().LevelIsOpen, 0);
        // NotShownYet holds what came from the other device: the tablet's 5 berries here, the
        // phone's 6 there. Berries of one's own are not listed.
        EXPECT_EQ(phone.Market().NotShownYet["berry"], 5);
        EXPECT_EQ(tablet.Market().NotShownYet["berry"], 6);
        phone.Restart(), tablet.Restart();
        phone.Meet(tablet);
    }
}

TEST_F(OnDevices, AVersionWithoutSharesGetsAlong) {
    phone.Market().Stickers = 60;
    Json save = phone.GetStateData();
    save["market"]["data"].erase("Shares");  // both come from that version
    phone.LoadStateData(save);
    tablet.LoadStateData(save);
    phone.Market().Stickers += 5;
    tablet.Market().Stickers -= 20;
    phone.Meet(tablet);
    // 60 + 5 - 20. Both loaded the same 60, which counts once; adding up the two amounts would
    // give 105.
    EXPECT_EQ(phone.Market().Stickers, 45);

    Json old = phone.GetStateData();
    old["market"]["data"]["MarketSaveData"]["Stickers"] = 50;  // it earns five, and carries along what it does not know
    phone.Market().Stickers += 1;
    // The old save has 50 where its shares still account for 45, so it brings five more. Merged
    // twice, they count once: 45 + 5 + 1 = 51.
    for (int time = 0; time < 2; ++time) phone.MergeStateData(old);
    phone.Meet(tablet);
    EXPECT_EQ(tablet.Market().Stickers, 51);
}

TEST_F(OnDevices, ARecordThatOnlyALaterVersionCanReadCostsNothing) {
    phone.Market().Stickers += 60;
    tablet.Market().Stickers += 3;
    Json save = tablet.GetStateData();
    // A number where a list belongs makes the record unreadable as it stands. The phone must still
    // lose none of its own 60 stickers and get the tablet's 3, once, though it merges this save
    // twice.
    save["market"]["data"]["MarketSaveData"]["Bought"] = 7;
    for (int time = 0; time < 2; ++time) phone.MergeStateData(save);
    tablet.MergeStateData(phone.GetStateData());
    for (Device* device : {&phone, &tablet}) EXPECT_EQ(device->Market().Stickers, 5 + 60 + 3);
}

// Whoever meets whom, and how often: in the end all have what the book says.
TEST_F(OnDevices, AllChangesCountOnceInAnyOrderOfMerges) {
    for (int seed = 1; seed <= 200; ++seed) {
        RandomNumberProvider random(seed);
        std::vector<std::unique_ptr<Device>> devices;
        for (const char* id : {"phone", "tablet", "desk"}) devices.push_back(std::make_unique<Device>(id));
        // The book: what the devices together should end with. The initial 5 stickers are in it
        // once for the three of them.
        int berries = 0, stickers = 5;
        std::set<std::string> bought;
        std::string steps;
        for (int step = 0; step < 30; ++step) {
            Device& device = *devices[std::size_t(random.Next(3))];
            const int what = random.Next(6), amount = 1 + random.Next(9);
            steps += fmt::format("{}:{}:{} ", device.deviceId(), what, amount);
            // Clocks advance by 0 to 2 seconds, each on its own, so they drift apart and can also
            // show equal times.
            device.time += random.Next(3);
            if (what == 0) device.Berries() += amount, berries += amount;
            if (what == 1) device.Market().Stickers += amount, stickers += amount;
            // A name is bought by the first device that draws it and by no other, so the merged
            // list has to be as long as the book's set.
            if (what == 2 && bought.insert(std::to_string(amount)).second)
                device.Market().Bought.push_back(std::to_string(amount));
            if (what == 3) device.Market().Streak = amount;
            if (what == 4) device.Restart();
            // The other device may be this one, so merging one's own save is covered too.
            if (what == 5) device.MergeStateData(devices[std::size_t(random.Next(3))]->GetStateData());
        }
        // After the first round each device has merged the save of each; the second must change
        // nothing.
        for (int round = 0; round < 2; ++round)
            for (auto& device : devices)
                for (auto& other : devices) device->MergeStateData(other->GetStateData());
        SCOPED_TRACE(fmt::format("seed {}: {}", seed, steps));
        for (auto& device : devices) {
            const MarketSaveData& market = device->Market();
            ASSERT_EQ(device->Berries(), berries);
            ASSERT_EQ(market.Stickers, stickers);
            // Compared as sets because the order of purchases is not in the book; the size below
            // then shows a name that was merged in twice.
            ASSERT_EQ(std::set(market.Bought.begin(), market.Bought.end()), bought);
            ASSERT_EQ(market.Bought.size(), bought.size());
            // With drifting clocks the book can't tell whose Streak is the latest, so it is enough
            // that the devices agree.
            ASSERT_EQ(market.Streak, devices[0]->Market().Streak);
        }
    }
}
