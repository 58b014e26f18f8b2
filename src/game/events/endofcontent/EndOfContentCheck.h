#pragma once
#include "EndOfContentCycle.h"
#include "LegacyQJEventServiceSettingsModel.h"
#include "ReplayLevels.h"

// What would leave a player without anything to play after the last level.  `leagues` are the times at which the server
// ranks players, and `levels` is what came with them.
std::vector<std::string> CheckEndOfContent(const LegacyQJEventServiceSettingsModel& settings,
                                           const LevelLibrary& library, const std::vector<EndOfContentCycle>& leagues,
                                           const EndOfContentEventData& levels);
