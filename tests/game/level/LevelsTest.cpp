// Levels from the home screen and back to it.
#include "game/RunningGame.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/level/Match3UIController.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/social/SocialServices.h"

using Levels = RunningGame;

// Goes through the first three levels as a player would, button by button. The second is lost on
// the way and bought back, which still counts as one attempt and one win with no fail. In the end
// level 4 is next and all 5 hearts are left, as winning costs none.
TEST_F(Levels, AreWonOrPlayedOnOneAfterAnother) {
    OpenHome();
    for (int level = 1; level <= 3; ++level) {
        Press("PlayButton");
        EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), level);
        Press("LevelSelectPlayButton");
        float pressed = time;
        Press("ObjectiveInfo");
        // The condition is asked again until it holds, and the tap is tried only on a board at
        // rest, so the wait ends with the first tap that the game accepts.
        ASSERT_TRUE(WaitFor([&] { return IsSettled() && Tap(); }));
        EXPECT_LT(time - pressed, 1.5f);  // from pressing play to the first tap that counts
        RecordProperty(fmt::format("FirstTapOfLevel{}", level), fmt::format("{:.2f} s", time - pressed));
        ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
        if (level == 2) {
            // Playing on costs 900 coins and gives 5 moves. The tap after it shows that the board
            // takes moves again.
            int coins = MenuServices::Current().inventory->GetQuantity("Coin");
            Scene().ForceLevelLose();
            Press("PlayOnButton");
            EXPECT_EQ(MenuServices::Current().inventory->GetQuantity("Coin"), coins - 900);
            EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 5);
            ASSERT_TRUE(WaitFor([&] { return Tap(); }));
            ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
        }
        Match().ForceLevelWin(0);
        Press("ContinueButton");
        EXPECT_EQ(LevelServices::Current().levels.LastMainLevel.Outcome, LevelOutcome::Won);
        const auto& played = *Project().Player->Model<MatchTwoLevelsProgressModel>()->GetOrCreate(
            LevelServices::Current().levels.Library(), level);
        EXPECT_EQ(std::tuple(played.numAttempts, played.numWins, played.numFails), std::tuple(1, 1, 0));
    }
    Press("PlayButton");
    EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), 4);
    EXPECT_EQ(MenuServices::Current().inventory->GetQuantity("Heart"), 5);
}

// Dropping the cache while a level is played must keep the very same object, hence the comparison
// of addresses. From the home screen the content may go, and the next level has to load it again
// and become playable.
TEST_F(Levels, AreReadAnewWhereMemoryIsShort) {
    OpenLevel("1");
    auto& services = LevelServices::Current();
    auto* looks = &services.Content();
    services.DropCachedContent();
    EXPECT_EQ(&services.Content(), looks) << "the level on the screen needs them";
    Match().ForceLevelWin(0);
    Press("ContinueButton");
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    services.DropCachedContent();
    Press("PlayButton");
    Press("LevelSelectPlayButton");
    Press("ObjectiveInfo");
    ASSERT_TRUE(WaitFor([&] { return IsSettled() && Tap(); }));
}

// Follows one level through a play-on that is too dear, one that can just be paid, and then
// quitting. The heart goes when the level is left, not when the moves run out.
TEST_F(Levels, CostALifeWhenTheyAreLeftAndNothingWhenNothingWasPaid) {
    game.StartLevel("2");
    auto& inventory = *MenuServices::Current().inventory;
    Press("ObjectiveInfo");
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    // Taken before the first move, so this is the full number that the retried level must start
    // with again.
    auto moves = Match().level.lossCondition.MovesRemaining();

    // Leaves exactly 899 coins, one short of the price.
    inventory.TryTake("Coin", inventory.GetQuantity("Coin") - 899);
    Scene().ForceLevelLose();
    Press("PlayOnButton");  // 900 are more than 899, so the shop opens
    ASSERT_TRUE(WaitFor([] { return CurrentPopup()->Object().name == "ShopPopup" && CurrentPopup()->IsAtRest(); }));
    // Closing the shop without buying changes nothing: no moves are given and no coins are taken.
    CurrentPopup()->OnCloseButtonPressed();
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 0);
    EXPECT_EQ(inventory.GetQuantity("Coin"), 899);
    ASSERT_TRUE(WaitFor([&] { return Find("ShopPopup"); }));  // which sells the missing one
    CurrentPopup()->Close(false);
    // Now the price is met exactly, and 0 coins remain.
    inventory.Add("Coin", 1);
    Press("PlayOnButton");
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 5);
    EXPECT_EQ(inventory.GetQuantity("Coin"), 0);
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));

    Press("OptionsButton");
    EXPECT_FALSE(Tap());  // not below a popup
    Press("QuitLevelButton");
    Press("QuitLevelButton");  // also now that one knows what goes with the level
    // By now the level has been left: the retry starts it anew with one heart less, 4 of 5.
    Press("RetryButton");
    EXPECT_EQ(inventory.GetQuantity("Heart"), 4);
    EXPECT_EQ(LevelServices::Current().levels.LastMainLevel.Outcome, LevelOutcome::Quit);
    Press("ObjectiveInfo");
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), moves);
}

