#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/tutorial/TutorialController.h"

DEBUG_SECTION(ResetAllTutorials) {
    popup.AddButton("Reset all tutorials", [] { Project().TutorialController->ResetAllTutorials(); });
}
