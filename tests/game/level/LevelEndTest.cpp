// How levels end in each way of playing, and what the rest of the game hears of it.
#include "LevelNeighbours.h"
#include "game/RunningGame.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/widgets/AudioMuteToggle.h"
#include "game/level/Match3UIController.h"

namespace {
// Plays levels in the running game with fakes for their neighbours. The fakes write into one
// shared diary, so comparing its text also checks the order in which things happened. The diary is
// declared before the fakes, which take it in their constructors; a test calls Take to drop what
// came before.
struct LevelEnds : RunningGame {
    LevelEnds() {
        services.metaGame = &hub.handler;
        services.events = &events;
        services.lives = &lives;
    }
    void Start(const std::string& level) {
        game.StartLevel(level);
        // The diary can listen to the signals only when the level's scene has brought the signal
        // bus.
        ASSERT_TRUE(WaitFor([] { return bool(Project().SignalBus); }));
        diary.ListenToSignals();
    }
    void Settle() {
        ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    }
    void PassIntro() {
        Press("ObjectiveInfo");
        Settle();
    }
    bool ComesHome() { return ComesTo("MainMenuScene"); }
    testing::AssertionResult Shows(const std::string& words) {
        auto shown = [&] { return CurrentPopup() ? Describe(CurrentPopup()->Object()) : ""; };
        // The words must fill a whole quoted text of the popup: "900" does not match where the
        // popup says "1,900". On failure the popup's description is printed.
        if (WaitFor([&] { return shown().contains('"' + words + '"'); }, 10)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << shown();
    }
    static RawLevelData LevelFile(const std::string& name) {
        return ReadLevelFile("data/Match/Data/Levels/" + name + ".json");
    }

    Diary diary;
    FakeHub hub{diary};
    FakeEvents events{diary};
    FakeLives lives{diary};
    LevelServices& services = LevelServices::Current();
};
}

TEST_F(LevelEnds, AWinCountsInEventsWithTheStarsOfTheLastMovesToo) {
    FakeRecipes recipes(diary);
    services.recipeEvent = &recipes;
    hub.progression = GameProgressionMode::EndOfContent;
    events.league = {.scorePerAction = 3, .cachedLevelDifficulty = LevelDifficulty::Hard};
    Start("2");
    PassIntro();
    EXPECT_EQ(diary.Take(), "entered; started EndOfContent 2; ");
    Match().level.lossCondition.SetMoveCount(1);
    Scene().ForceLevelWin(0, true);
    ASSERT_TRUE(WaitFor([&] { return Match().IsOver(); }));
    EXPECT_EQ(diary.Take(),
              "won; LevelWon 1; FirstTryCompletionPoints 0; CompetitiveRacePoints 0; Stars 0; won signal; ");
    // Raises the score after the win has been reported with 0 stars. The argument counts from
    // zero, so 2 stands for three stars, and these are reported on their own before the popup is
    // read.
    Match().level.scoreController.SetScoreToStarRequirement(2);
    EXPECT_TRUE(Shows("Stage 39"));
    EXPECT_TRUE(Scene().ShowingLevelCompletePopup);
    EXPECT_EQ(diary.Take(), "submit; Stars 3; 3 stars for soup; account eoc_league Won; ");
    EXPECT_EQ(diary.account.LevelDifficulty, "Hard");
    EXPECT_EQ(diary.account.TournamentTokensCollected, 3);
    EXPECT_EQ(diary.account.Earned.at("piggy_coins_added"), 20);
    Press("ContinueButton");
    EXPECT_EQ(services.levels.LevelIndex(), 3);
    ASSERT_TRUE(ComesHome());
    EXPECT_EQ(services.matchGame.LevelAccountData()->StarsEarned, 3);
    // A loss would have brought this down to 2.
    EXPECT_EQ(lives.count, 3);
}

TEST_F(LevelEnds, OffersFollowEachOtherUntilOneIsTakenOrAllAreDeclined) {
    FakeShop shop(diary);
    FakePlayOnMessages messages;
    services.shop = &shop;
    services.offerPanels = &shop;
    services.playOnMessages = &messages;
    hub.itemsToLose = {{"fire", 3}};
    Start("2");
    PassIntro();
    diary.Take();
    Scene().ForceLevelLose();

    Press("ShowBoardButton");
    CurrentPopup()->Object().Find("closeButton")->Get<Button>()->Press();  // does nothing meanwhile
    EXPECT_FALSE(CurrentPopup()->IsClosing());
    Press("HideBoardButton");
    Press("CloseButton");
    EXPECT_TRUE(Shows("Last chance!"));
    EXPECT_TRUE(Shows("+5 moves"));
    EXPECT_TRUE(Shows("x3"));
    EXPECT_FALSE(Match().InputEnabled);  // though a popup has closed
    // Leaves exactly 450 coins, half the price of 900. The button therefore leads to the shop, and
    // the 450 added below make the price payable.
    services.inventory->TryTake("Coin", services.inventory->GetQuantity("Coin") - 450);
    Press("PlayOnButton");
    services.inventory->Add("Coin", 450);
    Press("QuitLevelButton");  // here it only declines
    Press("RetryButton");
    Settle();
    Wait(0.5f);
    EXPECT_EQ(diary.Take(), "offer moves; offer moves; shop are_you_sure_out_of_coins AreYouSure; "
                            "spent 900 ContextualPlayOnPopup; offer hidden; ");
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 5);

