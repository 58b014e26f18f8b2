#pragma once
#include "ContentPackManager.h"
#include "packages/AssetBundles/LoadedAssetBundle.h"

// The tree of virtual paths: all files of the installed packs.  Game code asks for a file by its path there, such as
// "Match/Data/Levels/Picnic.json", and never needs to know its pack.  Of several packs that provide the same path, the
// one with the highest priority counts, and of equal ones the latest, unless a higher one hides the others.
class ContentAbstractionSystem : public Tracked {
public:
    explicit ContentAbstractionSystem(ContentPackManager& packs);

    std::optional<std::string> LoadAllText(const std::string& virtualPath);

    // A ScreenAsset, a Picture or a text.  Whoever holds it keeps the bundle loaded that it lies in.
    template<class T> std::shared_ptr<const T> LoadAsset(const std::string& virtualPath) {
        const VirtualResourceInfo* resource = FindAssetResource(virtualPath);
        if (!resource) return nullptr;
        if (resource->Type == VirtualResourceType::Resources) return FindAsset<T>(resource->FileSystemPath);
        LoadedAssetBundle::Pointer bundle = bundles.Load(resource->AssetBundle.Name);
        if (!bundle) return nullptr;
        auto asset = ::LoadAsset<T>(bundle, resource->FileSystemPath);
        if (!asset)
            Log(LogLevel::Error, fmt::format("Failed to load asset {} from AssetBundle {}", resource->FileSystemPath,
                                             resource->AssetBundle.Name));
        return asset;
    }

    const VirtualResourceInfo* Find(const std::string& virtualPath) const;  // null: no pack provides it
    std::vector<std::string> List(const std::string& folder,
                                  const char* extension) const;  // with those of all folders below

private:
    void OnPackAdded(const Pack& pack);
    void OnPackRemoved(const Pack& pack);
    void Add(const std::string& path, const VirtualResourceInfo& file, const Pack& pack);
    const VirtualResourceInfo* FindAssetResource(const std::string& virtualPath) const;

    ContentPackManager& packs;
    std::map<std::string, std::vector<VirtualResourceInfo>> files;  // by path; the one that counts first
    AssetBundleLoader bundles;
};
