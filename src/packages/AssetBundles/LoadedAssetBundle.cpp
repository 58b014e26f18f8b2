/*
 * Mounts bundle folders into the engine and looks up assets among all that is mounted.
 * AssetBundleLoader knows bundles by name; Load brings in the dependencies first, and a loaded
 * bundle holds them, so they are not released before it. The loader's own record of a loaded
 * bundle does not keep it alive, so Load mounts the folder anew once the users are gone.
 */
#include "LoadedAssetBundle.h"

#include "engine/Engine.h"

namespace fs = std::filesystem;

static std::string WithoutExtension(const std::string& path) {
    return fs::path(path).replace_extension().generic_string();
}

template<> std::shared_ptr<const ScreenAsset> FindAsset(const std::string& path) {
    // Offers/PiggyBank.xml is looked for under its full name, but the asset holds
    // Offers/PiggyBank.
    bool isThere = path.ends_with(".xml") && Engine::Current().resources.Find(path, "");
    return isThere ? std::make_shared<const ScreenAsset>(WithoutExtension(path)) : nullptr;
}

template<> std::shared_ptr<const Picture> FindAsset(const std::string& path) {
    return Engine::Current().pictures.TryFind(WithoutExtension(path));
}

template<> std::shared_ptr<const std::string> FindAsset(const std::string& path) {
    auto text = Engine::Current().resources.ReadText(path, "");
    return text ? std::make_shared<const std::string>(std::move(*text)) : nullptr;
}

LoadedAssetBundle::LoadedAssetBundle(fs::path folder) : folder(std::move(folder)) {
    // This must be the member, as the parameter of that name has been moved from.
    Engine::Current().Mount(this->folder);
}

// Only once: the folder may have been loaded anew since.
void LoadedAssetBundle::Unload() {
    if (std::exchange(isLoaded, false)) Engine::Current().Unmount(folder);
}

void AssetBundleLoader::AddPack(const Pack& pack) {
    for (auto& [name, info] : pack.Info().AssetBundles) {
        // The pack that came first keeps the name, and the second is only logged. The folder may
        // be absent, which Load reports later.
        auto [entry, isNew] = bundles.try_emplace(name, Bundle{pack.Name(), pack.FindAssetBundle(name), info});
        if (!isNew)
            Log(LogLevel::Error,
                fmt::format("Can't add AssetBundleInfo for {0} ({1}) in pack {2} because {0} has already been supplied "
                            "by {3}",
                            name, info.UnobfuscatedName, pack.Name(), entry->second.pack));
    }
}

void AssetBundleLoader::RemovePack(const Pack& pack) {
    std::erase_if(bundles, [&](auto& named) {
        // When two packs share a bundle name the entry belongs to the first, so removing the
        // second leaves it alone.
        if (named.second.pack != pack.Name()) return false;
        if (auto loaded = named.second.loaded.lock()) loaded->Unload();
        return true;
    });
}

LoadedAssetBundle::Pointer AssetBundleLoader::Load(const std::string& name) {
    auto fail = [&](const char* reason) {
        Log(LogLevel::Error, fmt::format("Can't load AssetBundle {} because {}", name, reason));
        return nullptr;
    };
    auto found = bundles.find(name);
    if (found == bundles.end()) return fail("the manager has no AssetBundleInfo");
    Bundle& bundle = found->second;
    if (auto loaded = bundle.loaded.lock()) return loaded;
    if (!bundle.folder) return fail("its folder doesn't exist");
    // If A needs B and B needs A, loading A loads B, where the second request for A ends here. B
    // then lacks A, while A has B and no missing dependency.
    if (bundle.isLoading) return fail("it needs itself");

    bundle.isLoading = true;
    std::vector<LoadedAssetBundle::Pointer> dependencies;
    std::string missing;
    // A dependency that fails does not stop the load; the last such name is kept for the caller.
    for (const std::string& dependency : bundle.info.Dependencies)
        if (auto loaded = Load(dependency))
            dependencies.push_back(std::move(loaded));
        else
            missing = dependency;
    bundle.isLoading = false;

    auto loaded = std::make_shared<LoadedAssetBundle>(*bundle.folder);
    loaded->dependencies = std::move(dependencies);
    loaded->missingDependency = std::move(missing);
    bundle.loaded = loaded;
    return loaded;
}

void AssetBundleLoader::KeepBundlesOf(const Pack& pack) {
    using enum AssetBundleRetentionMode;
    for (auto& [name, bundle] : bundles) {
        bool isForItsUsers =
            bundle.info.RetentionMode == ImmediateRelease || bundle.info.RetentionMode == ReferenceCount;
        // Load adds and removes no entries, so this loop may call it.
        if (bundle.pack == pack.Name() && !isForItsUsers) bundle.kept = Load(name);
    }
}
