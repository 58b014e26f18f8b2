/*
 * Resets the tutorials or jumps past them, by way of the tutorial controllers and the level
 * cheats.
 */
#include "game/debug/cheats/LevelCheats.h"
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"

DEBUG_SECTION(ResetAllTutorials) {
    popup.AddButton("Reset all tutorials", [] { Project().TutorialController->ResetAllTutorials(); });
}

DEBUG_SECTION(SkipIntro) {
    popup.AddButton("Skip Intro", [] {
        // The first-time kitchen steps are skipped before the jump, so they aren't still running
        // when the level changes.
        Project().FTUEController->SkipKitchenFTUE();
        LevelCheats::JumpTo(3);
    });
}

DEBUG_SECTION(FullSkip) { popup.AddButton("Full Skip", LevelCheats::FullSkip); }
