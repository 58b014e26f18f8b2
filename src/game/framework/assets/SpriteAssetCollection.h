#pragma once
#include "engine/Painter.h"

// Base of the pictures that a feature takes from content packs: loaded together, and let go together.
class SpriteAssetCollection : public Tracked {
public:
    Task<> LoadAssetsAsync();  // in place of those that were there; never two loads at a time
    void UnloadAssets();
    bool FinishedLoadingAssets() const { return finishedLoadingAssets; }
    std::shared_ptr<const Picture> Find(const std::string& name) const;  // none: not there (yet)

protected:
    virtual Task<> LoadAssetsInternalAsync() = 0;                   // fills Sprites
    std::map<std::string, std::shared_ptr<const Picture>> Sprites;  // whoever shows one keeps it

private:
    Task<> LoadAfter(Task<> before);
    Task<> loading;
    bool finishedLoadingAssets = false;
};
