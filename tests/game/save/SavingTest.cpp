// When the game saves, and what a later start finds on the device.
#include "game/ChildGame.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/save/EndSessionStore.h"
#include "game/save/PlayerStateController.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "packages/FileManagement/CopyAsKilled.h"
#include "packages/gamemanager/GameManagerService.h"

#include <cstring>
#include <fcntl.h>
#include <fstream>

namespace {
struct Saving : RunningGame {
    Saving() {
        client.OnSave.Add(this, [this] { ++saves; });
    }
    void Request(SaveOptions options = {}) { player.RequestWriteProgressSaveDataToExternal("a test", options); }
    // Lets the game run, waits for the disk, then runs a few more frames in which the game can
    // take note of the finished write.
    void Settle(float seconds) {
        Wait(seconds);
        client.WaitForDisk();
        Wait(0.05f);
    }
    // Reads the client's local data and not the models, so a level that was merely set in memory
    // doesn't show here.
    Json StoredLevel() {
        return client.GetLocalData()["Data"]["Vantrel.MatchTwoLevelsProgressModel"]["CurrentLevelIndex"];
    }

    Player& player = *Project().Player;
    PlayerStateController& controller = Made<PlayerStateController>();
    GMPlayerStateService& client = ServiceManager::Get<GameManagerService>()->PlayerStateService;
    // Counts what OnSave has reported. Tests set it back to 0 when earlier saves are not to count.
    int saves = 0;
};

// While it lives, a link to itself lies in place of the folder of a player's data stores, so that nothing can be
// written. They change places in one step: the game may be saving just then, and would make a missing folder anew.
struct BrokenDisk {
    explicit BrokenDisk(const std::string& player) : stores(player + "/Datastores"), other(stores + ".away") {
        std::filesystem::create_directories(stores);
        // The target is relative to the folder of the link. Under the name other it leads to the
        // real folder, and once it bears the name Datastores it leads to itself.
        std::filesystem::create_symlink("Datastores", other);
        Exchange();
    }
    // The second exchange brings the real folder back with its contents, so what is removed
    // afterwards is the link.
    ~BrokenDisk() {
        Exchange();
        std::filesystem::remove(other);
    }
    // Swapping twice restores the first state, so one call serves both ways. Both names must
    // exist, which is why the constructor makes the folder and the link beforehand.
    void Exchange() const {
        if (renameat2(AT_FDCWD, stores.c_str(), AT_FDCWD, other.c_str(), RENAME_EXCHANGE) != 0)
            ADD_FAILURE() << "can't exchange " << stores << " and " << other << ": " << strerror(errno);
    }
    // The order matters: members are initialised as they are declared, and other is built from
    // stores.
    const std::string stores, other;
};

// Starts another game on the folder and tells which level it comes up with. The caller's own game
// must have ended by then, so the tests keep theirs in an inner block.
int LevelAtStartOn(const std::string& folder) {
    Bot device({.player = folder + "/player"});
    return LevelServices::Current().levels.LevelIndex();
}
}

TEST_F(Saving, TenSmallChangesMakeOneSaveAfterTheCooldown) {
    Request({.immediate = true});  // what the start has changed
    Settle(0);
    saves = 0;
    for (int level = 2; level <= 11; ++level) {
        player.SetLevelToPlay(level);
        Request();
        Wait(0.2f);
    }
    // The loop has taken 10 x 0.2 = 2 seconds. Nothing may be saved some 9 seconds after the first
    // request, and one save must have come 1.5 seconds later, so later requests don't start the
    // cooldown anew.
    Settle(7);
    EXPECT_EQ(saves, 0);
    Settle(1.5f);
    EXPECT_EQ(saves, 1);
    EXPECT_EQ(StoredLevel(), 11);
}

TEST_F(Saving, AnImmediateRequestDuringAWriteFollowsItWithoutACooldown) {
    Request({.immediate = true});
    player.SetLevelToPlay(5);
    Request({.immediate = true});
    Request();  // which doesn't put it off
    // The first call sees the write under way to its end, the second the one that follows it.
    // Together they let about 0.1 seconds pass, far less than a cooldown.
    Settle(0);
    Settle(0);
    EXPECT_EQ(saves, 2);
    EXPECT_EQ(StoredLevel(), 5);
}

TEST_F(Saving, APauseWritesAParkedSaveAndEveryLaterOneWithoutAFrame) {
    player.SetLevelToPlay(5);
    Request();
    AppLifecycle::GetInstance().OnApplicationPaused.Raise();
    EXPECT_EQ(StoredLevel(), 5);
    player.SetLevelToPlay(6);
    // The game is still paused, so this request has to have stored the level by the time it
    // returns.
    Request();
    EXPECT_EQ(StoredLevel(), 6);
}

