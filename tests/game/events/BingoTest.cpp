/*
 * Tests the bingo event from the tickets won in levels to its end. Tickets buy a batch of numbers,
 * calling them covers squares or pays tickets back, and a complete pattern holds up the calling
 * until its prize is claimed. The tests reach a situation by writing the saved data or the end
 * time directly, then go on through the event's methods or its popups. The last part plays the
 * offered rules many times without the game, to check how soon the prizes come.
 */
#include "game/events/bingo/BingoEvent.h"

#include "EventBench.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/events/bingo/BingoEventPopup.h"
#include "game/events/bingo/BingoEventShopPopup.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/social/profile/PlayerProfileManager.h"

namespace {
// Runs one bingo event on the bench and stands in for its ads. The references saved and rules
// point into that event, so bingo has to be declared before them.
struct Bingo : EventBench {
    static constexpr auto card = "BingoEventPopup", prize = "BingoEventRewardPopup", shop = "BingoEventShopPopup",
                          tower = "Premium_CupcakeTower";
    BingoEvent& bingo = Offer<BingoEvent>("bingo");
    BingoEventSaveData& saved = bingo.GetSavedDataOfType<BingoEventSaveData>();
    const BingoSegmentation& rules = bingo.CurrentSegmentation();

    Bingo() {
        // A fixed seed gives each test the same card. The start popup counts as seen and the inbox
        // is emptied, so that neither gets in the way of what a test opens.
        saved.BingoBoardRngSeed = 42;
        saved.UseOldBoardGenerationMethod = false;
        saved.AlreadyShowedEventStartedPopup = true;
        events.UpdateEvents();
        bingo.Inbox.ConsumeAllNotifications();
        bingo.DealBoard();
    }
    void GiveTickets(int count) { bingo.CollectItemById(BingoEvent::CollectibleId, unsigned(count)); }
    // Takes places on the card, not numbers, and covers them without a batch or tickets. The
    // middle square is covered from the start and needs no entry.
    void Cover(std::initializer_list<int> places) {
        for (int place : places) saved.CollectedNumbers.push_back(bingo.GetBoard()[place]);
    }
    bool showsAds = true;  // though they may be left before their end
    // With both flags a test can tell three cases apart: an ad watched to its end, one that was
    // shown but left, and one that was not shown at all.
    Task<AdOutcome> TryShowAd(std::string, std::string) override {
        if (showsAds) Fire(AdShownSignal{});
        co_return {watchesAds};
    }
    void OpenCard() {
        OpenIdleHome();
        bingo.OpenPopup<BingoEventPopup>("Test");
        // A failed ASSERT leaves just this helper; the test that called it goes on.
        ASSERT_TRUE(OpensByItself(card));
    }
};
}

TEST_F(Bingo, PaysForWonLevelsOnceThePlayerKnowsWhatFor) {
    MetaGameHandler& hub = Made<MetaGameHandler>();
    saved.AlreadyShowedEventStartedPopup = false;
    hub.LevelWon(GameProgressionMode::Standard);
    // Nothing is paid while the start popup is unseen, though the level was won.
    EXPECT_EQ(bingo.Collected(), 0);
    OpenHome();
    GiveTickets(1);
    bingo.Medallion()[0].open("Test");
    ASSERT_TRUE(OpensByItself("BingoEventStartPopup"));
    Press("ContinueButton");
    ASSERT_TRUE(OpensByItself(card));
    // A win on the side map and a lost level pay nothing: the balance is still the 1 ticket given
    // above.
    hub.LevelWon(GameProgressionMode::SideMap);
    hub.LevelLost(GameProgressionMode::Standard);
    EXPECT_EQ(bingo.Collected(), 1);
    hub.LevelWon(GameProgressionMode::Standard);
    const int earned = bingo.GetCurrencyOnLevelWon();
    EXPECT_GT(earned, 0);
    EXPECT_EQ(bingo.Collected(), 1 + earned);
    EXPECT_EQ(EarnedInLevel().at("bingo_tokens_earned"), earned);
}

