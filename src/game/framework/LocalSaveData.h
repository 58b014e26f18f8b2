#pragma once
// Small values that this device remembers.  They are no part of the player's saved state: they are never sent, and end
// with the app's data.  A new one is a line here:
//
//     if (LocalSaveData::ConsoleOnScreen.Get()) ...        LocalSaveData::CachedGmId.Set(id);
//
// What is set reaches the disk with the next change of scene, when the app pauses or ends, or by SaveToDisk.
#include <set>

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

inline const Text CachedGmId("GM_ID");  // the player's id at the game server
inline const Number CachedQualityLevel("CACHED_QUALITY_LEVEL", -1);
inline const Flag HasPlayerGivenVantrelAdTrackingConsent("CACHED_VANTREL_AD_TRACKING_CONSENT");
inline const Text LocalSegmentExperimentGroup("LOCAL_SEGMENT_EXPERIMENT_GROUP");
inline const Text LocalSegmentExperimentName("LOCAL_SEGMENT_EXPERIMENT_NAME");
inline const Text LastKnownLoadingArt("LAST_KNOWN_SEASON_LOADING_ART");

// ---- For testers ----
inline const Number DebugTimeOffset("DEBUG_TIME_OFFSET");  // in seconds
inline const Flag DebugTimeOffsetSaved("DEBUG_TIME_OFFSET_SAVED");
inline const Number DebugSessionEndTimeOffset("DEBUG_SESSION_END_TIME_OFFSET");
inline const Flag DebugSessionEndTimeOffsetSaved("DEBUG_SESSION_END_TIME_OFFSET_SAVED");
inline const Flag ConsoleOnScreen("DEBUG_CONSOLE_ONSCREEN");
inline const Flag DebugGiveawayProgressionEventSimulateOffline("DEBUG_GIVEAWAY_PROGRESSION_SIMULATE_OFFLINE");

// ---- How far the player had come: by these a save that has lost progress is noticed ----
inline const Number ProgressLossCheckCurrentLevelIndex("PLC_CURRENT_LEVEL_INDEX");
inline const Number ProgressLossCheckCurrentLevelIndexAtSaveAttempt("PLC_CURRENT_LEVEL_INDEX_SAVE_ATTEMPT");
inline const Number ProgressLossCheckCurrentLevelIndexAtSaveCompleted("PLC_CURRENT_LEVEL_INDEX_SAVE_COMPLETED");
inline const Number ProgressLossCheckCurrentEocTrophies("PLC_CURRENT_EOC_TROPHIES");
inline const Number ProgressLossCheckCurrentEocTrophiesAtSaveAttempt("PLC_CURRENT_EOC_TROPHIES_SAVE_ATTEMPT");
inline const Number ProgressLossCheckCurrentEocTrophiesAtSaveCompleted("PLC_CURRENT_EOC_TROPHIES_SAVE_COMPLETED");
// With what the save holds, once it is read.  It only logs.
void CheckForProgressLoss(std::int64_t levelIndex, std::optional<std::int64_t> eocTrophies);

// ---- The player's switches: on the disk at once ----
bool IsMusicMuted();
bool IsSFXMuted();
bool IsVOMuted();
bool IsHapticsMuted();  // until the player switches them on
void SetMuteMusic(bool isMuted);
void SetMuteSFX(bool isMuted);
void SetMuteVO(bool isMuted);
void SetHapticsMuted(bool isMuted);

// ---- Launches, in seconds of the game's clock ----
void SaveGameLaunchTime();
std::int64_t PreviousLaunchTime();  // 0: this is the first
std::int64_t CurrentLaunchTime();

// ---- What the mascot has said ----
void SetDialogueGroupOnCooldown(const std::string& group, bool isOnCooldown, std::int64_t seconds);
std::int64_t GetDialogueGroupCooldownResetTime(const std::string& group);
bool IsDialogueGroupOnCooldown(const std::string& group);
std::set<std::string> GetDialogueIdsShownForGroup(const std::string& group);  // where there are none, one empty id
void SetDialogueIdsShownForGroup(const std::string& group, const std::set<std::string>& ids);

void SaveToDisk();
void ClearLocalSaveData();  // all that the device keeps in its preferences, also under other names
}
