/*
 * Ties an asset pack to the over-the-air file of the same name.
 */
#include "RequestAssetPack.h"

#include "OTAContentManager.h"
#include "packages/AssetBundles/AssetManager.h"

void RequestAssetPack(OTAContentManager& downloads, AssetManager& packs, const std::string& pack) {
    // The request stands, so packs has to outlive it; the name is copied into both callbacks.
    downloads.RequestDownload(
        {.name = pack,
         .isPartOf = false,
         .installationCallback =
             [&packs, pack](auto&, auto& folder) { packs.CreateAndRegisterPack(folder + "/Android", pack); },
         .removalCallback = [&packs, pack](auto&, auto&) { packs.RemovePack(pack); }});
}
