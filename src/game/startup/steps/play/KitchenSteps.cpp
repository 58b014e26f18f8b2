// The kitchen that the player furnishes.
#include "game/content/QJContentSystem.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/customization/KitchenCustomizationUtils.h"
#include "game/kitchen/customization/LooksToDownload.h"
#include "game/kitchen/sets/KitchenSetCompletePopup.h"
#include "game/kitchen/sets/KitchenSetsHubPopup.h"
#include "game/kitchen/sets/KitchenTabBarIconPresenter.h"
#include "game/kitchen/tasks/CustomizationTasksPopup.h"
#include "game/kitchen/tasks/KitchenEntryPoints.h"
#include "game/kitchen/tasks/ProcessKitchenCustomizationCollectionFlow.h"
#include "game/level/LevelServices.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"

// Builds the kitchen controller from its JSON data, the player, the remote settings and the
// rewards, then ties it to the rest of the game. The ties are callbacks and pointers: the level,
// the first hour and the popups are reached through functions set here, while home, dialogue and
// downloads get the controller itself. The level and home services, the reward manager and the
// first hour's controller have to exist before this step.
STARTUP_STEP(AddKitchenCustomizationController) {
    LevelServices& level = LevelServices::Current();
    // The optional text is passed on as it is, so a missing file is dealt with by
    // KitchenCustomizationSO and not here.
    auto& data = startup.Make<KitchenCustomizationSO>(
        Engine::Current().resources.ReadText(KitchenCustomizationSO::Path, ".json"));
    auto& kitchen = startup.Make<KitchenCustomizationController>(
        *Project().Player, *Project().GlobalRemoteSettingsProvider, startup.Get<RewardManager>(), data);
    FTUEController& firstHour = startup.Get<FTUEController>();
    // The kitchen and the first hour call each other. Setting both directions as callbacks after
    // both exist avoids a circle in their constructors.
    firstHour.ReBlockFtueTasks = [&kitchen](const std::string& task) { kitchen.ReBlockFtueTasks(task); };
    kitchen.resetTutorialRequirements = [&firstHour] { firstHour.ResetTutorialRequirements(); };
    startup.Get<TutorialController>().questions.popups["KitchenSetsHubPopup"] = [] { OpenKitchenSetsHub(""); };
    // Asked at each call, so the answer follows the level that is being played and not the state
    // at startup.
    kitchen.isPlayingMiniGame = [&level] { return level.IsPlayingMiniGame(); };
    // A side map withholds the cash without a look at the events. Outside a side map the events
    // decide, and when there are none the pointer is null and the answer is false.
    kitchen.isCashWithheld = [&level] {
        return level.IsPlayingSideMap() || (level.events && level.events->EndOfContentEvent());
    };
    kitchen.createTasksPopup = &CustomizationTasksPopup::Create;
    kitchen.createSetsHubPopup = &KitchenSetsHubPopup::Create;
    kitchen.createSetCompletePopup = &KitchenSetCompletePopup::Create;
    startup.Get<MetaGameHandler>().Add(kitchen);
    Project().ContentSystem->DependencyGenerators.kitchen = &startup.Make<LooksToDownload>(kitchen, *Project().Player);
    // Dialogue conditions refer to this number by its text key, so a change of the key has to be
    // made in them too.
    startup.Get<DialogueConditionsController>().AddNumber("Kitchen_Tasks_Purchasable",
                                                          [&kitchen] { return kitchen.GetTasksPurchasable(); });
    level.kitchenCash = &kitchen;

    HomeServices& home = HomeServices::Current();
    home.pages.Set(TabIconType::Kitchen, {.screen = "Prefabs/UI/Pages/KitchenPage", .makeButton = [&kitchen] {
                                              return std::make_unique<KitchenTabBarIconPresenter>(kitchen);
                                          }});
    home.listeners.push_back(&kitchen);
    home.seasonalKitchen = &startup.Make<SeasonalKitchen>(kitchen);
    // A new flow is made for each request because it takes the address of the play button on the
    // page of that moment.
    home.steps.Add(HomeFlowTypes::eProcessKitchenCustomizationCollectibles, [&kitchen](IHomeScreenContext& page) {
        return std::make_shared<ProcessKitchenCustomizationCollectionFlow>(kitchen, *Project().Player,
                                                                           &page.PlayButtonObject());
    });
}
