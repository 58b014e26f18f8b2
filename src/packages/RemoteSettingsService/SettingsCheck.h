#pragma once
#include "GameSettingsDataModel.h"

// What is wrong with the shipped file and with the server's blocks (by key), each with its place.  This is stricter
// than the game, which passes over unknown members, missing blocks and blocks whose priority is too low.
std::vector<std::string> CheckSettings(std::span<const SettingsModelType> types, const std::string& shippedFile,
                                       const std::map<std::string, std::string>& servedBlocks = {});
