#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

inline constexpr auto embeddedGameSettingsFilePath = "Settings/GameSettings";
std::span<const SettingsModelType> SettingsModels();  // every model of the game
