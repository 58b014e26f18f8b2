// Levels from the home screen and back to it, played by the names of the buttons.
#include "engine/Widgets.h"
#include "game/framework/ObjectIdentifier.h"
#include "game/framework/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"

#include <gtest/gtest.h>

namespace {
struct Bot {
    Game game{{.data = "data"}};
    float time = 0;  // of the game

    Bot() { game.Start(); }

    template<class Condition> bool WaitFor(Condition condition, float seconds = 20) {
        for (float end = time + seconds; time < end; time += 1 / 60.0f) {
            if (condition()) return true;
            game.engine.Step();
        }
        return false;
    }
    // Once it is there, and nothing lies over it.
    void Press(const std::string& key) {
        Ref<SceneObject> object;
        auto canBeTouched = [&] {
            object = ObjectIdentifier::Find(key);
            auto hit = object ? game.engine.HitAt(object->Position()) : nullptr;
            return hit && hit->GetInParents<Button>() == object->Get<Button>();
        };
        ASSERT_TRUE(WaitFor(canBeTouched)) << key;
        object->Get<Button>()->Press();
        game.engine.Step();
    }
    MatchGameSceneController& Scene() { return *game.engine.Root().GetInChildren<MatchGameSceneController>(); }
    MatchGameController& Match() { return Scene().Controller(); }

    // From the home screen; returns how long it took from the last button until a tap was a move.
    float StartLevel(int number) {
        Press("PlayButton");
        EXPECT_EQ(Services().levels.LevelIndex(), number);
        Press("LevelSelectPlayButton");
        float pressed = time;
        Press("ObjectiveInfo");
        EXPECT_TRUE(WaitFor([&] { return Scene().IsReadyForGameplay() && TapSomewhere(); }));
        return time - pressed;
    }
    bool TapSomewhere() {
        auto& board = Match().level.resolver->Layout;
        for (int y = 0; y < board.Height; ++y)
            for (int x = 0; x < board.Width; ++x)
                if (Match().OnTapped({x, y})) return true;
        return false;
    }
    void Settle() {
        ASSERT_TRUE(WaitFor([&] { return Scene().IsIdle(); }));
    }
};
}

TEST(Levels, AreWonOrPlayedOnOneAfterAnother) {
    Bot bot;
    for (int level = 1; level <= 3; ++level) {
        EXPECT_LT(bot.StartLevel(level), 1.5f);
        bot.Settle();
        int coins = Services().inventory->GetQuantity("Coin");
        if (level == 2) {
            bot.Match().level.lossCondition.SetMoveCount(0);
            bot.Match().ForceLevelLose();
            bot.Press("PlayOnButton");
            EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), 5);
            EXPECT_EQ(Services().inventory->GetQuantity("Coin"), coins - 900);
            ASSERT_TRUE(bot.WaitFor([&] { return bot.TapSomewhere(); }));
            bot.Settle();
        }
        bot.Match().ForceLevelWin(0);
        bot.Press("ContinueButton");
        EXPECT_EQ(Services().levels.LastPlayedLevelOutcome, LevelOutcome::Won);
    }
    bot.Press("PlayButton");
    EXPECT_EQ(Services().levels.LevelIndex(), 4);
    EXPECT_EQ(Services().inventory->GetQuantity("Heart"), 5);
}
