#include "SpriteAssetCollection.h"

Task<> SpriteAssetCollection::LoadAssetsAsync() { return loading = LoadAfter(loading); }

// A load that failed is a matter of those who waited for it.
Task<> SpriteAssetCollection::LoadAfter(Task<> before) {
    while (!before.IsEnded()) co_await NextFrame();
    if (std::exchange(finishedLoadingAssets, false)) UnloadAssets();
    co_await LoadAssetsInternalAsync();
    finishedLoadingAssets = true;
}

std::shared_ptr<const Picture> SpriteAssetCollection::Find(const std::string& name) const {
    auto found = Sprites.find(name);
    return found == Sprites.end() ? nullptr : found->second;
}
