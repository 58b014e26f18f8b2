/*
 * Checks the rules that save models keep when they are changed, stored and merged. Most tests work
 * on models of their own, move the fixture's clock and compare the result at the exact edge of a
 * time limit. Merge tests use two or more models as devices, and some pass one through JSON to
 * stand for a restarted game. The others go through the running project's player and signals, or
 * through a registry of models that they fill themselves.
 */
#include "SaveModelsFixture.h"
#include "game/economy/lives/GiftsInventoryModel.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/kitchen/recipes/RecipeModel.h"
#include "game/progression/winstreak/WinStreakProgressModel.h"
#include "game/save/GameDataModelProvider.h"
#include "game/save/ProgressLossCheck.h"
#include "game/save/models/events/EventProgressModel.h"
#include "game/save/models/events/RecipeEventProgressModel.h"
#include "game/save/models/events/WelcomeBackGiftsSaveData.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/records/SaleItem.h"
#include "game/shop/adverts/AdsDataModel.h"
#include "game/shop/adverts/AdsInterstitialDataModel.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "game/shop/sales/SalesDataModel.h"
#include "packages/gamemanager/PlayerProfileModels.h"

namespace {
struct ModelOperations : SaveModels {
    static std::int64_t Now() { return TimeUtils::GetUtcNow(); }
    // Takes one step after the jump, so that the running game also meets the new time.
    void Skip(std::chrono::seconds time) {
        clock.skipped += time;
        Step();
    }
};

// Writes a line for each funnel signal, so one comparison checks number, order and content
// together.
struct HeardSignals : Tracked {
    std::string lines;

    HeardSignals() { Project().SignalBus->Subscribe<FTUESignal>(this, &HeardSignals::OnStep); }
    void OnStep(const FTUESignal& step) {
        lines += fmt::format("{} {} {} after {} at level {}\n", step.StepNumber, step.StepName, step.Stage,
                             step.TimeTaken, step.LevelID);
    }
};

struct FixedExchangeRates : ICurrencyExchangeRates {
    // A rate is the amount of a currency for one dollar, so 2 EUR are 2 / 0.5 = 4 dollars. The 0
    // is there because it cannot be divided by.
    Rates rates = {{"EUR", 0.5}, {"XXX", 0}};
    bool IsInitialised() const override { return true; }
    const Rates* CurrencyExchangeRates() const override { return &rates; }
};
}

TEST_F(ModelOperations, AFunnelStepFiresOnceUnlessItIsRepeatable) {
    HeardSignals heard;
    Player& player = *Project().Player;
    player.TryFireFTUEAnalytic("PlayScreen", 1);
    Skip(40s);
    // "PlayScreen" has fired already and "NoSuchStep" is unknown, so neither adds a line, while
    // the repeatable "InboxOpened" adds two. The time taken counts from the last step that fired:
    // 40 seconds, then 0.
    for (auto key : {"PlayScreen", "NoSuchStep", "InboxOpened", "InboxOpened", "Level33EndPopup"})
        player.TryFireFTUEAnalytic(key, 33);
    // The repeatable step adds no line here, at level 34.
    player.TryFireFTUEAnalytic("InboxOpened", 34);
    EXPECT_EQ(heard.lines, "1 PlayScreen MainMenuSceneController after 0 at level 1\n"
                           "-1 InboxOpened PlayScreen after 40 at level 33\n"
                           "-1 InboxOpened PlayScreen after 0 at level 33\n"
                           "97 Level33EndPopup LevelSelectScreen after 0 at level 33\n");
}

