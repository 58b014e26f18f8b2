/*
 * Follows mini-games from the offer on the home screen through the board to the payment of their
 * reward. The controller decides which one is offered and loads its level, while the player's save
 * holds the status and the number of attempts. A win is first stored as a medal and becomes
 * RewardClaimed once it is paid, so an interrupted payment can be resumed. The last test uses a
 * controller with settings and level files of its own to try faulty ones.
 */
#include "game/retention/minigames/MiniGamesController.h"

#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/home/HomeBench.h"
#include "game/level/Match3UIController.h"
#include "game/level/timeattack/TimeAttackStartPopup.h"
#include "game/retention/minigames/TimeAttackCompletePopup.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/TestSettings.h"

namespace {
using enum MiniGameCompletionStatus;

// The shipped mini-games.
struct MiniGames : HomeBench {
    void StandAt(int level) {
        player.SetLevelToPlay(level);
        player.Model<MetaProgressModel>()->LevelRewardProgression = level;  // no gift is due
        // Sets the cooldown ahead of the present, so that it doesn't run out during the test.
        player.Model<PlayerBehaviour>()->RatingCooldown = TimeUtils::GetUtcNow() + 999;
    }
    // Creates the entry if there is none and returns a reference, through which tests also write
    // the status.
    MiniGameProgressModel& Progress(const MiniGameData& miniGame) {
        return player.Model<MiniGamesProgressModel>()->GetOrCreate(miniGame.LevelId);
    }
    // The boot flow has to end before the play button is pressed. The objectives then cover the
    // board and are pressed away, after which it must settle before a test acts on it.
    void StartFromHome() {
        OpenHome();
        ASSERT_TRUE(BootFlowEnds());
        Press("PlayButton");
        Press("MinigameStartButton");
        ASSERT_TRUE(WaitFor([] { return bool(ObjectIdentifier::Find("ObjectiveInfo")); }));
        Press("ObjectiveInfo");
        ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    }

    Player& player = *Project().Player;
    MiniGamesController& miniGames = *LevelServices::Current().miniGames.As<MiniGamesController>();
    // Has to stay below miniGames, from which it is initialised. It is a copy, and at() throws if
    // no mini-game is available.
    const MiniGameData first = miniGames.MiniGames().at(0);
};
}

TEST_F(MiniGames, AreAgainstTheClockAndPayForEachMedal) {
    for (const MiniGameData& miniGame : miniGames.MiniGames()) {
        // LevelData shows the level loaded last, so each one is loaded before its data is read.
        miniGames.LoadLevelConfigurationData(miniGame);
        EXPECT_GT(miniGames.LevelData().mode.timeLimitSeconds, 0) << miniGame.LevelId;
        // Objectives and rewards go together by position, bronze, silver and gold, so both lists
        // need three entries.
        EXPECT_EQ(miniGames.LevelData().timeAttackDishObjectives.size(), 3) << miniGame.LevelId;
        EXPECT_EQ(miniGame.Rewards.size(), 3) << miniGame.LevelId;
    }
}

TEST_F(MiniGames, OneThatIsWonIsPaidOnceAndMakesRoomForTheLevel) {
    StandAt(first.RequiredLevel);
    StartFromHome();
    // A score this high passes all the objectives at once and brings gold.
    Scene().Interface().TimeAttackProgress().OnScoreIncrease(999);
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup().As<TimeAttackCompletePopup>()); }));
    EXPECT_EQ(Progress(first).CompletionStatus, CompletedGold);
    // Counted after the win but before the prize is left, so the coins of the reward aren't
    // included yet.
    const int coins = player.Inventory.GetQuantity("Coin");
    Ref<AbstractPopupController> prize = CurrentPopup();
    // Escape is called at each poll until the transition starts. However often that is, the reward
    // may be added only once.
    ASSERT_TRUE(WaitFor([&] {
        prize->Escape();
        return Project().TransitionService->IsTransitioning();
    }));
    EXPECT_TRUE(prize && !prize->IsClosing()) << "the board shows between the prize and the loading screen";
    EXPECT_EQ(TextOf("TimeAttackLoadingScreen titleText"),
              LocalisationUtils::GetLocalisedTextFromKey(first.MinigameTitleLocalizationKey));
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    ASSERT_TRUE(BootFlowEnds());
    EXPECT_EQ(player.Inventory.GetShownQuantity("Coin"), coins + first.Rewards[2].quantity);
    EXPECT_EQ(TextOf("playLevel"), fmt::format("Level {}", first.RequiredLevel));
    EXPECT_EQ(Progress(first).NumTotalAttempts, 1);
    EXPECT_EQ(player.Model<PlayerBehaviour>()->MinigamesPlayed, 1);

    // Puts the status back while the coins stay paid. The next visit home must settle it to
    // RewardClaimed without adding the reward a second time.
    Progress(first).CompletionStatus = CompletedGold;  // as after a kill before the save
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    ASSERT_TRUE(BootFlowEnds());
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), coins + first.Rewards[2].quantity);
    EXPECT_EQ(Progress(first).CompletionStatus, RewardClaimed);
}