TEST_F(Bingo, DealsEachPlayerACardOfHisOwnOnAllHisDevices) {
    auto deal = [&](const char* player) {
        const_cast<ServerPlayerProfile&>(Made<PlayerProfileManager>().Profile()).gmId = player;
        // Seed -1 stands for a card not dealt yet. DealBoard then derives the seed from the
        // player's id, so a second device arrives at the same card without asking the first.
        saved.BingoBoardRngSeed = -1;
        bingo.DealBoard();
        return bingo.GetBoard();
    };
    const std::vector<int> onPhone = deal("1");
    EXPECT_NE(deal("2"), onPhone);
    EXPECT_EQ(deal("1"), onPhone);
}

// What a save holds at any moment is a whole game: the batch is paid for, and each number of it is called once.
TEST_F(Bingo, CallsTheRestOfABatchAfterTheGameWasKilled) {
    Json onDisk;
    struct : Tracked {
    } listener;
    // Keeps the state of each local save, so onDisk is what a killed game would find at its next
    // start.
    Project().Player->OnStartUpdatingLocalSaveData.Add(&listener, [&] { onDisk = events.PlayerState.GetStateData(); });
    GiveTickets(2 * rules.BingoPlayCost);
    // With losing numbers no pattern can stop the calling, and each call pays its tickets back.
    bingo.DebugLosingNumbers = true;
    ASSERT_TRUE(bingo.BakeNewBatch());
    EXPECT_FALSE(bingo.BakeNewBatch());  // pressed twice
    const std::vector<int> batch = bingo.GetCallingNumbers();
    ASSERT_EQ(batch.size(), 3u);
    EXPECT_FALSE(bingo.CallNextNumber());

    // Killed after the first of three calls. Of the two batches' worth of tickets one is spent and
    // one dud is paid back, and two numbers are left: the save must hold the payment, the call and
    // its tickets together.
    events.PlayerState.LoadStateData(onDisk);
    EXPECT_EQ(bingo.GetCallingNumbers(), std::vector(batch.begin() + 1, batch.end()));
    EXPECT_EQ(bingo.Collected(), rules.BingoPlayCost + rules.BingoCurrencyEarnedPerDud);
    // Opening the card goes on with the calls by itself; no button is pressed for them.
    OpenCard();
    ASSERT_TRUE(WaitFor([&] { return bingo.GetCallingNumbers().empty(); }));
    EXPECT_EQ(bingo.Collected(), rules.BingoPlayCost + 3 * rules.BingoCurrencyEarnedPerDud);
    Press("BingoBakeButton");
    EXPECT_EQ(bingo.GetCallingNumbers().size(), 3u);
}

TEST_F(Bingo, StopsCallingForAPatternAndGoesOnAfterItsPrize) {
    Cover({10});  // beside the middle stands one more, but no pair
    GiveTickets(rules.BingoPlayCost);
    ASSERT_TRUE(bingo.BakeNewBatch());
    const int hit = bingo.GetBoard()[7];
    // The batch is paid for in the usual way, then its numbers are replaced: the first completes a
    // pair with the middle, the second must wait until the prize is claimed.
    saved.CallingNumbers = {hit, bingo.GetBoard()[0]};
    OpenCard();
    const int coins = Coins();
    Press("BingoPrizeButton");
    EXPECT_EQ(Coins(), coins + 50);
    EXPECT_EQ(bingo.GetCallingNumbers().size(), 1u);
    ASSERT_TRUE(OpensByItself(prize));
    Press("BingoClaimButton");
    ASSERT_TRUE(OpensByItself(card));
    ASSERT_TRUE(WaitFor([&] { return bingo.GetCallingNumbers().empty(); }));
    // The middle and places 10, 7 and 0. The last of them was called after the prize, so the
    // calling did go on.
    EXPECT_EQ(bingo.GetBoardProgress(), 4);
    EXPECT_FALSE(bingo.ClaimPrize(1));
    EXPECT_EQ(Coins(), coins + 50);
}

TEST_F(Bingo, ChargesNothingWhenAllNumbersAreCalled) {
    for (int number = 1; number <= rules.HighestBingoNumber; ++number) saved.CollectedNumbers.push_back(number);
    // With the patterns claimed no prize is waiting, so a pending claim can't be what refuses the
    // batch.
    saved.ClaimedPatterns = {1, 2, 3, 4};
    GiveTickets(rules.BingoPlayCost);
    EXPECT_FALSE(bingo.BakeNewBatch());
    EXPECT_EQ(bingo.Collected(), rules.BingoPlayCost);
}

