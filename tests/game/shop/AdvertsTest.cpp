/*
 * Plays adverts in a running game that is connected to a server of its own, with a test network in
 * place of a real one. Most tests open home or a level, start an ad through AdsFlow or a button,
 * and then check the answer, the sound, the popup left open and what the player gained. The later
 * ones cover interstitials, which follow the segment that the server sends, and the daily reward.
 * Time passes in two ways: frames that the bench steps through, and clock.skipped for long waits
 * such as cooldowns.
 */
#include "game/account/consent/ConsentPreferences.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/home/HomeBench.h"
#include "game/home/steps/FeatureIntroFlows.h"
#include "game/level/popups/LevelLostPopup.h"
#include "game/progression/piggybank/PiggyBankDataModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/TestSettings.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/shop/adverts/AdsDataModel.h"
#include "game/shop/adverts/AdsFlow.h"
#include "game/shop/adverts/AdsInterstitialDataModel.h"
#include "game/shop/adverts/AdsPlacementService.h"
#include "game/shop/adverts/TestAdvertPage.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/tutorial/TutorialController.h"
#include "packages/ConsentManagement/ConsentManagementService.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/GameServer.h"

namespace {
struct ServerOfAdverts {  // without archives, which would go on arriving
    // The body runs after the server has been constructed but before HomeBench starts the game, so
    // the files are in place when the game asks for them. The tests below depend on these numbers:
    // 900 seconds of cooldown, a week until a player counts as lapsed, and an hour of grace for
    // him then.
    ServerOfAdverts() {
        std::filesystem::copy("server/content/inventory-catalog.json", content.path);
        (void)UnencryptedFileSystem(content.path)
            .SaveFile("settings/qj.adverts-interstitial-settings-model.v1.json",
                      R"({"Priority": 1, "Segments": [{"SegmentId": "all", "AdPlacementId": "AdPlace_Interstitial",
                          "AdBreaks": ["WinLevel"], "DailyLimitWinLevel": 5, "AdCooldownSeconds": 900,
                          "WatchAdGracePeriodSeconds": 900, "GracePeriodSeconds": 604800,
                          "SecondsSinceInstall": 86400, "ConsiderPlayerLapsedAfterSeconds": 604800,
                          "GracePeriodForUnlapsedPlayerSeconds": 3600}]})");
    }
    // Must stay above server, which is given its path, and so also outlives it.
    TemporaryFolder content;
    GameServer server{
        {.content = content.path, .packs = std::filesystem::absolute("build/test/packs/served").string()}};
};

// A game with a connection, whose player has come far enough for every ad.
struct Adverts : ServerOfAdverts, HomeBench {
    Adverts() : HomeBench({.network = server.settings}) {
        Project().Player->SetLevelToPlay(30);
        // Thirty days is well past the one day since the install that the segment asks for.
        Behaviour()->FirstBootDate = TimeUtils::GetUtcNow() - 30 * TimeUtils::kDayInSeconds;
        Project().Player->Model<PiggyBankDataModel>()->CompletedPiggyBanks = {
            "PiggyBank"};  // or it would introduce itself
    }
    static Ref<PlayerBehaviour> Behaviour() { return Project().Player->Model<PlayerBehaviour>(); }
    bool IsSilent() { return game.engine.sounds.IsMuted(MuteAudioType::Music); }
    bool IsPageOpen() { return bool(game.engine.Root().GetInChildren<TestAdvertPage>()); }
    bool PageOpens() {
        return WaitFor([&] { return IsPageOpen(); });
    }
    // Gets the value out of a task, which can only be done in a coroutine. EndOf calls it once the
    // ad has ended, so the result is written before the call returns.
    static Task<> Read(Task<AdOutcome> ad, bool* result) { *result = co_await ad; }
    // "watched" or "nothing", and what is still open afterwards.
    std::string EndOf(Task<AdOutcome> ad) {
        // An ad that doesn't end in time gives its own text. The comparison then fails with a
        // readable reason instead of hanging.
        if (!WaitFor([&] { return ad.IsEnded(); })) return "no answer";
        // Gives the game a frame after the answer to turn the music back on and open or close
        // popups, which the text then reports.
        Step();
        bool isWatched = false;
        (void)Read(ad, &isWatched);
        return fmt::format("{}{}{}", isWatched ? "watched" : "nothing", IsSilent() ? ", silent" : "",
                           CurrentPopup() ? ", " + CurrentPopup()->Object().name : "");
    }
    // Waits until the notice is gone, because EndOf would otherwise count it among what the next
    // ad leaves open.
    void CloseNotice(const std::string& button) {
        Press(button);
        ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    }

