/*
 * Leads from the home screen into the next level. NextLevelButton picks the level from the
 * player's progress and opens LevelSelectPopup, which shows its goals. The popup only reports that
 * play was pressed; the button then checks the lives and starts the transition. Both sides read
 * the chosen level from the shared configuration, so the index must be set before Setup runs.
 */
#include "LevelSelectPopup.h"

#include "DifficultyTheme.h"
#include "LevelContent.h"
#include "LevelServices.h"
#include "ObjectivesDisplay.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"

// ---- The popup ----

void LevelSelectPopup::Setup() {
    LevelServices& services = Services();
    title->LocaliseWithKey("Heading[LevelNumber]", {services.levels.LevelIndex()});
    ApplyDifficultyTheme(Object(), services.levels.GetLevelSelectionUI());
    const LevelContent& content = services.Content();
    // A whole level is built just to read its goals and is gone when Setup returns; the display
    // has to be filled while it exists.
    Level level(content.match, {.data = services.levels.Data()});  // some goals are counted on its board
    objectivesDisplay->SetUpObjectives(level.resolver->CurrentResolutionStage().objectives, content);
}

void LevelSelectPopup::PlayButtonPressed() {
    if (IsClosing()) return;
    // Raised before closing, so the listener acts while the popup is still open.
    OnPlayAction.Raise();
    Close(true);
}

void LevelSelectPopup::InitWithSpoofData() {
    // This switches the shared configuration to a debug level, and Setup then reads its goals from
    // there. The title is overwritten afterwards with a sample number.
    Services().levels.SetDebugLevelFileName("Match/Data/Levels/Kitchen");
    Setup();
    title->LocaliseWithKey("Heading[LevelNumber]", {128});
}

void LevelSelectPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("objectivesDisplay", objectivesDisplay).Required();
    fields.Operation("PlayButtonPressed", &LevelSelectPopup::PlayButtonPressed);
}

// ---- The way to it ----

void NextLevelButton::Started() {
    LevelServices& services = Services();
    services.levels.SetLevelIndex(services.progress->LevelToPlay());
    level->LocaliseWithKey("Heading[LevelNumber]", {services.levels.LevelIndex()});
}

void NextLevelButton::OnPressed() {
    auto popup = LoadScreen<LevelSelectPopup>(LevelSelectPopup::PopupPath);
    popup->Setup();
    popup->OnPlayAction.Add(this, &NextLevelButton::StartLevel);
    CurrentScene().PopupManager->LaunchPopup(popup);
}

void NextLevelButton::StartLevel() {
    // With no lives left the level doesn't start, even though the popup closes.
    if (Services().lives->GetLivesState() == PlayerLivesMode::Empty) return;
    if (auto transitions = Project().TransitionService)
        transitions->StartTransition({.target = Project().SceneSettings->matchGameScene});
}

void NextLevelButton::Describe(Fields& fields) {
    fields("level", level).Required();
    fields.Operation("OnPressed", &NextLevelButton::OnPressed);
}
