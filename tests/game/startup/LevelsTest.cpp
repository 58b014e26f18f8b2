// Levels from the home screen and back to it.
#include "game/Bot.h"
#include "game/level/Match3UIController.h"

#include <gtest/gtest.h>

// Plays levels through a Bot that presses buttons by name and taps the board, then checks what has
// become of moves, coins, hearts, boosts and stars. A test starts the whole game or one level,
// closes the goals with ObjectiveInfo and lets the board settle before it forces an end or taps.
// The results are read from LevelServices::Current() and from the running match, so they have to
// be read while the bot of that test lives. Waiting goes through WaitFor, and durations are
// differences of bot.time.
TEST(Levels, AreWonOrPlayedOnOneAfterAnother) {
    Bot bot;
    bot.game.Start();
    ASSERT_TRUE(bot.ComesTo("MainMenuScene"));
    for (int level = 1; level <= 3; ++level) {
        bot.Press("PlayButton");
        EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), level);
        bot.Press("LevelSelectPlayButton");
        float pressed = bot.time;
        bot.Press("ObjectiveInfo");
        // Tap() acts as well as answers: it stands behind IsSettled() so that no tap is tried on a
        // moving board, and the wait ends with the first tap that is taken.
        ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled() && bot.Tap(); }));
        EXPECT_LT(bot.time - pressed, 1.5f);  // from pressing play to the first tap that counts
        RecordProperty(fmt::format("FirstTapOfLevel{}", level), fmt::format("{:.2f} s", bot.time - pressed));
        ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
        if (level == 2) {
            // Read before the loss, so that the check below sees the price of playing on alone:
            // 900 coins for 5 moves.
            int coins = LevelServices::Current().inventory->GetQuantity("Coin");
            bot.Scene().ForceLevelLose();
            bot.Press("PlayOnButton");
            EXPECT_EQ(LevelServices::Current().inventory->GetQuantity("Coin"), coins - 900);
            EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), 5);
            // The bought moves must be playable, and the board has to rest again before the win is
            // forced.
            ASSERT_TRUE(bot.WaitFor([&] { return bot.Tap(); }));
            ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
        }
        bot.Match().ForceLevelWin(0);
        bot.Press("ContinueButton");
        EXPECT_EQ(LevelServices::Current().levels.LastPlayedLevelOutcome, LevelOutcome::Won);
    }
    bot.Press("PlayButton");
    EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), 4);
    // Neither the three wins nor the loss in level 2 that was played on from has cost a heart.
    EXPECT_EQ(LevelServices::Current().inventory->GetQuantity("Heart"), 5);
}

TEST(Levels, CostALifeWhenTheyAreLeftAndNothingWhenNothingWasPaid) {
    Bot bot;
    bot.game.StartLevel("2");
    auto& inventory = *LevelServices::Current().inventory;
    bot.Press("ObjectiveInfo");
    ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    auto moves = bot.Match().level.lossCondition.MovesRemaining();

    // Taking all but 899 leaves the player one coin short of the price, whatever the balance was.
    inventory.TryTake("Coin", inventory.GetQuantity("Coin") - 899);
    bot.Scene().ForceLevelLose();
    bot.Press("PlayOnButton");
    EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), 0);  // 900 are more than 899
    EXPECT_EQ(inventory.GetQuantity("Coin"), 899);
    // The refused press has left the offer open, so one more coin is enough for the same button:
    // 900 - 900 = 0.
    inventory.Add("Coin", 1);
    bot.Press("PlayOnButton");
    EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), 5);
    EXPECT_EQ(inventory.GetQuantity("Coin"), 0);
    ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));

    bot.Press("OptionsButton");
    EXPECT_FALSE(bot.Tap());  // not below a popup
    bot.Press("QuitLevelButton");
    // Quitting a level that is under way costs the heart, and the retry then begins with the full
    // number of moves again, not with the 5 that were bought.
    bot.Press("RetryButton");
    EXPECT_EQ(inventory.GetQuantity("Heart"), 4);
    EXPECT_EQ(LevelServices::Current().levels.LastPlayedLevelOutcome, LevelOutcome::Quit);
    bot.Press("ObjectiveInfo");
    ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), moves);
}

TEST(Levels, AreNotLeftOnceTheyAreOver) {
    Bot bot;
    bot.game.StartLevel("2");
    bot.Press("ObjectiveInfo");
    ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    bot.Scene().Interface().OnQuitPressed.Raise();  // the back key
    bot.Scene().ForceLevelLose();                   // the last move was still being shown
    ASSERT_TRUE(bot.WaitFor([&] { return bot.Match().IsOver(); }));
    // The loss came first, so this late press on the quit popup must not count: the hearts stay at
    // 5 and the offer to play on survives.
    bot.Press("QuitLevelButton");
    bot.Press("PlayOnButton");  // what is offered now can still be used
    EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), 5);
    EXPECT_EQ(LevelServices::Current().inventory->GetQuantity("Heart"), 5);
    EXPECT_FALSE(bot.Match().IsOver());
}

