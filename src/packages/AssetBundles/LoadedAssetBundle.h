#pragma once
#include "Pack.h"
#include "engine/Painter.h"

struct ScreenAsset {
    std::string path;  // for LoadScreen and LoadObject
};

// A screen, a picture or a text by its path with extension, whether it ships or lies in a bundle that is loaded.  Null
// when there is none such.
template<class T> std::shared_ptr<const T> FindAsset(const std::string& path) = delete;
template<> std::shared_ptr<const ScreenAsset> FindAsset(const std::string& path);
template<> std::shared_ptr<const Picture> FindAsset(const std::string& path);
template<> std::shared_ptr<const std::string> FindAsset(const std::string& path);

// A bundle is a folder of a pack, whose files have the paths that they have in the game.  While it is loaded, its
// screens and pictures are used like those that ship.  It keeps the bundles loaded that it needs.
class LoadedAssetBundle {
public:
    using Pointer = std::shared_ptr<LoadedAssetBundle>;

    explicit LoadedAssetBundle(std::filesystem::path folder);
    ~LoadedAssetBundle() { Unload(); }
    void Unload();  // now, though somebody may hold it: its pack is about to be deleted

    std::vector<Pointer> dependencies;
    std::string missingDependency;  // the last one that could not be loaded, if any

private:
    const std::filesystem::path folder;
    bool isLoaded = true;
};

// The bundle stays loaded for as long as somebody holds what it gave.
template<class T>
std::shared_ptr<const T> LoadAsset(const LoadedAssetBundle::Pointer& bundle, const std::string& path) {
    auto asset = FindAsset<T>(path);
    if (!asset) return nullptr;
    auto both = std::make_shared<std::pair<LoadedAssetBundle::Pointer, std::shared_ptr<const T>>>(bundle, asset);
    return {both, asset.get()};
}

// The bundles of one pack, or of several, by their names.  Each is loaded once at a time, after those that it needs.
class AssetBundleLoader {
public:
    void AddPack(const Pack& pack);  // a bundle of a name that another pack has already supplied is left out
    void RemovePack(const Pack& pack);

    // Null when it can't be loaded, and the log says why.  Without a bundle that it needs, a bundle is loaded all the
    // same.
    LoadedAssetBundle::Pointer Load(const std::string& name);
    // Loads those of the pack that need not save memory: loading reads no pixels.  They stay until the pack goes.
    void KeepBundlesOf(const Pack& pack);

private:
    struct Bundle {
        std::string pack;
        std::optional<std::filesystem::path> folder;
        PackInfo::Bundle info;
        std::weak_ptr<LoadedAssetBundle> loaded = {};
        LoadedAssetBundle::Pointer kept = {};
        bool isLoading = false;
    };
    std::map<std::string, Bundle> bundles;
};
