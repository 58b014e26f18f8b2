/*
 * Plays days of the daily event in the home and level scenes and checks what is collected, paid
 * and shown. Progress comes in through the hub's level messages, the match events for new
 * specials, or directly by AddProgress; at home a finished dish is then served and paid for. Days
 * pass by moving clock.skipped, and as the event takes up a new day only after a while, tests wait
 * until it is playable. Some tests change the current settings in place, to get the kind or the
 * day that they need.
 */
#include "game/progression/dailyevent/DailyEventController.h"

#include "game/home/HomeBench.h"
#include "game/progression/dailyevent/DailyEventPopup.h"
#include "game/retention/minigames/MiniGamesController.h"

namespace {
using namespace std::chrono_literals;
using enum GameProgressionMode;

struct DailyEvent : HomeBench {  // it is Monday, the day of the rockets
    DailyEvent() {
        Project().Player->SetLevelToPlay(20);
        StepUntil([&] { return event.IsEventPlayable(); });  // its pictures are being installed
    }
    // Completes today's event before the clock moves on. An unfinished one would end with a popup
    // at home, which has to be closed before the next day's event begins.
    void GoToNextDay() {
        event.CompleteEvent();
        clock.skipped += 24h;
        EXPECT_TRUE(WaitFor([&] { return event.IsEventPlayable(); }));
    }
    // Fills the dish in one go but does not complete the event; that happens at home, when the
    // dish is served.
    void FinishDish() { event.AddProgress(event.GetCurrentEventSettings()->collectibleQuantity); }
    int Coins() const { return Project().Player->Inventory.GetQuantity("Coin"); }

    MetaGameHandler& hub = Made<MetaGameHandler>();
    DailyEventController& event = *hub.TryGetFeature<DailyEventController>();
};
}

TEST_F(DailyEvent, EachDayCollectsSomethingElse) {
    OpenLevel("27");
    using enum DailyEventCollectibleType;
    // What the same level brings on each kind of day: of the five names raised below, two are line
    // bombs, one is an area bomb and one a color bomb, while Token counts for nothing. The 9 is
    // the move count set before the win.
    const std::map<DailyEventCollectibleType, int> expected = {{CreateLineBomb, 2},   {CreateAreaBomb, 1},
                                                               {CreateColorBomb, 1},  {WinLevel, 1},
                                                               {WinLevelFirstTry, 1}, {MovesRemainingOnWin, 9}};
    // The step to the next day stands in the loop's header, so the continue below takes it as
    // well.
    for (int day = 0; day < 7; ++day, GoToNextDay()) {
        hub.LevelEntered(Standard);
        Match().level.lossCondition.SetMoveCount(9);
        for (const char* special :
             {"SpecialLineVerticalBomb", "VolatileLineHorizontalBomb", "SpecialAreaBomb", "SpecialColorBomb", "Token"})
            Match().level.events.OnSpecialCreated.Raise(special);
        hub.LevelWon(Standard);
        const auto kind = event.GetCurrentEventSettings()->collectibleType;
        ASSERT_TRUE(expected.contains(kind));
        EXPECT_EQ(event.GetCollectedQuantity(), expected.at(kind)) << "on day " << day;
        if (kind != WinLevelFirstTry) continue;
        hub.LevelEntered(Standard);
        hub.LevelWon(Standard);
        EXPECT_EQ(event.GetCollectedQuantity(), 1) << "it was the second try";
    }
}

TEST_F(DailyEvent, AMiniGameLeavesTheNextLevelItsFirstTry) {
    const_cast<DailyEventSettings*>(event.GetCurrentEventSettings())->collectibleType =
        DailyEventCollectibleType::WinLevelFirstTry;
    OpenHome();
    MiniGamesController& miniGames = *LevelServices::Current().miniGames.As<MiniGamesController>();
    const MiniGameData& miniGame = miniGames.MiniGames().at(0);
    miniGames.TryStartMiniGame(miniGame);
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    // This loss is reported as Standard although a mini game is being played. It must not use up
    // the first try of the level that is entered by way of the main menu afterwards.
    hub.LevelLost(Standard);
    miniGames.CompleteMiniGame(miniGame.LevelId, MinigameResult::Failed);
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MatchGameScene.kavon"});
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    hub.LevelWon(Standard);
    EXPECT_EQ(event.GetCollectedQuantity(), 1);
}

TEST_F(DailyEvent, TheThirdStarIsSavedWithItsLevel) {
    OpenLevel("27");
    const_cast<DailyEventSettings*>(event.GetCurrentEventSettings())->collectibleType =
        DailyEventCollectibleType::WinLevel3Stars;
    hub.LevelEntered(Standard);
    Ref<MatchGameSceneController> scene = LevelServices::Current().matchGame.MatchGameSceneController;
    std::optional<int> saved;
    // Notes the quantity at the first save that begins while the level complete popup shows; later
    // saves leave it alone. If the star were counted after that save, 0 would be noted, and the
    // star could be lost with the game closed.
    Project().Player->OnStartUpdatingLocalSaveData.Add(this, [&] {
        if (scene->ShowingLevelCompletePopup && !saved) saved = event.GetCollectedQuantity();
    });
    scene->ForceLevelWin(/*stars=*/3, /*skipHeroMode=*/true);
    ASSERT_TRUE(WaitFor([&] { return saved.has_value(); }, 60));
    EXPECT_EQ(saved, 1);
}

