// The sections that change the player's level.
#include "game/debug/popup/DebugSections.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"
#include "game/save/Player.h"

DEBUG_SECTION(LevelUp) {
    popup.AddButton("Level Up", [] {
        // The feature may be absent, in which case the click does nothing.
        if (auto experience = Project().MetaGameHandler->TryGetFeature<XPManager>()) experience->DebugLevelUp();
    });
}

DEBUG_SECTION(SyncPlayerLevel) {
    popup.AddButton("Sync Player Level", [] {
        // The level is read at the click, not when the section is built, so it is the one the
        // player has reached by then.
        if (auto experience = Project().MetaGameHandler->TryGetFeature<XPManager>())
            experience->SyncPlayerLevel(Project().Player->ReachedLevel());
    });
}