TEST(Levels, TakeBoostsFromThePlayerWhenTheyAreUsed) {
    Bot bot;
    bot.game.Start();
    ASSERT_TRUE(bot.ComesTo("MainMenuScene"));
    auto& inventory = *LevelServices::Current().inventory;
    bot.Press("PlayButton");
    bot.Press("PreGameBoostRocket");
    bot.Press("PreGameBoostBomb");
    bot.Press("PreGameBoostBomb");  // after all not
    bot.Press("LevelSelectPlayButton");
    bot.Press("ObjectiveInfo");
    ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    // The rocket's 2 are what is left after its use; the bomb was chosen and put back, so its 2
    // are untouched.
    EXPECT_EQ(inventory.GetQuantity("PreGameBoostLineBomb"), 2);
    EXPECT_EQ(inventory.GetQuantity("PreGameBoostAreaBomb"), 2);

    auto moves = bot.Match().level.lossCondition.MovesRemaining();
    bot.Press("InGameBoostPeeler");
    ASSERT_TRUE(bot.Tap());
    ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    // The button says Peeler, but the inventory and the match know the boost as
    // InGameBoostDamageColumn. Its tap uses up the boost and no move.
    EXPECT_EQ(inventory.GetQuantity("InGameBoostDamageColumn"), 0);
    EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), moves);
    bot.Press("InGameBoostPeeler");  // there is none left: three more for 1200 coins
    bot.Press("BuyBoostButton");
    EXPECT_EQ(inventory.GetQuantity("InGameBoostDamageColumn"), 3);
    EXPECT_EQ(inventory.GetQuantity("Coin"), 12450 - 1200);
    // Buying also selects the boost, without a second press on its button.
    EXPECT_EQ(bot.Match().SelectedInGameBoost, "InGameBoostDamageColumn");
}

TEST(Levels, AgainstTheClockAreWonWithTheMedalThatWasReached) {
    Bot bot;
    bot.game.StartLevel("data/Match/Data/Levels/SoupRush.json");
    for (int dishes : {3, 4 + 5}) {  // bronze takes 4, silver 5 more
        bot.Press("ObjectiveInfo");
        ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
        auto& bar = bot.Scene().Interface().TimeAttackProgress();
        // Five points stand for one dish: 15 points are 3 dishes and no medal, 45 points are 9
        // dishes and silver.
        bar.OnScoreIncrease(5 * dishes);
        LossCondition& clock = bot.Match().level.lossCondition;
        // Leaves two seconds on the clock, so that the level ends by running out of time and not
        // by force.
        clock.DecrementRemainingTime(clock.TimeRemaining() - 2s);
        EXPECT_EQ(bar.Medal(), dishes < 4 ? 0 : 2);
        // A condition that is never true makes this a plain wait of 4 seconds: 2 for the rest of
        // the clock, the others for the popup.
        bot.WaitFor([] { return false; }, 4);  // the popup takes no press while it comes
        bot.Press(dishes < 4 ? "RetryButton" : "ContinueButton");
    }
    EXPECT_EQ(LevelServices::Current().levels.LastPlayedLevelNumStarsWon, 2);
    EXPECT_EQ(LevelServices::Current().inventory->GetQuantity("Heart"), 5);
    bot.Press("PlayButton");
    // Winning this level, which was started by its file, has not moved the player on from level 1.
    EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), 1);
}

TEST(Levels, CountTheirScoreUpToTheStars) {
    Bot bot;
    bot.game.StartLevel("data/Match/Data/Levels/Kitchen.json");  // 1600, 5000 and 9000 points
    bot.Press("ObjectiveInfo");
    StarBarController& bar = bot.Scene().Interface().GetStarBarController();
    std::vector<int> stars;
    bar.OnStarGained.Add(&bar, [&stars](int count) { stars.push_back(count); });
    // The arguments are the new total and what was added to it. 1500 stays below the 1600 of the
    // first star, so the full 3 seconds must pass without one.
    bar.onScoreIncrease(1500, 1500);
    EXPECT_FALSE(bot.WaitFor([&] { return !stars.empty(); }, 3));
    // 1500 + 5400 = 6900 passes 1600 and 5000 in one go, but not 9000: two stars, and no third.
    bar.onScoreIncrease(6900, 5400);
    float began = bot.time;
    EXPECT_TRUE(bot.WaitFor([&] { return stars.size() == 2; }, 3));
    EXPECT_LT(bot.time - began, 1.2f);  // 14 seconds at the usual speed
    EXPECT_FALSE(bot.WaitFor([&] { return stars.size() == 3; }, 3));
    bar.onScoreIncrease(9900, 3000);
    // Comparing the whole list also shows that each star was announced once and in order.
    EXPECT_TRUE(bot.WaitFor([&] { return stars == std::vector{1, 2, 3}; }, 3));
}