TEST_F(ModelOperations, ABanIsReportedWhenItIsNewOrLonger) {
    PlayerBehaviour behaviour;
    // One behaviour gets these in turn, so each row is judged against the ones before it and their
    // order matters. Chat until 100 is new, the same again is silent, and 200 is longer. After a
    // ban for ever, 300 is no longer one, so that row reports only the other ban.
    const std::pair<const char*, const char*> profilesInTurn[] = {
        {R"({})", ""},
        {R"({"chat-ban":{"expire-at":"100"}})", "Chat"},
        {R"({"chat-ban":{"expire-at":"100"}})", ""},
        {R"({"chat-ban":{"expire-at":"200"}})", "Chat"},
        {R"({"chat-ban":{"expire-at":"soon"}})", "Chat for ever"},  // what cannot be read lifts no ban
        {R"({"chat-ban":{"expire-at":"300"},"report-ban":{"expire-at":"300"}})", "Report"},
        {R"({"report-ban":{}})", "Report for ever"},
        {R"({"report-ban":{}})", ""},
    };
    for (auto [text, reported] : profilesInTurn) {
        GetPlayerProfileResponse profile;
        FromJson(ParseJson(text), profile);
        std::string bans;
        // The names are joined without a gap, so a second ban that should have been silent would
        // spoil the comparison.
        for (const auto& ban : behaviour.SetCachedRemotePlayerProfile(&profile))
            bans += ban.Context + (ban.IsPermanent ? " for ever" : "");
        EXPECT_EQ(bans, reported) << text;
    }
}

TEST_F(ModelOperations, DaysInARowEndWithADayWithoutAVisit) {
    PlayerBehaviour behaviour;
    // Two visits on one day count once, and each visit 24 hours later adds a day. After 48 hours a
    // day was missed, and the count is back at 1.
    for (auto [pause, days] : {std::pair(0h, 1), {0h, 1}, {24h, 2}, {24h, 3}, {48h, 1}}) {
        Skip(pause);
        EXPECT_EQ(behaviour.GetUpdatedDaysInARowReturned(), days);
    }
    EXPECT_EQ(behaviour.TimeSinceLastVisit, 48 * 3600);
}

TEST_F(ModelOperations, AHistoryKeepsLessThanThirtyDays) {
    PlayerBehaviour behaviour;
    // 2'592'000 seconds are 30 days. When the last entry is added, 100 is exactly that old and
    // goes, while 101 is a second younger and stays.
    for (int time : {100, 101, 100 + 2'592'000}) behaviour.AddAdWatchedTimeStampAndTrimStaleEntries(time);
    EXPECT_EQ(behaviour.AdsWatchedAdvancedData, (std::vector<std::int64_t>{101, 100 + 2'592'000}));
}

TEST_F(ModelOperations, PlayTimeCountsThisRunOnceHoweverOftenTheSaveIsRead) {
    Project().UpdateController->TimeRunning = 0;
    ModelSet set = Read(R"({"PlayerBehaviour":{"TotalPlayTime":100}})");
    // 100 from the save and 50 of this run make 150. The second reading finds 150 already stored
    // and must not add the same 50 again, which would give 200.
    Project().UpdateController->TimeRunning = 50;
    EXPECT_EQ(Read(Write(std::move(set))).Find<PlayerBehaviour>()->TotalPlayTime(), 150);
}

TEST_F(ModelOperations, AClaimedGiftLeavesTheInboxAndIsRememberedForEightDays) {
    GiftsInventoryModel gifts;
    gifts.GetOrCreate("a").isLocal = true;
    gifts.GetOrCreate("b");
    // The same id returns the gift that is there, so the inbox holds two and not three. One of
    // them is local, which leaves one from other players.
    gifts.GetOrCreate("a");
    EXPECT_EQ(std::pair(gifts.GiftsInInbox(), gifts.GiftsInInboxFromOtherPlayers()), std::pair(2, 1));
    gifts.MarkGiftClaimed("a");
    // A second short of eight days, "a" is still remembered although claiming the rest trims the
    // list.
    Skip(8 * 24h - 1s);
    const std::int64_t claimed = Now();
    gifts.ClaimAllPendingGifts();
    EXPECT_EQ(gifts.GiftsInInbox(), 0);
    EXPECT_TRUE(gifts.ClaimedGifts.contains("a"));
    Skip(1s);
    // Now "a" is exactly eight days old and is dropped. "b" was claimed already and keeps its
    // first time instead of getting a new one.
    gifts.MarkGiftClaimed("b");
    EXPECT_EQ(gifts.ClaimedGifts, (std::map<std::string, std::int64_t>{{"b", claimed}}));
}

