#pragma once
#include "base/Base.h"

// Small values that this device remembers.  They are no part of the player's saved state: they are never sent, and end
// with the app's data.
class LocalSaveData {
public:
    static bool IsSet(const std::string& key, bool otherwise = false);
    static void Set(const std::string& key, bool value);  // on the disk at once

    static bool IsHapticsMuted() { return IsSet("MUTE_HAPTICS", true); }  // until the player switches them on
    static void SetHapticsMuted(bool isMuted) { Set("MUTE_HAPTICS", isMuted); }
};
