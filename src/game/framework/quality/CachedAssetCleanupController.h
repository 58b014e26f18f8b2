#pragma once
#include "base/Base.h"

class AssetManager;
class QualityController;

// Tells whoever caches assets when to drop them: on devices with little memory after each change of scene, and before
// the player leaves for a web page or an advert.
class CachedAssetCleanupController : public Tracked {
public:
    CachedAssetCleanupController(const QualityController& quality, AssetManager& assets)
        : quality(quality),
          assets(assets) {}
    Event<bool> OnCacheCleanupRequested;  // whether it is for a change of scene

    void OnSceneTransitionCompleted();
    void OnWillShellOutOfApp();
    void DoFullCleanPlusUnload(bool isForSceneTransition);

private:
    const QualityController& quality;
    AssetManager& assets;
};
