// The kitchen that the player furnishes.
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/tasks/CustomizationTasksPopup.h"
#include "game/kitchen/tasks/KitchenEntryPoints.h"
#include "game/kitchen/tasks/ProcessKitchenCustomizationCollectionFlow.h"
#include "game/level/LevelServices.h"
#include "game/match/ILevelEarnings.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/startup/routine/Startup.h"

namespace {
// What a level's account says of the features around it.  The events will add their answers.
struct LevelEarnings : ILevelEarnings {
    // Keeps a reference to the controller, so each answer reflects the kitchen's present state.
    explicit LevelEarnings(const KitchenCustomizationController& kitchen) : kitchen(kitchen) {}
    std::optional<bool> CanEarnKitchenCash() const override { return kitchen.CanEarnCash(); }
    const KitchenCustomizationController& kitchen;
};
}

// The player, the remote settings, the reward manager and the hub must exist before this step, as
// it dereferences them all.
STARTUP_STEP(AddKitchenCustomizationController) {
    LevelServices& level = LevelServices::Current();
    auto& data = startup.Make<KitchenCustomizationSO>(
        Engine::Current().resources.ReadText(KitchenCustomizationSO::Path, ".json"));
    auto& kitchen = startup.Make<KitchenCustomizationController>(
        *Project().Player, *Project().GlobalRemoteSettingsProvider, *Project().RewardManager, data);
    // These conditions change during play, so the controller gets functions to ask rather than
    // values.
    kitchen.isFirstStart = [] { return HomeServices::Current().RefreshFTUEState() == FTUEState::eFirstStart; };
    kitchen.isPlayingMiniGame = [&level] { return level.IsPlayingMiniGame(); };
    kitchen.isCashWithheld = [&level] {
        // The events may be added after this step, so their pointer is tested at each call. Until
        // it is set, only a side map withholds the cash.
        return level.IsPlayingSideMap() || (level.events && level.events->EndOfContentEvent());
    };
    kitchen.createTasksPopup = &CustomizationTasksPopup::Create;
    Project().MetaGameHandler->Add(kitchen);
    level.kitchenCash = &kitchen;
    // AddEventObjectiveTrackerProvider assigns the same slot, so the order of the two steps
    // decides whose account the levels see.
    level.earnings = &startup.Make<LevelEarnings>(kitchen);

    HomeServices& home = HomeServices::Current();
    home.seasonalKitchen = &startup.Make<SeasonalKitchen>(kitchen);
    // The flow is built anew each time with the page then on show, since it is given the address
    // of that page's play button.
    home.steps.Add(HomeFlowTypes::eProcessKitchenCustomizationCollectibles, [&kitchen](IHomeScreenContext& page) {
        return std::make_shared<ProcessKitchenCustomizationCollectionFlow>(kitchen, *Project().Player,
                                                                           &page.PlayButtonObject());
    });
}
