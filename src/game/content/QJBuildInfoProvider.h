#pragma once
#include "base/Base.h"

#include <filesystem>

struct QJPreBuildInfo {
    std::vector<std::string> PrepackFilters;  // which content is packed into the build
    void Describe(Fields& fields) { fields("PrepackFilters", PrepackFilters); }
};

struct QJPostBuildInfo {
    std::string ManifestName;           // the version of the game content's manifest that was chosen for this build
    bool UseAsFallbackSetting = false;  // true: it counts only when the remote settings name none
    void Describe(Fields& fields) {
        fields("ManifestName", ManifestName);
        fields("UseAsFallbackSetting", UseAsFallbackSetting);
    }
};

// The two records that the build pipeline leaves in data/BuildInfo.  Each is read when it is first asked for.
class QJBuildInfoProvider {
public:
    explicit QJBuildInfoProvider(std::filesystem::path dataFolder) : dataFolder(std::move(dataFolder)) {}

    // None when the build has no such record.  Throw DataError when it is broken.
    std::optional<QJPreBuildInfo> GetPreBuildInfo() { return Get(preBuildInfoResourcesPath, preBuildInfo); }
    std::optional<QJPostBuildInfo> GetPostBuildInfo() { return Get(postBuildInfoResourcesPath, postBuildInfo); }

    // For the build tooling: they write the file, and throw when that fails.
    void SetPreBuildInfo(const QJPreBuildInfo& info) {
        Save(preBuildInfoResourcesPath, ToJson(*(preBuildInfo = info)));
    }
    void SetPostBuildInfo(const QJPostBuildInfo& info) {
        Save(postBuildInfoResourcesPath, ToJson(*(postBuildInfo = info)));
    }

private:
    static constexpr auto preBuildInfoResourcesPath = "BuildInfo/PreBuildInfo";
    static constexpr auto postBuildInfoResourcesPath = "BuildInfo/PostBuildInfo";

    template<class Info> std::optional<Info> Get(const std::string& resource, std::optional<Info>& cached) {
        if (auto json = cached ? std::nullopt : Load(resource)) {
            Info info;
            FromJson(*json, info);
            cached = info;
        }
        return cached;
    }
    std::optional<Json> Load(const std::string& resource) const;
    void Save(const std::string& resource, const Json& json) const;

    std::filesystem::path dataFolder;
    std::optional<QJPreBuildInfo> preBuildInfo;
    std::optional<QJPostBuildInfo> postBuildInfo;
};
