#pragma once
#include "TutorialGroupSettingsModel.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// Tells in which of the two groups of the tutorials' experiment the player is.  An update of the settings may change
// it.
class TutorialGroupManager : public Tracked {
public:
    explicit TutorialGroupManager(const GlobalRemoteSettingsProvider& remoteSettings)
        : remoteSettings(remoteSettings) {}
    bool IsGroupA() const { return remoteSettings.GetDataModelCopy<TutorialGroupSettingsModel>().isGroupA; }

private:
    const GlobalRemoteSettingsProvider& remoteSettings;
};
