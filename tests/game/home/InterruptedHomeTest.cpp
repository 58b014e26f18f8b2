// The home screen stays usable, and pays what was earned exactly once, whatever interrupts it.
#include "HomeBench.h"
#include "ScriptedPromotions.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/home/popups/CheckForUpdatesPopup.h"
#include "game/home/rateus/RateUsPopup.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/mode/CustomizationOptionItem.h"
#include "game/kitchen/mode/KitchenCustomizationModeController.h"
#include "game/kitchen/tasks/KitchenCashPopups.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/save/PlayerStateController.h"
#include "game/save/ReloadProgressPopup.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/tools/bot/AutobotController.h"
#include "packages/FileManagement/CopyAsKilled.h"
#include "packages/gamemanager/GameManagerService.h"

#include <fstream>
#include <random>

namespace {
XPManager& Experience() { return Made<XPManager>(); }

// Counts the waiting rewards of one type in the depot; entries whose set is not positive are left
// out.
int RewardsWaiting(RewardType type) {
    return int(std::ranges::count_if(Project().Player->Model<RewardDepotModel>()->Rewards,
                                     [=](const Reward& reward) { return reward.set > 0 && reward.type == type; }));
}

// Wins levels until a gift is due and there are two new player levels.  Returns the number of those.
int EarnGiftAndPlayerLevels() {
    Player& player = *Project().Player;
    player.SetLevelToPlay(25);
    Experience().SyncPlayerLevel(25);
    const int before = Experience().GetUserLevel();
    // The level is looked at after it was raised, so the loop ends with the gift level as the next
    // to play, and that last step is not yet synced.
    while (Experience().GetUserLevel() < before + 2 || !Made<RewardManager>().IsRewardLevel(player.LevelToPlay())) {
        Made<RewardManager>().SyncLevelRewardProgress();
        Made<MetaGameHandler>().LevelWon(GameProgressionMode::Standard);
        player.SetLevelToPlay(player.LevelToPlay() + 1);
    }
    return Experience().GetUserLevel() - before;
}

// Taps a hamper on, if there is one.  True once nothing more is to be shown.
bool TapUntilHomeIsFree() {
    if (Project().TransitionService->IsTransitioning()) return false;
    Ref<AbstractPopupController> popup = RunningGame::CurrentPopup();
    if (popup.As<RewardHamperPopup>()) popup->Escape();
    return !popup && HomeBench::HomePage().BootFlowCompleted();
}

// Adds the interruptions: leaving and coming back, exchanging all models, and replacing screens
// with broken ones. ExpectEverythingShown() then tells whether home still came to its proper end.
struct InterruptedHome : HomeBench {
    void ReenterHome() {
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene, .duration = 0});
        ASSERT_TRUE(ComesTo("MainMenuScene"));
    }
    void ReplaceModels() {  // as a merge does
        player.Models.SetDataModels(player.Models.Copy());
        player.Models.FinishSettingNewDataModels();
    }
    // Writes the text as the file of that screen into a temporary folder and mounts it. The stream
    // is a temporary, so the file is closed and complete before the mount. Call it before the
    // screen is loaded.
    void Override(const std::string& screen, const std::string& text) {
        std::filesystem::path file = pack.path + "/" + screen + ".xml";
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
        game.engine.Mount(pack.path);
    }
    // Player level hampers open by themselves, so none may be left. The gift waits for a tap on
    // its button, so exactly one has to remain, neither lost nor doubled.
    void ExpectEverythingShown() {
        ASSERT_TRUE(WaitFor(TapUntilHomeIsFree, 40));
        EXPECT_EQ(RewardsWaiting(RewardType::ePlayerXP), 0);
        EXPECT_EQ(RewardsWaiting(RewardType::eLevelReward), 1);
        EXPECT_EQ(Experience().GetUnclaimedXP(), 0);
    }
    Player& player = *Project().Player;
    TemporaryFolder pack;
};
}

