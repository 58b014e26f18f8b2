#pragma once
#include "game/framework/application/AppVersion.h"

class Player;

// Reports the first launch, returns and milestones on entering the main menu.  Each is reported once for a player: its
// flag is saved in PlayerBehaviour.
void RecordEntryAnalytics(Player& player, const AppVersion& version);
