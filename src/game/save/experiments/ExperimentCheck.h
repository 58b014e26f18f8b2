#pragma once
#include "LocalSegmentationService.h"

using ReadLevelMode = std::function<std::optional<std::string>(const std::string& fileName)>;  // its loss condition

// What is wrong with the data files of the shipped experiments.
std::vector<std::string> CheckExperiments(const LocalSegmentationService& segmentation, const ReadLevelMode& readMode);
