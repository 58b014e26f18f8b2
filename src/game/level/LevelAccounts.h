#pragma once
// What the scene knows of an attempt at a level, for its account.  The rules count the rest.
#include "MatchGameSceneController.h"

MinigameLevelAccountData MinigameAccountWithGoals(const std::string& miniGameId, const RawLevelData& data);

void OpenLevelAccount(Level& level, WayOfPlaying way);  // a mini-game gets one of its own kind as well
void CloseLevelAccount(Level& level);                   // its time, its result, and what a win has earned elsewhere
