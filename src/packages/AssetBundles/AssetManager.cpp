/*
 * Finds an asset in a named pack, loads the bundle that holds it and brings that bundle's folder
 * to the front. Each pack has its own loader; the set beside it holds the bundles that were asked
 * for, so they outlive their users until UnloadUnusedAssets. LoadAsset in the header relies on
 * LoadBundleOf for the bundle, the path inside it and the result code.
 */
#include "AssetManager.h"

#include "engine/Engine.h"

bool AssetManager::CreateAndRegisterPack(const std::filesystem::path& folder, const std::string& packName) {
    if (HasPack(packName)) return false;
    Pack pack(folder);
    if (!pack.IsValid()) return false;
    AssetBundlePack& added = packs.emplace(packName, AssetBundlePack{std::move(pack), {}, {}}).first->second;
    added.loader.AddPack(added.pack);
    return true;
}

void AssetManager::RemovePack(const std::string& packName) {
    if (auto removed = packs.extract(packName)) removed.mapped().loader.RemovePack(removed.mapped().pack);
}

// A screen names its pictures by their paths only, and two packs may have files of one path: those of the pack that was
// asked last are seen.
static void BringToFront(const Pack& pack, const std::string& bundle) {
    std::vector<std::string> names = pack.Info().AssetBundles.at(bundle).Dependencies;
    // What is mounted last is seen first, so the bundle's own files win over those of its
    // dependencies.
    names.push_back(bundle);
    for (const std::string& name : names)
        if (auto folder = pack.FindAssetBundle(name)) {
            Engine::Current().Unmount(*folder);
            Engine::Current().Mount(*folder);
        }
}

LoadedAssetBundle::Pointer AssetManager::LoadBundleOf(const std::string& packName, std::string& path,
                                                      LoadAssetResultCode& code, std::string& message) {
    using enum LoadAssetResultCode;
    auto fail = [&](LoadAssetResultCode why, const std::string& text) {
        code = why;
        message = fmt::format("[{}] asset pack: failed to {}", packName, text);
    };
    auto found = packs.find(packName);
    if (found == packs.end()) {
        code = MissingAssetPack;
        message = "Asset pack " + packName + " is not registered in the asset manager";
        return nullptr;
    }
    AssetBundlePack& pack = found->second;
    const VirtualResourceInfo* asset = pack.pack.Info().VirtualMap.FindRoughly(path);
    if (!asset) return fail(FailedToResolvePath, "resolve asset path " + path), nullptr;
    LoadedAssetBundle::Pointer bundle = pack.loader.Load(asset->AssetBundle.Name);
    if (!bundle) return fail(FailedToLoadBundle, "load asset bundle " + asset->AssetBundle.Name), nullptr;
    pack.loaded.insert(bundle);
    path = asset->FileSystemPath;
    BringToFront(pack.pack, asset->AssetBundle.Name);
    code = Ok;
    // The bundle is returned all the same, so a result can hold a Value and still test false.
    if (!bundle->missingDependency.empty())
        fail(FailedToLoadDependencies, "load asset bundle dependency " + bundle->missingDependency);
    return bundle;
}

void AssetManager::UnloadUnusedAssets() {
    // A count of one means that just this set holds the bundle. One that another bundle in the set
    // depends on may stay until the next call.
    for (auto& [name, pack] : packs) std::erase_if(pack.loaded, [](auto& bundle) { return bundle.use_count() == 1; });
}