TEST_F(Bingo, SkipsAheadAtATap) {
    GiveTickets(2 * rules.BingoPlayCost);
    bingo.DebugLosingNumbers = true;
    OpenCard();
    Press("BingoBakeButton");
    const float start = time;
    // Taps once in each frame until the batch is called. The button is looked up anew each time.
    while (!bingo.GetCallingNumbers().empty()) {
        Find("BingoEventPopup tapToSkip")->Get<Button>()->Press();
        Step();
    }
    EXPECT_LT(time - start, 3);  // instead of five
    ASSERT_TRUE(WaitFor([&] { return !Find("BingoEventPopup tapToSkip")->IsActive(); }));
    // One batch's worth is left, plus the tickets for three duds. That is enough for another
    // batch, so the taps below could really buy one.
    const int left = rules.BingoPlayCost + 3 * rules.BingoCurrencyEarnedPerDud;
    EXPECT_EQ(TextOf("BingoEventPopup currencyBalance"), std::to_string(left));
    // Ten taps, 0.4 seconds apart, at the place of the bake button. Each comes soon after the one
    // before, as from a player who hasn't noticed that the calling is over.
    for (int tap = 0; tap < 10; ++tap, Wait(0.4f)) TouchAt(Find("bakeButtonAnimator")->Position());
    EXPECT_EQ(bingo.Collected(), left) << "who still taps to skip buys no further batch";
    Press("BingoBakeButton");
    EXPECT_EQ(bingo.GetCallingNumbers().size(), 3u);
}

// Killed between the payment and the save, the game pays no second time.
TEST_F(Bingo, PaysAPrizeOnce) {
    Cover({7});
    ASSERT_TRUE(bingo.FindPrizeToClaim());
    const Json before = events.PlayerState.GetStateData();
    const int coins = Coins();
    EXPECT_TRUE(bingo.ClaimPrize(1));
    // Loading takes back the claim in the event's state but not the coins. The second claim
    // succeeds, so the pattern is settled, yet the balance stays at 50 more: the record of the
    // payment lies outside this state.
    events.PlayerState.LoadStateData(before);
    EXPECT_TRUE(bingo.ClaimPrize(1));
    EXPECT_EQ(Coins(), coins + 50);
}

TEST_F(Bingo, EndsWithAPieceForTheKitchenOrItsBackup) {
    auto kitchen = KitchenCustomizationController::Find();
    // Cover accepts a braced list alone, hence one place at a time.
    for (int place = 0; place < BingoCard::Size; ++place) Cover({place});
    EXPECT_FALSE(kitchen->HasOptionUnlocked(tower));
    for (int id = 1; id <= 4; ++id) {
        // With the whole card covered, the prizes still come one by one in the order of their ids.
        ASSERT_EQ(bingo.FindPrizeToClaim()->PatternId, id);
        EXPECT_TRUE(bingo.ClaimPrize(id));
    }
    EXPECT_TRUE(kitchen->HasOptionUnlocked(tower));
    EXPECT_EQ(bingo.PrizeOf(4).ItemID, tower);  // also now that the player has it
    OpenHome();
    ASSERT_TRUE(OpensByItself("BaseEventEndPopup"));
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return bingo.IsInState(EventStates::Terminated) && !Medallion(); }));

    // A second round for a player who already owns the tower. Its last pattern pays the 500 coins
    // of the backup, since the piece can't be unlocked twice.
    BingoEvent& next = Offer<BingoEvent>("bingo", [](EventModel& entry) { entry.ContentId = "next"; });
    next.DealBoard();
    auto& record = next.GetSavedDataOfType<BingoEventSaveData>();
    record.CollectedNumbers = next.GetBoard();
    record.ClaimedPatterns = {1, 2, 3};
    const int coins = Coins();
    ASSERT_EQ(next.FindPrizeToClaim()->PatternId, 4);
    EXPECT_TRUE(next.ClaimPrize(4));
    EXPECT_EQ(Coins(), coins + 500);
}