    // These references are taken after HomeBench has been constructed, so the game and its
    // services exist.
    AdsFlow& ads = Made<AdsFlow>();
    AdService& service = *ServiceManager::Get<AdService>();
    TestAdNetwork& network = *ServiceManager::Get<TestAdNetwork>();
    AdsPlacementService& placements = *Project().AdsPlacementService;
};
}

TEST_F(Adverts, EarnOnlyWhenTheyAreWatchedToTheirEnd) {
    OpenIdleHome();
    Task<AdOutcome> first = ads.TryShowAd(AdPlacements::ExtraLife, "");
    ASSERT_TRUE(PageOpens());
    EXPECT_TRUE(WaitFor([&] { return IsSilent(); }));
    // The second request is refused at once and must not disturb the first: the music stays off,
    // since that ad is still running.
    EXPECT_EQ(EndOf(ads.TryShowAd(AdPlacements::PlayOn, "")), "nothing, silent") << "one at a time";
    EXPECT_EQ(EndOf(first), "watched");
    EXPECT_FALSE(IsPageOpen());
    EXPECT_FALSE(placements.IsAdAvailableForPlacement(AdPlacements::ExtraLife)) << "it cools down";
    // The watched ad arrives in the facts that targeting rules count, while the refused one adds
    // nothing.
    EXPECT_EQ(game.Initialization().startup.Get<IPlayerFacts>().rewardedAdTimes().size(), 1u);

    Task<AdOutcome> second = ads.TryShowAd(AdPlacements::PlayOn, "");
    Press("CloseAdvertButton");
    EXPECT_EQ(EndOf(second), "nothing");
    // An ad that was closed early starts no cooldown, so the player may try again.
    EXPECT_TRUE(placements.IsAdAvailableForPlacement(AdPlacements::PlayOn));

    std::string told;
    // Collects the placement for each completed ad, so the comparison below also fails if
    // listeners are told twice.
    ads.OnAdCompleted.Add(this, [&](auto& placement, auto&, bool isWatched) { told += isWatched ? placement : ""; });
    ads.ForceAdSkip = true;  // a tester gets the reward without the ad, and whoever follows ads hears of one
    EXPECT_EQ(EndOf(ads.TryShowAd(AdPlacements::PlayOn, "")), "watched");
    EXPECT_EQ(told, AdPlacements::PlayOn);
}

TEST_F(Adverts, BeginWithTheQuestionWhetherTheyMaySuitThePlayer) {
    OpenIdleHome();
    ServiceManager::Get<ConsentManagementService>()->ChooseForAll(true);
    Task<AdOutcome> declined = ads.TryShowAd(AdPlacements::LevelReward, "");
    ASSERT_TRUE(WaitFor([] { return Behaviour()->NumAdsConsentPopupShown == 1; }));  // else it does not count as asked
    Press("CloseButton");
    EXPECT_EQ(EndOf(declined), "nothing");
    EXPECT_EQ(EndOf(ads.TryShowAd(AdPlacements::LevelReward, "")), "watched") << "he is asked only once";

    // The question depends on this count. Setting it back to 0 makes the game ask again, this time
    // to get the other answer.
    Behaviour()->NumAdsConsentPopupShown = 0;
    Task<AdOutcome> accepted = ads.TryShowAd(AdPlacements::LevelReward, "");
    Press("TailoredAdsContinueButton");
    EXPECT_EQ(EndOf(accepted), "watched");
    EXPECT_TRUE(LocalSaveData::HasPlayerGivenVantrelAdTrackingConsent.Get());
}

