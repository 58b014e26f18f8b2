/*
 * Checks how a win streak grows, is lost, survives a reread save and turns into boosts for the
 * next level. Play feeds a string of results through the hub, which passes them to the streak
 * controller. The state they share is the deduction promise in the player's save: it marks a level
 * that was entered but not finished. What it costs depends on who finds it, a newly started game
 * or one that merely rereads the save.
 */
#include "game/progression/winstreak/WinStreakEventController.h"

#include "game/RunningGame.h"
#include "game/settings/TestSettings.h"

namespace {
using enum GameProgressionMode;

struct WinStreak : RunningGame {
    // The streak becomes active some time after the level is set, so the tests begin only when it
    // is.
    WinStreak() {
        Project().Player->SetLevelToPlay(20);
        EXPECT_TRUE(WaitFor([&] { return streak.IsActive(); }));
    }
    void Play(std::string_view results) {  // Won, Lost, or Abandoned by an earlier run of the game
        for (char result : results) {
            if (result == 'A') {
                // An unfinished level is imitated by its promise alone. Init then finds it as a
                // new start of the game would, and takes the streak away.
                Project().Player->Model<WinStreakProgressModel>()->SetDeductionPromise(true);
                (void)streak.Init();
                continue;
            }
            hub.LevelEntered(Standard);
            result == 'W' ? hub.LevelWon(Standard) : hub.LevelLost(Standard);
        }
    }
    static void ReadSaveAnew() { Project().Player->Models.FinishSettingNewDataModels(); }

    MetaGameHandler& hub = Made<MetaGameHandler>();
    // Has to stay below hub, from which it is initialised.
    WinStreakEventController& streak = *hub.TryGetFeature<WinStreakEventController>();
};
}

TEST_F(WinStreak, GrowsWithEachWinUntilALevelIsNotWon) {
    struct Case {
        std::string_view results;
        int streak;
        std::map<std::string, int> boosts;
    };
    // Three wins reach the top, so five wins give the same streak and boosts.
    const std::map<std::string, int> most = {{"PreGameBoostLineBomb", 2}, {"PreGameBoostAreaBomb", 1}};
    for (const Case& each : {Case{"W", 1, {{"PreGameBoostLineBomb", 1}}},
                             {"WWWWW", 3, most},
                             {"WWL", 0, {}},
                             {"WWA", 0, {}},
                             {"WLWW", 2, {{"PreGameBoostLineBomb", 1}, {"PreGameBoostAreaBomb", 1}}}}) {
        // Clears the streak of the case before, which would otherwise add to this one.
        hub.Reset();
        Play(each.results);
        EXPECT_EQ(streak.GetState(), each.streak) << each.results;
        EXPECT_EQ(hub.WinStreakBoosts(), each.boosts) << each.results;
    }
}

TEST_F(WinStreak, SurvivesASaveThatIsMergedWhileItsLevelIsPlayed) {
    Play("WW");
    hub.LevelEntered(Standard);
    // The level was entered on this device, so the promise is still owed: it must outlast the
    // reread without costing the streak, and the win then counts as the third.
    ReadSaveAnew();
    EXPECT_EQ(streak.GetState(), 2);
    EXPECT_TRUE(Project().Player->Model<WinStreakProgressModel>()->DeductionPromise());
    hub.LevelWon(Standard);
    EXPECT_EQ(streak.GetState(), 3);
}

TEST_F(WinStreak, SurvivesALevelThatIsOpenOnAnotherDeviceOfAnAccountThatThisOneTakesOn) {
    Play("WW");
    // No level was entered through this hub, so the promise belongs to a level elsewhere.
    // Rereading the save drops it and keeps the streak.
    Project().Player->Model<WinStreakProgressModel>()->SetDeductionPromise(true);
    ReadSaveAnew();
    EXPECT_EQ(streak.GetState(), 2);
    EXPECT_FALSE(Project().Player->Model<WinStreakProgressModel>()->DeductionPromise());
}

TEST_F(WinStreak, RemembersWhatThePlayerHasSeenOfIt) {
    using History = WinStreakEventController::History;
    Play("WW");
    // The first number is the present streak, the second the one remembered. Asking with true
    // moves the memory on, here from 1 to 2, as the next call shows.
    EXPECT_EQ(streak.GetStateHistory(true), (History{2, 1}));
    EXPECT_EQ(streak.GetStateHistory(false), (History{2, 2}));
    Play("L");
    EXPECT_EQ(streak.GetStateHistory(false), (History{0, 2}));
}

TEST(WinStreakSettings, AStateWithoutIconCantBeReachedButOneWithoutBoosts) {
    WinStreakSettingsModel settings;
    // Of the five states allowed only three have icons, so the streak ends at 3. Boosts are listed
    // for just two, which doesn't shorten it.
    FromJson(ParseJson(R"({"WinStreakGroups": [{"Active": true, "MaxStreak": 5, "WinStreakGroupId": "short",
        "StateSpriteID": ["1", "2", "3"], "BoostData": [{"Quantity": [1, 1]}]}]})"),
             settings);
    EXPECT_EQ(settings.WinStreakGroups[0].LongestStreak(), 3);
    EXPECT_EQ(settings.Check().size(), 1);
}

TEST_F(WinStreak, OfSeveralGroupsThatFitTheLastCounts) {
    TestSettings settings;
    // The player stands at level 20, which rules out the group for level 1000 and leaves "second"
    // as the last that fits.
    settings.Serve<WinStreakSettingsModel>(R"({"WinStreakGroups": [{"WinStreakGroupId": ""},
        {"WinStreakGroupId": "first"}, {"WinStreakGroupId": "second"},
        {"WinStreakGroupId": "later", "VisibleLevel": 1000}]})");
    // Forgets the group chosen earlier, so that Init has to choose from these settings.
    Project().Player->Model<WinStreakProgressModel>()->CachedGroupId.clear();
    WinStreakEventController own(
        {.hub = hub, .player = *Project().Player, .remoteSettings = settings.provider, .isPlayingMiniGame = [] {
             return false;
         }});
    (void)own.Init();
    EXPECT_EQ(own.GetCurrentWinStreakGroup()->WinStreakGroupId, "second");
}

TEST_F(WinStreak, ItsBoostsFlyToTheBoardOfTheNextLevel) {
    Play("WW");
    OpenLevel("27");
    // Counts the boosts, one line bomb and one area bomb, whereas the next line compares the
    // streak itself. Both happen to be 2.
    EXPECT_EQ(Match().level.account.WinStreakBoostsUsed, 2);
    EXPECT_EQ(Match().level.account.WinStreakLevel, 2);
}