TEST_F(ModelOperations, RewardIdsBeginAtOne) {
    RewardDepotModel depot;
    EXPECT_EQ(depot.GenerateNextId(), 1);
    EXPECT_EQ(depot.GenerateNextId(), 2);
}

TEST_F(ModelOperations, AHamperThatAnotherDeviceHasOpenedLongAgoStaysOpened) {
    RewardDepotModel phone;
    for (int count = 0; count < 300; ++count) {
        const int id = phone.GenerateNextId();
        phone.Rewards.push_back({.set = id, .uniqueId = fmt::format("hamper {}", id)});
    }
    RewardDepotModel tablet = phone;
    // Redeems 299 of the 300, so the early ones lie far back in what the phone remembers. At the
    // merge they have to count like the latest, or the tablet's copies would bring them back.
    for (int id = 2; id <= 300; ++id) phone.Redeem(id);
    // Kept from before the merge, so that the phone meets a tablet that knows nothing of the
    // redeemed hampers.
    const RewardDepotModel former = tablet;
    tablet.Merge(phone);
    phone.Merge(former);
    for (const RewardDepotModel& depot : {phone, tablet}) {
        ASSERT_EQ(depot.Rewards.size(), 1u);
        EXPECT_EQ(depot.Rewards[0].uniqueId, "hamper 1");
    }
}

TEST_F(ModelOperations, EventValuesAreHeldAsText) {
    EventProgressModel events;
    // With no leaderboard there, this must neither fail nor stamp a change.
    events.PopLeaderboard();
    EXPECT_EQ(events.LastUpdated(), 0);
    events.SetOverride("e", "flag", true);
    events.SetOverride("e", "share", 0.1f);
    events.SetMetadata("e", "unit", IngredientUnit::Metric);
    EXPECT_EQ(events.LastUpdated(), Now());
    // A flag is stored as "True", which reads back as text or bool but not as a number. A type
    // that does not fit gives an empty result, just like an unknown event.
    EXPECT_EQ(events.GetOverride<std::string>("e", "flag"), "True");
    EXPECT_EQ(events.GetOverride<bool>("e", "flag"), true);
    EXPECT_EQ(events.GetOverride<int>("e", "flag"), std::nullopt);
    EXPECT_EQ(events.GetOverride<float>("e", "share"), 0.1f);
    EXPECT_EQ(events.GetOverride<bool>("other", "flag"), std::nullopt);
    EXPECT_EQ(events.TryGetMetadata<IngredientUnit>("e", "unit"), IngredientUnit::Metric);
    EXPECT_EQ(events.TryGetMetadata<LastRatingType>("e", "unit"), std::nullopt);

    // Progress of "EndOfContent" is also kept for the check of lost progress, with the fraction
    // cut off: 12.7 becomes 12. The 99 of another event must not replace it.
    events.SetProgress("EndOfContent", 12.7f);
    events.SetProgress("e", 99);
    EXPECT_EQ(LocalSaveData::ProgressLossCheckCurrentEocTrophies.Get(), 12);
}

TEST_F(ModelOperations, OnlyAChangeStampsStreakAndRecipeChallenge) {
    WinStreakProgressModel streak;
    RecipeEventProgressModel challenge;
    const std::int64_t changed = Now();
    // The second turn sets the same values ten seconds later, so a stamp on every call would show
    // the later time.
    for (int time = 0; time < 2; ++time, Skip(10s)) {
        streak.SetStreak(1);
        challenge.SetTutorialComplete(true);
    }
    EXPECT_EQ(streak.LastUpdated, changed);
    EXPECT_EQ(challenge.LastUpdated, changed);
}