TEST_F(Adverts, EachShowEndsInOneAnswerWhateverTheNetworkReports) {
    OpenIdleHome();
    Task<AdOutcome> ad = ads.TryShowAd(AdPlacements::LevelReward, "");
    ASSERT_TRUE(PageOpens());
    // A completion for another placement must neither end this ad nor pay for it.
    service.onCompletion.Raise(AdPlacements::PlayOn, true);  // which shares the network's id, say
    EXPECT_EQ(EndOf(ad), "watched");
    // One watched ad is counted once, in spite of the extra completion.
    EXPECT_EQ(Project().Player->Model<AdsDataModel>()->GetTodayPlacementsAmount(AdPlacements::LevelReward), 1);
    // A show that is reported after the end must not mute the music, as no completion would follow
    // to turn it on again.
    service.onShow.Raise(AdPlacements::LevelReward, {});  // late
    EXPECT_FALSE(IsSilent());
    Press("CloseAdvertButton");
    Wait(2);

    EXPECT_EQ(EndOf(ads.TryShowAd("Unknown", "")), "nothing, AdErrorPopup");
    // The unknown placement has to be logged, and taking the line keeps it out of any later check
    // of the log.
    EXPECT_NE(logged.Take(), "");
    CloseNotice("AdErrorButton");
    network.failsToShow = true;
    EXPECT_EQ(EndOf(ads.TryShowAd(AdPlacements::LevelReward, "")), "nothing, AdErrorPopup");
    CloseNotice("AdErrorButton");
    // Comes last because the override stays in place, and without a connection the player gets a
    // different notice than for a failed ad.
    ServiceManager::Get<ConnectivityService>()->ConnectivityOverrideState =
        ConnectivityOverrideStates::OverrideToUnconnected;
    EXPECT_EQ(EndOf(ads.TryShowAd(AdPlacements::LevelReward, "")), "nothing, AdNoConnectionPopup");
}

TEST_F(Adverts, AreWaitedForUntilTheyLoadOrTheTimeIsUpOrThePlayerLeaves) {
    OpenIdleHome();
    std::string shown;
    ads.OnAdShown.Add(this,
                      [&](const std::string&, const std::string&, bool isShown) { shown += isShown ? "+" : "-"; });
    // With nothing to show, the request waits behind a popup. Filling the network while it waits
    // must lead to the ad without another press.
    network.hasFill = false;
    Task<AdOutcome> late = ads.TryShowAd(AdPlacements::LevelReward, "");
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    EXPECT_EQ(CurrentPopup()->Object().name, "AdCachePopup");
    network.hasFill = true;
    ASSERT_TRUE(PageOpens());
    EXPECT_EQ(EndOf(late), "watched");

    network.hasFill = false;
    const float start = time;
    EXPECT_EQ(EndOf(ads.TryShowAd(AdPlacements::LevelReward, "")), "nothing, AdErrorPopup");
    // Waiting gives up after about ten seconds and ends like a failed ad.
    EXPECT_NEAR(time - start, 10, 0.5);
    CloseNotice("AdErrorButton");
    Task<AdOutcome> left = ads.TryShowAd(AdPlacements::LevelReward, "");
    Press("CloseButton");
    EXPECT_EQ(EndOf(left), "nothing, AdErrorPopup");
    // Measured from the start of the previous wait, which took ten of these seconds. The player
    // who closes the popup gets his answer in under six, where a second full wait would bring the
    // total to 20.
    EXPECT_LT(time - start, 16);
    EXPECT_EQ(shown, "+--") << "listeners also hear that there was none";
}

