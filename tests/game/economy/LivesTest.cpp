/*
 * Checks how lives run out, grow back, are bought and become unlimited, within one game and from
 * one run to the next. Tests on the Lives fixture change the count through the controller, move
 * the clock with Skip and compare the count with the time left. LivesRun instead starts games one
 * after another on the same device folder, so that a later run shows what an earlier one had
 * saved. The promise of a life, which the controller turns into a loss when it applies it, is also
 * tried against merged saves and a server.
 */
#include "game/OnlineSession.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/lives/PlayerLivesStatusModel.h"
#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/PlayerStateController.h"

namespace {
struct Lives : RunningGame {
    std::int64_t SecondsToNextLife() const { return lives.GetTimeOfNextLifeAward() - TimeUtils::GetUtcNow(); }
    void Skip(int seconds) {
        clock.skipped += std::chrono::seconds(seconds);
        Step();
    }
    // Fills the lives up before taking some away, so that the timer starts afresh. Otherwise the
    // one second left over from the first case would run on into the second.
    void BeginWith(int hearts) {
        lives.TryAwardLives(lives.LivesSettings().softMaxLives - lives.Lives());
        lives.DeductLives(lives.Lives() - hearts);
    }
    PlayerLivesController& lives = Made<PlayerLivesController>();
    IPlayerInventory& inventory = Project().Player->Inventory;
};

// One run of the game, which begins that many seconds after the first one.  Its end saves nothing, like a kill.
struct LivesRun : GameSurroundings, Bot {
    // The clock is set within the argument, before Bot receives it, so the game begins at the
    // right time. GameSurroundings is the first base and is therefore built before Bot.
    LivesRun(const TemporaryFolder& device, int seconds)
        : Bot({.player = device.path + "/player", .clock = (clock.skipped = std::chrono::seconds(seconds), &clock)}) {
        Step();
    }
    ~LivesRun() {
        // Lets work in progress finish before saves are held, so that the device keeps a complete
        // state.
        Step();
        while (!Made<PlayerStateController>().IsAvailable()) Step();
        Made<PlayerStateController>().SetSocialLinkingInProgress(true);  // which holds all saves
    }
    void EnterLevel() {
        game.StartLevel("2");
        // A failure here leaves this method but not the test that called it.
        ASSERT_TRUE(WaitFor([&] { return IsSettled(); }));
    }
    PlayerLivesController& lives = Made<PlayerLivesController>();
};
}

TEST_F(Lives, GrowBackByTheClockUpToTheirMaximum) {
    // With 1800 seconds to a life, 4000 give two and 400 towards a third, so 1400 are missing. A
    // clock set back by 600 does not stretch the wait to 2400; it stays at 1800.
    const struct {
        int hearts, skipped, grown, secondsToNext;
    } cases[] = {{4, 1799, 4, 1}, {3, 1801, 4, 1799}, {0, 4000, 2, 1400}, {2, -600, 2, 1800}};
    for (auto [hearts, skipped, grown, secondsToNext] : cases) {
        BeginWith(hearts);
        Skip(skipped);
        EXPECT_EQ(std::pair(lives.Lives(), int(SecondsToNextLife())), std::pair(grown, secondsToNext)) << skipped;
    }
    // The last case left two lives and a full wait, so three are missing: 3 * 30 minutes. The
    // tolerance covers time that passes during the test.
    EXPECT_LT(abs(lives.TryGetTimeOfLivesRefill().value() - (TimeUtils::GetDateTimeUtcNow() + 90min)), 2s);
    Skip(1'000'000);
    EXPECT_EQ(lives.GetLivesState(), PlayerLivesMode::AtSoftMax);
    EXPECT_FALSE(lives.TryGetTimeOfLivesRefill());
}

