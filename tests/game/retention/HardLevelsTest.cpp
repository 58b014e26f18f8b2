/*
 * Tests the extra coins that hard levels bring, from the win to the popup that announces them.
 * StandAt finds a level of the wanted difficulty, the hub reports entering and winning it, and the
 * coins wait in the player's save as unclaimed. A receipt is stored with them, and the tests check
 * when two wins share one.
 */
#include "game/retention/hardlevels/RewardMultiplierController.h"

#include "game/home/HomeBench.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/save/models/player/PlayerBehaviour.h"

namespace {
struct HardLevels : HomeBench {
    // Has no upper bound, so the loop ends only if the levels contain this difficulty.
    int FirstLevelOf(LevelSelectionUI difficulty) {
        for (int level = 1;; ++level)
            if (levels.GetLevelSelectionUIForLevelIndex(level) == difficulty) return level;
    }
    // Player and level provider each keep a position of their own, and both must point to the same
    // level.
    void StandAt(LevelSelectionUI difficulty) {
        player.SetLevelToPlay(FirstLevelOf(difficulty));
        levels.SetLevelIndex(player.LevelToPlay());
    }
    int Unclaimed() { return player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward; }

    Player& player = *Project().Player;
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    MetaGameHandler& hub = Made<MetaGameHandler>();
    const AcceptedIcons coins = {WinLossRewardIconFlag::MultiplierCoinReward};
};
}

TEST_F(HardLevels, EarnCoinsWhichTheNextLevelForgets) {
    for (auto [difficulty, earned] :
         {std::pair{LevelSelectionUI::Default, 0}, {LevelSelectionUI::Hard, 150}, {LevelSelectionUI::VeryHard, 300}}) {
        StandAt(difficulty);
        hub.LevelEntered(GameProgressionMode::Standard);
        // The comparison yields 0 or 1: no item for an ordinary level, exactly one for the harder
        // two.
        EXPECT_EQ(hub.GetItemsToWin(coins).size(), earned > 0);
        hub.LevelWon(GameProgressionMode::Standard);
        // Entering a level clears what the last one left, so the third round shows 300 and not 150
        // + 300 = 450.
        EXPECT_EQ(Unclaimed(), earned);
    }
    hub.LevelEntered(GameProgressionMode::Standard);
    EXPECT_EQ(Unclaimed(), 0);
}

TEST_F(HardLevels, HaveOneReceiptOnAllDevicesUntilTheyReturnAfterTheLastLevel) {
    auto receiptOfWin = [&] {
        hub.LevelWon(GameProgressionMode::Standard);
        return player.Model<PlayerBehaviour>()->LevelMultiplierReceipt;
    };
    StandAt(LevelSelectionUI::Hard);
    // Winning the same level twice gives the same receipt, as two devices would that both play it.
    EXPECT_EQ(receiptOfWin(), receiptOfWin());
    // Beyond the last level the same number is played again and again, so each win needs a receipt
    // of its own.
    player.SetLevelToPlay(levels.GetLevelCount() + 1);
    EXPECT_NE(receiptOfWin(), receiptOfWin());

    // Reports that the player is past the end of content, which must count even though the level
    // number is within range again.
    struct : IEndOfContent {
        std::optional<State> EndOfContentState() const override { return State{.levelIndex = 50}; }
    } league;
    player.SetLevelToPlay(levels.GetLevelCount());  // as after an update with new levels
    player.endOfContent = &league;
    EXPECT_NE(receiptOfWin(), receiptOfWin());
}

TEST_F(HardLevels, PayNothingForTheMiniGameThatIsPlayedBeforeThem) {
    // Shares the player and hub with the other tests but is told that a mini-game is running, so a
    // win on a hard level must leave no coins.
    RewardMultiplierController inMiniGame({.hub = hub,
                                           .player = player,
                                           .remoteSettings = *Project().GlobalRemoteSettingsProvider,
                                           .isPlayingMiniGame = [] { return true; }},
                                          levels);
    (void)inMiniGame.Init();
    StandAt(LevelSelectionUI::Hard);
    EXPECT_FALSE(inMiniGame.HasItemsToLose());
    inMiniGame.LevelWon(GameProgressionMode::Standard);
    EXPECT_EQ(Unclaimed(), 0);
}

TEST_F(HardLevels, TheirPopupsBearATagThatSaysWhatTheyBring) {
    StandAt(LevelSelectionUI::VeryHard);
    OpenHome();
    auto popup = LoadScreen<LevelSelectPopup>(LevelSelectPopup::PopupPath);
    popup->Setup({});
    CurrentScene().PopupManager->Open(popup);
    // Waits for the popup to be in front and at rest before its texts are read and its tag is
    // pressed.
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup().Get() == popup.Get() && popup->IsAtRest(); }));
    EXPECT_EQ(PopupText("coinCountText"), "+300");
    EXPECT_FALSE(Find("RewardMultiplierTagView tooltip")->IsActive());
    Press("HardLevelTag");
    EXPECT_TRUE(Find("RewardMultiplierTagView tooltip")->IsActive());
}