TEST_F(Adverts, AreOfferedByTheRulesOfTheirPlacement) {
    auto isOffered = [&] { return placements.IsAdAvailableForPlacement(AdPlacements::PlayOn); };
    Player& player = *Project().Player;
    EXPECT_TRUE(isOffered());
    EXPECT_FALSE(placements.IsAdAvailableForPlacement("AdPlace_Elsewhere")) << "without rules";
    // Levels 11 and 12 are the two sides of the placement's lower bound.
    player.SetLevelToPlay(11);
    EXPECT_FALSE(isOffered());
    player.SetLevelToPlay(12);
    EXPECT_TRUE(isOffered());

    // Records a watched ad without playing one, as the rules look at the stored times.
    auto watch = [&] {
        player.Model<AdsDataModel>()->UpdatePlacementTime(AdPlacements::PlayOn, TimeUtils::GetUtcNow());
    };
    auto next = [&] { return placements.GetNextPlacementTimeForAd(AdPlacements::PlayOn); };
    watch();
    Step();
    // Of 900 seconds of cooldown 600 have passed, which leaves 300. The 301 seconds skipped below
    // go just beyond the end, and the answer is then 0 and not a negative number.
    clock.skipped += 600s;
    Step();
    EXPECT_EQ(next(), 300);
    EXPECT_FALSE(isOffered());
    clock.skipped += 301s;
    Step();
    EXPECT_EQ(next(), 0);
    // The second ad of the day. An hour later its cooldown would be over, but no value comes back,
    // which means none today, whereas 0 means now.
    watch();
    clock.skipped += 3600s;
    Step();
    EXPECT_EQ(next(), std::nullopt) << "twice a day";
    clock.skipped += 24h;
    Step();
    EXPECT_TRUE(isOffered());
}

TEST_F(Adverts, BringTheMovesAndTheBoostsThatALevelPromises) {
    OpenLevel("Match/Data/Levels/Kitchen");
    Scene().ForceLevelLose();
    ServiceManager::Get<ConsentManagementService>()->ChooseForAll(true);
    Press("PlayOnAdButton");
    ASSERT_TRUE(WaitFor([] { return Behaviour()->NumAdsConsentPopupShown == 1; }));
    Wait(1);
    // The back key closes the question about tailored ads, and the offer to play on must still be
    // there for the next press.
    PressBack();
    Wait(1);
    EXPECT_EQ(Match().level.lossCondition.MovesRemaining(), 0) << "the player closed the question, and saw no ad";
    Press("PlayOnAdButton");
    ASSERT_TRUE(PageOpens());
    // The ad adds three moves and closes the popup, so the level goes on where it was lost.
    ASSERT_TRUE(WaitFor([&] { return Match().level.lossCondition.MovesRemaining() == 3 && !CurrentPopup(); }));
    EXPECT_FALSE(IsPageOpen());
    Wait(2);
    Scene().ForceLevelLose();
    // Further popups come before this one when a level is lost, so the loop below presses them
    // away until it appears.
    auto isLost = [&] { return bool(CurrentPopup().As<LevelLostPopup>()); };
    while (!WaitFor(isLost, 3)) Press("CloseButton");  // through all that tells what goes with the level
    Press("RetryAdButton");
    Press("CloseAdvertButton");
    Wait(2);
    EXPECT_FALSE(Project().TransitionService->IsTransitioning()) << "closed early, it gives nothing";
    Press("RetryAdButton");
    ASSERT_TRUE(WaitFor([&] { return Project().TransitionService->IsTransitioning(); }));
    // The boosts are kept with the level services, from where the level that now starts can take
    // them.
    EXPECT_FALSE(LevelServices::Current().levels.AdvertPreGameBoosts.empty());
}

TEST_F(Adverts, TakeTheBackKeyFromThePopupThatTheyPayFor) {
    OpenIdleHome();
    Made<PlayerLivesController>().DeductLives(5);
    // Keeps the popup itself, so that the end of the test can tell it from a new one with the same
    // name.
    const Ref<AbstractPopupController> popup = Made<PlayerLivesController>().CreateLivesPopup();
    CurrentScene().PopupManager->Open(popup);
    Press("ExtraLifeAdButton");
    ASSERT_TRUE(PageOpens());
    PressBack();
    EXPECT_FALSE(IsPageOpen());
    Wait(1);
    // Checks first that the popup still exists: if it had been closed and nothing were open, two
    // empty references would be equal.
    EXPECT_TRUE(popup && popup == CurrentPopup());
}