TEST_F(Bingo, LeadsIntoTheKitchenToPlaceItsPiece) {
    auto kitchen = KitchenCustomizationController::Find();
    OpenIdleHome();
    saved.CollectedNumbers = bingo.GetBoard();
    // With the first three claimed, the prize button leads straight to the fourth, the piece for
    // the kitchen.
    saved.ClaimedPatterns = {1, 2, 3};
    bingo.OpenPopup<BingoEventPopup>("Test");
    Press("BingoPrizeButton");
    Press("BingoUseNowButton");
    EXPECT_TRUE(WaitFor([&] { return kitchen->mode->IsDrawerOpen(); }));
    EXPECT_TRUE(kitchen->HasOptionUnlocked(tower));
}

TEST_F(Bingo, GivesTwiceAsManyTicketsWhileADoubleRewardIsForIt) {
    Offer<DoubleCollectableEvent>("double-reward", [](EventModel& entry) {
        entry.Content.componentViews[0]["data"]["targetEventRelData"] = "BingoEvent";
        // Without an announcing period the doubling applies at once.
        entry.Content.componentViews[0]["data"]["announcingTimePeriodRelData"] = 0;
    });
    events.UpdateEvents();
    Made<MetaGameHandler>().LevelWon(GameProgressionMode::Standard);
    // GetCurrencyOnLevelWon gives the plain amount; the doubling comes in when the tickets are
    // collected.
    EXPECT_EQ(bingo.Collected(), 2 * bingo.GetCurrencyOnLevelWon());
    EXPECT_EQ(Made<MetaGameHandler>().GetItemsToWin({WinLossRewardIconFlag::Bingo}).size(), 1u);
}

TEST_F(Bingo, SellsTicketsFromADailyStock) {
    const IEventShop::Offer small = bingo.ShopOffers()[0], large = bingo.ShopOffers()[2];
    using enum EventPurchase;
    bingo.RestockShop();
    IPlayerInventory& inventory = Project().Player->Inventory;
    inventory.TryTake("Coin", Coins());
    // A purchase that fails for lack of coins takes nothing from the stock, as the same offer
    // succeeds right after.
    EXPECT_EQ(bingo.Buy(small), TooFewCoins);
    inventory.Add("Coin", 1000);
    EXPECT_EQ(bingo.Buy(small), Done);
    // The large offer was not bought before, so the offers draw on one common stock. After the
    // next day's restock it can be bought.
    EXPECT_EQ(bingo.Buy(large), OutOfStock);
    EXPECT_EQ(Coins(), 1000 - small.price);
    EXPECT_EQ(bingo.Collected(), small.quantity);
    clock.skipped += 24h;
    bingo.RestockShop();
    EXPECT_EQ(bingo.Buy(large), Done);
    // The end lies back by exactly the length of the last chance. The shop is closed at that very
    // moment, not a second later, and takes no coins.
    bingo.EndTime = bingo.Now() - std::chrono::seconds(rules.LastChanceTimeWindow);
    EXPECT_EQ(bingo.Buy(small), Closed);
    EXPECT_EQ(Coins(), 1000 - small.price - large.price);
}

TEST_F(Bingo, GivesTicketsForAnAdvertAndThenWaits) {
    OpenCard();
    Press("BingoShopButton");
    ASSERT_TRUE(OpensByItself(shop));
    Press("BingoAdButton");
    EXPECT_EQ(bingo.Collected(), rules.BingoCurrencyEarnedPerAd);
    // The button goes once the ad is paid, and closing the shop leads back to the card it was
    // opened from.
    ASSERT_TRUE(WaitFor([&] { return !ObjectIdentifier::Find("BingoAdButton"); }));
    EXPECT_FALSE(bingo.CanWatchAd());
    Press("CloseButton");
    EXPECT_TRUE(OpensByItself(card));
}

TEST_F(Bingo, KeepsItsShopOpenForWhoLeavesAnAdvert) {
    OpenCard();
    Press("BingoShopButton");
    ASSERT_TRUE(OpensByItself(shop));
    // The ad is shown but left early: no tickets, and the shop stays so that the player can try
    // again.
    watchesAds = false;
    Press("BingoAdButton");
    Wait(1);
    EXPECT_EQ(CurrentPopup()->Object().name, shop);
    // Now no ad is shown at all. The shop gives way to the card, and again nothing is paid.
    showsAds = false;
    Press("BingoAdButton");
    EXPECT_TRUE(OpensByItself(card));
    EXPECT_EQ(bingo.Collected(), 0);
}

