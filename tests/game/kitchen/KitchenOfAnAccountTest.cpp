/*
 * Follows the kitchen of a player across devices and restarts. One test furnishes two phones
 * differently, signs in on both and expects the kitchen of the first on the second. The other
 * starts the game with a chosen look whose pictures are not on the device. Both go through
 * Kitchen(), which finds the current controller anew at each call, so it follows the game that is
 * running.
 */
#include "game/account/Phone.h"
#include "game/content/QJContentSystem.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

namespace {
constexpr auto cabinet = KitchenCustomizationCategoriesEnum::Cabinet;

KitchenCustomizationController& Kitchen() { return *KitchenCustomizationController::Find(); }

// The task comes before the choice, since a locked look is refused, and the cash after the task,
// so that its price is not missing from the amount. The level is reached last and serves as the
// mark to look for in the stored state.
void Furnish(Phone& phone, TestServer& server, int level, int cash, const std::string& look) {
    Kitchen().CompleteTask(Kitchen().GetAvailableTasks().front());  // that of the cabinets
    Kitchen().SelectAndSaveCustomizationOption(cabinet, look);
    KitchenJumps(Kitchen()).SetCash(cash);
    phone.Reach(level);
    phone.Until("the upload", [&] {
        return server.With([&](World& world) {
            // A player without a row yet gives an empty text, so the wait simply goes on.
            return world.db.Value<std::string>("SELECT data FROM player_states WHERE player = ?", Phone::Id())
                .value_or("")
                .contains(fmt::format("\"CurrentLevelIndex\":{}", level));
        });
    });
}
}

TEST(KitchenOfAnAccount, MovesInWithThePlayerWhoSignsIn) {
    TestServer server;
    TemporaryFolder first, second;
    {
        Phone phone(first, server);
        Furnish(phone, server, 9, 20, "Coastal_Cabinet");
        phone.SignIn();
        phone.Touch("SignInSuccessButton");
        phone.Finish();
    }
    Phone phone(second, server);
    Furnish(phone, server, 3, 4, "Modern1_Cabinet");
    Kitchen().RewardCustomizationTasksSetId = "FTUE";  // which this player was still to see
    phone.SignIn();
    phone.Confirm("TakeSaveButton");
    phone.Finish();
    phone.Until("home", [] { return !Project().TransitionService->IsTransitioning(); });

    EXPECT_EQ(Kitchen().GetCurrentCash(), 20);
    EXPECT_EQ(phone.TextOf("kitchenCash totalCurrencyLabel"), "20");
    EXPECT_EQ(Kitchen().SelectedOption(cabinet), "Coastal_Cabinet");
    EXPECT_EQ(Kitchen().RewardCustomizationTasksSetId, "");
}

TEST(KitchenOfAnAccount, HoldsNobodyAtTheStartWhoWearsALookThatHasGone) {
    constexpr auto stove = KitchenCustomizationCategoriesEnum::Stove;
    TemporaryFolder device;
    {
        OnlineSession before(device.path, {.offline = true});
        before.StepUntil([&] { return before.game.engine.scenes.ActiveName() == "MainMenuScene"; });
        Kitchen().UnlockOption("Farmhouse_Stove");
        Kitchen().SelectAndSaveCustomizationOption(stove, "Farmhouse_Stove");
        bool isSaved = false;
        // The write finishes later, so the session must keep stepping until the callback has run;
        // otherwise the next one could start without the choice.
        Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.whenOnDisk = [&] { isSaved = true; }});
        before.StepUntil([&] { return isSaved; });
    }
    OnlineSession session(device.path, {.offline = true});
    ASSERT_TRUE(session.ComesTo("MainMenuScene"));
    Ref<Image> image = session.Find("environments stove")->Get<Image>();
    EXPECT_TRUE(image->IsActive());
    EXPECT_EQ(image->picture, "Kitchen/Dirty/_StoveOld_Main");
    EXPECT_EQ(Kitchen().SelectedOption(stove), "Farmhouse_Stove");

    // The saved choice outlived the old stove's picture, so adding the pack is enough to show it.
    Project().ContentSystem->ContentPackManager.AddPackWithPath("build/test/packs/made/KITCHEN_FARMHOUSE_ASSETS");
    EXPECT_EQ(image->Shown()->name, "Kitchen/Farmhouse/_Stove_Main");
}
