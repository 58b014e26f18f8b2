#pragma once
#include "VirtualMap.h"

#include <filesystem>

ENUM(AssetBundleRetentionMode, Unspecified, ImmediateRelease, ReleaseOnSignal, ReleaseAndOnSignalAndKillAssets,
     ReferenceCount, ManualRelease, ManualReleaseAndKillAssets);

// What a pack says about itself in its file Info.json, which tools/packs writes.
struct PackInfo {
    struct Bundle {
        std::string UnobfuscatedName;
        AssetBundleRetentionMode RetentionMode{};
        std::vector<std::string> Dependencies;  // in the order in which they are loaded
        void Describe(Fields& fields);
    };

    std::string Name;
    VirtualFolderInfo VirtualMap;
    std::map<std::string, Bundle> AssetBundles;
    void Describe(Fields& fields);
};

// An installed pack: a folder with an Info.json.  It came by download, so it is asked for nothing outside that folder.
class Pack {
public:
    explicit Pack(std::filesystem::path folder);

    bool IsValid() const { return info.has_value(); }  // else the log has said why
    std::string Name() const { return info ? info->Name : "INVALID_PACK"; }
    const PackInfo& Info() const { return *info; }  // of a valid one

    // Nothing when there is no such file below the pack's folder.
    std::optional<std::filesystem::path> FindDataFile(const std::string& path) const { return Find("Data", path); }
    std::optional<std::filesystem::path> FindAssetBundle(const std::string& name) const {
        return Find("AssetBundles", name);
    }

    const std::filesystem::path FileSystemPath;

private:
    std::optional<std::filesystem::path> Find(const char* below, const std::string& path) const;
    std::optional<PackInfo> info;
};
