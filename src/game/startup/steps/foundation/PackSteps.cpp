// The packs of offers and messages that ship.
#include "game/startup/routine/Startup.h"
#include "packages/AssetBundles/AssetManager.h"

// Makes the asset manager and registers two packs from the setup's folder with it, so the first
// step has to run before the second.
STARTUP_STEP(CreateAssetManager) { Project().AssetManager = &startup.Make<AssetManager>(); }

STARTUP_STEP(AssetBundlePackInitialiser) {
    for (const char* pack : {"built-in-offers", "built-in-play-on-messages"})
        Project().AssetManager->CreateAndRegisterPack(startup.setup.packs / "AssetBundles" / pack, pack);
}
