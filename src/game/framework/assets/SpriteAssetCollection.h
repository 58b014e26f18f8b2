#pragma once
#include "engine/Painter.h"

// Base class for a set of pictures that a feature takes from content packs.  They are loaded and released together.
class SpriteAssetCollection : public Tracked {
public:
    Task<> LoadAssetsAsync();  // replaces the current ones; two loads never overlap
    void UnloadAssets();
    bool FinishedLoadingAssets() const { return finishedLoadingAssets; }
    std::shared_ptr<const Picture> Find(const std::string& name) const;  // null: missing, or not loaded yet

protected:
    virtual Task<> LoadAssetsInternalAsync() = 0;                   // fills Sprites
    std::map<std::string, std::shared_ptr<const Picture>> Sprites;  // a picture lives on while it is shown

private:
    Task<> LoadAfter(Task<> before);
    Task<> loading;
    bool finishedLoadingAssets = false;
};
