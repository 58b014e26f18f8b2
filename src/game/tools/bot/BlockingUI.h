#pragma once

// For the bot and for automated tests.  True when nothing covers the screen; otherwise it removes one popup or
// tutorial.  Where the bot plays, it hears of the popups that end a level.
bool TryBypassBlockingUI();