    hub.itemsToLose.clear();
    Scene().ForceLevelLose();
    // The second offer costs more than the first, and the 900 coins are spent, so accepting it
    // fails and the level is lost.
    EXPECT_TRUE(Shows("1,900"));
    Press("CloseButton");
    Press("RetryButton");  // the message is accepted, but there are no coins
    EXPECT_TRUE(Shows("Not this time"));
    ASSERT_TRUE(WaitFor([] { return CurrentPopup()->IsAtRest(); }));
    auto leave = CurrentPopup()->Object().Find("closeButton")->Get<Button>();
    // Pressed twice, because a second press while the popup is leaving must not report the loss or
    // take a life again.
    for (int i = 0; i < 2; ++i) leave->Press();
    EXPECT_EQ(diary.Take(), "offer moves; reset trackers; lost; offer hidden; account main_progression Lost; ");
    EXPECT_EQ(diary.account.TimesPlayedOn, 1);
    EXPECT_EQ(diary.account.Earned.at("piggy_coins_added"), 0) << "the bank runs, and has got nothing";
    EXPECT_EQ(lives.count, 2);
    EXPECT_TRUE(ComesHome());
}

TEST_F(LevelEnds, AdsBringMovesOnceAndBoostsForTheNextAttempt) {
    FakeAds ads;
    FakeRewards rewards(diary);
    services.ads = &ads;
    services.rewards = &rewards;
    ads.isSeen = false;
    Start("2");
    PassIntro();
    Scene().ForceLevelLose();
    // An ad that the player turns down gives no moves, whereas one that fails to show still gives
    // its three.
    ads.wasDeclined = true;
    Press("PlayOnAdButton");
    Wait(0.5f);
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 0);
    ads.wasDeclined = false;
    Press("PlayOnAdButton");  // gives the moves though it cannot be shown
    ASSERT_TRUE(WaitFor([&] { return Match().level.lossCondition.MovesRemaining() == 3 && !CurrentPopup(); }));
    Settle();
    Scene().ForceLevelLose();
    // The price is still that of a first offer, since the ad's moves were not bought. The ad
    // itself is offered once in an attempt, so its button is gone.
    EXPECT_TRUE(Shows("900"));
    EXPECT_FALSE(ObjectIdentifier::Find("PlayOnAdButton"));
    Press("CloseButton");
    diary.Take();

    // For another attempt the ad must really have been seen: with isSeen still false, the level
    // does not start over.
    Press("RetryAdButton");
    Wait(0.5f);
    EXPECT_FALSE(Project().TransitionService->IsTransitioning());
    ads.isSeen = true;
    Press("RetryAdButton");
    PassIntro();
    EXPECT_EQ(diary.Take(), "account main_progression Retry; entered; started Standard 2; ");
    // The moves were given although the ad could not be shown, so it counts as offered and not as
    // watched.
    EXPECT_TRUE(diary.account.PlayOnAdOffered && !diary.account.PlayOnAdWatched);
    EXPECT_EQ(Match().level.setup.advertPreGameBoosts,
              (std::set<std::string>{"PreGameBoostLineBomb", "PreGameBoostAreaBomb"}));
    EXPECT_EQ(services.levels.PreGameBoostsContext, PreGameBoostsContext::Normal);
}