TEST_F(Adverts, BringALifeToThoseWhoHaveNone) {
    OpenIdleHome();
    Made<PlayerLivesController>().DeductLives(5);
    CurrentScene().PopupManager->Open(Made<PlayerLivesController>().CreateLivesPopup());
    Press("ExtraLifeAdButton");
    ASSERT_TRUE(PageOpens());
    // The life is added by the ad alone, with no further press.
    EXPECT_TRUE(WaitFor([] { return Made<PlayerLivesController>().Lives() == 1; }));
}

// ---- Interstitials ----

TEST_F(Adverts, AreToldToAnalyticsByTheFirstSegmentThatHasAName) {
    TestSettings settings;
    // A service of its own reads the served settings but asks about the player of the running
    // game.
    AdsPlacementService own(settings.provider, *Project().Player, *Project().PlayerTargeting);
    // The player at level 30 fails the first segment. The second has no rules, so it is the one
    // that applies, but it has no name either, and the id for analytics is taken from the third.
    settings.Serve<AdvertsInterstitialSettingsModel>(
        R"({"Segments": [{"SegmentId": "novices", "ValidationCriteria": {"MinLevelReached": 999}}, {},
                         {"SegmentId": "cooks"}]})");
    EXPECT_EQ(own.GetConfigurationForInterstitial()->SegmentId, "");
    EXPECT_EQ(own.InterstitialSegmentId(), "cooks");
}

TEST_F(Adverts, FollowAWonLevelButNotSoonAfterAnotherOrAPurchase) {
    // Enters a level, sets its outcome by hand and goes home as the game would. The result is the
    // number of ads that this one visit brought, so the visits can be compared although the
    // network counts on.
    auto visitHome = [&](LevelOutcome outcome) {
        const int before = network.shown;
        OpenLevel("Match/Data/Levels/Kitchen");
        LevelServices::Current().levels.LastPlayedLevel.Outcome = outcome;
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
        EXPECT_TRUE(ComesTo("MainMenuScene"));
        EXPECT_TRUE(BootFlowEnds());
        // Leaves time for an ad to open and run to its end before the count is read.
        Wait(6);
        return network.shown - before;
    };
    OpenIdleHome();
    Wait(2);
    EXPECT_EQ(visitHome(LevelOutcome::Lost), 0);
    EXPECT_EQ(visitHome(LevelOutcome::Won), 1);
    EXPECT_EQ(visitHome(LevelOutcome::Won), 0) << "it cools down";
    // One second more than the cooldown, so that only the switch below can hold the ad back.
    clock.skipped += 901s;
    // Holds for one visit and is then used up. The ad that it holds back starts no cooldown, so
    // the next visit brings one.
    home.SuppressInterstitialsOnce = true;
    EXPECT_EQ(visitHome(LevelOutcome::Won), 0);
    EXPECT_EQ(visitHome(LevelOutcome::Won), 1);
    // Clears the cooldown again, so that the missing ad can be put down to the purchase.
    clock.skipped += 901s;
    Project().IAPManager->OnPurchaseRecorded.Raise();  // whether or not the player ever sees his goods
    EXPECT_EQ(visitHome(LevelOutcome::Won), 0);
}

