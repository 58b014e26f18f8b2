/*
 * Tests the message that a player sees after declining the other offers to play on. PlayOnMessages
 * picks the text by what would be lost, such as a win streak, and the popup then either sells
 * moves or leads to the lost level. The fixture raises the player's level and switches the feature
 * on, and RunOutOfMoves goes through the earlier popups until the message is at rest.
 */
#include "game/retention/playon/PlayOnMessages.h"

#include "game/RunningGame.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/retention/playon/PlayOnMessagePopup.h"
#include "game/settings/KavonRemoteConfigController.h"

namespace {
struct PlayOnMessage : RunningGame {
    PlayOnMessage() {
        player.SetLevelToPlay(20);
        Made<KavonRemoteConfigController>().TryApply(R"({"ContextualPlayOnMessages_enabled": true})");
    }
    // Comes to the message, as a player who declines the two offers before it.
    void RunOutOfMoves() {
        OpenLevel("17");
        Scene().ForceLevelLose();
        // Each poll dismisses a popup only when it is at rest and isn't the message itself, and so
        // works through the offers one after another.
        ASSERT_TRUE(WaitFor([&] {
            if (CurrentPopup() && CurrentPopup()->IsAtRest() && !CurrentPopup().As<PlayOnMessagePopup>())
                CurrentPopup()->Escape();
            return CurrentPopup().As<PlayOnMessagePopup>() && CurrentPopup()->IsAtRest();
        }));
    }

    Player& player = *Project().Player;
    WinStreakEventController& streak = Made<WinStreakEventController>();
    PlayOnMessages& messages = *LevelServices::Current().playOnMessages.As<PlayOnMessages>();
};
}

TEST_F(PlayOnMessage, SpeaksOfWhatThisPlayerWouldLose) {
    auto chosen = [&] {
        // TryGetMessage may find nothing to say, which is turned into "none" for the comparisons.
        auto message = messages.TryGetMessage();
        return message ? message->model.MessageType : "none";
    };
    EXPECT_EQ(chosen(), "Default");
    ASSERT_TRUE(WaitFor([&] { return streak.IsActive(); }));
    streak.ForceState(2);
    EXPECT_EQ(chosen(), "Win Streak");
    streak.ForceState(0);
    // Even a streak of 0 is accepted as a subject, so that check alone doesn't hold the message
    // back.
    EXPECT_TRUE(messages.subjects.at("Win Streak")()) << "whether a streak is worth a message, the settings say";
    player.SetLevelToPlay(14);
    EXPECT_EQ(chosen(), "none");
}

TEST_F(PlayOnMessage, SellsMovesOnceThereAreEnoughCoins) {
    RunOutOfMoves();
    // With no coins at all the button has to open the shop instead of selling moves.
    player.Inventory.TryTake("Coin", player.Inventory.GetQuantity("Coin"));
    Press("PlayOnButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup().As<PlayOnMessagePopup>(); })) << "the shop opens above it";
    CurrentPopup()->Close(true);
    // Exactly the price, so the purse must be empty after the sale, and five moves are left to
    // play.
    player.Inventory.Add("Coin", 900);
    Press("PlayOnButton");
    ASSERT_TRUE(WaitFor([&] { return Match().level.lossCondition.MovesRemaining() == 5; }));
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), 0);
}

TEST_F(PlayOnMessage, DecliningLosesTheLevelOnceWhateverComesBetween) {
    ASSERT_TRUE(WaitFor([&] { return streak.IsActive(); }));
    streak.ForceState(2);
    RunOutOfMoves();
    EXPECT_EQ(PopupText("title"), "Your win streak!");
    // Presses the button directly, twice in a row without a wait between, so the second tap comes
    // while the first is still being handled.
    for (int tap = 0; tap < 2; ++tap) CurrentPopup()->Object().Find("closeButton")->Get<Button>()->Press();
    // Puts another popup above the message, which must not stop the way to the lost level.
    MenuServices::Current().OpenShop("Test", "Test");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup().As<PlayOnMessagePopup>(); }));
    CurrentPopup()->Close(true);
    Press("RetryButton");  // of the popup after a lost level
    EXPECT_EQ(streak.GetState(), 0);
}

TEST_F(PlayOnMessage, ComesAndGoesAsItsScreenSays) {
    OpenLevel("17");
    // Makes the test's own data readable, where the screen loaded on the next line lies.
    game.engine.Mount("tests/game/retention/data");
    const LoadAssetResult<ScreenAsset> screen = {std::make_shared<ScreenAsset>("PlayOnMessages/Curtain"), {}, {}};
    auto popup = LoadScreen<PlayOnMessagePopup>(PlayOnMessagePopup::PopupPath);
    popup->Setup({.model = {}, .fill = [](SceneObject&) {}}, screen, {});
    CurrentScene().PopupManager->OpenAbove(popup);
    Ref<SceneObject> curtain = popup->Object().Find("curtain");
    // Gives the curtain time to come in and stop at 100. After Close(false) it must be on its way
    // out, past 200, before the popup is gone.
    Wait(0.5f);
    EXPECT_TRUE(popup->IsAtRest());
    EXPECT_EQ(curtain->x, 100);
    popup->Close(false);
    Wait(0.2f);
    EXPECT_GT(curtain->x, 200);
    EXPECT_TRUE(WaitFor([&] { return !popup; }));
}