TEST_F(DailyEvent, AFinishedDishIsServedAndPaidForOnce) {
    const int before = Coins();
    FinishDish();
    OpenHome();
    Press("DailyEventContinueButton");
    ASSERT_TRUE(WaitFor([&] { return Find("dishTray")->IsActive(); }));
    ASSERT_TRUE(WaitFor([&] { return event.IsEventCompleted(); }));
    ASSERT_TRUE(WaitFor([&] { return !home.IsPerformingDailyEventCeremony(); }));
    EXPECT_EQ(Coins(), before + 150);
    Wait(2);
    // The ten characters include the line break, so the time that follows it does not matter.
    EXPECT_EQ(TextOf("dailyEventHUD timeLabel").substr(0, 10), "Starts in\n") << "it shows tomorrow's";
    CurrentScene().PopupManager->Open<DailyEventInactivePopup>(event);
    Step();
    const std::string words = TextOf("DailyEventInactivePopup description"),
                      dish = TextOf("DailyEventInactivePopup title");
    EXPECT_TRUE(words.starts_with("Today's dish is done. The next one comes in ")) << words;
    EXPECT_TRUE(words.ends_with(": " + dish + "!")) << words;

    // Only the mark of completion is taken back. Completing the event again has to set it once
    // more without paying another 150 coins, so the payment must not depend on this mark alone.
    Project().Player->Model<DailyEventProgressModel>()->CompletedEvent = false;  // that save was lost
    event.CompleteEvent();
    EXPECT_EQ(Coins(), before + 150);
    EXPECT_TRUE(event.IsEventCompleted());
}

TEST_F(DailyEvent, AnUnfinishedDishEndsWithItsDayAndBringsNothing) {
    event.AddProgress(3);
    const int before = Coins();
    OpenIdleHome();
    clock.skipped += 24h;
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    Press("CloseButton");
    ASSERT_TRUE(WaitFor([&] { return event.GetCurrentEventSettings()->day == WeekDay::Tuesday; }));
    EXPECT_EQ(event.GetCollectedQuantity(), 0);
    EXPECT_EQ(Coins(), before);
}

TEST_F(DailyEvent, TheMedallionComesWithADayThatBeginsWhileThePlayerIsAtHome) {
    // With its day changed to Tuesday, Monday has no event and the medallion is hidden. It has to
    // appear without the home scene being opened again.
    const_cast<DailyEventSettings*>(event.GetCurrentEventSettings())->day = WeekDay::Tuesday;  // none today
    OpenIdleHome();
    EXPECT_FALSE(Find("dailyEventHUD")->IsActive());
    GoToNextDay();
    EXPECT_TRUE(Find("dailyEventHUD")->IsActive());
}

TEST_F(DailyEvent, ADamagedSaveBeginsTodayAnew) {
    DailyEventProgressModel& day = *Project().Player->Model<DailyEventProgressModel>();
    // Values at the upper end of their types would overflow in sums, and an end time like this
    // would not come. Handing over the models anew has to replace them with today's event,
    // unfinished and empty.
    day.Day = day.QuantityCollected = std::numeric_limits<int>::max();
    day.UtcEndTime = std::numeric_limits<std::int64_t>::max();
    day.CompletedEvent = true;
    Project().Player->Models.FinishSettingNewDataModels();
    EXPECT_TRUE(event.IsEventPlayable());
    EXPECT_EQ(event.GetCurrentEventSettings()->day, WeekDay::Monday);
    EXPECT_EQ(event.GetCollectedQuantity(), 0);
}

TEST_F(DailyEvent, AClockThatWasOnceAYearAheadStopsItForNoDay) {
    for (bool isCompleted : {false, true}) {
        event.CompleteEvent();
        clock.skipped = 365 * 24h;
        EXPECT_TRUE(WaitFor([&] { return event.IsEventPlayable(); }));
        if (isCompleted) event.CompleteEvent();
        // The saved event now lies far in the future, once finished and once not, and neither may
        // block the present. 48 hours after Monday it is Wednesday, while 365 days, 52 weeks and
        // one, led to a Tuesday, so the old event can't pass for the new one.
        clock.skipped = 48h;  // it is set right
        EXPECT_TRUE(WaitFor(
            [&] { return event.IsEventPlayable() && event.GetCurrentEventSettings()->day == WeekDay::Wednesday; }));
    }
}

TEST_F(DailyEvent, WhatALevelHasBroughtFliesToTheMedallionBeforeTheNextOneCanBePlayed) {
    event.AddProgress(9);
    // Marks the 9 as already seen, so that just the one from the level is left to fly to the
    // medallion.
    event.SetLastSeenCompletionRatio(event.GetCompletionRatio());
    OpenLevel("27");
    Match().level.events.OnSpecialCreated.Raise("SpecialLineVerticalBomb");  // 10 of 24
    EXPECT_TRUE(hub.HasItemsToLose());
    Scene().ForceLevelWin(0, true);
    Press("ContinueButton");
    Press("DailyEventContinueButton");  // the dish has reached another stage
    ASSERT_TRUE(BootFlowEnds());
    Press("PlayButton");
    EXPECT_TRUE(WaitFor([] { return bool(ObjectIdentifier::Find("LevelSelectPlayButton")); }));
}