TEST_F(Bingo, BakesAlsoWhatCostsNothing) {
    Json payload = ParseJson(BingoEventData::GenerateJson());
    payload["Segmentations"][0]["Configuration"][0]["Prize"] = {{"ItemID", "Coin"}, {"Quantity", 5}};
    // The player has no tickets here, so an empty balance must not refuse a batch that costs 0.
    payload["Segmentations"][0]["BingoPlayCost"] = 0;
    Offer<BingoEvent>("bingo", [&](EventModel& entry) { entry.CustomPayload = payload; });
    EXPECT_TRUE(bingo.BakeNewBatch());
}

TEST_F(Bingo, AsksBeforeTheLastTicketsAreLost) {
    // Enough for one more batch. These tickets are the reason why leaving the card asks first;
    // staying keeps the last chance open, and leaving ends the event at once.
    GiveTickets(rules.BingoPlayCost);
    bingo.EndTime = bingo.Now() - 1s;
    OpenHome();
    ASSERT_TRUE(OpensByItself(card));
    CurrentPopup()->Escape();
    ASSERT_TRUE(OpensByItself("BingoLeavePopup"));
    Press("StayButton");
    ASSERT_TRUE(OpensByItself(card));
    EXPECT_TRUE(bingo.IsLastChance());
    CurrentPopup()->Escape();
    Press("LeaveBingoButton");
    EXPECT_TRUE(WaitFor([&] { return !CurrentPopup() && bingo.IsInState(EventStates::Terminated); }));
}

TEST_F(Bingo, HasOneLastChanceAfterTheEndWithItsShop) {
    Cover({3});
    bingo.EndTime = bingo.Now() - 1s;
    OpenHome();
    ASSERT_TRUE(OpensByItself(card));
    EXPECT_EQ(TextOf("BingoEventPopup title"), "Last chance!");
    EXPECT_EQ(TextOf("BingoEventPopup homeInfo"), "Fill a pattern, win its prize!") << "no tickets are left";
    Press("BingoShopButton");
    ASSERT_TRUE(OpensByItself(shop));
    EXPECT_FALSE(bingo.CanWatchAd());
    Press("CloseButton");
    ASSERT_TRUE(OpensByItself(card));
    // No tickets can be lost here, so closing the card ends the event without asking.
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return bingo.IsInState(EventStates::Terminated) && !Medallion(); }));
}

TEST_F(Bingo, EndsInTheWordsThatTheServerSendsLater) {
    Cover({3});
    bingo.EndTime = bingo.Now() - 1s;
    OpenHome();
    ASSERT_TRUE(OpensByItself(card));
    // The same event is offered again while its card is open, which must update the running event
    // and its medallion instead of starting a new one.
    Offer<BingoEvent>("bingo", [&](EventModel& entry) {
        // Keeps the end that has already passed; otherwise the offer could move it, and the
        // medallion would not show the text for an ended event.
        entry.EndAt = bingo.EndTime.ToText();
        for (LocaleTextModel& text : entry.LocaleText)
            if (text.rel == "EventEndedLabelRel") text.text = "Schluss!";
    });
    Step();
    EXPECT_EQ(TextOf("eventMedallion timeLabel"), "Schluss!");
}

TEST_F(Bingo, HasItsLastChanceAlsoForTheFirstBatchAndForWhoSeesItOnlyNow) {
    GiveTickets(rules.BingoPlayCost);
    bingo.EndTime = bingo.Now() - 1s;
    // The batch uses up the last tickets and no square is covered yet, so the numbers waiting to
    // be called are what keeps the last chance open.
    EXPECT_TRUE(bingo.BakeNewBatch());
    EXPECT_TRUE(bingo.IsLastChance()) << "the game may close before a number is called";
    saved.AlreadyShowedEventStartedPopup = false;
    events.UpdateEvents();
    // A player who has not seen the start popup but holds a begun game gets his last chance too,
    // instead of a silent end.
    EXPECT_TRUE(bingo.IsInState(EventStates::Ending));
}

