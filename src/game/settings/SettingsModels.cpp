/*
 * Keeps the program's one list of settings models and reads the shipped settings file with it.
 * RegisterSettings and the features' own registrations fill the list through AddSettingsModel, and
 * ShippedSettings passes it to EmbeddedSettings::Read. A model therefore has to be added before
 * the reading that is to know it.
 */
#include "SettingsModels.h"

#include "base/MadeOfFiles.h"
#include "engine/Resources.h"
#include "game/settings/models/ClientUpdateSettingsModel.h"
#include "game/settings/models/EmojiSettingsModel.h"
#include "game/settings/models/FTUESettingsModel.h"
#include "game/settings/models/JavaExitSettingsModel.h"
#include "game/settings/models/QualitySettingsModel.h"
#include "game/settings/models/UISettingsModel.h"
#include "packages/ANRSupervisor/ANRSupervisorService.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/ChatService/ChatSettingsDataModel.h"
#include "packages/DebugMenuSystem/DebugMenuSettings.h"
#include "packages/MemoryGrapher/MemoryGraphingService.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"
#include "packages/adservice/AdPlacementsProvider.h"

// A static inside a function is made at its first use, so the list exists whenever something is
// added, even during the initialisation of other statics.
static std::vector<SettingsModelType>& AddedModels() {
    static std::vector<SettingsModelType> models;
    return models;
}

// The span points into the vector. Adding a model may move the elements, so a span must not be
// kept across a later AddSettingsModel.
std::span<const SettingsModelType> SettingsModels() { return AddedModels(); }

// Class name and key must each be unique. The check comes before the insertion, so a refused type
// leaves the list unchanged.
void AddSettingsModel(SettingsModelType type) {
    for (const SettingsModelType& other : AddedModels())
        if (other.className == type.className || other.key == type.key)
            throw DataError("registered twice: " + type.className);
    AddedModels().push_back(std::move(type));
}

// To be called once in a program: a second call throws at its first model, whose class name is
// already in the list.
void RegisterSettings() {
    AddSettingsModel<AdServiceSettingsDataModel>("Vantrel.Core.AdService.AdServiceSettingsDataModel");
    AddSettingsModel<ANRSupervisorOTASettings>("Vantrel.Core.ANRSupervisor.ANRSupervisorOTASettings");
    AddSettingsModel<AnrWatchdogSettings>("Vantrel.AnrWatchdogSettings");
    AddSettingsModel<MemoryGraphingServiceOTASettings>("Vantrel.Core.MemoryGrapher.MemoryGraphingServiceOTASettings");
    AddSettingsModel<ChatSettingsDataModel>("Vantrel.Core.ChatService.OTAModels.ChatSettingsDataModel");
    AddSettingsModel<ClientUpdateSettingsModel>("Vantrel.ClientUpdateSettingsModel");
    AddSettingsModel<DebugMenuOTASettings>("Vantrel.Core.DebugMenuSystem.DebugMenuOTASettings");
    AddSettingsModel<EmojiSettingsModel>("Vantrel.EmojiSettingsModel");
    AddSettingsModel<FTUESettingsModel>("Vantrel.FTUESettingsModel");
    AddSettingsModel<JavaExitSettingsModel>("Vantrel.JavaExitSettingsModel");
    AddSettingsModel<QualitySettingsModel>("Vantrel.QualitySettingsModel");
    AddSettingsModel<UISettingsModel>("Vantrel.UISettingsModel");
}

std::shared_ptr<const EmbeddedSettings> ShippedSettings(const Resources& resources) {
    // Static, so that all callers share one holder, whichever Resources they pass.
    static MadeOfFiles<EmbeddedSettings> shared;
    return shared.Get([&](const std::string& name) { return resources.ReadText(name, ".json"); },
                      [](const auto& read) {
                          return EmbeddedSettings::Read(embeddedGameSettingsFilePath,
                                                        read(embeddedGameSettingsFilePath), SettingsModels());
                      });
}
