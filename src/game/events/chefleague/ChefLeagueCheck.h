#pragma once
#include "EventCycle.h"
#include "LegacyQJEventServiceSettingsModel.h"
#include "ReplayLevels.h"

// What would leave a player without anything to play after the last level.  `leagues` are the times at which the server
// ranks players, and `levels` is what came with them.
std::vector<std::string> CheckChefLeague(const LegacyQJEventServiceSettingsModel& settings, const LevelLibrary& library,
                                         const std::vector<EventCycle>& leagues, const EndOfContentEventData& levels);
