// Moves the player through the game, and shares what he has stored.
#include "game/debug/cheats/ProgressCheats.h"
#include "game/debug/cheats/ShareSaveGame.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/debug/popup/DebugSections.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"

DEBUG_SECTION(FullReset) {
    popup.AddButton("RESET TO BEGINING", [] { TestUtils::FullReset(3, 6); });
}
DEBUG_SECTION(SkipIntro) { popup.AddButton("Skip Intro", TestUtils::SkipIntro); }
DEBUG_SECTION(FullSkip) { popup.AddButton("Full Skip", TestUtils::FullSkip); }
DEBUG_SECTION(ResetAllTutorials) { popup.AddButton("Reset all tutorials", TestUtils::ResetAllTutorials); }

DEBUG_SECTION(Level) { AddLevelEditor(popup); }
DEBUG_SECTION(SyncPlayerLevel) { AddSyncPlayerLevelButton(popup); }
DEBUG_SECTION(LevelUp) {
    popup.AddButton("Level Up", [] {
        // Without the experience object the click does nothing.
        if (auto experience = RewardServices::Current().experience) experience->DebugLevelUp();
    });
}

DEBUG_SECTION(ChangeSeason) { popup.AddPopupButton("Change Season", AddSeasonButtons); }

// Shares the save file, waits for the result and shows it in a new popup. It holds on to no popup
// during the wait, so it doesn't matter whether the section's own is still open.
static Task<> ShareAndTell() {
    const std::string result = co_await ShareSaveGame();
    // The scene may have changed during the wait. Without a popup manager there is nowhere to show
    // the result, so it is dropped.
    if (!CurrentScene().PopupManager) co_return;
    auto popup = DebugPopup::Create("Share Save File");
    popup->AddLabel(result);
    popup->OpenInPlaceOfCurrent();
}
DEBUG_SECTION(ShareSaveFile) {
    // The task is dropped because ShareAndTell shows the result itself.
    popup.AddButton("Share Save File", [] { (void)ShareAndTell(); });
}
