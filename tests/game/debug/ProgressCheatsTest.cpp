// What a cheat leaves is saved, and the game starts with it.
#include "DebugBench.h"
#include "game/account/AccountServices.h"
#include "game/debug/cheats/InventoryCheats.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/framework/Refs.h"
#include "game/home/HomeScreen.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"
#include "game/save/models/FTUEModel.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/FileManagement/FileSystem.h"

namespace {
// The surroundings are the first base, because Bot is handed the address of their clock and must
// not outlive it.
struct Session : GameSurroundings, Bot {  // one run of the game on a device
    explicit Session(const TemporaryFolder& device) : Bot({.player = device.path + "/player", .clock = &clock}) {
        game.Start();
        // A start is over when the scene has its popup manager and no transition runs; a cheat
        // used earlier would meet a half-built scene.
        EXPECT_TRUE(
            WaitFor([] { return CurrentScene().PopupManager && !Project().TransitionService->IsTransitioning(); }));
        Wait(1);
    }
    // Every session ends with a save, then half a second for the writing, and fails the test if
    // anything was logged. The game is still alive here, as base classes are destroyed after this
    // body.
    ~Session() {
        Project().Player->RequestWriteProgressSaveDataToExternal("the end of a test", {.forceOfflineSave = true});
        Wait(0.5f);
        EXPECT_EQ(logged.Take(), "");
    }
    static int Level() { return Project().Player->ReachedLevel(); }
};
}

// All cases share one device, so each cheat meets what the ones before have left. That is why "a
// level below all" expects 12: the number is refused and the level of the case before stays. An
// expected 0 means that the level is not compared, just that the game starts without a complaint.
TEST(ProgressCheats, LeaveWhatTheGameStartsWithAgain) {
    constexpr int most = std::numeric_limits<int>::max();
    auto setLevel = [](int level) { return [=] { (void)TestUtils::SetLevelNumber(level); }; };
    const std::tuple<const char*, std::function<void()>, int> cases[] = {
        {"level 0", setLevel(0), 1},
        {"level 12", setLevel(12), 12},
        {"a level below all", setLevel(-most), 12},
        {"full skip", TestUtils::FullSkip, 23},
        {"the end of content", TestUtils::BeginEndOfContentEvent, 0},
        {"the greatest numbers",
         [=] {
             // Piles the greatest int on several counters at once; adding to any of them later
             // must not overflow into something the next start cannot load.
             SetShownQuantity("Coin", most);
             SetLivesNumber(most);
             TestUtils::GiveStars(most);
             KitchenJumps(*KitchenCustomizationController::Find()).SetCash(most);
             KitchenJumps(*KitchenCustomizationController::Find()).CompleteAllTasks();
             (void)TestUtils::SetLevelNumber(most);
         },
         0},
        {"the beginning", [] { TestUtils::FullReset(3, 6); }, 3},
        {"skip intro", TestUtils::SkipIntro, 3},
    };
    TemporaryFolder device;
    for (auto& [name, cheat, level] : cases) {
        SCOPED_TRACE(name);
        {
            // The inner block ends this session, and with it saves, before the next one opens the
            // same folder.
            Session session(device);
            cheat();
            // A cheat may change the scene, and the session should not end in the middle of that.
            EXPECT_TRUE(session.WaitFor([] { return !Project().TransitionService->IsTransitioning(); }));
        }
        Session next(device);
        if (level) EXPECT_EQ(next.Level(), level);
    }
}

using LevelJumps = DebugBench;

// The levels lie on both sides of two borders: the first hour is over from 4 on, and the recipe
// book is known from 19 on. They rise because nothing is reset between them.
TEST_F(LevelJumps, BringWhatThePlayerWouldHaveDoneOnTheWay) {
    OpenHome();
    // Everything is forgotten first, or a lesson done earlier would look like the work of the
    // jump.
    Made<FTUEController>().Reset();
    Made<TutorialController>().ResetAllTutorials();
    for (auto [level, isPastFirstHour, knowsBook] :
         {std::tuple(3, false, false), {4, true, false}, {18, true, false}, {19, true, true}}) {
        ASSERT_TRUE(TestUtils::SetLevelNumber(level));
        EXPECT_EQ(Made<FTUEController>().Flags().Finished, isPastFirstHour) << level;
        EXPECT_EQ(Made<TutorialController>().HasCompletedTutorial("RecipeBookIntroduction2"), knowsBook) << level;
    }
    OpenLevel("2");
    // During a level the jump is refused: it returns false and logs why.
    EXPECT_FALSE(TestUtils::SetLevelNumber(7));
    EXPECT_TRUE(logged.Take().contains("while he plays a level"));
}

// A full skip finishes the lessons on the way to its level and no more; one that comes later must
// still be taught.
TEST_F(LevelJumps, LeaveTheLessonsThatAreStillToCome) {
    OpenHome();
    Made<TutorialController>().ResetAllTutorials();
    TestUtils::FullSkip();
    for (auto [lesson, isOver] : {std::pair("CabinetCustomization", true),
                                  {"ClanIntroduction", true},
                                  {"RecipeBookIntroduction1", true},
                                  {"KitchenCustomizationHubIntroduction", false}})
        EXPECT_EQ(Made<TutorialController>().HasCompletedTutorial(lesson), isOver) << lesson;
}

TEST(ProgressCheats, SkipTheFirstHourFromItsVeryFirstLine) {
    GameSurroundings surroundings;
    Bot player({.hasFirstHour = true, .clock = &surroundings.clock});
    RunningGame::HaveGifts();
    player.game.Start();
    // Waits until the first dialogue is on the screen, so that the skip has to break it off.
    ASSERT_TRUE(player.WaitFor([] { return HomeServices::Current().IsShowingDialogue(); }));
    // Kept to tell the old home from the new one: the reference turns empty when the old screen is
    // destroyed. Waiting for a current home alone would succeed at once.
    const Ref<HomeScreen> before = HomeScreen::Current();
    TestUtils::FullSkip();
    EXPECT_TRUE(player.WaitFor([&] { return !before && HomeScreen::Current(); }));
    EXPECT_EQ(Session::Level(), 23);
    EXPECT_EQ(surroundings.logged.Take(), "");
}

TEST(TheWipe, MakesTheNextStartThatOfANewPlayerAndFollowsNoLinks) {
    TemporaryFolder device, elsewhere;
    ASSERT_TRUE(UnencryptedFileSystem(elsewhere.path).SaveFile("precious", "not the game's"));
    {
        Session session(device);
        TestUtils::FullSkip();
        // Gives the skipped progress time to reach the disk, so that there is something to wipe.
        session.Wait(2);
        // A wipe that went through this link would delete files outside the player's folder. The
        // link itself has to go, its target has to stay.
        std::filesystem::create_symlink(elsewhere.path, device.path + "/player/link");
        // The session still saves when it ends, after the wipe; the level 1 below shows that this
        // does not bring the old progress back.
        TestUtils::ResetSaveData(AfterWipe::Quit);
        EXPECT_TRUE(session.game.engine.input.quits);
    }  // which saves once more
    Session next(device);
    EXPECT_EQ(next.Level(), 1);
    EXPECT_FALSE(std::filesystem::exists(device.path + "/player/link"));
    EXPECT_TRUE(std::filesystem::exists(elsewhere.path + "/precious"));
}
