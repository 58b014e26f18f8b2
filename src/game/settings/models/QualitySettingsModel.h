/*
 * The remote list that assigns quality settings to kinds of devices. Each entry is a
 * QualitySettings with requirements added, and FindFor compares these with a DeviceFacts. An entry
 * whose requirements keep their defaults matches every device, so it can close the list as a
 * catch-all, and entries after it are never reached.
 */
#pragma once
#include "game/framework/quality/QualityController.h"
#include "packages/BuildManager/Build.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct DeviceFacts {
    // Compared exactly with specificDeviceModels, upper and lower case included.
    std::string model;
    StoreVendor vendor = StoreVendor::Undefined;
    int memoryMegabytes = 0, maxTextureSize = 0;
};

// A bound below 1 is none.
struct QualitySettingsEntryRequirements {
    // Compared with the formatted name of the device's StoreVendor, without regard to case.
    std::vector<std::string> vendors;  // of stores; empty: any
    int minMemory = 0, maxMemory = 0;  // megabytes
    int minSupportedTextureSize = 0, maxSupportedTextureSize = 0;
    // A model named here widens the match and does not narrow it: with one model named and all
    // else at the defaults, the entry still matches other devices.
    std::vector<std::string> specificDeviceModels;  // these match whatever the rest says

    bool DoesMatchSystem(const DeviceFacts& device) const;
    void Describe(Fields& fields) {
        fields("vendors", vendors);
        fields("minMemory", minMemory);
        fields("maxMemory", maxMemory);
        fields("minSupportedTextureSize", minSupportedTextureSize);
        fields("maxSupportedTextureSize", maxSupportedTextureSize);
        fields("specificDeviceModels", specificDeviceModels);
    }
};

struct QualitySettingsEntry : QualitySettings {
    QualitySettingsEntryRequirements requirements;

    // Lists the inherited members itself, so a new member of QualitySettings has to be added here
    // before an entry can set it.
    void Describe(Fields& fields) {
        fields("name", name);
        fields("requirements", requirements);
        fields("isHD", isHD);
        fields("shouldKeepAssetsCached", shouldKeepAssetsCached);
        fields("shouldPreLoadMainMenuTabs", shouldPreLoadMainMenuTabs);
        fields("shouldUnloadAssetsOnShellingOut", shouldUnloadAssetsOnShellingOut);
    }
};

struct QualitySettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.quality-settings-model.v1";
    std::vector<QualitySettingsEntry> settingsEntries;

    QualitySettings FindFor(const DeviceFacts& device) const;  // the first entry that matches, else the defaults
    void Describe(Fields& fields) override { fields("settingsEntries", settingsEntries); }
};