TEST_F(LevelEnds, EndlessLivesThatEndDuringAnAdLeadToMoreLives) {
    FakeAds ads;
    services.ads = &ads;
    // There are no lives left but a minute of endless ones. When that ends during the ad, nothing
    // is left to pay for another attempt.
    lives.count = 0;
    lives.endless = 1min;
    Start("2");
    PassIntro();
    Scene().ForceLevelLose();
    Press("CloseButton");
    Press("RetryAdButton");
    // The reference turns false once its popup is gone, which shows below that another popup has
    // replaced it.
    Ref<AbstractPopupController> lost = CurrentPopup();
    lives.endless = 0s;
    lives.isPromised = false;
    EXPECT_TRUE(WaitFor([&] { return !lost && CurrentPopup(); }, 5));
    EXPECT_TRUE(diary.Take().contains("more lives"));
    services.levels.SetLevelIndex(2);  // as the home screen does: boosts for another attempt are paid again
    EXPECT_EQ(services.levels.PreGameBoostsContext, PreGameBoostsContext::Normal);
}

TEST_F(LevelEnds, WhoGivesUpIsWarnedOfWhatIsAtStake) {
    Start("2");
    PassIntro();
    struct Case {
        bool hasItems;
        float closeToWinning;
        const char* title;
    };
    // Tests the two warnings apart: items at stake with a rate of 1, which the unfinished level
    // does not reach, then no items with a rate of 0, which any progress reaches.
    for (auto [hasItems, closeToWinning, title] : {Case{true, 1, "Don't go yet!"}, {false, 0, "Leave now?"}}) {
        // The bool serves as a count, so the list holds one item or none.
        hub.itemsToLose.assign(hasItems, {"fire", 3});
        services.playOns.SettingsModel.closeToWinningCompletionRate = closeToWinning;
        Press("OptionsButton");
        Press("QuitLevelButton");
        EXPECT_TRUE(Shows(title));
        // The board takes no moves behind the warning.
        EXPECT_FALSE(Tap());
        Press("ContinueLevelButton");
    }
    Press("OptionsButton");
    ASSERT_TRUE(WaitFor([] { return CurrentPopup()->IsAtRest(); }));
    CurrentPopup()->Object().Find("sound")->Get<Toggle>()->Press();
    EXPECT_TRUE(Project().MuteSwitches->IsMuted(MuteAudioType::Vo));
    // The rate is still 0 from the last case, so this press brings the warning and the next one
    // confirms it.
    Press("QuitLevelButton");
    lives.endless = 65s;
    Press("QuitLevelButton");
    EXPECT_TRUE(Shows("Not this time"));
    auto timer = CurrentPopup()->Object().Find("timerContainer");
    EXPECT_TRUE(timer->IsActive());
    lives.endless = 0s;
    EXPECT_TRUE(WaitFor([&] { return !timer->IsActive(); }, 1));
    // The player quit while lives were endless, so none is taken, even though that time ends
    // before the popup is closed.
    EXPECT_EQ(lives.count, 3);
    Press("CloseButton");
    EXPECT_TRUE(diary.Take().ends_with("lost; account main_progression Quit; "));
}

TEST_F(LevelEnds, WhatWasCollectedForEventsIsLostWhenTimeIsUp) {
    Start("data/Match/Data/Levels/SoupRush.json");
    PassIntro();
    diary.Take();
    LossCondition& clock = Match().level.lossCondition;
    // Leaves two seconds on the clock, which then runs out by itself.
    clock.DecrementRemainingTime(clock.TimeRemaining() - 2s);
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    EXPECT_EQ(diary.Take(), "reset trackers; lost; ");
}

