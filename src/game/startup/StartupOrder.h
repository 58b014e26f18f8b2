#pragma once
#include "game/startup/routine/StartupRow.h"

// The whole start-up, in its five parts, the reload of the player, and the editor's.
struct StartupOrder {
    static const StartupOrder& Get();

    StartupRow services;     // from the launcher's second frame until the game is ready
    StartupRow firstScene;   // right after that
    StartupRow connect;      // once the first scene has loaded; see DeferredConnector
    StartupRow afterLogin;   // in the background, as soon as the login has succeeded
    StartupRow postConnect;  // whatever the login answered
    StartupRow reload;       // when the screens no longer show the player's data; each row is guarded
    StartupRow editor;       // in place of all that, for the level editor
};