TEST_F(Saving, NothingIsSavedWhileLinkingOrBetweenTwoPlayers) {
    // Each pair has a way to hold saving back and the way to let it go on: a linking in progress,
    // and models that are cleared and not yet read again.
    const std::pair<std::function<void()>, std::function<void()>> holds[] = {
        {[&] { controller.SetSocialLinkingInProgress(true); }, [&] { controller.SetSocialLinkingInProgress(false); }},
        {[&] { player.Models.ClearDataModels(); }, [&] { (void)player.ReadProgressSaveDataFromExternalSource(true); }}};
    player.SetLevelToPlay(4);
    for (auto& [hold, release] : holds) {
        hold();
        saves = 0;
        Request({.immediate = true});
        // Eleven seconds are longer than the cooldown, so the request is really being held and not
        // just late.
        Settle(11);
        EXPECT_EQ(saves, 0);
        release();
        Settle(0.1f);
        // The held request isn't lost but leads to one save. In the second round the models were
        // cleared, so level 4 has to come back from what the first round stored.
        EXPECT_EQ(saves, 1);
        EXPECT_EQ(StoredLevel(), 4);
    }
}

TEST_F(Saving, CountsTheAttemptsOfTwoLevelsAndMovesOnOnlyFromTheFurthest) {
    OpenLevel("5");
    // Gives four digits for each stored level, its attempts, wins, fails and quits, and then the
    // level to play. "3110 0000 6" is a level with 3 attempts, 1 win and 1 fail, a new one without
    // any, and level 6 to play.
    auto counters = [&] {
        std::string text;
        for (auto& level : player.Model<MatchTwoLevelsProgressModel>()->Models)
            text += fmt::format("{}{}{}{} ", level.numAttempts, level.numWins, level.numFails, level.numQuits);
        return text + std::to_string(player.LevelToPlay());
    };
    auto play = [&](int level, Event<> LevelEvents::* end) {
        LevelServices::Current().levels.SetLevelIndex(level);
        Scene().Play({.data = LevelServices::Current().levels.Data()});
        (Match().level.events.*end).Raise();
        return counters();
    };
    // The level was already begun by OpenLevel and is begun again by play, hence 2 attempts for
    // one loss.
    EXPECT_EQ(play(5, &LevelEvents::OnLevelLostEvent), "2010 5");
    EXPECT_EQ(Match().level.account.Attempts, 2);
    EXPECT_EQ(play(5, &LevelEvents::OnLevelWonEvent), "3110 0000 6");
    EXPECT_EQ(play(6, &LevelEvents::OnLevelQuitEvent), "3110 1001 6");
    // Two records are left: 3110 of level 5 has made way for 1100 of level 2. As level 2 isn't the
    // furthest, its win leaves the level to play at 6.
    EXPECT_EQ(play(2, &LevelEvents::OnLevelWonEvent), "1001 1100 6");
    LevelServices::Current().levels.SetLevelIndex(6);
    // The debug name is that of the very same level, yet with it set neither the attempt nor the
    // win is counted.
    LevelServices::Current().levels.SetDebugLevelFileName(LevelServices::Current().levels.LevelFileName());
    Scene().Play({.data = LevelServices::Current().levels.Data()});
    Match().level.events.OnLevelWonEvent.Raise();
    EXPECT_EQ(counters(), "1001 1100 6");
}

TEST_F(Saving, AnAbsurdStoredLevelCanBePlayedAndWon) {
    OpenLevel("1");
    // Values below 1 come to 2 after a win, just as level 1 does. INT_MAX has to stay as it is,
    // since one more would overflow.
    for (auto [stored, afterWin] : {std::pair{0, 2}, {-5, 2}, {INT_MIN, 2}, {INT_MAX, INT_MAX}}) {
        player.Model<MatchTwoLevelsProgressModel>()->FurthestUnlockedLevelIndex = stored;
        ASSERT_TRUE(LevelServices::Current().levels.SetLevelIndex(player.LevelToPlay()));
        Scene().Play({.data = LevelServices::Current().levels.Data()});
        Match().level.events.OnLevelWonEvent.Raise();
        EXPECT_EQ(player.ReachedLevel(), afterWin) << stored;
    }
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    EXPECT_TRUE(ComesTo("MainMenuScene"));
}

TEST(SavedProgress, AWriteThatFailedIsRepeatedAfterTheCooldownAndAtTheEnd) {
    for (bool quits : {false, true}) {
        TemporaryFolder device;
        {
            GameSurroundings surroundings;
            Bot first({.player = device.path + "/player"});
            GMPlayerStateService& client = ServiceManager::Get<GameManagerService>()->PlayerStateService;
            auto settle = [&] {
                client.WaitForDisk();
                first.Wait(0.05f);
            };
            settle();
            {
                BrokenDisk disk(device.path + "/player");
                Project().Player->SetLevelToPlay(7);
                Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
                settle();
                EXPECT_NE(surroundings.logged.Take(), "");
            }
            // The disk works again from here on. One round waits longer than the cooldown for the
            // write to be repeated, the other quits at once and leaves it to the end of the game.
            quits ? first.game.engine.Quit() : first.Wait(11);
        }
        EXPECT_EQ(LevelAtStartOn(device.path), 7) << quits;
    }
}

