#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

inline constexpr auto embeddedGameSettingsFilePath = "Settings/GameSettings";

// Every model of the game.  Each feature adds its own where it registers its screens' classes, with the name of the
// model's block in data/Settings/GameSettings.json.
std::span<const SettingsModelType> SettingsModels();
void AddSettingsModel(SettingsModelType type);
template<class Model> void AddSettingsModel(const char* className) {
    AddSettingsModel(SettingsModelType::Of<Model>(className));
}

void RegisterSettings();  // the models of packages, and those that several rooms read
