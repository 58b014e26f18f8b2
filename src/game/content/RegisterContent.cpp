/*
 * Registers the types of the content gate and the settings models of the download service. The
 * names are strings of their own, so renaming a C++ class doesn't change what it is registered as.
 * The gate types go into the given registry, the models through AddSettingsModel.
 */
#include "RegisterContent.h"

#include "game/content/downloads/DLCServiceSettingsModel.h"
#include "game/content/downloads/GameContentManifestSettingsModel.h"
#include "game/content/downloads/OTAContentManifestSettingsModel.h"
#include "game/content/gates/QJContentGateUI.h"
#include "game/settings/SettingsModels.h"

void RegisterContent(Types& types) {
    types.Add<ContentGateDetails>("Vantrel.Content.ContentGateDetails");
    types.Add<QJContentGateUI>("Vantrel.Content.QJContentGateUI");

    AddSettingsModel<DLCServiceSettingsModel>("Vantrel.Core.DLCService.DLCServiceSettingsModel");
    AddSettingsModel<GameContentManifestSettingsModel>("Vantrel.Core.DLCService.GameContentManifestSettingsModel");
    AddSettingsModel<OTAContentManifestSettingsModel>("Vantrel.Core.DLCService.OTAContentManifestSettingsModel");
}
