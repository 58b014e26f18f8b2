/*
 * Links a scene's hidden buttons to the debug popups and the level cheats. A popup is built anew
 * at each opening: it is created, filled with the sections of the given list and only then opened.
 */
#include "DebugUIController.h"

#include "DebugSections.h"
#include "game/debug/cheats/LevelCheats.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

static void OpenDebugMenu(const char* title, const DebugSectionOrder& sections) {
    auto popup = DebugPopup::Create(title);
    PopulateDebugPopup(*popup, sections);
    popup->Open();
}

// Asked in each update, so the buttons follow a permission that changes during play.
void DebugUIController::Update(float) { holdButtons->SetActive(AreTestersToolsAllowed()); }

void DebugUIController::OpenMainMenuDebugMenu() { OpenDebugMenu("Cheats", MainMenuDebugSections()); }

void DebugUIController::OpenMatchDebugMenu() { OpenDebugMenu("Level cheats", MatchDebugSections()); }

void DebugUIController::DebugWin() { LevelCheats::Win(); }

void DebugUIController::DebugLose() { LevelCheats::Lose(); }

void DebugUIController::Describe(Fields& fields) {
    fields("holdButtons", holdButtons).Required();
    // The screen binds to these strings, so a method can be renamed but its string must stay.
    fields.Operation("OpenMainMenuDebugMenu", &DebugUIController::OpenMainMenuDebugMenu);
    fields.Operation("OpenMatchDebugMenu", &DebugUIController::OpenMatchDebugMenu);
    fields.Operation("DebugWin", &DebugUIController::DebugWin);
    fields.Operation("DebugLose", &DebugUIController::DebugLose);
}
