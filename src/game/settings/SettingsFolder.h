#pragma once
#include "packages/RemoteSettingsService/IRemoteContentProvider.h"

// Stands in for the server's content catalogue until the game fetches one.  It serves the files <key>.json of a folder,
// read anew at each refresh.  Without a folder it is "not remote".
class SettingsFolder : public IRemoteContentProvider {
public:
    explicit SettingsFolder(std::string folder) : folder(std::move(folder)) {}
    static std::string Beside(const std::string& dataFolder) { return dataFolder + "/../server/content/settings"; }

    void UpdateData() override;
    bool IsRemote() const override { return !folder.empty(); }
    std::vector<SettingsBlock>
    BuildSettingsList(const RemoteSettings::GameSettingsDataModelProvider& store) const override;

    const std::map<std::string, std::string>& Texts() const { return texts; }  // by key

private:
    const std::string folder;
    std::map<std::string, std::string> texts;
};
