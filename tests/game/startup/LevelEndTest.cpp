// How levels end in each way of playing, and what the rest of the game hears of it.
#include "LevelNeighbours.h"
#include "game/Bot.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/widgets/Toggles.h"
#include "game/level/Match3UIController.h"

#include <gtest/gtest.h>

namespace {
// Plays levels through a bot to their end and checks what the fakes around them were told. Hub,
// events and lives write into one diary, so the order between them is checked too, and Take()
// empties it, which lets a test drop what came before its own part. A test puts further fakes into
// the services first, then calls Start and, where there is an intro, PassIntro; once the board
// rests, the level is won, lost or left, and the popups that follow are pressed through.
struct LevelEnds : testing::Test {
    LevelEnds() {
        services.metaGame = &hub;
        services.events = &events;
        services.lives = &lives;
    }
    void Start(const std::string& level) {
        bot.game.StartLevel(level);
        // The diary can subscribe only once there is a signal bus, so signals sent earlier are not
        // in it.
        ASSERT_TRUE(bot.WaitFor([] { return bool(Project().SignalBus); }));
        diary.ListenToSignals();
    }
    void Settle() {
        ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    }
    void PassIntro() {
        bot.Press("ObjectiveInfo");
        Settle();
    }
    void Wait(float seconds) {
        bot.WaitFor([] { return false; }, seconds);
    }
    // Once the popup with that button has come to rest.
    void PressLater(const std::string& key) {
        // A popup that is closing may still have a button of this name, hence the second
        // condition. Popup() is followed without a check, so the key has to belong to a popup.
        ASSERT_TRUE(bot.WaitFor([&] { return ObjectIdentifier::Find(key) && !Popup()->IsClosing(); })) << key;
        Wait(0.5f);
        bot.Press(key);
    }
    bool ComesHome() {
        return bot.WaitFor([&] { return bot.game.engine.scenes.ActiveName() == "MainMenuScene"; });
    }
    static Ref<AbstractPopupController> Popup() { return CurrentScene().PopupManager->CurrentPopup(); }
    testing::AssertionResult Shows(const std::string& words) {
        // Without a popup this is empty, so Shows keeps waiting through the gap between two
        // popups. The words are compared with their quotes, so "3" is not found in a text such as
        // "13".
        auto shown = [&] { return Popup() ? Describe(Popup()->Object()) : ""; };
        if (bot.WaitFor([&] { return shown().contains('"' + words + '"'); }, 10)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << shown();
    }
    static RawLevelData Level(const std::string& name) {
        return ReadLevelFile("data/Match/Data/Levels/" + name + ".json");
    }

    // Stands before the fakes that are built with it. Destruction runs in reverse, so the bot and
    // its game go first, while the fakes and the diary still exist.
    Diary diary;
    FakeHub hub{diary};
    FakeEvents events{diary};
    FakeLives lives{diary};
    Bot bot;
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
    EXPECT_TRUE(MatchGameSceneContext::PlayingMatchGame());
    bot.Match().level.lossCondition.SetMoveCount(1);
    bot.Scene().ForceLevelWin(0, true);
    ASSERT_TRUE(bot.WaitFor([&] { return bot.Match().IsOver(); }));
    EXPECT_EQ(diary.Take(),
              "won; LevelWon 1; FirstTryCompletionPoints 0; CompetitiveRacePoints 0; Stars 0; won signal; ");
    // Stands for the points of the last moves, after the win was announced with no stars. The
    // argument counts from zero, so 2 means the third star, and the events hear Stars 3 after
    // Stars 0.
    bot.Match().level.scoreController.SetScoreToStarRequirement(2);
    EXPECT_TRUE(Shows("Stage 39"));
    EXPECT_TRUE(MatchGameSceneContext::ShowingLevelCompletePopup());
    EXPECT_EQ(diary.Take(), "submit; Stars 3; 3 stars for soup; account eoc_league Won; ");
    EXPECT_EQ(diary.account.LevelDifficulty, "Hard");
    EXPECT_EQ(diary.account.TournamentTokensCollected, 3);
    bot.Press("ContinueButton");
    EXPECT_EQ(services.levels.LevelIndex(), 3);
    ASSERT_TRUE(ComesHome());
    EXPECT_FALSE(MatchGameSceneContext::PlayingMatchGame());
    EXPECT_EQ(services.matchGame.LevelAccountData()->StarsEarned, 3);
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
    bot.Scene().ForceLevelLose();

    bot.Press("ShowBoardButton");
    Popup()->Object().Find("closeButton")->Get<Button>()->Press();  // does nothing meanwhile
    EXPECT_FALSE(Popup()->IsClosing());
    bot.Press("HideBoardButton");
    bot.Press("CloseButton");
    EXPECT_TRUE(Shows("So close!"));
    EXPECT_TRUE(Shows("3"));
    EXPECT_FALSE(bot.Match().InputEnabled);  // though a popup has closed
    // 12,450 coins at the start leave 450, too few for the 900 asked, so PlayOnButton opens the
    // shop instead. The 450 added below make exactly 900, all of which the retry spends.
    services.inventory->TryTake("Coin", 12000);
    PressLater("PlayOnButton");
    services.inventory->Add("Coin", 450);
    bot.Press("QuitLevelButton");  // here it only declines
    PressLater("RetryButton");
    Settle();
    Wait(0.5f);
    EXPECT_EQ(diary.Take(), "offer moves; offer moves; shop are_you_sure_out_of_coins AreYouSure; "
                            "spent 900 ContextualPlayOnPopup; offer hidden; ");
    EXPECT_EQ(bot.Match().level.lossCondition.MovesRemaining(), 5);

    // With nothing to lose, the "So close!" popup is left out: closing the first offer leads
    // straight to the message, and the diary has "offer moves" once instead of twice.
    hub.itemsToLose.clear();
    bot.Scene().ForceLevelLose();
    // One paid continuation has raised the price from 900 to 1,900.
    EXPECT_TRUE(Shows("1,900"));
    bot.Press("CloseButton");
    PressLater("RetryButton");  // the message is accepted, but there are no coins
    EXPECT_TRUE(Shows("Not this time"));
    auto leave = Popup()->Object().Find("closeButton")->Get<Button>();
    // Two presses must count as one: a single life goes, from 3 to 2, and the diary has one
    // account of the loss.
    for (int i = 0; i < 2; ++i) leave->Press();
    EXPECT_EQ(diary.Take(), "offer moves; reset trackers; lost; offer hidden; account main_progression Lost; ");
    EXPECT_EQ(diary.account.TimesPlayedOn, 1);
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
    bot.Scene().ForceLevelLose();
    bot.Press("PlayOnAdButton");  // gives the moves though it cannot be shown
    ASSERT_TRUE(bot.WaitFor([&] { return bot.Match().level.lossCondition.MovesRemaining() == 3 && !Popup(); }));
    Settle();
    bot.Scene().ForceLevelLose();
    // Moves from an ad leave the price alone: it is still 900, where a paid continuation would
    // have made it 1,900. The ad itself is not offered again.
    EXPECT_TRUE(Shows("900"));
    EXPECT_FALSE(ObjectIdentifier::Find("PlayOnAdButton"));
    bot.Press("CloseButton");
    diary.Take();

    bot.Press("RetryAdButton");
    Wait(0.5f);
    // An ad that was not seen starts no new attempt, but the button stays usable: the second press
    // below works.
    EXPECT_FALSE(Project().TransitionService->IsTransitioning());
    ads.isSeen = true;
    bot.Press("RetryAdButton");
    PassIntro();
    EXPECT_EQ(diary.Take(), "account main_progression Retry; entered; started Standard 2; ");
    EXPECT_TRUE(diary.account.PlayOnAdOffered && !diary.account.PlayOnAdWatched);
    EXPECT_EQ(bot.Match().level.setup.advertPreGameBoosts,
              (std::set<std::string>{"PreGameBoostLineBomb", "PreGameBoostAreaBomb"}));
    EXPECT_EQ(services.levels.PreGameBoostsContext, PreGameBoostsContext::Normal);
}

TEST_F(LevelEnds, EndlessLivesThatEndDuringAnAdLeadToMoreLives) {
    FakeAds ads;
    services.ads = &ads;
    lives.count = 0;
    lives.endless = 1min;
    Start("2");
    PassIntro();
    bot.Scene().ForceLevelLose();
    bot.Press("CloseButton");
    bot.Press("RetryAdButton");
    Ref<AbstractPopupController> lost = Popup();
    lives.endless = 0s;
    lives.isPromised = false;
    // A Ref tests false once its object is gone, so this waits until the old popup is destroyed
    // and another one has taken its place.
    EXPECT_TRUE(bot.WaitFor([&] { return !lost && Popup(); }, 5));
    EXPECT_TRUE(diary.Take().contains("more lives"));
}

TEST_F(LevelEnds, WhoGivesUpIsWarnedOfWhatIsAtStake) {
    Start("2");
    PassIntro();
    struct Case {
        bool hasItems;
        float closeToWinning;
        const char* title;
    };
    for (auto [hasItems, closeToWinning, title] : {Case{true, 1, "You will lose this"}, {false, 0, "Leave now?"}}) {
        // The bool serves as the count: true gives one entry, false an empty list.
        hub.itemsToLose.assign(hasItems, {"fire", 3});
        // A rate of 0 lets an untouched level pass as nearly won, which brings "Leave now?"
        // without any items; at 1, the items decide the title.
        services.playOns.SettingsModel.closeToWinningCompletionRate = closeToWinning;
        bot.Press("OptionsButton");
        bot.Press("QuitLevelButton");
        EXPECT_TRUE(Shows(title));
        EXPECT_FALSE(bot.Tap());
        bot.Press("ContinueLevelButton");
    }
    bot.Press("OptionsButton");
    Popup()->Object().Find("sound")->Get<Toggle>()->Press();
    EXPECT_TRUE(Project().MuteSwitches->IsMuted(MuteAudioType::Vo));
    bot.Press("QuitLevelButton");
    // Given between the two presses of QuitLevelButton, the first in the options, the second in
    // the warning, so the level ends under endless lives and the count stays at 3.
    lives.endless = 65s;
    bot.Press("QuitLevelButton");
    EXPECT_TRUE(Shows("Not this time"));
    auto timer = Popup()->Object().Find("timerContainer");
    EXPECT_TRUE(timer->IsActive());
    lives.endless = 0s;
    EXPECT_TRUE(bot.WaitFor([&] { return !timer->IsActive(); }, 1));
    EXPECT_EQ(lives.count, 3);
    bot.Press("CloseButton");
    EXPECT_TRUE(diary.Take().ends_with("lost; account main_progression Quit; "));
}

TEST_F(LevelEnds, WhatWasCollectedForEventsIsLostWhenTimeIsUp) {
    Start("data/Match/Data/Levels/SoupRush.json");
    PassIntro();
    diary.Take();
    LossCondition& clock = bot.Match().level.lossCondition;
    // Takes an amount of time away rather than setting what is left: of 60 seconds it would take
    // 58, and 2 remain.
    clock.DecrementRemainingTime(clock.TimeRemaining() - 2s);
    ASSERT_TRUE(bot.WaitFor([] { return bool(Popup()); }));
    EXPECT_EQ(diary.Take(), "reset trackers; lost; ");
}

TEST_F(LevelEnds, ALevelThatWasGivenUpIsNotWonByItsLastDishes) {
    Start("data/Match/Data/Levels/SoupRush.json");
    PassIntro();
    bot.Press("OptionsButton");
    bot.Press("QuitLevelButton");
    ASSERT_TRUE(Shows("Not this time"));
    diary.Take();
    TimeAttackProgressBar& bar = bot.Scene().Interface().TimeAttackProgress();
    // The quotas of the three medals add up: 20 for bronze, 25 more for silver and 30 more for
    // gold, so 75 fills the whole bar.
    bar.OnScoreIncrease(20 + 25 + 30);  // they were still in the air
    ASSERT_TRUE(bot.WaitFor([&] { return bar.IsMet(); }));
    Wait(3);
    EXPECT_EQ(diary.Take(), "");
}

TEST_F(LevelEnds, TheSideMapHasItsOwnLevelsAndLives) {
    FakeSideMap sideMap(diary, Level("Picnic"));
    services.sideMap = &sideMap;
    hub.progression = GameProgressionMode::SideMap;
    hub.itemsToLose = {{"fire", 3}};  // of which it does not warn
    // One life only, so the loss uses it up and RetryButton leads to "more lives" instead of the
    // level. It is refilled below for the second try.
    sideMap.lives.count = 1;
    Start("2");
    PassIntro();
    bot.Scene().ForceLevelLose();
    bot.Press("CloseButton");
    EXPECT_TRUE(Shows("Level 7"));
    bot.Press("RetryButton");
    EXPECT_EQ(diary.Take(), "entered; started SideMap 7; lost; account side_map Retry; more lives; ");
    sideMap.lives.count = 1;
    EXPECT_TRUE(Shows("Time is up!"));
    PressLater("CloseButton");
    EXPECT_TRUE(Shows("Level 7"));
    bot.Press("RetryButton");
    PassIntro();
    diary.Take();
    bot.Scene().ForceLevelWin(1, true);
    ASSERT_TRUE(ComesHome());
    EXPECT_EQ(diary.Take(), "won; won signal; SideMapCompletedLevels 1; account side_map Won; ");
    EXPECT_EQ(std::tuple(sideMap.index, sideMap.lives.count, lives.count), std::tuple(7, 1, 3));
    EXPECT_EQ(services.progress->LevelToPlay(), 2);
}

TEST_F(LevelEnds, AMiniGameCostsNoLifeAndPaysByItsMedal) {
    FakeMiniGames miniGames(diary, Level("SoupRush"));
    services.miniGames = &miniGames;
    Start("2");
    PassIntro();
    diary.Take();
    LossCondition& clock = bot.Match().level.lossCondition;
    // The clock must have started, or its standing still below would prove nothing.
    ASSERT_TRUE(bot.WaitFor([&] { return clock.TimeRemaining() < clock.StartingTime; }));
    bot.Scene().Interface().OnOptionsButtonPressed();
    EXPECT_FALSE(Popup());
    bot.Scene().Interface().TryToQuitLevel();
    Duration left = clock.TimeRemaining();
    EXPECT_TRUE(Shows("Leave the level"));
    Wait(0.5f);
    EXPECT_EQ(clock.TimeRemaining(), left);  // it stands behind a popup
    bot.Press("ContinueLevelButton");

    bot.Scene().ForceLevelLose();
    EXPECT_TRUE(Shows("Time is up!"));
    Popup()->Escape();  // too early
    EXPECT_EQ(diary.Take(), "account soup Lost; Failed; ");
    EXPECT_EQ(diary.miniGameAccount.ObjectiveGoal,
              (std::map<std::string, int>{{"Bronze", 20}, {"Silver", 25}, {"Gold", 30}}));
    PressLater("RetryButton");

    PassIntro();
    diary.Take();
    // 45 points reach silver, 20 for bronze and 25 on top, so the forced loss that follows counts
    // as a win: whoever has a medal when time is up has won.
    bot.Scene().Interface().TimeAttackProgress().OnScoreIncrease(20 + 25);
    bot.Scene().ForceLevelLose();  // the time is up
    PressLater("RetryButton");
    EXPECT_EQ(diary.Take(), "won; WonSilver; won signal; account soup Won; medal 2 pays 20; ");
    EXPECT_TRUE(ComesHome());
    EXPECT_FALSE(lives.isPromised);
    EXPECT_EQ(services.progress->LevelToPlay(), 2);
}

TEST_F(LevelEnds, NewPlayersGoFromLevelToLevelWithoutTheHomeScreen) {
    FakeFirstTimeUser firstTimeUser;
    FakeRewards rewards(diary);
    services.firstTimeUser = &firstTimeUser;
    services.rewards = &rewards;
    Start("2");
    PassIntro();
    bot.Scene().ForceLevelWin(2);
    ASSERT_TRUE(Shows("Level 2"));
    ObjectIdentifier::Find("LevelComplete")->Get<Button>()->pressed.Raise();  // an early tap: no wait for the stars
    Wait(0.65f);
    std::vector<bool> stars;
    for (auto* star : Popup()->Object().Find("starAnimators")->Children())
        stars.push_back(star->Find("sparks")->IsActive());
    EXPECT_EQ(stars, (std::vector{true, true, false}));
    bot.Press("ContinueButton");
    EXPECT_TRUE(diary.Take().ends_with("Stars 2; won signal; submit; account main_progression Won; reward 3; "));
    PressLater("RetryButton");
    PassIntro();
    bot.Press("OptionsButton");
    // One press is enough here: no warning comes in between, and the popup for level 3 follows at
    // once.
    bot.Press("QuitLevelButton");
    EXPECT_TRUE(Shows("Level 3"));
    bot.Press("CloseButton");  // begins it anew, too
    PassIntro();
    EXPECT_TRUE(diary.Take().ends_with("account main_progression Quit; entered; started Standard 3; "));
}

TEST_F(LevelEnds, ALevelThatCannotBePlayedLeadsHome) {
    hub.progression = GameProgressionMode::SideMap;  // of which there is none
    Start("2");
    EXPECT_TRUE(ComesHome());
    EXPECT_EQ(diary.Take(), "");
}

TEST_F(LevelEnds, TheBackKeyLeadsHomeForALife) {
    Start("2");
    PassIntro();
    bot.Scene().Interface().TryToQuitLevel();
    // The title when there are neither items to lose nor a nearly won level. After this, no
    // further popup has to be closed on the way home.
    EXPECT_TRUE(Shows("Leave and lose a life"));
    bot.Press("QuitLevelButton");
    EXPECT_TRUE(ComesHome());
    EXPECT_EQ(lives.count, 2);
}

TEST_F(LevelEnds, AreAnnouncedFiveMovesAheadUnlessTheLevelIsWon) {
    services.autobot = AutobotMode::Balancing;  // no intro
    Start("2");
    // The level is looked up anew in each round, because ReInitScene sets the scene up again.
    for (bool wins : {false, true}) {
        Settle();
        ::Level& level = bot.Match().level;
        // The tap uses one of six moves, so five are left, the number that is announced.
        level.lossCondition.SetMoveCount(6);
        // Complete objectives make the tap a winning one; a quota of 999 keeps it from winning.
        // Both arms of the choice have to be void, hence the cast.
        for (auto& objective : level.resolver->CurrentResolutionStage().objectives.Objectives)
            wins ? objective.ForceInstantComplete() : void(objective.Quota = 999);
        ASSERT_TRUE(bot.Tap());
        EXPECT_EQ(bot.WaitFor([&] { return Describe(bot.Scene().Object()).contains("Only 5 moves left!"); }, 0.5f),
                  !wins);
        Wait(2);
        bot.Scene().ReInitScene();
    }
}
