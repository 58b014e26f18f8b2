/*
 * Holds two minimum versions as texts and refuses a block in which either of them is no version.
 */
#pragma once
#include "game/framework/application/AppVersion.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// No feature reads it: a forced update comes from the switches of KavonRemoteConfigController.
struct ClientUpdateSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.client-update-settings-model.v1";
    std::string ForceUpdateMinVersion = "0.0.0", SoftUpdateMinVersion = "0.0.0";

    // The AppVersion objects are built only for the exception that their constructor throws and
    // are dropped at once; the members stay texts.
    void OnPostDeserialisation() override {
        for (const std::string& version : {ForceUpdateMinVersion, SoftUpdateMinVersion})
            (void)AppVersion(version);  // throws
    }
    void Describe(Fields& fields) override {
        fields("ForceUpdateMinVersion", ForceUpdateMinVersion);
        fields("SoftUpdateMinVersion", SoftUpdateMinVersion);
    }
};
