#pragma once
#include "game/framework/LocalSaveData.h"

// A switch for testers.
namespace LocalSaveData {
inline const Flag DebugGiveawayProgressionEventSimulateOffline("DEBUG_GIVEAWAY_PROGRESSION_SIMULATE_OFFLINE");
}