TEST_F(InterruptedHome, HampersThatAReloadTakesAwayComeOnTheNextVisit) {
    EarnGiftAndPlayerLevels();
    OpenHome();
    Made<PlayerStateController>().OnReloadRequired.Raise();
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    Wait(3);  // home has hampers to show meanwhile
    // This reference becomes empty when the screen is destroyed, which shows below that the reload
    // has replaced the scene.
    Ref<HomeScreen> page = &HomePage();
    Press("ReloadProgressButton");
    ASSERT_TRUE(WaitFor([&] { return !page; }));
    ExpectEverythingShown();
}

TEST_F(InterruptedHome, MergesSettingsSeasonsAndTheBackKeyDisturbNoStep) {
    EarnGiftAndPlayerLevels();
    OpenHome();
    SeasonManager& seasons = *Project().SeasonManager;
    // At most 100 turns of 0.3 seconds, or 30 seconds of disturbance. Home is tapped on once
    // before each, and the two seasons take turns, so every turn changes the look.
    for (int turn = 0; turn < 100 && !TapUntilHomeIsFree(); ++turn) {
        PressBack();
        ReplaceModels();
        Project().GlobalRemoteSettingsProvider->OnRemoteSettingsUpdated.Raise();
        seasons.DebugSeason(seasons.AvailableSeasons().at(turn % 2));
        Wait(0.3f);
    }
    ExpectEverythingShown();
}

TEST_F(InterruptedHome, AGiftIsKeptIfTheSceneIsLeftWhileItsRingFills) {
    bool isGiftNext = false;
    // The step does nothing but tell the test how far the boot flow has come, so that the scene
    // can be left at that very point.
    home.steps.Add(HomeFlowTypes::eUpdatePlayButtonLabel,
                   [&](IHomeScreenContext&) { return std::make_shared<SingleActionFlow>([&] { isGiftNext = true; }); });
    const int giftLevel = Made<RewardManager>().GetLevelRewardProgress(12).nextRewardLevel;
    player.SetLevelToPlay(giftLevel);
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return isGiftNext; }));
    // The level is now past the one at which the gift was due, so the gift cannot be found again
    // from the level alone; it must have been kept.
    player.SetLevelToPlay(giftLevel + 1);  // another device was further
    ReenterHome();
    ExpectEverythingShown();
}

TEST_F(InterruptedHome, ASeasonsLookComesTogetherWithTheWordOfIt) {
    const std::string look = Project().SeasonManager->GetCurrentSeason()->seasonCustomizationOptions.at(0);
    // Locked by hand, so that home has something to unlock and to announce.
    player.Model<KitchenCustomizationModel>()->FindOption(look)->OptionState = CustomizationOptionState::Locked;
    auto isUnlocked = [&] { return KitchenCustomizationController::Find()->HasOptionUnlocked(look); };
    player.SetLevelToPlay(20);
    // Taken before home opens and held over the next visit too. The look must stay locked until
    // the popup can be shown, since an unlock without a word would never be announced.
    auto busy = home.attention.Take("the test");
    OpenHome();
    Wait(5);
    EXPECT_FALSE(isUnlocked());
    ReenterHome();
    busy.reset();
    ASSERT_TRUE(WaitFor(isUnlocked)) << home.attention.Holders();
    // The popup has to be there as soon as the look is unlocked, not some time later.
    ASSERT_TRUE(CurrentPopup().As<CustomizationNewSeasonalOptionsPopup>());
    Press("LetsGoButton");
    EXPECT_TRUE(WaitFor([&] {
        auto shown = MainMenu().KitchenCustomizationModeController->Object().GetAll<CustomizationOptionItem>();
        return std::ranges::any_of(shown, [&](const auto& item) { return item->Option().OptionID == look; });
    })) << "where is it?";
}

TEST_F(InterruptedHome, TheGiftMedallionFollowsAMerge) {
    OpenIdleHome();
    const std::string without = TextOf("levelRewardHUD unlockLevelText");
    // value() throws if no gift could be made, which ends the test here.
    const int gift = Made<RewardManager>().CreateReward(RewardType::eLevelReward, 7, {}).value();
    ReplaceModels();
    // The gift was put into the depot directly, so the label has to follow the exchange of the
    // models. The same is checked the other way round once it is redeemed.
    EXPECT_NE(TextOf("levelRewardHUD unlockLevelText"), without);
    Made<RewardManager>().RedeemReward(gift);
    ReplaceModels();
    EXPECT_EQ(TextOf("levelRewardHUD unlockLevelText"), without);
}

