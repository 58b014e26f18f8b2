/*
 * Decides from the current quality settings whether caches are dropped after a change of scene or
 * on leaving the app. The first asks listeners only; the second also unloads assets and clears the
 * engine's screen files.
 */
#include "CachedAssetCleanupController.h"

#include "QualityController.h"
#include "engine/Engine.h"
#include "packages/AssetBundles/AssetManager.h"

void CachedAssetCleanupController::OnSceneTransitionCompleted() {
    if (!quality.CurrentSettings().shouldKeepAssetsCached) OnCacheCleanupRequested.Raise(true);
}

void CachedAssetCleanupController::OnWillShellOutOfApp() {
    if (quality.CurrentSettings().shouldUnloadAssetsOnShellingOut) DoFullCleanPlusUnload(false);
}

void CachedAssetCleanupController::DoFullCleanPlusUnload(bool isForSceneTransition) {
    // Listeners must let go first, or their assets would still count as used in the unload below.
    OnCacheCleanupRequested.Raise(isForSceneTransition);
    assets.UnloadUnusedAssets();
    Engine::Current().screenFiles.clear();
}
