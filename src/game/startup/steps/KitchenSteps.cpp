// The kitchen that the player furnishes.
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(AddKitchenCustomizationController) {
    LevelServices& level = LevelServices::Current();
    auto& data = startup.Make<KitchenCustomizationSO>(
        Engine::Current().resources.ReadText(KitchenCustomizationSO::Path, ".json"));
    auto& kitchen = startup.Make<KitchenCustomizationController>(
        *Project().Player, *Project().GlobalRemoteSettingsProvider, *Project().RewardManager, data);
    kitchen.isFirstStart = [] { return HomeServices::Current().RefreshFTUEState() == FTUEState::eFirstStart; };
    kitchen.isPlayingMiniGame = [&level] { return level.IsPlayingMiniGame(); };
    kitchen.isCashWithheld = [&level] {
        return level.IsPlayingSideMap() || (level.events && level.events->EndOfContentEvent());
    };
    Project().MetaGameHandler->Add(kitchen);
    level.kitchenCash = &kitchen;
}