// Copies the save folder each time the number of waiting rewards changes while home hands them
// out, as if the game were killed at that moment. Then each copy is loaded and must hold the full
// experience, one gift and just the hampers that were not yet opened.
TEST(KilledAtHome, LeavesEachRewardOnceWhateverWasWritten) {
    TemporaryFolder folder;
    auto setupOf = [&](int copy) {
        return GameSetup{.player = fmt::format("{}/{}", folder.path, copy), .passPhrase = "x"};
    };
    int copies = 0, playerLevels = 0, experience = 0;
    std::vector<int> opened;  // hampers, when each copy was taken
    {
        // This game lives in a block of its own, so it is gone before the copies are loaded.
        Bot bot(setupOf(0));
        RunningGame::HaveGifts();
        playerLevels = EarnGiftAndPlayerLevels();
        experience = Experience().GetXP();
        // Written before home starts, so that the first copy already holds the wins.
        Project().Player->RequestWriteProgressSaveDataToExternal("a win", {.immediate = true});
        bot.game.Start();
        ASSERT_TRUE(bot.ComesTo("MainMenuScene"));
        // No count is negative, so the first check differs from this and a copy is made before
        // anything else changes.
        int waiting = -1;
        EXPECT_TRUE(bot.WaitFor(
            [&] {
                // Pending writes have to be finished, or the copy would be older than the counts
                // read next.
                ServiceManager::Get<GameManagerService>()->PlayerStateService.WaitForDisk();
                const int hampers = RewardsWaiting(RewardType::ePlayerXP);
                // Puts two counts into one number, so a change in either is noticed: 2 hampers and
                // 1 gift give 102. This works as long as fewer than 100 hampers wait.
                const int now = hampers + 100 * RewardsWaiting(RewardType::eLevelReward);
                if (std::exchange(waiting, now) != now) {
                    // Folder 0 is the running game, so the copies are numbered from 1, and the
                    // entry for a copy in opened is at its number less one.
                    CopyAsKilled(setupOf(0).player, setupOf(++copies).player);
                    opened.push_back(playerLevels - hampers);
                }
                return TapUntilHomeIsFree();
            },
            40));
    }
    for (int copy = 1; copy <= copies; ++copy) {
        Bot bot(setupOf(copy));
        EXPECT_EQ(Experience().GetXP(), experience) << copy;
        // With 2 player levels and 1 hamper waiting at the time of the copy, opened holds 1, so 2
        // - 1 = 1 must be waiting again.
        EXPECT_EQ(RewardsWaiting(RewardType::ePlayerXP), playerLevels - opened[copy - 1]) << copy;
        EXPECT_EQ(RewardsWaiting(RewardType::eLevelReward), 1) << copy;
    }
}

TEST_F(InterruptedHome, TheLastLevelIsWonOnceAndAnyLevelBeyondItIsShown) {
    const int last = LevelServices::Current().levels.GetLevelCount();
    OpenLevel(std::to_string(last));
    Match().level.events.OnLevelWonEvent.Raise();
    // The greatest int shows up any place that adds one to the level: the sum would overflow, and
    // the next reward level could not be trusted to be at least the level.
    for (int level : {last + 1, std::numeric_limits<int>::max()}) {
        player.Model<MatchTwoLevelsProgressModel>()->FurthestUnlockedLevelIndex = level;
        ReenterHome();
        ReplaceModels();
        // Other popups are closed on the way, and the play button is pressed as soon as the boot
        // flow allows it, until the level selection is open.
        EXPECT_TRUE(WaitFor([] {  // the Chef League begins, whose stages are earlier levels
            if (CurrentPopup().As<LevelSelectPopup>()) return true;
            if (CurrentPopup()) CurrentPopup()->Escape();
            if (HomePage().BootFlowCompleted()) HomePage().OnPlayButtonPressed();
            return false;
        }));
        // The level reached is kept as it is, while the level to play is held to those that exist.
        EXPECT_EQ(player.ReachedLevel(), level);
        EXPECT_LE(player.LevelToPlay(), last);
        EXPECT_GE(Made<RewardManager>().GetLevelRewardProgress(level).nextRewardLevel, level);
    }
}

