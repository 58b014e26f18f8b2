#pragma once
#include "base/Base.h"

ENUM(VirtualResourceType, ConventionalData, AssetBundleResource, Resources);

// Where a file of the tree of virtual paths really lies.
struct VirtualResourceInfo {
    struct AssetBundleInfo {
        std::string Name;
        void Describe(Fields& fields) { fields("Name", Name); }
    };

    std::string Name;  // with its extension
    VirtualResourceType Type{};
    std::string FileSystemPath;  // below the pack's folder "Data", in its bundle, or of a file that ships with the game
    std::string Pack;
    int Priority = 0;  // of several packs that provide the same file, the one with the highest is seen
    AssetBundleInfo AssetBundle;

    std::string Extension() const;  // without its dot
    bool CanLoadAsAsset() const { return Type != VirtualResourceType::ConventionalData; }
    bool CanLoadAsData() const;
    void Describe(Fields& fields);
};

// A folder of the tree, as a pack's Info.json describes it.
struct VirtualFolderInfo {
    std::map<std::string, VirtualFolderInfo> VirtualSubFolders;
    std::map<std::string, VirtualResourceInfo> VirtualResources;

    const VirtualResourceInfo* Find(const std::string& virtualPath) const;  // null: there is none
    // A path as people write it: in any letter case, and with folders that are not here, such as "Assets/" before it.
    const VirtualResourceInfo* FindRoughly(const std::string& path) const;
    using Visit = std::function<void(const std::string& virtualPath, const VirtualResourceInfo& resource)>;
    void ForEach(const Visit& visit, const std::string& above = "") const;  // with those of all folders below
    void Describe(Fields& fields);
};