// The question whether to quit is open when the level turns out to be lost. It has to make way for
// the offer to play on, or its answer would end a level that is already over. Playing on brings
// the level back, with 5 moves and no heart lost.
TEST_F(Levels, AreNotLeftOnceTheyAreOver) {
    game.StartLevel("2");
    Press("ObjectiveInfo");
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    Scene().Interface().OnQuitPressed.Raise();  // the back key
    Scene().ForceLevelLose();                   // the last move was still being shown
    ASSERT_TRUE(WaitFor([&] { return Match().IsOver(); }));
    Press("PlayOnButton");  // the question has gone
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 5);
    EXPECT_EQ(MenuServices::Current().inventory->GetQuantity("Heart"), 5);
    EXPECT_FALSE(Match().IsOver());
}

// The buttons and the inventory use different names: Chilli is the ColorBomb, Rocket the LineBomb,
// Bomb the AreaBomb and Peeler the DamageColumn. A chosen boost is taken when the level starts, so
// Rocket goes from 3 to 2, while Bomb, pressed twice, stays at 3.
TEST_F(Levels, TakeBoostsFromThePlayerWhenTheyAreUsed) {
    Project().Player->SetLevelToPlay(34);  // which teaches nothing, and has all boosts
    OpenHome();
    auto& inventory = *MenuServices::Current().inventory;
    // Leaves one of three, so that the first use below empties the stock and the second press
    // leads to the purchase.
    inventory.TryTake("InGameBoostDamageColumn", 2);
    Press("PlayButton");
    Press("PreGameBoostChilli");
    inventory.TryTake("PreGameBoostColorBomb", 3);  // as another device might: the level starts without it
    Press("PreGameBoostRocket");
    Press("PreGameBoostBomb");
    Press("PreGameBoostBomb");  // after all not
    Press("LevelSelectPlayButton");
    Press("ObjectiveInfo");
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    EXPECT_EQ(inventory.GetQuantity("PreGameBoostLineBomb"), 2);
    EXPECT_EQ(inventory.GetQuantity("PreGameBoostAreaBomb"), 3);

    auto moves = Match().level.lossCondition.MovesRemaining();
    Press("InGameBoostPeeler");
    // The tap spends the boost on a cell. The stock falls to 0 but the moves stay as they were, as
    // a boost is not a move.
    ASSERT_TRUE(Tap());
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    EXPECT_EQ(inventory.GetQuantity("InGameBoostDamageColumn"), 0);
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), moves);
    Press("InGameBoostPeeler");  // there is none left: three more for 1200 coins
    Press("BuyBoostButton");
    EXPECT_EQ(inventory.GetQuantity("InGameBoostDamageColumn"), 3);
    EXPECT_EQ(inventory.GetQuantity("Coin"), 2000 - 1200);
    // What was just bought stays selected, and the player need not press the button again.
    EXPECT_EQ(Match().selectedInGameBoost, "InGameBoostDamageColumn");
}

// What was bought lies in the player's hand, under the finger that still taps on "Buy".
TEST_F(Levels, SpendNothingOfWhatWasBoughtByALatePress) {
    Project().Player->SetLevelToPlay(34);
    OpenHome();
    auto& inventory = *MenuServices::Current().inventory;
    // Enough for more than one purchase. A late tap that bought again would therefore succeed and
    // show up in the counts below.
    inventory.Add("Coin", 10000);
    // Both stocks are emptied, so that pressing these boosts offers them for sale.
    inventory.TryTake("PreGameBoostColorBomb", 3);
    inventory.TryTake("InGameBoostDamageCell", 3);
    auto buy = [&](const char* boost) {
        Press(boost);
        ASSERT_TRUE(WaitFor([&] { return ButtonInReach("BuyBoostButton"); }));
        Wait(0.1f);
        // The place is noted once, because the button goes away with the purchase. The later of
        // the four taps, 0.4 seconds apart, land on whatever then lies there.
        const Vec2 place = ObjectIdentifier::Find("BuyBoostButton")->Position();
        for (int tap = 0; tap < 4; ++tap, Wait(0.4f)) TouchAt(place);
    };
    Press("PlayButton");
    for (const char* boost : {"PreGameBoostRocket", "PreGameBoostBomb"}) Press(boost);
    buy("PreGameBoostChilli");
    // The late taps have neither started the level nor taken back a choice: the popup is still
    // open and all three boosts are selected.
    EXPECT_EQ(CurrentPopup()->Object().name, "LevelSelectPopup");
    EXPECT_EQ(LevelServices::Current().levels.SelectedPreGameBoosts.size(), 3u);
    Press("LevelSelectPlayButton");
    Press("ObjectiveInfo");
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));

    buy("InGameBoostHammer");
    // Three were bought and none was spent by the taps that fell on the board. After a short pause
    // a tap that is meant does count, and 3 become 2.
    EXPECT_EQ(inventory.GetQuantity("InGameBoostDamageCell"), 3);
    Wait(0.4f);
    TouchAt(Scene().Board().RectOfCell(GoodCells().front()).Center());
    EXPECT_TRUE(WaitFor([&] { return inventory.GetQuantity("InGameBoostDamageCell") == 2; }));
}