TEST_F(InterruptedHome, DamagedPagesAndMedallionsCostOnlyThemselves) {
    // Each file is broken in its own way: no tab in it, markup cut short, a tab without its
    // content, an unknown class, and a medallion cut short.
    Override("Prefabs/UI/Pages/TeamPage", "<Object/>");
    Override("Prefabs/UI/Pages/RanksPage", "<Tab");
    Override("Prefabs/UI/Pages/KitchenPage", R"(<KitchenTab anchor="Fill"/>)");
    Override("Prefabs/UI/Pages/LockedRecipesPage", "<NoSuchClass/>");
    Override("Prefabs/UI/MainMenuSceneButtons/LevelRewardHUD", "<LevelRewardHUD");
    EarnGiftAndPlayerLevels();
    OpenHome();
    ExpectEverythingShown();
    // Every place in the pager must still be reachable, broken or not. Page 2 comes last because
    // the play button pressed next is on it.
    for (int page : {0, 1, 3, 4, 2}) {
        Pager().ScrollToTab(page);
        EXPECT_EQ(PageAtRest(), page);
    }
    Press("PlayButton");
    EXPECT_TRUE(CurrentPopup().As<LevelSelectPopup>());
    EXPECT_NE(logged.Take(), "");
}

TEST_F(InterruptedHome, AFeatureThatThrowsInItsSlotDoesNotLockTheMenu) {
    // Throws when home tells it whether there is room for its button; the error may go to the log
    // but must not reach the menu.
    struct BrokenGames : ScriptedGames {
        void ToggleCrossPromoHUD(bool) override { throw std::runtime_error("broken"); }
    } games;
    home.promotedGames = &games;
    OpenIdleHome();
    Press("PlayButton");
    EXPECT_TRUE(CurrentPopup().As<LevelSelectPopup>());
    EXPECT_TRUE(logged.Take().contains("broken"));
}

TEST_F(InterruptedHome, ASeasonsScreensAreNotDressedAgainAndSurviveAReload) {
    // Both screens carry the key that the season replaces with the window. If they were dressed
    // when loaded, the window would be put into itself without end.
    Override("Seasons/Odd/Window", R"(<Object name="oddWindow"><Object SeasonObject.assetKey="Window"/></Object>)");
    Override("Seasons/Odd/Garland", R"(<Object name="oddGarland" SeasonObject.assetKey="Window"/>)");
    const Season odd = {
        .id = "Odd",
        .assets = {{"Window", "Window", {}}, {"Garland", "Garland", {}}, {"LogoArt", std::string(5000, 'x'), {}}}};
    OpenHome();
    // The season is set twice in the same scene and then once more before a new visit, and its two
    // screens have to be there each time.
    for (bool reloads : {false, false, true}) {
        Project().SeasonManager->DebugSeason(odd);
        if (reloads) ReenterHome();
        for (auto name : {"oddWindow", "oddGarland"}) EXPECT_TRUE(Find(name) && Find(name)->IsActive()) << name;
    }
}

TEST_F(InterruptedHome, TheBotOpensItsHampersAndGetsPastTheRatingQuestion) {
    AutobotService& bot = Project().autobotController->Service();
    // The bot is to go once through levels 1 to 12 in its skipping mode.
    bot.Settings().mode = AutobotGameplayMode::Skip;
    bot.Settings().iterationStartLevel = bot.Settings().setIterations = 1;
    bot.Settings().iterationEndLevel = 12;
    bot.Settings().minimiseTimings = true;
    bot.Settings().shouldLog = false;
    OpenHome();
    bot.Start();
    int furthest = 0;
    bool wasAsked = false;
    auto hasStopped = [&] {
        // Both are gathered on each check, since the rating popup may be open only briefly and is
        // gone when the bot has stopped. The popup manager is checked first, as there may be none
        // while scenes change.
        furthest = std::max(furthest, player.LevelToPlay());
        wasAsked |= CurrentScene().PopupManager && CurrentPopup().As<RateUsPopup>();
        return !bot.Enabled();
    };
    EXPECT_TRUE(WaitFor(hasStopped, 400));
    // The last level to win is 12, which leaves 13 as the next to play.
    EXPECT_EQ(furthest, 13);
    EXPECT_TRUE(wasAsked);
    EXPECT_GT(Experience().GetUserLevel(), 2);
    EXPECT_EQ(RewardsWaiting(RewardType::ePlayerXP), 0);
}