TEST_F(Lives, TheTimerBeginsWithTheFirstLifeThatIsLost) {
    // Time spent with full lives does not count. The second loss leaves the running timer alone,
    // hence 1800 - 100 = 1700.
    Skip(10'000);
    lives.DeductLives(1);
    Skip(100);
    lives.DeductLives(1);
    EXPECT_EQ(std::pair(lives.Lives(), int(SecondsToNextLife())), std::pair(3, 1700));
}

TEST_F(Lives, UnlimitedOnesAddUpAndNothingGrowsUntilTheyEnd) {
    int announced = 0;
    lives.OnInfiniteLivesTriggeredEvent.Add(this, [&] { ++announced; });
    BeginWith(0);
    UnlimitedResourcesHelper::AddInfiniteResource(inventory, "InfiniteLives", 600);
    UnlimitedResourcesHelper::AddInfiniteResource(inventory, "InfiniteLives", 3600);
    EXPECT_EQ(lives.InfiniteLivesTimeRemaining(), 4200s);
    EXPECT_EQ(announced, 2);
    // 600 + 3600 makes 4200 seconds, so one is left here. Two seconds later the growth of the
    // whole time appears at once: 4201 holds two intervals of 1800.
    Skip(4199);
    EXPECT_EQ(std::pair(lives.GetLivesState(), lives.Lives()), std::pair(PlayerLivesMode::Infinite, 0));
    Skip(2);
    EXPECT_EQ(std::pair(lives.GetLivesState(), lives.Lives()), std::pair(PlayerLivesMode::BelowMax, 2));
    UnlimitedResourcesHelper::AddInfiniteResource(inventory, "InfiniteLives", 60);
    EXPECT_EQ(lives.InfiniteLivesTimeRemaining(), 60s);
}

TEST_F(Lives, ARefillIsSoldOnlyForCoinsThatAreShownAndLivesThatAreMissing) {
    EXPECT_EQ(lives.TryBuyRefill(), std::nullopt);
    BeginWith(2);
    // Blocked coins are owned but cannot be spent: 2000 - 1101 leaves 899, one short of the price
    // of 900. Unblocked, the refill brings the three missing lives and leaves 1100 coins.
    inventory.AddItemToInventoryBlock("Coin", 1101);
    EXPECT_EQ(lives.TryBuyRefill(), std::nullopt);
    inventory.SubtractItemFromInventoryBlock("Coin", 1101);
    EXPECT_EQ(lives.TryBuyRefill(), 3);
    EXPECT_EQ(std::pair(inventory.GetQuantity("Coin"), lives.Lives()), std::pair(1100, 5));
    // Extra lives may exceed the five of a full stock. None is missing then, so even 1100 coins
    // buy nothing.
    lives.AwardExtraLives(2);
    EXPECT_EQ(lives.Lives(), 7);
    EXPECT_EQ(lives.TryBuyRefill(), std::nullopt);
}

TEST_F(Lives, AMergeNeitherBringsAPromiseBackNorEndsTheOneThatRuns) {
    // Replaces the saved status with a merged one and applies the promises. A promise found just
    // in the merged save costs nothing, while one made in the running game costs its life even if
    // the merged save says 0.
    auto mergeAndLose = [&](std::int64_t promise) {
        PlayerLivesStatusModel merged;
        merged.SetTimeOfLifeDeductionPromise(promise);
        Project().Player->Models.SetDataModel(merged);
        Project().Player->Models.FinishSettingNewDataModels();
        lives.ApplyLifeDeductionPromises();
        return lives.Lives();
    };
    EXPECT_EQ(mergeAndLose(TimeUtils::GetUtcNow()), 5);
    lives.TrySetLifeDeductionPromise();
    EXPECT_EQ(mergeAndLose(0), 4);
}

TEST(LivesAcrossRuns, AKillCostsALifeOnlyInALevelThatWouldHaveCostOne) {
    using Play = std::function<void(LivesRun&)>;
    auto giveUp = [](LivesRun& run) {
        run.Press("OptionsButton");
        run.Press("QuitLevelButton");
        run.Press("QuitLevelButton");
    };
    // The numbers are the seconds of unlimited lives and the lives left afterwards. The last case
    // saves at 400 seconds, when its 300 are over, yet the level was lost during them and stays
    // free.
    const std::tuple<const char*, int, Play, int> cases[] = {
        {"killed", 0, [](LivesRun&) {}, 4},
        {"won", 0, [](LivesRun& run) { run.Scene().ForceLevelWin(1, true), run.Wait(1); }, 5},
        {"lost", 0, giveUp, 4},
        {"killed with unlimited lives", 300, [](LivesRun&) {}, 5},
        {"lost with unlimited lives, which end later", 300,
         [&](LivesRun& run) {
             giveUp(run);
             run.clock.skipped = 400s;
             run.Wait(0.1f);
             Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
         },
         5}};
    for (const auto& [name, unlimited, play, left] : cases) {
        TemporaryFolder device;
        {
            LivesRun run(device, 0);
            UnlimitedResourcesHelper::AddInfiniteResource(Project().Player->Inventory, "InfiniteLives", unlimited);
            run.EnterLevel();
            play(run);
        }
        // Both runs begin before 1800 seconds, so nothing has grown back. Equal counts show that
        // the life is taken once, and the first run after a kill alone reports the cut-off level.
        for (int seconds : {600, 700}) {
            LivesRun run(device, seconds);
            EXPECT_EQ(run.lives.Lives(), left) << name;
            const bool wasKilled = std::string_view(name).starts_with("killed");
            EXPECT_EQ(run.lives.WasLevelCutOff(), wasKilled && seconds == 600) << name;
        }
        EXPECT_EQ(LivesRun(device, 1900).lives.Lives(), 5) << name << ": it has grown back since the kill";
    }
}

TEST(LivesAcrossRuns, TheReloadAfterAMergeCostsNoLifeThoughTheServerKnowsThePromise) {
    TestServer server;
    TemporaryFolder device;
    // Searches the saved text for a promise other than 0. Without a saved row the copy stays
    // empty, which counts as not known yet.
    auto serverKnowsPromise = [&] {
        std::string copy;
        server.With([&](World& world) {
            for (auto& row : world.db.Rows("SELECT data FROM player_states")) copy = row["data"].get<std::string>();
        });
        return copy.contains("\"TimeOfLifeDeductionPromise\":") && !copy.contains("\"TimeOfLifeDeductionPromise\":0");
    };
    {
        OnlineSession run(device.path, server.settings);
        run.Connect();
        Made<PlayerLivesController>().TrySetLifeDeductionPromise();
        run.StepUntil(serverKnowsPromise);
        Made<PlayerStateController>().OnReloadRequired.Raise();
        run.StepUntil([] { return bool(CurrentScene().PopupManager->CurrentPopup()); });
        run.Wait(1);
        CurrentScene().PopupManager->CurrentPopup()->Escape();
        // Waits for the transition to begin before waiting for its end, since "not transitioning"
        // already holds before the reload starts.
        run.StepUntil([] { return Project().TransitionService->IsTransitioning(); });
        run.StepUntil([] { return !Project().TransitionService->IsTransitioning(); });
        run.StepUntil([] { return Made<PlayerStateController>().IsAvailable(); });
        run.game.engine.Quit();
    }
    OnlineSession next(device.path, server.settings);
    next.Connect();
    EXPECT_EQ(Made<PlayerLivesController>().Lives(), 5);
}
