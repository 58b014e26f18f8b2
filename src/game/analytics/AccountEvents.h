#pragma once
// The long events: the account of a level, of a mini-game and of a session.
#include "AnalyticsSources.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/save/models/player/SessionDataModel.h"

std::string JsonText(const std::map<std::string, int>& counts);  // some properties hold JSON as a text

Json LevelAccountProperties(const LevelAccountSignal& signal, const AnalyticsSources& sources);
Json MinigameLevelAccountProperties(const MinigameLevelAccountSignal& signal, const AnalyticsSources& sources);
Json SessionAccountProperties(const SessionCompletedSignal& signal, const AnalyticsSources& sources);
