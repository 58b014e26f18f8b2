/*
 * Reads and writes small values in the engine's preferences, under the prefixed key that each
 * Preference carries. Set only changes the store; the player's switches and ClearLocalSaveData
 * also flush it to disk.
 */
#include "LocalSaveData.h"

#include "Refs.h"
#include "engine/Engine.h"
#include "game/framework/time/TimeUtils.h"

namespace LocalSaveData {
static Preferences& Store() { return Engine::Current().preferences; }

template<class T> T Preference<T>::Get() const {
    // A flag is kept as 0 or 1, and any other stored number reads as false.
    if constexpr (std::is_same_v<T, bool>)
        return Store().GetInt(key, otherwise) == 1;
    else if constexpr (std::is_same_v<T, std::string>)
        return Store().GetString(key, otherwise);
    else
        return Store().GetInt(key, otherwise);
}

template<class T> void Preference<T>::Set(const T& value) const {
    if constexpr (std::is_same_v<T, bool>)
        Store().Set(key, value ? 1 : 0);
    else
        Store().Set(key, value);
}

template<class T> void Preference<T>::Delete() const { Store().Delete(key); }

// The template's bodies are in this file, so only the types named here can be linked; a new type
// needs its own line.
template class Preference<bool>;
template class Preference<std::int64_t>;
template class Preference<std::string>;

void SaveToDisk() { Store().Flush(); }

void ClearLocalSaveData() {
    Store().DeleteAll();
    SaveToDisk();
}

// ---- Switches ----

static const Flag muteMusic("MUTE_MUSIC"), muteSfx("MUTE_SFX"), muteVo("MUTE_VO"), muteHaptics("MUTE_HAPTICS", true);

static void Switch(const Flag& flag, bool value) {
    flag.Set(value);
    // Flushed at once, so a switch survives even if the app is killed right after.
    SaveToDisk();
}

bool IsMusicMuted() { return muteMusic.Get(); }
bool IsSFXMuted() { return muteSfx.Get(); }
bool IsVOMuted() { return muteVo.Get(); }
bool IsHapticsMuted() { return muteHaptics.Get(); }
void SetMuteMusic(bool isMuted) { Switch(muteMusic, isMuted); }
void SetMuteSFX(bool isMuted) { Switch(muteSfx, isMuted); }
void SetMuteVO(bool isMuted) { Switch(muteVo, isMuted); }
void SetHapticsMuted(bool isMuted) { Switch(muteHaptics, isMuted); }

// ---- Launches ----

void SaveGameLaunchTime() {
    static const Number latestLaunchTime("LAUNCHTIME");
    // The old time is read before it is overwritten. With 1000 stored and a launch at 1500,
    // previous becomes 1000 and current 1500. Call it once per launch: a second call would make
    // 1500 the previous one.
    Project().GameTime.previousLaunchTime = latestLaunchTime.Get();
    latestLaunchTime.Set(Project().GameTime.currentLaunchTime = TimeUtils::GetUtcNow());
}

std::int64_t PreviousLaunchTime() { return Project().GameTime.previousLaunchTime; }
std::int64_t CurrentLaunchTime() { return Project().GameTime.currentLaunchTime; }
}