TEST_F(ModelOperations, ALevelThatIsBeingPlayedGoesOnWithTheStreakOfAnotherDevice) {
    WinStreakProgressModel tablet, phone;
    tablet.SetStreak(1);
    Skip(10s);
    phone.SetStreak(2);
    Skip(10s);
    tablet.SetDeductionPromise(true);
    WinStreakProgressModel restarted;
    // The promise goes through JSON, but that the level is being played now does not. This copy
    // stands for a game that was restarted in the middle of the level, and it is the only
    // difference between the two merges below.
    FromJson(ToJson(tablet), restarted);
    restarted.Merge(phone);
    EXPECT_EQ(restarted.Streak(), 1) << "there the level was given up, after the other's win";
    tablet.Merge(phone);
    // The tablet still has the level open, so it takes over the phone's 2 although its own last
    // change is newer.
    EXPECT_EQ(tablet.Streak(), 2);
}

TEST_F(ModelOperations, ALevelThatIsOpenOnOneDeviceEndsTheStreakOfBothOnlyIfItIsGivenUp) {
    // A copy through JSON holds what another device would get to see, without the state of the
    // running game.
    auto stored = [](WinStreakProgressModel& model) {
        WinStreakProgressModel copy;
        FromJson(ToJson(model), copy);
        return copy;
    };
    // The first takes in the second, and then the second takes in the result, so the order of the
    // arguments decides who merges first. A "?" marks a level whose loss is promised but not yet
    // settled.
    auto meet = [&](WinStreakProgressModel& one, WinStreakProgressModel& other) {
        one.Merge(stored(other));
        other.Merge(stored(one));
        Skip(10s);
        return fmt::format("{}{} {}{}", one.Streak(), one.DeductionPromise() ? "?" : "", other.Streak(),
                           other.DeductionPromise() ? "?" : "");
    };
    WinStreakProgressModel phone, tablet;
    phone.SetStreak(3);
    EXPECT_EQ(meet(phone, tablet), "3 3");
    phone.SetDeductionPromise(true);
    // The streak is shared but the promise is not: it belongs to the device on which the level is
    // open.
    EXPECT_EQ(meet(tablet, phone), "3 3?");
    tablet.SetStreak(4);
    // A win on the tablet raises the phone's streak too, without settling the phone's open level.
    EXPECT_EQ(meet(tablet, phone), "4 4?");
    EXPECT_EQ(meet(phone, tablet), "4? 4");

    // Taken before either ending, so that both begin from the same state, the phone at 4 with an
    // open level and the tablet at 4.
    WinStreakProgressModel restarted = stored(phone), later = stored(phone), winner = stored(tablet);
    restarted.LoseAbandonedLevel();
    // Both knew of the 4, so giving up the phone's level ends the streak on both.
    EXPECT_EQ(meet(tablet, restarted), "0 0");
    winner.SetStreak(5);
    later.LoseAbandonedLevel();
    // This phone had not yet met the 5, and its loss must not undo that win.
    EXPECT_EQ(meet(later, winner), "5 5") << "which was won since";
}

