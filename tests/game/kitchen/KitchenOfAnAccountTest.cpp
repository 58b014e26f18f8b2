#include "game/account/Phone.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

namespace {
constexpr auto cabinet = KitchenCustomizationCategoriesEnum::Cabinet;

KitchenCustomizationController& Kitchen() { return *KitchenCustomizationController::Find(); }

void Furnish(Phone& phone, TestServer& server, int level, int cash, const std::string& look) {
    Kitchen().CompleteTask(Kitchen().GetAvailableTasks().front());  // that of the cabinets
    Kitchen().SelectAndSaveCustomizationOption(cabinet, look);
    Kitchen().DebugSetCash(cash);
    phone.Reach(level);
    phone.Until("the upload", [&] {
        return server.With([&](World& world) {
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
