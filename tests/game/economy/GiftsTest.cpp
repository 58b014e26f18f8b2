/*
 * Checks the path of a gift from the server's inbox through the player's own inbox into the
 * inventory. GiftController fetches and stores gifts under unique ids, then pays them out when
 * they are opened, while PlayerLivesController shows whether a heart has really arrived. A
 * scripted service stands in for the server. The last test copies the device's files between
 * writes and starts new games from the copies, to show that a kill neither loses a gift nor pays
 * it twice.
 */
#include "game/economy/lives/GiftController.h"

#include "game/RunningGame.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/save/PlayerStateController.h"
#include "packages/FileManagement/CopyAsKilled.h"

namespace {
// Serves the inbox from memory and answers one frame late, so that two calls can overlap. Entries
// that are accepted are removed, while those of refusedSender stay and are offered again at the
// next fetch.
struct ScriptedGiftService : IGiftService {
    Task<std::vector<InboxEntry>> GetInbox() override {
        ++fetches;
        co_await NextFrame();
        co_return entries;
    }
    // The list is taken by value because the coroutine reads it after its first wait. One flag is
    // returned per offered entry, in the same order.
    Task<std::vector<bool>> AcceptGifts(std::vector<InboxEntry> offered) override {
        co_await NextFrame();
        std::vector<bool> flags;
        for (const InboxEntry& entry : offered) {
            flags.push_back(entry.senderName != refusedSender);
            // Removal goes by sender, so accepting one entry removes the others of the same name
            // too.
            if (flags.back()) std::erase_if(entries, [&](auto& each) { return each.senderName == entry.senderName; });
        }
        co_return flags;
    }
    // The id within the profile differs on purpose from the sender's id, id-Ann against
    // player-Ann, so a test can tell which of them was used.
    void Add(const std::string& name, const std::string& payload) {
        const Json profile = {{"gm-id", "id-" + name}, {"display-name", name}, {"icon", "fox"}};
        entries.push_back({ParseJson(payload), name, "player-" + name, PrintJson(profile)});
    }
    std::vector<InboxEntry> entries;
    std::string refusedSender;
    int fetches = 0;
};

struct GiftInbox : RunningGame {
    std::string Listed() const {
        std::string text;
        for (auto& gift : gifts.GetGifts()) text += fmt::format("{}:{} ", gift.GiftID, gift.giftedItemID);
        return text;
    }
    GiftController& gifts = Made<GiftController>();
    PlayerLivesController& lives = Made<PlayerLivesController>();
};

// Steps at least once before asking, so that a save requested just now gets a frame in which to
// start.
void FinishSaving(Bot& run) {
    do run.Step();
    while (!Made<PlayerStateController>().IsAvailable());
}
}

TEST_F(GiftInbox, EqualGiftsNeverShareAnIdNotEvenWithAClaimedOne) {
    const GiftInventoryModel coins = {.GiftID = "L", .giftedItemID = "Coin", .giftedItemValue = 10};
    gifts.GiveGiftsWithUniqueId({coins, coins, coins});
    EXPECT_EQ(gifts.OpenGift("L_2", false), OpenGiftResult::Paid);
    // The first three became L_1 to L_3 and L_2 is claimed. The new ones must be L_4 and L_5,
    // since L_2 isn't free again.
    gifts.GiveGiftsWithUniqueId({coins, coins});
    EXPECT_EQ(Listed(), "L_1:Coin L_3:Coin L_4:Coin L_5:Coin ");
}

TEST_F(GiftInbox, OpensOnlyWhatCanBePaidAndDropsWhatIsWorthNothing) {
    using enum OpenGiftResult;
    // Empties the inbox, gives a single gift and tries to open it. The result comes with the
    // number of gifts left and the lives, so each line below shows whether the gift was kept and
    // whether it paid.
    auto open = [&](const std::string& item, int quantity) {
        gifts.ClaimAllGifts();
        gifts.GiveGiftsWithUniqueId({{.GiftID = "G", .giftedItemID = item, .giftedItemValue = quantity}});
        OpenGiftResult result = gifts.OpenGift(gifts.GetGifts()[0].GiftID, false);
        return std::tuple(result, gifts.GiftCount(), lives.Lives());
    };
    EXPECT_EQ(open("Heart", 1), std::tuple(LivesAreFull, 1, 5));
    EXPECT_EQ(open("Heart", 0), std::tuple(Claimed, 0, 5));
    EXPECT_EQ(open("", 1), std::tuple(Claimed, 0, 5));
    // An item this build doesn't know is kept in the inbox and logged, while one without a name or
    // quantity is dropped as claimed.
    EXPECT_EQ(open("OfANewerBuild", 1), std::tuple(Refused, 1, 5));
    EXPECT_NE(logged.Take(), "");
    lives.DeductLives(1);
    // Four lives and a gift of three make seven: a gift may go past the full five, but can't be
    // opened once five are there.
    EXPECT_EQ(open("Heart", 3), std::tuple(Paid, 0, 7));
    lives.DeductLives(7);
    UnlimitedResourcesHelper::AddInfiniteResource(Project().Player->Inventory, "InfiniteLives", 60);
    // Lives are at zero here, so it is the infinite lives alone that hold the heart back.
    EXPECT_EQ(open("Heart", 1), std::tuple(LivesAreInfinite, 1, 0));
}

