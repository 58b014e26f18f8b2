#include "SpriteAssetCollection.h"

Task<> SpriteAssetCollection::LoadAssetsAsync() { return loading = LoadAfter(loading); }

// A load that failed is a matter of those who waited for it.
Task<> SpriteAssetCollection::LoadAfter(Task<> before) {
    while (!before.IsEnded()) co_await NextFrame();
    if (finishedLoadingAssets) UnloadAssets();
    co_await LoadAssetsInternalAsync();
    finishedLoadingAssets = true;
}

void SpriteAssetCollection::UnloadAssets() {
    finishedLoadingAssets = false;
    Sprites.clear();
}

std::shared_ptr<const Picture> SpriteAssetCollection::Find(const std::string& name) const {
    auto found = Sprites.find(name);
    return found == Sprites.end() ? nullptr : found->second;
}
