// Levels from the home screen and back to it.
#include "Bot.h"

#include <gtest/gtest.h>

TEST(Levels, AreWonOrPlayedOnOneAfterAnother) {
    Bot bot;
    bot.game.Start();
    for (int level = 1; level <= 3; ++level) {
        bot.Press("PlayButton");
        EXPECT_EQ(Services().levels.LevelIndex(), level);
        bot.Press("LevelSelectPlayButton");
        float pressed = bot.time;
        bot.Press("ObjectiveInfo");
        ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled() && bot.Tap(); }));
        EXPECT_LT(bot.time - pressed, 1.5f);
        ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
        if (level == 2) {
            int coins = Services().inventory->GetQuantity("Coin");
            bot.Match().level.lossCondition.SetMoveCount(0);
            bot.Match().ForceLevelLose();
            bot.Press("PlayOnButton");
            EXPECT_EQ(Services().inventory->GetQuantity("Coin"), coins - 900);
            EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), 5);
            ASSERT_TRUE(bot.WaitFor([&] { return bot.Tap(); }));
            ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
        }
        bot.Match().ForceLevelWin(0);
        bot.Press("ContinueButton");
        EXPECT_EQ(Services().levels.LastPlayedLevelOutcome, LevelOutcome::Won);
    }
    bot.Press("PlayButton");
    EXPECT_EQ(Services().levels.LevelIndex(), 4);
    EXPECT_EQ(Services().inventory->GetQuantity("Heart"), 5);
}