TEST_F(ModelOperations, TheRecipeBookMarksWhatThePlayerHasYetToSee) {
    RecipeModel book;
    auto updated = [&] {
        return book.GetDishIdsForRecipesWithUpdates([](int number) { return std::to_string(number); });
    };
    EXPECT_TRUE(book.UnlockRecipeAtMastery(3, 3));
    // The result tells whether the recipe is new. Raising its mastery further down therefore
    // returns false.
    EXPECT_TRUE(book.UnlockRecipeAtMastery(5, 0));
    EXPECT_EQ(updated(), std::vector<std::string>{"5"}) << "the starter recipe has no ceremony";
    EXPECT_TRUE(book.ShouldShowUnlockAnimation(5));

    book.MarkAllRecipesForUpdatedMasteryShown();
    Skip(1h);
    EXPECT_FALSE(book.UnlockRecipeAtMastery(5, 1));
    // Marking all as shown settled the unlock, so the raised mastery is a new update, but without
    // another unlock animation.
    EXPECT_TRUE(book.DoesRecipeHaveUpdateMastery(5));
    EXPECT_FALSE(book.ShouldShowUnlockAnimation(5));
    // Recipe 3 at mastery 3 counts in the first three places and recipe 5 at mastery 1 in the
    // first alone, which makes 2, 1, 1, 0.
    EXPECT_EQ(book.GetAllMedals(), (std::array{2, 1, 1, 0}));
    EXPECT_EQ(book.GetMedalForRecipe(4), -1);

    // With the hour before, recipe 3 is now 30 minutes past 2'409'600 seconds. Recipe 5 is 30
    // minutes short of them, because its time counts from the raised mastery and not from its
    // unlock.
    Skip(2'409'600s - 30min);
    EXPECT_TRUE(book.HasRecentlyUnlockedRecipe(5));
    EXPECT_FALSE(book.HasRecentlyUnlockedRecipe(3));
}

TEST_F(ModelOperations, AdsAreCountedByTheUtcDay) {
    AdsDataModel rewarded;
    AdsInterstitialDataModel interstitial;
    InterstitialsSegmentModel segment;
    // Limit and count are both 1, so today's cap is reached and the check returns false.
    segment.DailyLimitLevelUp = interstitial.triggerCountTodayLevelUp = 1;
    rewarded.UpdatePlacementTime("a", interstitial.lastSawInterstitialAdAt = Now());
    EXPECT_EQ(rewarded.GetTodayPlacementsAmount("a"), 1);
    EXPECT_EQ(rewarded.GetLastPlacementTime("a"), Now());
    EXPECT_FALSE(interstitial.CheckDailyCap(InterstitialBreaks::LevelUp, &segment));

    // Goes exactly to midnight, which already belongs to the new day. Counts start again there
    // however late the last advert was seen.
    Skip(std::chrono::seconds(TimeUtils::GetNextUtcMidnight() - Now()));
    EXPECT_EQ(rewarded.GetTodayPlacementsAmount("a"), 0);
    EXPECT_EQ(rewarded.GetLastPlacementTime("a"), -1);
    EXPECT_TRUE(interstitial.CheckDailyCap(InterstitialBreaks::LevelUp, &segment));
    EXPECT_FALSE(interstitial.CheckDailyCap(InterstitialBreaks::WinLevel, &segment)) << "no limit allows none";
}

TEST_F(ModelOperations, OnlyARegularSaleIsTheMainOneAndIsRestored) {
    SalesDataModel sales;
    for (auto [id, type] : {std::pair("main", SaleType::eAllUsers),
                            {"targeted", SaleType::eTargeted},
                            {"starter", SaleType::eStarterBundle}}) {
        SaleItem sale;
        sale.saleID = id;
        sale.saleType = type;
        sales.CacheSale(sale);
    }
    // Each sale stays active under its id, but only the regular one is remembered as the main
    // sale, whatever comes after it.
    EXPECT_EQ(sales.CachedSaleID, "main");
    EXPECT_EQ(sales.CachedActiveSales.size(), 3u);
    // Leaves just the remembered id, from which the main sale has to be put back.
    sales.CachedActiveSales.clear();
    sales.RestoreMainSale();
    EXPECT_TRUE(sales.CachedActiveSales.contains("main"));
}

