// The home screen's tables with their first rows, and its scene activity.  Features add their rows in their own files.
#include "game/framework/scenes/SceneSettings.h"
#include "game/home/HomeScreen.h"
#include "game/home/MainMenuSceneActivity.h"
#include "game/home/playbutton/PlayButtonLabelChangeFlow.h"
#include "game/home/popups/QuitGameController.h"
#include "game/menu/MenuServices.h"
#include "game/menu/steps/GeneralFlows.h"
#include "game/startup/routine/Startup.h"

// Creates the home services, gives their page and step tables the first entries, and registers the
// activity of the main menu scene. CreateHomeServices publishes the new HomeServices through
// MenuServices before it hands the tables to the two helpers, so the tables that other steps add
// to are the same ones. The entries hold lambdas, and these run when a page or a flow is wanted,
// not at startup.
static void AddFirstPages(MenuPages& pages) {
    pages.Set(TabIconType::Home, {.screen = "Prefabs/UI/Pages/HomePage",
                                  .initialise = [](Tab& tab) { dynamic_cast<HomeScreen&>(tab).Setup(); }});
}

static void AddFirstHomeSteps(HomeSteps& steps) {
    using enum HomeFlowTypes;
    // The label is looked up on the page that is passed in, so each flow works on the button of
    // the screen that asked for it.
    steps.Add(eUpdatePlayButtonLabel, [](IHomeScreenContext& home) {
        return std::make_shared<PlayButtonLabelChangeFlow>(home.Find<PlayButtonLabel>());
    });
    // These three types get a flow that lasts half a second and does nothing else; the page is not
    // used.
    for (HomeFlowTypes onlyWaits : {eTutorial, eSideMapEventFlow, eMiniGameStartFlow})
        steps.Add(onlyWaits, [](IHomeScreenContext&) { return std::make_shared<TimeOutFlow>(0.5f); });
}

STARTUP_STEP(CreateHomeServices) {
    HomeServices& home = startup.Make<HomeServices>();
    MenuServices::Current().home = &home;
    home.medallionSettings = startup.LoadSettings<MedallionControllerSettings>("Settings/MedallionControllerSettings");
    AddFirstPages(home.pages);
    AddFirstHomeSteps(home.steps);
    Project().QuitGameController = &startup.Make<QuitGameController>();
}

STARTUP_STEP(InitialiseSceneActivityService) {
    startup.MakeService<SceneActivityService>().Register(
        Project().SceneSettings->mainMenuScene,
        [](Ref<SceneObject> scene) { return std::make_shared<MainMenuSceneActivity>(scene); });
}
