// The tutorials, and a new player's first hour.
#include "game/framework/application/UpdateController.h"
#include "game/framework/popups/EscapeSystem.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/HomeScreen.h"
#include "game/home/firsthour/FTUEFlow.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "game/tutorial/firsthour/TutorialGroupManager.h"

// ---- The first hour ----

STARTUP_STEP(CreateFtueController) {
    startup.Make<FTUEController>(*Project().Player, *Project().GlobalRemoteSettingsProvider);
}

STARTUP_STEP(InitFtueController) {
    FTUEController& firstHour = startup.Get<FTUEController>();
    // Home, level and rewards share this one controller, and code that reads their pointers has to
    // run after this step.
    HomeServices::Current().firstTimeUser = &firstHour;
    LevelServices::Current().firstTimeUser = &firstHour;
    RewardServices::Current().tutorials = &firstHour;
    // With a first hour the step ends here. Everything below is for a setup without one.
    if (startup.setup.hasFirstHour) return;
    auto skip = [&startup] {
        startup.Get<FTUEController>().SkipFTUE();
        // As skip is also called right below, the tutorial controller has to exist before this
        // step when there is no first hour.
        startup.Get<TutorialController>().CompleteAllTutorials();
    };
    skip();
    // Skipping once would not last: when the player's data models are set anew, the new ones have
    // to be skipped as well.
    Project().Player->Models.OnNewDataModelsSet.Add(Project().Player.Get(), skip);
}

STARTUP_STEP(GetStarterScene) {
    // A scene that is already chosen stays. Only an empty one is filled, and the answer depends on
    // the level index, so the level to play has to be set before.
    if (startup.starterScene.empty()
        && startup.Get<FTUEController>().StartsWithLevel(LevelServices::Current().levels.LevelIndex()))
        startup.starterScene = Project().SceneSettings->matchGameScene;
}

// ---- The tutorials ----

STARTUP_STEP(CreateTutorialController) {
    auto& tutorials = startup.Make<TutorialController>(*Project().UpdateController, Project().Player);
    LevelServices::Current().tutorials = &tutorials;
    // Each time the old scene is hidden in a transition, the tutorials leave it; ResetTutorials
    // makes the same call once at startup.
    Project().TransitionService->OutSceneHiddenEvent.Add(&tutorials, &TutorialController::LeaveScene);
    HomeServices::Current().listeners.push_back(&tutorials);
    EscapeSystem::Instance().playingTutorial = [&tutorials] { return tutorials.PlayingTutorial(); };
}

STARTUP_STEP(ResetTutorials) { startup.Get<TutorialController>().LeaveScene(); }

STARTUP_STEP(CreateTutorialGroupManager) {
    startup.Get<TutorialController>().groups =
        &startup.Make<TutorialGroupManager>(*Project().GlobalRemoteSettingsProvider);
}

// The second round comes when the home screen has shown what the last level has brought.  Only it leads into the
// kitchen.
STARTUP_STEP(SetupTutorialSettings) {
    HomeSteps& steps = HomeServices::Current().steps;
    // The cast is to a reference, so a page that is not a HomeScreen throws std::bad_cast instead
    // of giving null.
    auto makeFlow = [&startup](IHomeScreenContext& page) {
        return std::make_shared<FTUEFlow>(startup.Get<FTUEController>(), startup.Get<TutorialController>(),
                                          dynamic_cast<HomeScreen&>(page));
    };
    steps.Add(HomeFlowTypes::eFTUESecondRound, makeFlow);
    // makeFlow is captured by copy because the local one is gone when this step returns.
    steps.Add(HomeFlowTypes::eFTUE, [&startup, makeFlow](IHomeScreenContext& page) {
        // The state is refreshed at the moment of the request. In eFirstStart the greeting is
        // made; in every other state the result is null and no flow is made here.
        const bool isGreeting = startup.Get<FTUEController>().RefreshFTUEState() == FTUEState::eFirstStart;
        return isGreeting ? makeFlow(page) : nullptr;
    });
}
