// The reward depot, the paying of rewards, and the player's experience.
#include "game/account/AccountServices.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/records/KavonRandomService.h"
#include "game/save/ItemManagerProvider.h"
#include "game/startup/routine/Startup.h"

// Without an inventory every item passes, so that the whole grant is refused and its reward kept.
static bool IsItemInCatalogue(const std::string& item) {
    Ref<ItemManager> items = Project().ItemManagerProvider->GetItemManager();
    // The order of the tests matters, as the first one guards the pointer. A manager that is
    // absent or not ready gives true; only a ready one looks the item up, and an item without a
    // definition gives false.
    return !items || !items->IsReady() || items->FetchDefinition(item);
}

STARTUP_STEP(CreateRewardManager) {
    LevelServices& level = LevelServices::Current();
    auto& services = startup.Make<RewardServices>(level);
    // The inventory is dereferenced, and CreateLevelLibrary sets it only when there is a player.
    // This step therefore needs a player and has to run after that one, and after the step that
    // makes the gift controller.
    services.payouts = &startup.Make<RewardPayoutCollectionHelper>(services, *level.inventory,
                                                                   startup.Get<GiftController>(), IsItemInCatalogue);
    services.isPlayingMiniGame = [&level] { return level.IsPlayingMiniGame(); };
    Project().RewardServices = &services;

    auto& rewards = startup.Make<RewardManager>(services, level.remoteSettings, startup.Make<KavonRandomService>());
    // The level and the reward services share this one manager, so both pointers have to change
    // together.
    level.rewards = services.rewards = &rewards;
    Project().SignalBus->Subscribe<AppLaunchedSignal>(&rewards, &RewardManager::OnAppLaunched);
}

STARTUP_STEP(AddXPManager) {
    // A missing file reaches XPConfig::Read as an empty optional and is dealt with there.
    XPConfig config = XPConfig::Read(Engine::Current().resources.ReadText(XPConfig::ConfigPath, ".json"));
    auto& experience = startup.Make<XPManager>(RewardServices::Current(), startup.Get<RewardManager>(), config);
    RewardServices::Current().experience = &experience;
    startup.Get<MetaGameHandler>().Add(experience);
    // The manager's address is bound in front, so callers pass only what GetLevelFromExperience
    // takes itself, and the manager has to outlive the account services' use of it.
    AccountServices::Current().levelOfExperience = std::bind_front(&XPManager::GetLevelFromExperience, &experience);
}
