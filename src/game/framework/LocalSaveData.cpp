#include "LocalSaveData.h"

#include "Refs.h"
#include "TimeUtils.h"
#include "engine/Engine.h"

namespace LocalSaveData {
static Preferences& Store() { return Engine::Current().preferences; }

template<class T> T Preference<T>::Get() const {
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

template class Preference<bool>;
template class Preference<std::int64_t>;
template class Preference<std::string>;

void SaveToDisk() { Store().Flush(); }

void ClearLocalSaveData() {
    Store().DeleteAll();
    SaveToDisk();
}

// ---- Lost progress ----

using Figure = std::int64_t;

static void CheckFigure(Figure loaded, const Number& reached, const Number& atAttempt, const Number& atCompletion,
                        fmt::format_string<Figure&, Figure, Figure, Figure> complaint) {
    if (loaded < std::max({reached.Get(), atAttempt.Get(), atCompletion.Get()}))
        Log(LogLevel::Error, fmt::format(complaint, loaded, reached.Get(), atAttempt.Get(), atCompletion.Get()));
    reached.Set(loaded);
}

void CheckForProgressLoss(Figure levelIndex, std::optional<Figure> eocTrophies) {
    CheckFigure(levelIndex, ProgressLossCheckCurrentLevelIndex, ProgressLossCheckCurrentLevelIndexAtSaveAttempt,
                ProgressLossCheckCurrentLevelIndexAtSaveCompleted,
                "Possible save game loss occured. Current progress is {0} while cached local levels were "
                "{1} ** {2} (at save attempt) ** {3} (at save completed)");
    if (!eocTrophies) return;
    CheckFigure(*eocTrophies, ProgressLossCheckCurrentEocTrophies, ProgressLossCheckCurrentEocTrophiesAtSaveAttempt,
                ProgressLossCheckCurrentEocTrophiesAtSaveCompleted,
                "Possible save game loss occured. Current EoC trophy count  is {0} while cached EoC trophy count were "
                "{1} ** {2} (at save attempt) ** {3} (at save completed)");
}

// ---- Switches ----

static const Flag muteMusic("MUTE_MUSIC"), muteSfx("MUTE_SFX"), muteVo("MUTE_VO"), muteHaptics("MUTE_HAPTICS", true);

static void Switch(const Flag& flag, bool value) {
    flag.Set(value);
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
    Project().GameTime.previousLaunchTime = latestLaunchTime.Get();
    latestLaunchTime.Set(Project().GameTime.currentLaunchTime = TimeUtils::GetUtcNow());
}

std::int64_t PreviousLaunchTime() { return Project().GameTime.previousLaunchTime; }
std::int64_t CurrentLaunchTime() { return Project().GameTime.currentLaunchTime; }

// ---- Dialogues ----

static Number CooldownOf(const std::string& group) { return Number("DG_CD_" + group); }
static Text DialoguesOf(const std::string& group) { return Text("DG_GRP_" + group); }

void SetDialogueGroupOnCooldown(const std::string& group, bool isOnCooldown, std::int64_t seconds) {
    if (!isOnCooldown)
        CooldownOf(group).Delete();
    else if (seconds > 0)
        CooldownOf(group).Set(TimeUtils::GetUtcNow() + seconds);
}

std::int64_t GetDialogueGroupCooldownResetTime(const std::string& group) { return CooldownOf(group).Get(); }

bool IsDialogueGroupOnCooldown(const std::string& group) {
    return TimeUtils::GetUtcNow() < GetDialogueGroupCooldownResetTime(group);
}

std::set<std::string> GetDialogueIdsShownForGroup(const std::string& group) {
    auto ids = Split(DialoguesOf(group).Get(), ",");
    return {ids.begin(), ids.end()};
}

void SetDialogueIdsShownForGroup(const std::string& group, const std::set<std::string>& ids) {
    DialoguesOf(group).Set(fmt::format("{}", fmt::join(ids, ",")));
}
}
