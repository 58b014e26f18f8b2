/*
 * Follows the play button from the boot flow of home to whatever a tap opens: the level popup, the
 * level itself, a mini game or the news that no level is left. The tests set up the services and
 * the steps of the flow before they open home, since the flow begins with it. A step of three
 * seconds holds the flow open where a tap has to come before its end. Then they press, and wait
 * for the popup or scene that must follow.
 */
#include "HomeBench.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/home/popups/CheckForUpdatesPopup.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/level/timeattack/TimeAttackSkipConfirmationPopup.h"
#include "game/level/timeattack/TimeAttackStartPopup.h"
#include "game/menu/services/IHomeWidgets.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/player/PlayerBehaviour.h"

struct HomePlayButton : HomeBench {
    LevelServices& services = LevelServices::Current();

    // As after a win, without the steps that hand out its rewards.
    void OpenHomeAfterWinning(int level) {
        // A step that yields nullptr has nothing to play, so the flow goes on without popups that
        // the tests would have to close.
        for (auto type : {HomeFlowTypes::eProgressionGift, HomeFlowTypes::eProcessXP})
            home.steps.Add(type, [](IHomeScreenContext&) { return nullptr; });
        // The level to play is one ahead of the rewards: after winning 5 it is 6, while the
        // progression stands at 5. Both must be set before home opens.
        services.player->SetLevelToPlay(level + 1);
        services.player->Model<MetaProgressModel>()->LevelRewardProgression = level;
        OpenHome();
    }
    // Finds a level of one look that directly follows a level of another. It starts at 2, because
    // level 1 has none before it, and throws if there is none, so that no test goes on with a
    // wrong level.
    int FirstLevelAfter(LevelSelectionUI before, LevelSelectionUI next) {
        for (int level = 2; level <= services.levels.GetLevelCount(); ++level)
            if (services.levels.GetLevelSelectionUIForLevelIndex(level - 1) == before
                && services.levels.GetLevelSelectionUIForLevelIndex(level) == next)
                return level;
        throw std::runtime_error("the game has no such level");
    }
};

TEST_F(HomePlayButton, RollsOnAfterAWinAndPutsOnTheFrameOfAHardLevel) {
    int hard = FirstLevelAfter(LevelSelectionUI::Default, LevelSelectionUI::Hard);
    OpenHomeAfterWinning(hard - 1);
    // Home opens with the level just won and changes to the next during the flow, so the frame may
    // not show before the flow has ended.
    EXPECT_EQ(TextOf("playLevel"), fmt::format("Level {}", hard - 1));
    EXPECT_FALSE(Find("hardFrame")->IsActive());
    ASSERT_TRUE(BootFlowEnds());
    EXPECT_EQ(TextOf("playLevel"), fmt::format("Level {}", hard));
    EXPECT_TRUE(Find("hardFrame")->IsActive());

    int completed = 0;
    PlayButtonLabel& label = HomePage().PlayButton().PlayButtonLabel();
    services.levels.SetLevelIndex(FirstLevelAfter(LevelSelectionUI::Hard, LevelSelectionUI::Default));
    label.ChangeToLevelIndex([&] { ++completed; });
    Wait(1);
    // A further change must not run the callback of the first one again; the count proves exactly
    // one call.
    label.Change();
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(Find("hardFrame")->IsActive());
}

TEST_F(HomePlayButton, StartsTheLevelAfterTheLastStepIfItWasTappedBefore) {
    home.steps.Add(HomeFlowTypes::eSalesFlow, [](IHomeScreenContext&) { return std::make_shared<TimeOutFlow>(3); });
    OpenHomeAfterWinning(5);
    // The button takes taps before the flow has ended, which is the state that this test needs.
    ASSERT_TRUE(WaitFor([] { return HomePage().PlayButtonObject().IsInteractable(); }));
    TouchAt(PlaceOfButton("PlayButton"));
    // The tap is only remembered so far: the step of three seconds still runs, and no popup has
    // opened.
    EXPECT_FALSE(HomePage().BootFlowCompleted() || CurrentPopup());
    EXPECT_TRUE(WaitFor([] { return bool(CurrentPopup().As<LevelSelectPopup>()); }));
}

TEST_F(HomePlayButton, StartsTheLevelIfTheLastStepEndsUnderTheFinger) {
    home.steps.Add(HomeFlowTypes::eSalesFlow, [](IHomeScreenContext&) { return std::make_shared<TimeOutFlow>(3); });
    OpenHomeAfterWinning(5);
    ASSERT_TRUE(WaitFor([] { return HomePage().PlayButtonObject().IsInteractable(); }));
    const Vec2 place = PlaceOfButton("PlayButton");
    // The finger goes down while the flow runs and comes up after it. Neither half may lose the
    // tap, although the button is in another state by then.
    Finger(TouchPhase::Began, place);
    ASSERT_TRUE(WaitFor([] { return HomePage().BootFlowCompleted(); }));
    Step();
    Finger(TouchPhase::Ended, place);
    EXPECT_TRUE(WaitFor([] { return bool(CurrentPopup().As<LevelSelectPopup>()); }));
}