// Each dish brings 5 points. With 3 dishes, 15 points, there is no medal and the level offers a
// retry; with 9, 45 points, it is silver, medal 2, and the level is won. The failed try costs no
// heart, and the home screen still leads to level 1.
TEST_F(Levels, ThatAreTimedAreWonFromTheBronzeMedalOn) {
    game.StartLevel("data/Match/Data/Levels/SoupRush.json");
    for (int dishes : {3, 4 + 5}) {  // bronze takes 4, silver 5 more
        Press("ObjectiveInfo");
        ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
        auto& bar = Scene().Interface().TimeAttackProgress();
        bar.OnScoreIncrease(5 * dishes);
        LossCondition& clock = Match().level.lossCondition;
        // Takes off all but the last 2 seconds, so that the clock runs out by itself.
        clock.DecrementRemainingTime(clock.TimeRemaining() - 2s);
        EXPECT_EQ(bar.Medal(), dishes < 4 ? 0 : 2);
        Press(dishes < 4 ? "RetryButton" : "ContinueButton");
    }
    EXPECT_EQ(MenuServices::Current().inventory->GetQuantity("Heart"), 5);
    Press("PlayButton");
    EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), 1);
}

// The bar is told the new total and the gain, 1500 + 5400 = 6900, and moves there over time. 1500
// stays below the first star at 1600, 6900 passes the second at 5000 but not the third at 9000,
// and 9900 passes that too. Each star is reported by itself and in order, even when one gain
// brings two.
TEST_F(Levels, CountTheirScoreUpToTheStars) {
    game.StartLevel("data/Match/Data/Levels/Kitchen.json");  // 1600, 5000 and 9000 points
    Press("ObjectiveInfo");
    StarBarController& bar = Scene().Interface().GetStarBarController();
    std::vector<int> stars;
    bar.OnStarGained.Add(&bar, [&stars](int count) { stars.push_back(count); });
    bar.onScoreIncrease(1500, 1500);
    EXPECT_FALSE(WaitFor([&] { return !stars.empty(); }, 3));
    bar.onScoreIncrease(6900, 5400);
    float began = time;
    EXPECT_TRUE(WaitFor([&] { return stars.size() == 2; }, 3));
    EXPECT_LT(time - began, 1.2f);  // 14 seconds at the usual speed
    EXPECT_FALSE(WaitFor([&] { return stars.size() == 3; }, 3));
    bar.onScoreIncrease(9900, 3000);
    EXPECT_TRUE(WaitFor([&] { return stars == std::vector{1, 2, 3}; }, 3));
}

// Loading is measured from the home scene until the match scene is active. The comparison of the
// whole text also shows that start and stop are each called once.
TEST_F(Levels, AreTimedByThePerformanceTunerWhileTheyLoad) {
    struct Tuner : DummyPerformanceTuner {
        explicit Tuner(std::string& heard) : heard(heard) {}
        // Note returns nothing; the comma runs it first and then gives the value that the method
        // has to return.
        Handle StartRecordingLoadingTime(LoadingTimeMetadata, TunerScene) override { return Note("start"), 1; }
        TunerResult StopRecordingLoadingTime(Handle) override { return Note("stop"), TunerResult::Ok; }
        void Note(const char* what) { heard += fmt::format("{} in {}; ", what, Engine::Current().scenes.ActiveName()); }
        // A reference to the test's own string, since the tuner itself is handed over to the
        // service and can no longer be read from here.
        std::string& heard;
    };
    OpenHome();
    std::string heard;
    PerformanceTunerService tuner(std::make_unique<Tuner>(heard));
    // Fetched before the reset, which empties the manager, so that it can be added again.
    auto social = ServiceManager::Get<SocialServices>();
    ServiceManager::Reset();  // to put it in the place of the game's own
    ServiceManager::Add(tuner);
    ServiceManager::Add(*social);  // the team's tab asks it in every frame
    Press("PlayButton");
    Press("LevelSelectPlayButton");
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    EXPECT_EQ(heard, "start in MainMenuScene; stop in MatchGameScene; ");
}