TEST_F(LevelEnds, ALevelThatWasGivenUpIsNotWonByItsLastDishes) {
    Start("data/Match/Data/Levels/SoupRush.json");
    PassIntro();
    Press("OptionsButton");
    Press("QuitLevelButton");
    ASSERT_TRUE(Shows("Not this time"));
    diary.Take();
    TimeAttackProgressBar& bar = Scene().Interface().TimeAttackProgress();
    // These are the bronze, silver and gold targets, each counted on top of the one before, so the
    // bar is filled completely.
    bar.OnScoreIncrease(20 + 25 + 30);  // they were still in the air
    ASSERT_TRUE(WaitFor([&] { return bar.IsMet(); }));
    // Leaves time for a win to be reported, which must not happen after the player has quit.
    Wait(3);
    EXPECT_EQ(diary.Take(), "");
}

TEST_F(LevelEnds, TheSideMapHasItsOwnLevelsAndLives) {
    FakeSideMap sideMap(diary, LevelFile("Salad"));
    services.sideMap = &sideMap;
    hub.progression = GameProgressionMode::SideMap;
    hub.itemsToLose = {{"fire", 3}};  // of which it does not warn
    sideMap.lives.count = 1;
    sideMap.proxy = {.LevelBottomPanelImageRel = "hud-hard"};
    Start("2");
    PassIntro();
    Scene().ForceLevelLose();
    Press("CloseButton");
    EXPECT_TRUE(Shows("Stage 7"));
    EXPECT_EQ(CurrentPopup()->Object().Find("signInGround")->Get<Image>()->picture, "hud-hard");
    Press("RetryButton");
    // The loss took the side map's single life, so the retry asks for more lives instead of
    // starting.
    EXPECT_EQ(diary.Take(), "entered; started SideMap 7; lost; more lives; ");
    sideMap.lives.count = 1;
    EXPECT_TRUE(Shows("Time is up!"));
    Press("CloseButton");
    EXPECT_TRUE(Shows("Stage 7"));
    Press("RetryButton");
    PassIntro();
    // The retry is accounted for when the new attempt really begins, not at the press that found
    // no life.
    EXPECT_TRUE(diary.Take().starts_with("account side_map Retry; entered; "));  // once for the attempt
    Scene().ForceLevelWin(1, true);
    ASSERT_TRUE(ComesHome());
    EXPECT_EQ(diary.Take(), "won; won signal; SideMapCompletedLevels 1; account side_map Won; ");
    // The side map spends its own lives: the main game keeps its 3 and, as the next line shows,
    // stays at level 2.
    EXPECT_EQ(std::tuple(sideMap.index, sideMap.lives.count, lives.count), std::tuple(7, 1, 3));
    EXPECT_EQ(services.player->LevelToPlay(), 2);
}

