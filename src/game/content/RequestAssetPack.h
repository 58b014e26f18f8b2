#pragma once
#include "base/Base.h"

class AssetManager;
class OTAContentManager;

// Has a pack of screens fetched, and registered under its name while it is installed.
void RequestAssetPack(OTAContentManager& downloads, AssetManager& packs, const std::string& pack);
