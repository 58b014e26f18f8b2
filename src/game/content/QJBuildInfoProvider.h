#pragma once
#include "base/Base.h"

#include <filesystem>

struct QJPostBuildInfo {
    std::string ManifestName;           // the version of the game content's manifest that was chosen for this build
    bool UseAsFallbackSetting = false;  // true: it counts only when the remote settings name none
    void Describe(Fields& fields) {
        fields("ManifestName", ManifestName);
        fields("UseAsFallbackSetting", UseAsFallbackSetting);
    }
};

// The record that the build pipeline leaves in data/BuildInfo.  It is read when it is first asked for.
class QJBuildInfoProvider {
public:
    explicit QJBuildInfoProvider(std::filesystem::path dataFolder) : dataFolder(std::move(dataFolder)) {}

    std::optional<QJPostBuildInfo> GetPostBuildInfo();  // none without a record; throws DataError when it is broken

private:
    const std::filesystem::path dataFolder;
    std::optional<QJPostBuildInfo> postBuildInfo;
};