TEST_F(MiniGames, OneThatIsLostCanBeTriedAgainAndIsForgottenWhenItIsLeft) {
    StandAt(first.RequiredLevel);
    StartFromHome();
    Scene().ForceLevelLose();
    Press("RetryButton");
    // A retry loads the scene again and counts as a second attempt.
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    Press("ObjectiveInfo");
    ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    EXPECT_TRUE(miniGames.PlayingMiniGame());
    EXPECT_EQ(Progress(first).NumTotalAttempts, 2);
    // Leaves in the middle of the game, without a result: it is no longer being played but is
    // still on offer.
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    EXPECT_FALSE(miniGames.PlayingMiniGame());
    EXPECT_TRUE(miniGames.AvailableMiniGame());
}

TEST_F(MiniGames, TheSettingsTellThemApartAndABrokenOneIsNotStarted) {
    TestSettings settings;
    std::string text = "{";
    // The loader hands out whatever text holds at the time of the call, so the test can swap the
    // level file later.
    MiniGamesController own(player, settings.provider, [&](auto&) { return std::optional(text); });
    // Two of the four entries are dropped: "b" wants the same level as the first, and the second
    // "a" repeats an id. The first "a" and "c" remain.
    settings.Serve<MiniGamesSettingsModel>(R"({"IsActive": true, "MiniGames": [
        {"LevelId": "a", "RequiredLevel": 2, "Filename": "A", "Rewards": [{"name": "Coin", "quantity": 1}, {"name": "Coin", "quantity": 2}]},
        {"LevelId": "b", "RequiredLevel": 2}, {"LevelId": "a", "RequiredLevel": 3}, {"LevelId": "c", "RequiredLevel": 4}]})");
    EXPECT_TRUE(logged.Take().contains("same level requirement found. Level index: 2"));
    ASSERT_EQ(own.MiniGames().size(), 2);
    StandAt(2);
    EXPECT_FALSE(own.AvailableMiniGame());

    OpenHome();
    const MiniGameData miniGame = own.MiniGames()[0];
    // Tries three faults in turn: a file that is cut off after its first brace, an empty one, and
    // a file name that leads out of its folder. None may start a transition.
    own.TryStartMiniGame(miniGame);
    text = "";
    own.TryStartMiniGame(miniGame);
    MiniGameData outside = miniGame;
    outside.Filename = "../secret";
    own.TryStartMiniGame(outside);
    EXPECT_TRUE(logged.Take().contains("levelJson was null"));
    EXPECT_FALSE(own.PlayingMiniGame() || Project().TransitionService->IsTransitioning());

    MiniGameRewards rewards(own, player);
    // There are only two rewards here. Bronze takes the first and silver the second, while gold
    // finds no third and falls back to the last, so it also pays 2.
    for (auto [status, coins] : {std::pair{CompletedBronze, 1}, {CompletedSilver, 2}, {CompletedGold, 2}}) {
        Progress(miniGame).CompletionStatus = status;
        EXPECT_EQ(rewards.UnclaimedRewards().at(0).payout.quantity, coins);
    }
    Progress(miniGame).CompletionStatus = NotCompleted;
    EXPECT_TRUE(rewards.UnclaimedRewards().empty());
    own.SkipMiniGame("a");
    EXPECT_FALSE(own.AvailableMiniGame());
    logged.Take();
}
