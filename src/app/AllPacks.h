#pragma once
#include "base/Base.h"

class Engine;

// Lays what is in all packs of this build over the game's data, whether they ship or are downloaded: for --show and
// --check.
void MountAllPacks(Engine& engine);

// The requests for content that none of them meets.
std::vector<std::string> RequestsWithoutPack(int lastLevel);