TEST_F(LevelEnds, AMiniGameCostsNoLifeAndPaysByItsMedal) {
    FakeMiniGames miniGames(diary, LevelFile("SoupRush"));
    services.miniGames = &miniGames;
    Start("2");
    PassIntro();
    diary.Take();
    LossCondition& clock = Match().level.lossCondition;
    // The level must be running on its clock before the options are tried.
    ASSERT_TRUE(WaitFor([&] { return clock.TimeRemaining() < clock.StartingTime; }));
    // A mini game opens no options popup, so the way out is TryToQuitLevel.
    Scene().Interface().OnOptionsButtonPressed();
    EXPECT_FALSE(CurrentPopup());
    Scene().Interface().TryToQuitLevel();
    Duration left = clock.TimeRemaining();
    EXPECT_TRUE(Shows("Leave the level"));
    Wait(0.5f);
    EXPECT_LT(clock.TimeRemaining(), left) << "it runs on behind a popup";
    Press("ContinueLevelButton");

    Scene().ForceLevelLose();
    EXPECT_TRUE(Shows("Time is up!"));
    CurrentPopup()->Escape();  // too early
    EXPECT_EQ(diary.Take(), "account soup Lost; Failed; ");
    EXPECT_EQ(diary.miniGameAccount.ObjectiveGoal,
              (std::map<std::string, int>{{"Bronze", 20}, {"Silver", 25}, {"Gold", 30}}));
    Press("RetryButton");

    PassIntro();
    diary.Take();
    // 20 for bronze and 25 more for silver. When the time is up this makes a win with medal 2, not
    // a loss.
    Scene().Interface().TimeAttackProgress().OnScoreIncrease(20 + 25);
    // The question about leaving is open when the time runs out, and must not stand in the way of
    // the win.
    Scene().Interface().TryToQuitLevel();
    Scene().ForceLevelLose();  // the time is up
    Press("RetryButton");
    EXPECT_EQ(diary.Take(), "won; WonSilver; won signal; account soup Won; medal 2 pays 20; ");
    EXPECT_TRUE(ComesHome());
    EXPECT_FALSE(lives.isPromised);
    EXPECT_EQ(services.player->LevelToPlay(), 2);
}

TEST_F(LevelEnds, NewPlayersGoFromLevelToLevelWithoutTheHomeScreen) {
    FakeFirstTimeUser firstTimeUser;
    FakeRewards rewards(diary);
    services.firstTimeUser = &firstTimeUser;
    services.rewards = &rewards;
    Start("2");
    PassIntro();
    Scene().ForceLevelWin(2);
    ASSERT_TRUE(Shows("Level 2"));
    ObjectIdentifier::Find("LevelComplete")->Get<Button>()->pressed.Raise();  // an early tap: no wait for the stars
    // Two stars were won, so two of the three must sparkle by now. Without the early tap they
    // would still be waiting for their turn.
    Wait(0.65f);
    std::vector<bool> stars;
    for (auto* star : CurrentPopup()->Object().Find("starAnimators")->Children())
        stars.push_back(star->Find("sparks")->IsActive());
    EXPECT_EQ(stars, (std::vector{true, true, false}));
    Press("ContinueButton");
    EXPECT_TRUE(diary.Take().ends_with("Stars 2; won signal; submit; account main_progression Won; reward 3; "));
    Press("RetryButton");
    PassIntro();
    Press("OptionsButton");
    // For these players quitting leads to the start popup of the same level, not to the home
    // screen.
    Press("QuitLevelButton");
    EXPECT_TRUE(Shows("Level 3"));
    Press("CloseButton");  // begins it anew, too
    PassIntro();
    EXPECT_TRUE(diary.Take().ends_with("account main_progression Quit; entered; started Standard 3; "));
}

TEST_F(LevelEnds, ALevelThatCannotBePlayedLeadsHome) {
    // The side map is asked for, but the service that would supply its level is absent.
    hub.progression = GameProgressionMode::SideMap;
    LevelServices::Current().sideMap = nullptr;
    Start("2");
    EXPECT_TRUE(ComesHome());
    // The level was not even entered, so there is nothing to account for.
    EXPECT_EQ(diary.Take(), "");
    EXPECT_TRUE(logged.Take().contains("Cannot get SideMapEventController feature"));
}

TEST_F(LevelEnds, TheBackKeyLeadsHomeForALife) {
    Start("2");
    PassIntro();
    Scene().Interface().TryToQuitLevel();
    EXPECT_TRUE(Shows("Leave and lose a life"));
    Press("QuitLevelButton");
    EXPECT_TRUE(ComesHome());
    EXPECT_EQ(lives.count, 2);
    EXPECT_EQ(services.levels.LastMainLevel.Outcome, LevelOutcome::Quit);
}

