// The side map, and who else asks for it.
#include "game/events/sidemap/SideMapServices.h"
#include "game/framework/application/UpdateController.h"
#include "game/home/sidemap/SideMapHomeTabController.h"
#include "game/home/steps/SideMapFlows.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/startup/routine/Startup.h"

// Makes one controller for the side map on top of the event service and gives the hub, the pump,
// the levels and the home screen a way to it. The levels reach it through two adapters, the home
// screen through a listener and four flows. The event service, the hub and the pump must exist
// before this step, because it takes them at once.
STARTUP_STEP(AddSideMapEventController) {
    auto& mode = startup.Make<SideMapEventController>(startup.Get<EventService>());
    startup.Get<MetaGameHandler>().Add(mode);
    Project().UpdateController->RegisterCallback(&mode, &SideMapEventController::UpdateLives);

    LevelServices& level = LevelServices::Current();
    level.sideMap = &startup.Make<SideMapInLevels>(mode);
    level.sideMapTickets = &startup.Make<SideMapTickets>(mode);

    HomeServices& home = HomeServices::Current();
    home.listeners.push_back(&startup.Make<SideMapInMenu>(mode));
    using enum HomeFlowTypes;
    home.steps.Add(eSideMapIntroFlow,
                   [&mode](IHomeScreenContext&) { return std::make_shared<SideMapIntroFlow>(mode); });
    home.steps.Add(eSideMapEventLevelRewardFlow,
                   [&mode](IHomeScreenContext&) { return std::make_shared<SideMapEventLevelRewardFlow>(mode); });
    // This flow works with the tab of the page it is started on, so the tab is looked up when the
    // flow is made. In this step no page is known yet.
    home.steps.Add(eSideMapProgressBarFlow, [](IHomeScreenContext& page) {
        return std::make_shared<SideMapEventProgressBarFlow>(page.Find<SideMapHomeTabController>());
    });
    home.steps.Add(eSideMapEventDialogueFlow,
                   [&mode](IHomeScreenContext&) { return std::make_shared<SideMapEventDialogueFlow>(mode); });
}
