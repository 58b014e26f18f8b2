#pragma once
#include "GlobalRemoteSettingsProvider.h"
#include "game/settings/models/QualitySettingsModel.h"

// Finds the quality that the remote settings have for this device.
class QualityOfThisDevice : public IQualitySettingsProvider {
public:
    explicit QualityOfThisDevice(GlobalRemoteSettingsProvider& settings);
    std::optional<QualitySettings> FindForThisDevice() const override;

private:
    const GlobalRemoteSettingsProvider& settings;
    const DeviceFacts device;
};