TEST_F(LevelEnds, AreAnnouncedFiveMovesAheadUnlessTheLevelIsWon) {
    services.autobot = AutobotMode::Balancing;  // no intro
    Start("2");
    for (bool wins : {false, true}) {
        Settle();
        Level& level = Match().level;
        // The tap below uses one of the six moves and leaves the five of the announcement.
        level.lossCondition.SetMoveCount(6);
        // Either completes every goal, so that the tap wins, or puts the quotas out of reach. The
        // cast to void gives both branches of the conditional the same type.
        for (auto& objective : level.resolver->CurrentResolutionStage().objectives.Objectives)
            wins ? objective.ForceInstantComplete() : void(objective.Quota = 999);
        ASSERT_TRUE(Tap());
        EXPECT_EQ(WaitFor([&] { return Describe(Scene().Object()).contains("Only 5 moves left!"); }, 0.5f), !wins);
        Wait(2);
        // Begins the level anew, so that the second round does not inherit the goals and moves of
        // the first.
        Scene().ReInitScene();
    }
}

TEST_F(LevelEnds, NoMovesAreSoldWhereTheyWouldNotHelp) {
    OpenLevel("2");
    // The copy is made before the grid is emptied below, so only "stuck" loses its tokens.
    RawLevelData stuck = LevelFile("Kitchen"), unlimited = stuck;
    unlimited.mode.type = "Unlimited";
    RawGridData& grid = stuck.gameplay.data.grids[0];  // keeps one cell, so that no shuffle finds a match
    GridIndex kept = grid.tokens.at(0).GridIndices[0];
    for (auto* entities : {&grid.tiles, &grid.tokens})
        std::erase_if(*entities, [&](const GridEntityData& entity) { return !Contains(entity.GridIndices, kept); });

    for (const RawLevelData& level : {stuck, unlimited}) {
        Scene().Play({.data = level});
        // The stuck level is lost by itself once no match can be found, while the unlimited one
        // has no moves to run out of and is ended by hand. Both go straight to the final popup
        // without an offer.
        if (level.mode.type == "Unlimited") Scene().ForceLevelLose();
        EXPECT_TRUE(Shows("Not this time")) << level.mode.type;
        EXPECT_EQ(Match().level.states.CurrentStateID(), "LevelLost");
        EXPECT_EQ(Match().level.account.Outcome, LevelOutcome::Lost);
    }
}

TEST_F(LevelEnds, AStrayTapBuysNothingWhileThePopupComesIn) {
    OpenLevel("2");
    int coins = services.inventory->GetQuantity("Coin");
    Scene().ForceLevelLose();
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    auto playOn = ObjectIdentifier::Find("PlayOnButton")->Get<Button>();
    // Presses in each of 18 frames while the popup comes in, and none may cost anything. After
    // another 0.2 seconds the same button takes its 900 coins once.
    for (int frame = 0; frame < 18; ++frame, Step()) playOn->Press();
    EXPECT_EQ(services.inventory->GetQuantity("Coin"), coins);
    Wait(0.2f);
    playOn->Press();
    EXPECT_EQ(services.inventory->GetQuantity("Coin"), coins - 900);
}

TEST_F(LevelEnds, AForcedOutcomeWaitsForTheCubesToLand) {
    OpenLevel("2");
    ASSERT_TRUE(Tap());
    Wait(0.1f);
    // Makes sure that cubes are still falling, since otherwise the forced loss would have nothing
    // to wait for.
    ASSERT_FALSE(IsSettled());
    Scene().ForceLevelLose();
    Press("PlayOnButton");
    ASSERT_TRUE(WaitFor([&] { return IsSettled() && !CurrentPopup(); }));

    Match().level.lossCondition.SetMoveCount(1);  // the move that is played meanwhile is the last
    ASSERT_TRUE(Tap());
    // The last move would end in a loss when the board settles, but the forced win has to prevail
    // and keep its two stars.
    Scene().ForceLevelWin(2);
    Press("ContinueButton");
    EXPECT_EQ(services.levels.LastPlayedLevelNumStarsWon, 2);
}

