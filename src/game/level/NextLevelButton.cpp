/*
 * Shows the number of the next level and leads the player into it. Started first loads that level
 * into the level services, and the label reads its number back from there. A press opens the level
 * popup, and its play action comes back to StartLevel, which changes to the match scene.
 */
#include "NextLevelButton.h"

#include "LevelServices.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/level/popups/LevelSelectPopup.h"

void NextLevelButton::Started() {
    LevelServices& services = LevelServices::Current();
    services.levels.SetLevelIndex(services.player->LevelToPlay());
    level->LocaliseWithKey("Heading[LevelNumber]", {services.levels.LevelIndex()});
}

Ref<LevelSelectPopup> NextLevelButton::LaunchLevelSelectPopup(bool getLocalisedName) {
    auto popup = LoadScreen<LevelSelectPopup>(LevelSelectPopup::PopupPath);
    // Setup and the play handler come before the launch, so the popup is complete when it appears.
    popup->Setup({.getLocalisedName = getLocalisedName});
    popup->OnPlayAction.Add(this, &NextLevelButton::StartLevel);
    CurrentScene().PopupManager->LaunchPopup(popup);
    return popup;
}

void NextLevelButton::StartLevel() {
    // Without a life no level starts, and the press has no effect here.
    if (LevelServices::Current().lives->GetLivesState() == PlayerLivesMode::Empty) return;
    auto transitions = Project().TransitionService;
    // A second press during a running transition must not start another one.
    if (!transitions || transitions->IsTransitioning()) return;
    if (auto tuner = ServiceManager::Get<PerformanceTunerService>()) tuner->StartRecordingMatchGameSceneLoading();
    // The callback captures nothing and fetches the tuner anew, so it does not depend on this
    // button still being there when the next scene has loaded.
    transitions->StartTransition({.target = Project().SceneSettings->matchGameScene, .onNextSceneLoaded = [] {
                                      if (auto tuner = ServiceManager::Get<PerformanceTunerService>())
                                          tuner->StopRecordingLauncherSceneLoading();
                                  }});
}

void NextLevelButton::Describe(Fields& fields) {
    fields("level", level).Required();
    fields.Operation("OnPressed", &NextLevelButton::OnPressed);
}