TEST_F(Bingo, PaysAfterTheLastChanceWhatWasBakedBeforeTheGameWasClosed) {
    saved.CollectedNumbers = bingo.GetBoard();
    // Takes the last number off the card's covered ones and puts it into the batch; a copy of the
    // first fills the gap. One call is then missing to a full card.
    saved.CallingNumbers = {std::exchange(saved.CollectedNumbers.back(), saved.CollectedNumbers.front())};
    bingo.EndTime = bingo.Now() - std::chrono::seconds(rules.LastChanceTimeWindow + 1);
    // One second past the last chance and with no popup open, a single update has to call the
    // number, pay all prizes and end the event.
    events.UpdateEvents();
    EXPECT_TRUE(bingo.IsInState(EventStates::Terminated));
    EXPECT_EQ(saved.ClaimedPatterns.size(), bingo.GetAllPatterns().size());
    EXPECT_TRUE(KitchenCustomizationController::Find()->HasOptionUnlocked(tower));
}

TEST_F(Bingo, ClosesItsShopWithTheLastChance) {
    Cover({3});
    // 60 seconds of the last chance are left, and the clock then jumps by two minutes while the
    // shop is open.
    bingo.EndTime = bingo.Now() - std::chrono::seconds(rules.LastChanceTimeWindow - 60);
    OpenHome();
    ASSERT_TRUE(OpensByItself(card));
    Press("BingoShopButton");
    ASSERT_TRUE(OpensByItself(shop));
    clock.skipped += 2min;
    EXPECT_TRUE(WaitFor([&] { return !CurrentPopup() && bingo.IsInState(EventStates::Terminated); }));
}

TEST_F(Bingo, GoesOnWithoutThePrizesAndOffersThatItDoesNotUnderstand) {
    Json payload = ParseJson(BingoEventData::GenerateJson());
    auto pattern = [](const char* prize) {
        return Json{{"Pattern", "O"}, {"Prize", {{"ItemID", prize}, {"Quantity", 5}}}};
    };
    // Patterns 1 and 2 are a single square, which the free middle completes at once. Pattern 3
    // needs the whole card. Moon is an item the game doesn't know.
    payload["Segmentations"][0]["Configuration"] = {pattern("Moon"), pattern("Coin"), pattern("Moon")};
    payload["Segmentations"][0]["Configuration"][2]["Pattern"] = "OOOOO|OOOOO|OOOOO|OOOOO|OOOOO";
    // A price of 0 is a valid offer and gives 3 tickets for nothing. The offer of 0 tickets is
    // dropped with a message, so one is left.
    payload["Segmentations"][0]["BingoCurrencyCoinOffers"] = {{{"Price", 0}, {"CurrencyAmount", 3}},
                                                              {{"Price", 5}, {"CurrencyAmount", 0}}};
    Offer<BingoEvent>("bingo", [&](EventModel& entry) { entry.CustomPayload = payload; });
    EXPECT_TRUE(logged.Take().contains("an offer of its shop sells nothing"));
    bingo.DealBoard();
    // Pattern 1 is complete as well but is passed over for its unknown prize, so that it doesn't
    // block the one behind it.
    ASSERT_EQ(bingo.FindPrizeToClaim()->PatternId, 2);
    EXPECT_TRUE(bingo.ClaimPrize(2));
    EXPECT_FALSE(bingo.FindPrizeToClaim());
    ASSERT_EQ(bingo.ShopOffers().size(), 1u);
    bingo.RestockShop();
    EXPECT_EQ(bingo.Buy(bingo.ShopOffers()[0]), EventPurchase::Done);
    EXPECT_EQ(bingo.Collected(), 3);
    OpenCard();

    saved.CollectedNumbers = bingo.GetBoard();
    EXPECT_FALSE(bingo.FindPrizeToClaim());
    // Prizes that can't be paid count as given all the same. If they stayed open, a complete card
    // could not come to its end.
    for (const char* prize : {"bingo/pattern/1/1", "bingo/pattern/3/1"})
        EXPECT_TRUE(Made<RewardManager>().WasGivenFor(prize)) << prize;
    CurrentPopup()->Escape();
    EXPECT_TRUE(OpensByItself("BaseEventEndPopup")) << "the card is complete";
}