TEST_F(ModelOperations, AMergeKeepsTheTenNewestWelcomeBackClaims) {
    WelcomeBackGiftsSaveData local, server;
    for (int i = 0; i < 11; ++i)
        (i % 2 ? local : server).ClaimedGifts[std::to_string(i)].ClaimedAt = DateTime::FromEpochSeconds((i + 6) % 11);
    local.Merge(server);
    EXPECT_EQ(local.ClaimedGifts.size(), 10u);
    EXPECT_FALSE(local.ClaimedGifts.contains("5"));
}

TEST_F(ModelOperations, ATestersEndOfSessionStandsInForTheLastTimeAtHome) {
    GameDataModelProvider registry;
    registry.RegisterDefaultModels();
    const DateTime seen = registry.Get<WelcomeBackGiftsSaveData>()->LastSceneMainMenuDate = clock.start - 1h;
    TimeUtils::AddToDebugSessionEndTimeOffset(-7200);
    // The offset alone changes nothing. It counts once offsets are saved across sessions, and then
    // gives a time two hours before now instead of the stored one.
    EXPECT_EQ(registry.GetLastTimeMainMenuSeen(), seen);
    TimeUtils::SetDebugTimeOffsetSavedAcrossSessions(true);
    EXPECT_EQ(registry.GetLastTimeMainMenuSeen(), clock.UtcNow() - 2h);
}

TEST_F(ModelOperations, PurchasesAreSummedUpInDollars) {
    GameDataModelProvider registry;
    registry.RegisterDefaultModels();
    FixedExchangeRates rates;
    PurchaseHistoryTracker tracker(registry);
    tracker.AddPurchase("Coins", "store.coins", "t1", Now() - 101, "USD", 9);  // which needs none
    tracker.ExchangeRates = &rates;
    tracker.AddPurchase("Coins", "store.coins", "t2", Now() - 100, "EUR", 2);
    // The four purchases are worth 9, 4, 1 and 1 dollars, the first of them 101 seconds old.
    tracker.AddPurchase("Feast", "store.feast", "t3", Now(), "JPY", 500);  // no rate: one dollar
    tracker.AddPurchase("Feast", "store.feast", "t4", Now(), "XXX", 500);  // nor is 0 one

    // 0 means no limit. All four average 15 / 4 = 3.75. A window of 100 seconds includes the
    // purchase exactly that old, so 4, 1 and 1 average 2. The last two average 1, and asking for
    // nine within the window just takes the three that are there.
    const struct {
        int seconds, last;
        double average, highest;
    } windows[] = {{0, 0, 3.75, 9}, {100, 0, 2, 4}, {0, 2, 1, 1}, {100, 9, 2, 4}};
    for (auto [seconds, last, average, highest] : windows) {
        EXPECT_EQ(tracker.GetAveragePurchaseValueOverLastTime(seconds, last), average) << seconds << " " << last;
        EXPECT_EQ(tracker.GetHighestPurchaseValueOverLastTime(seconds, last), highest) << seconds << " " << last;
    }
    EXPECT_EQ(tracker.GetPurchaseCountOverLastTime(100), 3);
    // A product is found by its store id or its name, and the case of the letters matters.
    EXPECT_EQ(tracker.GetPurchasedProductCount("store.coins"), 2);
    EXPECT_EQ(tracker.GetPurchasedProductCount("Coins"), 2);
    EXPECT_EQ(tracker.GetPurchasedProductCount("coins"), 0);
    EXPECT_TRUE(tracker.HasPurchasedByTransactionID("t2"));

    // The tracker has to look the model up in the registry again, since one it had kept would
    // still hold the purchases.
    registry.SetDataModel(PurchaseHistoryModel());
    EXPECT_FALSE(tracker.IsSpender());
    // The debug value stands in for the average alone, so the highest stays 0.
    tracker.DebugPurchaseHistory.debugAverage = 5;
    EXPECT_EQ(tracker.GetAveragePurchaseValueOverLastTime(0, 0), 5);
    EXPECT_EQ(tracker.GetHighestPurchaseValueOverLastTime(0, 0), 0);
}
