// The play-testing bot, which does nothing until a tester starts it.
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/home/HomeScreen.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/startup/routine/Startup.h"
#include "game/tools/bot/AutobotController.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

STARTUP_STEP(CreateAutobotController) {
    if (!AreTestersToolsAllowed()) return;
    auto& settings = startup.LoadSettings<AutobotGameplaySettings>(AutobotGameplaySettings::file);
    Project().autobotController =
        &startup.Make<AutobotController>(settings, LevelServices::Current(), *startup.console);
    Project().autobotController->slots.isHomeFlowBusy = [] {
        return MainMenu().HomeScreen && MainMenu().HomeScreen->IsFlowBusy();
    };
    Project().autobotController->slots.completeAllTutorials = [] {
        Project().TutorialController->CompleteAllTutorials();
    };
    Project().autobotController->slots.skipFirstTimeUserFlow = [] { Project().FTUEController->SkipFTUE(); };
    Project().autobotController->slots.endOfContentBarrier = startup.Get<IPlayerFacts>().endOfContentBarrier;
    Project().autobotController->slots.tryPressPopup = [](AbstractPopupController& popup) {
        const bool isHamper = dynamic_cast<RewardHamperPopup*>(&popup) != nullptr;
        if (isHamper) popup.Escape();  // a hamper takes that as a tap, and closes itself after the last
        return isHamper;
    };
}
