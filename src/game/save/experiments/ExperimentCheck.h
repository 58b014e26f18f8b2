#pragma once
#include "LocalSegmentationService.h"
#include "game/match/LevelData.h"

using ReadShippedLevel = std::function<std::optional<RawLevelData>(const std::string& fileName)>;

// What is wrong with the data files of the shipped experiments. They may change a level's moves by a quarter at most,
// so that one that was forgotten when its level was retuned stands out.
std::vector<std::string> CheckExperiments(const LocalSegmentationService& segmentation,
                                          const ReadShippedLevel& readLevel);