TEST(SavedProgress, SavingGoesOnOnceADamagedTextCanBeSetAside) {
    TemporaryFolder device;
    {
        GameSurroundings surroundings;
        Bot first({.player = device.path + "/player"});
        GMPlayerStateService& client = ServiceManager::Get<GameManagerService>()->PlayerStateService;
        client.WaitForDisk();
        {
            BrokenDisk disk(device.path + "/player");
            // The text can't be written while the link is in place, so the client has to keep it
            // and try again later.
            client.SetAside("damaged");
        }
        Project().Player->SetLevelToPlay(7);
        Project().Player->RequestWriteProgressSaveDataToExternal("a test");
        first.game.engine.Quit();
    }
    // Both have to be on the disk: the text that was set aside, in a file of its own, and the
    // level that was saved after it.
    EXPECT_TRUE(std::ranges::any_of(std::filesystem::directory_iterator(device.path + "/player/Datastores"),
                                    [](auto& file) { return file.path().string().contains(".text-"); }));
    EXPECT_EQ(LevelAtStartOn(device.path), 7);
}

TEST(SavedProgress, AWonLevelIsOnTheDiskWhenItsPopupShows) {
    TemporaryFolder device, killed;
    {
        Bot first({.player = device.path + "/player", .hasFirstHour = true});
        first.game.StartLevel("2");
        ASSERT_TRUE(first.WaitFor([&] { return first.IsSettled(); }));
        first.Scene().ForceLevelWin(1, true);
        ASSERT_TRUE(first.WaitFor([&] { return first.Scene().ShowingLevelCompletePopup; }));
        for (int frame = 0; frame < 10; ++frame) {  // it may have had to wait for an earlier write
            first.Step();
            ServiceManager::Get<GameManagerService>()->PlayerStateService.WaitForDisk();
        }
        // The copy is taken while the game still runs, so nothing that it writes on its way out
        // can help.
        CopyAsKilled(device.path, killed.path);
    }
    EXPECT_EQ(LevelAtStartOn(killed.path), 3);
}

TEST(SavedProgress, QuittingWritesAParkedSaveAndARequestBeforeTheFirstReadOverwritesNothing) {
    TemporaryFolder device;
    {
        Bot first({.player = device.path + "/player"});
        Project().Player->SetLevelToPlay(7);
        Project().Player->RequestWriteProgressSaveDataToExternal("a test");
        first.game.engine.Quit();
    }
    {
        Bot second({.player = device.path + "/player"}, false);
        // This step of the start asks for an immediate save before the stored one has been read.
        // Writing it would put the fresh models over level 7.
        second.game.Initialization().bodies["InitConsentService"] = [](Startup&) {
            Project().Player->RequestWriteProgressSaveDataToExternal("a pending purchase", {.immediate = true});
            // The lambda object is gone after this statement. Being static and without captures,
            // the coroutine needs nothing from it.
            return []() static -> Task<> { co_return; }();
        };
        second.game.StartServices();
    }
    EXPECT_EQ(LevelAtStartOn(device.path), 7);
}

TEST(SavedProgress, TheEndOfASessionIsKeptToTheSecond) {
    TemporaryFolder device;
    const DateTime end = DateTime::FromText("2026-12-20T14:42:30Z");
    UnencryptedFileSystem plain(device.path);
    EncryptedFileSystem encrypted(device.path, "a pass phrase");
    EXPECT_EQ(EndSessionStore(plain, encrypted).EndTime(), std::nullopt);
    // The store is made anew for each call, so the time has to come from the files. The 250
    // milliseconds are cut off.
    EndSessionStore(plain, encrypted).Save(end + 250ms);
    EXPECT_EQ(EndSessionStore(plain, encrypted).EndTime(), end);
}

// The process that the next test kills.  It reports each level once the save with it has ended.
TEST(SavedProgress, DISABLED_AdvancesUntilItIsKilled) {
    Bot device({.player = ChildGame::Order()});
    for (Player& player = *Project().Player;;) {
        player.SetLevelToPlay(player.LevelToPlay() + 1);
        player.RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
        while (!Made<PlayerStateController>().IsAvailable()) device.Step();
        ChildGame::Parent().Say(player.LevelToPlay());
    }
}

TEST(SavedProgress, AKillAtAnyMomentLeavesTheOldSaveOrTheNewOne) {
    TemporaryFolder device;
    const std::string folder = device.path + "/player";
    // The rounds share one folder, so each child goes on from the save that the last kill has
    // left. KILLS in the environment sets their number, which is 5 without it.
    for (int kills = std::atoi(std::getenv("KILLS") ?: "5"); kills > 0; --kills) {
        const int reported = ChildGame("AdvancesUntilItIsKilled", folder).KillSoon();
        GameSurroundings surroundings;
        Bot next({.player = folder});
        const int found = Project().Player->LevelToPlay();
        // The kill may fall between the end of a save and its report, so one level more than
        // reported is right too. A lower one would be a lost save.
        EXPECT_TRUE(found == reported || found == reported + 1) << found << " after " << reported;
        EXPECT_EQ(surroundings.logged.Take(), "");
    }
}