TEST_F(LevelEnds, ATimedLevelShowsTheStarsThatItEarnsAndCountsNoWinStreak) {
    hub.winStreakLevel = 3;
    Start("23");
    PassIntro();
    // The hub offers a streak of 3, which a timed level must ignore; the side map's level in the
    // last test takes it over.
    EXPECT_EQ(Match().level.account.WinStreakLevel, 0);
    TimeAttackProgressBar& bar = Scene().Interface().TimeAttackProgress();
    // Reaching the bronze target turns the end of the time into a win. The next line counts from
    // zero again, so 1 stands for two stars.
    bar.OnScoreIncrease(bar.BronzeTokenTarget());
    Match().level.scoreController.SetScoreToStarRequirement(1);
    Scene().ForceLevelLose();  // the time is up
    ASSERT_TRUE(Shows("Level 23"));
    // Lets the stars come in one after another before they are counted.
    Wait(3);
    auto stars = CurrentPopup()->Object().Find("starAnimators")->Children();
    EXPECT_EQ(std::ranges::count_if(stars, [](auto* star) { return star->Find("sparks")->IsActive(); }), 2);
    EXPECT_EQ(services.levels.LastPlayedLevelNumStarsWon, 2);
}

TEST_F(LevelEnds, SpecialsGoOffInTheLightWhenNoMoveIsLeft) {
    OpenLevel("2");
    Scene().Play(
        {.data = LevelFile("Kitchen"), .selectedPreGameBoosts = {"PreGameBoostLineBomb", "PreGameBoostAreaBomb"}});
    Scene().ForceLevelWin(1);
    // Waits for the dark first and then for its end; the second wait alone could pass before the
    // board had darkened. The sequence must still be running afterwards, so that the specials go
    // off on a lit board.
    ASSERT_TRUE(WaitFor([&] { return Find("boardDark")->IsActive(); }));
    ASSERT_TRUE(WaitFor([&] { return !Find("boardDark")->IsActive(); }));
    EXPECT_TRUE(Match().IsHeroModeRunning());
}

TEST_F(LevelEnds, TutorialsAreLoadedByFileNameExceptOnTheSideMapAndCompletedByAWin) {
    FakeTutorials tutorials(diary);
    FakeWinFollowers followers(diary);
    RawLevelData level = LevelFile("Picnic"), timed = LevelFile("SoupRush");
    // The tutorial flag is set on both levels, so what is loaded depends on the way of playing and
    // not on the level's data.
    level.hasTutorial = timed.hasTutorial = true;
    FakeSideMap sideMap(diary, level);
    FakeMiniGames miniGames(diary, timed);
    services.tutorials = &tutorials;
    HomeServices home;
    home.dailyReward = &followers;
    services.home = &home;
    services.rateUs = &followers;
    services.sideMap = &sideMap;
    hub.progression = GameProgressionMode::SideMap;
    hub.winStreakLevel = 3;
    OpenLevel("15");
    EXPECT_EQ(diary.Take(), "tutorials of  in ; entered; ") << "those of the main level are not for this one";
    EXPECT_EQ(Match().level.setup.highlightedTiles, (std::vector<GridIndex>{{1, 2}}));
    EXPECT_EQ(Match().level.account.WinStreakLevel, 3);
    Scene().ForceLevelWin();
    ASSERT_TRUE(WaitFor([&] { return Match().IsOver(); }));
    // The order is part of the check: the tutorial is completed before the daily reward and the
    // rating hear of the win.
    EXPECT_EQ(diary.Take(), "won; tutorial complete; daily reward's ad; rating is due; ");
    // Nothing is created in this level. The timed one below does get an icon, which removes itself
    // within two seconds.
    EXPECT_FALSE(Scene().Interface().TryCreateBonusTimeIcon());

    hub.progression = GameProgressionMode::Standard;
    services.miniGames = &miniGames;
    // Starts over in the same scene, which now has to pick the mini game from the changed services
    // and load its tutorial by name.
    Scene().ReInitScene();
    Settle();
    EXPECT_EQ(diary.Take(), "tutorials of soup in Soup; entered; ");
    Ref<SceneObject> icon = Scene().Interface().TryCreateBonusTimeIcon();
    ASSERT_TRUE(icon);
    EXPECT_TRUE(WaitFor([&] { return !icon; }, 2));
}