TEST_F(InterruptedHome, RandomFingersKeysAndWindowSizesOpenOneThingAtATimeAndNeverLockTheMenu) {
    home.createSettingsPopup = [] { return LoadScreen<CheckForUpdatesPopup>(CheckForUpdatesPopup::PopupPath); };
    OpenIdleHome();
    game.engine.isMultiTouch = true;  // or the menu would never see the second finger
    // A fixed seed gives the same fingers on each run, so a failing round can be repeated.
    std::mt19937 random(1);
    auto oneIn = [&](unsigned count) { return random() % count == 0; };
    const std::vector<std::string> buttons = {"PlayButton",       "SettingsButton", "LevelRewardButton",
                                              "KitchenTabButton", "ClanTabButton",  "HomeTabButton"};
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    for (int round = 0; round < 40; ++round) {
        // The place of each finger that is down; an empty one is up.
        std::array<std::optional<Vec2>, 2> fingers;
        for (int framesLeft = 12; framesLeft >= 0; --framesLeft) {
            std::vector<Touch> touches;
            for (int id : {0, 1}) {
                std::optional<Vec2>& place = fingers[id];
                // In the last frame of a round each finger that is down is lifted, so no touch is
                // carried into the next round or into the checks.
                if (place && (framesLeft == 0 || oneIn(3))) {
                    touches.push_back({id, oneIn(8) ? TouchPhase::Canceled : TouchPhase::Ended, *place});
                    place.reset();
                } else if (place) {
                    // Moves sideways by -400 to 400, enough to become a swipe. A finger that stays
                    // put is still reported as moved.
                    if (oneIn(3)) place->x += float(random() % 801) - 400;
                    // A new touch begins only while no popup is open and not in the last frame,
                    // where it could no longer be lifted.
                    touches.push_back({id, TouchPhase::Moved, *place});
                } else if (framesLeft > 0 && !CurrentPopup() && oneIn(2)) {
                    // Button places are in units of the root, touches in pixels of the screen.
                    // With a root 1920 high on a screen 1080 high, the factor is 0.5625.
                    place = PlaceOfButton(buttons[random() % buttons.size()])
                            * (game.engine.input.screen.y / game.engine.Root().height);
                    touches.push_back({id, TouchPhase::Began, *place});
                }
            }
            if (oneIn(15)) game.engine.input.keys = {Key::Back};
            if (oneIn(30)) game.engine.SetScreen(oneIn(2) ? Vec2{1080, 1920} : Vec2{1440, 1080});
            Frame(touches);
            game.engine.input.keys.clear();
            // A popup in the queue would mean that two things were opened at once, one behind the
            // other.
            ASSERT_EQ(popups->CurrentPopupQueueCount(), 0) << "round " << round;
        }
        if (CurrentPopup()) CurrentPopup()->Close(true);
        const int page = PageAtRest();
        Step();
        // Wherever the fingers left the pager, the menu must take presses again and the page at
        // rest must be the one in focus.
        ASSERT_TRUE(Pager().TakesPresses() && Pager().Tabs()[page]->TabInteractable()
                    && Pager().Tabs()[page]->IsFocused())
            << "round " << round;
        // One round in three starts from the page where the last one ended; the others go back to
        // home first.
        if (oneIn(3)) continue;
        Pager().ScrollToTab(2);
        ASSERT_EQ(PageAtRest(), 2);
    }
}
