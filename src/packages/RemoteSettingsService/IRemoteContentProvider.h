#pragma once
#include "GameSettingsDataModelProvider.h"
#include "packages/services/ServiceManager.h"

// The player's content catalogue, as far as the settings need it.
class IRemoteContentProvider : public IService {
public:
    virtual void UpdateData() = 0;      // publishes the newest complete catalogue
    virtual bool IsRemote() const = 0;  // the published one came from the server, in this run or an earlier one
    // Its settings blocks in its order, each read by the store's ReadRemoteBlock.
    virtual std::vector<SettingsBlock>
    BuildSettingsList(const RemoteSettings::GameSettingsDataModelProvider& store) const = 0;
};