TEST_F(Bingo, KeepsTheWordsAndFilesThatARefreshLeavesOut) {
    Offer<BingoEvent>("bingo", [](EventModel& entry) {
        entry.LocaleText.clear();
        entry.Assets.clear();
    });
    // Compared with an empty list and not just counted, so that a failure prints the complaints
    // themselves.
    EXPECT_EQ(bingo.Complaints(), std::vector<std::string>());
}

TEST_F(Bingo, RefusesADocumentThatNobodyCanPlay) {
    const Json sound = ParseJson(BingoEventData::GenerateJson());
    auto offer = [&](const char* path, const Json& value) {
        // Each case starts from a fresh copy and changes one value, so no case affects the next.
        Json payload = sound;
        payload["Segmentations"][0]["Configuration"][0]["Prize"] = {{"ItemID", "Coin"}, {"Quantity", 5}};
        payload[Json::json_pointer(path)] = value;
        Offer<BingoEvent>("bingo", [&](EventModel& entry) { entry.CustomPayload = payload; });
    };
    // The counterpart: the same payload with a harmless change is accepted, so the errors below
    // come from the value at their path and not from the rest.
    EXPECT_NO_THROW(offer("/ID", "sound"));
    for (auto& [path, value] : std::map<const char*, Json>{{"/Segmentations", Json::array()},
                                                           {"/Segmentations/0/HighestBingoNumber", 2'000'000'000},
                                                           {"/Segmentations/0/AmountToCall", 0},
                                                           {"/Segmentations/0/Configuration", Json::array()}})
        EXPECT_THROW(offer(path, value), DataError) << path;
}

// ---- What the calendar offers ----

static int WinsUntil(int pattern, const BingoSegmentation& rules, RandomNumberProvider& random) {
    const auto card = BingoCard::GenerateBoardNumbersFromSeed(random.Next(1000), rules.HighestBingoNumber, false);
    // Holds each number from 1 to the highest once. Shuffled and then taken from the back, it
    // gives calls without repeats.
    std::vector<int> numbers(std::size_t(rules.HighestBingoNumber));
    std::iota(numbers.begin(), numbers.end(), 1);
    random.ShuffleList(numbers);
    // The middle is covered before the first call, as in the event.
    std::set<int> called = {card[BingoCard::Centre]};
    for (int wins = 1, tickets = 0;; ++wins) {
        tickets += rules.BingoCurrencyEarnedPerLevel;
        // Tickets for duds flow back into the same balance, so one batch can help to pay for the
        // next within the same win. Once no numbers are left nothing flows back, and a play cost
        // above 0 brings the loop to its end.
        for (; tickets >= rules.BingoPlayCost; tickets -= rules.BingoPlayCost)
            for (int i = 0; i < rules.AmountToCall && !numbers.empty(); ++i, numbers.pop_back()) {
                called.insert(numbers.back());
                if (!std::ranges::count(card, numbers.back())) tickets += rules.BingoCurrencyEarnedPerDud;
            }
        const auto isCovered = [&](int place) { return called.contains(card[place]); };
        // Checked after all batches of a win, so the result is in whole wins. With all numbers
        // called the card is full, and a pattern that fits on it is found at the latest then.
        if (!BingoCard::GetPatternsCompleted({rules.Configuration[pattern].Pattern}, isCovered).empty()) return wins;
    }
}

TEST_F(Bingo, GivesTheFirstPrizeSoonAndTheLastInTime) {
    // The fixed seed makes the 300 games the same in each run, so a failure points to changed
    // rules or changed code and not to chance.
    RandomNumberProvider random(1);
    std::vector<int> first, last;
    for (int game = 0; game < 300; ++game) {
        first.push_back(WinsUntil(0, rules, random));
        last.push_back(WinsUntil(int(rules.Configuration.size()) - 1, rules, random));
    }
    // More than 240 of 300 means that over 80 percent of the players have the first prize within
    // five wins. The last one takes at least 13 wins and at most 39 in each of its games.
    EXPECT_GT(std::ranges::count_if(first, [](int wins) { return wins <= 5; }), 240);
    EXPECT_GT(std::ranges::min(last), 12);
    EXPECT_LT(std::ranges::max(last), 40);
}