TEST_F(Adverts, DoNotFollowALessonThatHomeHasJustGiven) {
    OpenIdleHome();
    LevelServices::Current().levels.LastPlayedLevel.Outcome = LevelOutcome::Won;
    auto shownAfter = [&](const char* lessons) {
        const int before = network.shown;
        Made<TutorialController>().Install(TutorialLibrary::Parse(lessons, "test", {}));
        // The order is that of the boot: the lesson first, then a pause, then the ad, which must
        // still know after the pause that a lesson was given.
        FlowSequence steps;
        steps.AddFlow([&] { return std::make_shared<PresentTutorialFlow>(home); });
        steps.AddFlow([] { return std::make_shared<TimeOutFlow>(1.0f); });
        steps.AddFlow([&] { return home.makeAdFlow(InterstitialBreaks::WinLevel); });
        steps.Start();
        // Longer than the lesson of 0.3 seconds and the pause of one second together. The sequence
        // is local, so it has to finish before the lambda returns.
        Wait(3);
        return network.shown - before;
    };
    EXPECT_EQ(shownAfter(R"({"tutorials": [{"tutorialID": "Short",
        "actions": [{"type": "WaitForSeconds", "data": {"SecondsToWait": 0.3}}]}]})"),
              0);
    // The same steps without a lesson do bring an ad, which shows that the lesson held it back
    // before and not a missing condition.
    EXPECT_EQ(shownAfter(R"({"tutorials": []})"), 1);
}

TEST_F(Adverts, SpareAPlayerWhoComesBackAfterLongFromTheFirstVisitOn) {
    // Eight days is one more than the week after which the segment regards the player as lapsed.
    Behaviour()->LastVisitDate = TimeUtils::GetUtcNow() - 8 * TimeUtils::kDayInSeconds;
    Project().PlayerTargeting->Shutdown();  // else the rules still see him at level 1
    OpenIdleHome();
    const std::int64_t next = Project().Player->Model<AdsInterstitialDataModel>()->canShowAdAfterTimestampSeconds;
    // The grace for such a player is 3600 seconds. The bound of 3000 leaves room for the time that
    // opening home takes.
    EXPECT_GT(next, TimeUtils::GetUtcNow() + 3000);
}

// ---- The daily reward ----

TEST_F(Adverts, BringARewardUnderAClocheOnceADay) {
    OpenIdleHome();
    const int coins = Project().Player->Inventory.GetQuantity("Coin");
    Press("DailyRewardButton");
    ASSERT_TRUE(PageOpens());
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    EXPECT_EQ(CurrentPopup()->Object().name, "DailyRewardWithAdClochePopup");
    ASSERT_TRUE(WaitFor([&] { return Find("unboxView")->IsActive(); }));
    CurrentPopup()->Escape();
    // The coins are already in the inventory before the claim button is pressed, so a player who
    // leaves now loses nothing.
    EXPECT_GT(Project().Player->Inventory.GetQuantity("Coin"), coins);
    Press("ClaimButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));

    Press("DailyRewardButton");
    ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }));
    // The wait is 14 hours, and the moments spent on the first reward bring the text down to 13h
    // 59m.
    EXPECT_EQ(TextOf("ClocheRewardPopup descriptionText"), "Your next reward is ready in 13h 59m.");
    clock.skipped += 14h;
    Wait(1);
    EXPECT_EQ(TextOf("ClocheRewardPopup descriptionText"), "Your next reward is ready!");
    Press("ClocheRewardButton");
    // With the wait over, the button leads to an advert again instead of the countdown.
    Press("DailyRewardButton");
    EXPECT_TRUE(PageOpens());
}

TEST_F(Adverts, BringMoreRewardsOnADayIfTheSettingsAllowThem) {
    OpenIdleHome();
    for (int reward = 0; reward < 3; ++reward) {
        const int coins = Project().Player->Inventory.GetQuantity("Coin");
        // Goes round the button and its advert, so neither the countdown nor an ad stands between
        // the three rewards.
        HomeServices::Current().dailyReward->CreateRewardAndOpenPopup();
        // The view doesn't exist until the popup has opened, so it has to be looked for again on
        // each try.
        ASSERT_TRUE(WaitFor([&] { return Find("unboxView") && Find("unboxView")->IsActive(); }));
        CurrentPopup()->Escape();
        EXPECT_GT(Project().Player->Inventory.GetQuantity("Coin"), coins);
        Press("ClaimButton");
        ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    }
}