TEST_F(HomePlayButton, ForgetsThePlayOfAPopupWhenAnotherOpens) {
    home.steps.Add(HomeFlowTypes::eSalesFlow, [](IHomeScreenContext&) { return std::make_shared<TimeOutFlow>(3); });
    OpenHomeAfterWinning(5);
    HomeServices::PlayOnceReady();
    // The popup opens between the wish to play and the end of the flow, and must cancel the wish.
    CurrentScene().PopupManager->Open<CheckForUpdatesPopup>();
    Step();
    CurrentPopup()->Close(true);
    ASSERT_TRUE(BootFlowEnds());
    // Gives a wish that was still kept the time to open the level popup.
    Wait(1);
    EXPECT_FALSE(CurrentPopup().As<LevelSelectPopup>());
}

TEST_F(HomePlayButton, SaysThatMoreAreComingWhenNothingFollowsTheLastLevel) {
    // Without a league and an end of content there is nothing that could take the place of a next
    // level.
    home.league = nullptr;
    Project().Player->endOfContent = nullptr;
    OpenHomeAfterWinning(services.levels.GetLevelCount());
    Press("PlayButton");
    EXPECT_EQ(TextOf("playLevel"), "More soon!");
    EXPECT_TRUE(CurrentPopup().As<CheckForUpdatesPopup>());
}

TEST_F(HomePlayButton, LeadsThroughTheLivesPopupBackToTheLevel) {
    OpenHome();
    // Takes all the hearts there are, so the level can't be started.
    services.inventory->TryTake("Heart", services.inventory->GetQuantity("Heart"));
    Press("PlayButton");
    Press("LevelSelectPlayButton");
    ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }));
    // The popup at rest is another one, and no scene change has begun.
    EXPECT_FALSE(CurrentPopup().As<LevelSelectPopup>() || Project().TransitionService->IsTransitioning());
    services.inventory->Add("Heart", 1);
    // With a heart in the inventory the same button is in reach again, and this time it starts the
    // level.
    Press("LevelSelectPlayButton");
    EXPECT_TRUE(ComesTo("MatchGameScene"));
}

TEST_F(HomePlayButton, TakesEarlyPlayersOfGroupBStraightIntoTheLevel) {
    struct GroupB : ITutorials {
        bool IsPlaying() const override { return false; }
        void EnableTutorials() override {}
        bool IsInGroupA() const override { return false; }
    } tutorials;
    services.tutorials = &tutorials;
    OpenHome();
    // No LevelSelectPlayButton is pressed here: the one tap must lead to the scene.
    Press("PlayButton");
    EXPECT_TRUE(ComesTo("MatchGameScene"));
}

TEST_F(HomePlayButton, OffersAMiniGameUntilItIsSkipped) {
    // Both queries answer from the same offer, and skipping clears it, so the button must find
    // nothing when it asks again.
    struct MiniGames : IMiniGames {
        bool PlayingMiniGame() const override { return false; }
        std::string CurrentLevelId() const override { return ""; }
        const RawLevelData& LevelData() const override { return LevelServices::Current().levels.Data(); }
        std::optional<MiniGameData> TryGetMiniGameData(const std::string&) const override { return offered; }
        void TryStartMiniGame(const MiniGameData&) override {}
        void CompleteMiniGame(const std::string&, MinigameResult) override {}
        Ref<AbstractPopupController> CreateCompletePopup(const Prize&, std::function<void()>) override { return {}; }
        std::optional<MiniGameData> AvailableMiniGame() const override { return offered; }
        void SkipMiniGame(const std::string&) override { offered.reset(); }
        std::optional<MiniGameData> offered = MiniGameData{.LevelId = "soup", .Rewards = {{"Coin", 10}}};
    } miniGames;
    services.miniGames = &miniGames;
    LevelOutcome outcome{};
    Project().SignalBus->Subscribe<MinigameLevelAccountSignal>(
        &miniGames,
        [&outcome](const MinigameLevelAccountSignal& signal) { outcome = signal.MinigameLevelAccountData.Outcome; });
    // A failed ASSERT leaves only this lambda, and the test goes on behind the call.
    auto askToSkip = [&] {
        ASSERT_TRUE(WaitFor([] { return CurrentPopup().As<TimeAttackStartPopup>() && CurrentPopup()->IsAtRest(); }));
        CurrentPopup().As<TimeAttackStartPopup>()->OnSkipMinigame();
        ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup().As<TimeAttackSkipConfirmationPopup>()); }));
    };
    OpenHome();
    Press("PlayButton");
    EXPECT_NE(TextOf("playLevel"), "Level 1");
    struct Streak : Component, IWinStreakButtonAddon {
        void UpdateToCurrentState() override { ++updates; }
        int updates = 0;
    };
    // Added after the first press, so it counts only updates from here on. One is expected in the
    // end, although the question to skip is asked twice.
    Streak& streak = HomePage().PlayButtonObject().Add<Streak>();
    askToSkip();
    CurrentPopup()->OnCloseButtonPressed();  // brings the offer back
    askToSkip();
    CurrentPopup().As<TimeAttackSkipConfirmationPopup>()->OnAcceptButtonPressed();
    EXPECT_TRUE(WaitFor([] { return !CurrentScene().PopupManager->HasPopupQueued(); }));
    EXPECT_EQ(TextOf("playLevel"), "Level 1");
    EXPECT_EQ(outcome, LevelOutcome::Skipped);
    EXPECT_EQ(streak.updates, 1);
    // The offer was shown twice, yet counts as one game seen.
    EXPECT_EQ(services.player->Model<PlayerBehaviour>()->MinigamesSeen, 1);
    logged.Take();  // the shipped settings need not name the button's text
}
