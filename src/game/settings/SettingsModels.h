#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

class Resources;
struct EmbeddedSettings;

inline constexpr auto embeddedGameSettingsFilePath = "Settings/GameSettings";

// Every model of the game.  Each feature adds its own where it registers its screens' classes, with the name of the
// model's block in data/Settings/GameSettings.json.
std::span<const SettingsModelType> SettingsModels();
void AddSettingsModel(SettingsModelType type);
template<class Model> void AddSettingsModel(const char* className) {
    AddSettingsModel(SettingsModelType::Of<Model>(className));
}

void RegisterSettings();  // the models of packages, and those that several rooms read

// The shipped file, read once for all games of a program.
std::shared_ptr<const EmbeddedSettings> ShippedSettings(const Resources& resources);
