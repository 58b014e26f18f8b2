#pragma once
// Small values that this device remembers.  They are no part of the player's save: they are never uploaded, and are
// deleted with the app's data.  Each room declares its own, in this namespace (see game/save/ProgressLossCheck.h):
//
//     inline const Flag ConsoleOnScreen("DEBUG_CONSOLE_ONSCREEN");
//     if (LocalSaveData::ConsoleOnScreen.Get()) ...        LocalSaveData::CachedGmId.Set(id);
//
// What is set reaches the disk with the next change of scene, when the app pauses or ends, or by SaveToDisk.
#include "base/Base.h"

namespace LocalSaveData {
inline constexpr auto PREFIX = "QJ_";

// A flag, a whole number or a text.
template<class T> class Preference {
public:
    explicit Preference(const std::string& name, T otherwise = {})
        : key(PREFIX + name),
          otherwise(std::move(otherwise)) {}
    T Get() const;
    void Set(const T& value) const;
    void Delete() const;

private:
    std::string key;
    T otherwise;
};
using Flag = Preference<bool>;
using Number = Preference<std::int64_t>;
using Text = Preference<std::string>;

inline const Text CachedGmId("GM_ID");                     // the player's id at the game server
inline const Text AnalyticsDeviceId("CONSENT_DEVICE_ID");  // by which analytics know this device
inline const Number CachedQualityLevel("CACHED_QUALITY_LEVEL", -1);
inline const Text LastKnownLoadingArt("LAST_KNOWN_SEASON_LOADING_ART");

// ---- For testers ----
inline const Number DebugTimeOffset("DEBUG_TIME_OFFSET");  // in seconds
inline const Flag DebugTimeOffsetSaved("DEBUG_TIME_OFFSET_SAVED");
inline const Number DebugSessionEndTimeOffset("DEBUG_SESSION_END_TIME_OFFSET");
inline const Flag DebugSessionEndTimeOffsetSaved("DEBUG_SESSION_END_TIME_OFFSET_SAVED");
inline const Flag ConsoleOnScreen("DEBUG_CONSOLE_ONSCREEN");

// ---- The player's switches: on the disk at once ----
bool IsMusicMuted();
bool IsSFXMuted();
bool IsVOMuted();
bool IsHapticsMuted();  // true until the player switches them on
void SetMuteMusic(bool isMuted);
void SetMuteSFX(bool isMuted);
void SetMuteVO(bool isMuted);
void SetHapticsMuted(bool isMuted);

// ---- Launches, in seconds of the game's clock ----
void SaveGameLaunchTime();
std::int64_t PreviousLaunchTime();  // 0: this is the first
std::int64_t CurrentLaunchTime();

void SaveToDisk();
void ClearLocalSaveData();  // deletes all preferences, also those that are not declared here
}