TEST_F(GiftInbox, KeepsEachGiftOnceHoweverOftenItIsOfferedAndPassesOverBadEntries) {
    ScriptedGiftService server;
    gifts.giftService = &server;
    server.Add("Ann", R"({"rewardType": 8, "giftID": 1})");
    server.Add("Bad", R"({"rewardType": 8})");
    server.Add("Cem", R"({"rewardType": 8, "giftID": 3})");
    server.Add("Dai", R"({"rewardType": 5, "giftID": 4})");
    // Breaks the sender's profile but not the gift, which must still arrive under the name of the
    // entry.
    server.entries.back().customProfileData = "{";
    server.refusedSender = "Ann";

    // Both calls are started in one frame, but the second must not fetch until the first is done:
    // one fetch now, two at the end. Ann's refused entry is thus offered twice and still listed
    // once.
    const Task<> first = gifts.RedeemGifts(), second = gifts.RedeemGifts();
    EXPECT_EQ(server.fetches, 1);
    ASSERT_TRUE(WaitFor([&] { return first.IsEnded() && second.IsEnded(); }));
    EXPECT_EQ(server.fetches, 2);
    const std::string each = "1player-Ann_1:Heart 3player-Cem_1:Heart 4player-Dai_1: ";
    EXPECT_EQ(Listed(), each);  // a sender's profile doesn't say who he is
    EXPECT_EQ(gifts.GetGifts()[2].senderName, "Dai");
    const std::string log = logged.Take();
    EXPECT_TRUE(log.contains("lacks its reward type or its id") && log.contains("Error RedeemGifts exception")) << log;

    server.Add("Cem", R"({"rewardType": 8, "giftID": 3})");  // he did not hear that the first one has arrived
    const Task<> again = gifts.RedeemGifts();
    ASSERT_TRUE(WaitFor([&] { return again.IsEnded(); }));
    // The repeated gift has the same id and sender, so it isn't added again. It is accepted
    // nonetheless, or the server would go on offering it.
    EXPECT_EQ(Listed(), each);
    EXPECT_FALSE(std::ranges::any_of(server.entries, [](auto& entry) { return entry.senderName == "Cem"; }));
    logged.Take();  // the bad one is still there
}

// Opening a gift writes the inventory and then the save, each in one go.  A kill leaves none, the first, or both.
TEST(GiftsAcrossRuns, AKillAtAnyWriteLeavesTheLifeInTheInboxOrInHandButNotInBoth) {
    TemporaryFolder device, afterWrites[3];
    auto copyTo = [&](const TemporaryFolder& killed) { CopyAsKilled(device.path, killed.path); };
    {
        Bot run({.player = device.path + "/player"});
        Made<PlayerLivesController>().DeductLives(5);
        Made<GiftController>().GiveGiftsWithUniqueId("Info[Inbox_XPLevelUp]", {"Heart", 2}, RewardType::ePlayerXP);
        Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
        FinishSaving(run);
        // The second round covers a save that had to wait behind the first.
        FinishSaving(run);
        copyTo(afterWrites[0]);
        // The signal comes between the two writes, so this copy has the new life while its gift
        // still lies in the inbox.
        Project().Player->Inventory.OnItemChanged.Add(&run, [&](const std::string&) { copyTo(afterWrites[1]); });
        Made<GiftController>().OpenGift(Made<GiftController>().GetGifts()[0].GiftID, true);
        FinishSaving(run);
        copyTo(afterWrites[2]);
    }
    // Before opening, after the inventory's write, and after the save's write.
    const std::pair<int, int> livesAndGifts[] = {{0, 2}, {1, 2}, {1, 1}};
    for (int writes = 0; writes < 3; ++writes) {
        Bot next({.player = afterWrites[writes].path + "/player"});
        GiftController& gifts = Made<GiftController>();
        EXPECT_EQ(std::pair(Made<PlayerLivesController>().Lives(), gifts.GiftCount()), livesAndGifts[writes]);
        for (auto& gift : gifts.GetGifts()) gifts.OpenGift(gift.GiftID, false);
        // Each run must end with both hearts in hand. In the middle one the first gift is already
        // paid, so opening it again may remove it but add nothing: one life plus the second gift
        // makes two.
        EXPECT_EQ(std::pair(Made<PlayerLivesController>().Lives(), gifts.GiftCount()), std::pair(2, 0)) << writes;
    }
}
