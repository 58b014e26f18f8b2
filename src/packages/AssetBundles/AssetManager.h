#pragma once
#include "LoadedAssetBundle.h"

ENUM(LoadAssetResultCode, Unknown, Ok, FailedToResolvePath, FailedToLoadBundle, FailedToLoadAsset, MissingAssetPack,
     FailedToLoadDependencies);

template<class T> struct LoadAssetResult {
    std::shared_ptr<const T> Value;  // whoever holds it keeps its bundle loaded
    LoadAssetResultCode ResultCode{};
    std::string ErrorMessage;

    explicit operator bool() const { return ResultCode == LoadAssetResultCode::Ok; }
};

// The packs of offers and messages by their names, whether they ship or were downloaded:
//   auto offer = Project().AssetManager->LoadAsset<ScreenAsset>("built-in-offers", "Offers/PiggyBank.xml");
//   if (offer) LoadObject(offer.Value->path);
class AssetManager : public Tracked {
public:
    // False when the folder holds no valid pack, or there is already one of that name, which stays.
    bool CreateAndRegisterPack(const std::filesystem::path& folder, const std::string& packName);
    // Before the folder of a downloaded pack goes.  Its screens and pictures are gone then, whoever holds them.
    void RemovePack(const std::string& packName);
    bool HasPack(const std::string& packName) const { return packs.contains(packName); }

    template<class T> LoadAssetResult<T> LoadAsset(const std::string& packName, std::string path) {
        LoadAssetResult<T> result;
        if (auto bundle = LoadBundleOf(packName, path, result.ResultCode, result.ErrorMessage))
            if (!(result.Value = ::LoadAsset<T>(bundle, path))) {
                result.ResultCode = LoadAssetResultCode::FailedToLoadAsset;
                result.ErrorMessage = fmt::format("[{}] asset pack: failed to load asset {}", packName, path);
            }
        return result;
    }

    // A bundle that nobody uses any more stays loaded until then: a popup may soon open again.
    void UnloadUnusedAssets();

private:
    struct AssetBundlePack {
        Pack pack;
        AssetBundleLoader loader;
        std::set<LoadedAssetBundle::Pointer> loaded;
    };
    // The path becomes the one that the file has in its bundle.
    LoadedAssetBundle::Pointer LoadBundleOf(const std::string& packName, std::string& path, LoadAssetResultCode& code,
                                            std::string& message);
    std::map<std::string, AssetBundlePack> packs;
};
