/*
 * Picks the season by date from the remote settings, and turns an asset key into the path of the
 * screen that replaces the standard one. A settings update swaps the list, destroys the objects
 * made for the old season and then raises OnSeasonChanged, so that listeners ask for their paths
 * again. Asking for a path also stores the logo's path on the device.
 */
#include "SeasonManager.h"

#include "SeasonSettingsModel.h"
#include "engine/Resources.h"
#include "engine/Scene.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/time/TimeUtils.h"

void SeasonManager::CompleteInitialisation(GlobalRemoteSettingsProvider& settings) {
    remoteSettings = &settings;
    settings.OnRemoteSettingsUpdated.Add(this, &SeasonManager::OnRemoteSettingsUpdated);
    OnRemoteSettingsUpdated();
}

void SeasonManager::OnRemoteSettingsUpdated() {
    seasons = remoteSettings->GetDataModelCopy<SeasonSettingsModel>().configuration.Seasons;
    ReportSeasonChange();
}

const Season* SeasonManager::GetSeasonForDate(std::int64_t time) const {
    auto found = isFirstTimeUser() ? std::ranges::find(seasons, "FTUE", &Season::id) : seasons.end();
    // A first-time user gets "FTUE" without a check of date or validation; if the list has none,
    // the date decides. With startDate 100 and endDate 200, the times 101 to 199 match. Where
    // seasons overlap, the first in the list wins.
    if (found == seasons.end())
        found = std::ranges::find_if(seasons, [&](const Season& season) {
            return season.startDate < time && time < season.endDate && season.validation.IsValid(true);
        });
    return found == seasons.end() ? nullptr : &*found;
}

const Season* SeasonManager::GetCurrentSeason() const { return GetSeasonForDate(TimeUtils::GetUtcNow()); }

// Both names come from the server.
bool SeasonManager::IsAssetPath(const std::string& path) {
    // Takes an unsigned char because std::isalnum is undefined for negative values, which a plain
    // char may hold.
    auto isPlain = [](const std::string& name) {
        return !name.empty()
               && std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
    };
    const std::vector<std::string> names = Split(path, "/");
    // "Seasons/winter/Tree" passes, but "Seasons/../Tree" fails on its dots, so a name cannot lead
    // out of the folder.
    return names.size() == 3 && names[0] == "Seasons" && isPlain(names[1]) && isPlain(names[2]);
}

std::string SeasonManager::PathOf(const std::string& key) const {
    // Once a debug season has been set, even to none, the date no longer counts.
    const Season* season = !usingDebug ? GetCurrentSeason() : debugSeason ? &*debugSeason : nullptr;
    if (!season) return "";
    auto asset = std::ranges::find_if(
        season->assets, [&](const SeasonAsset& each) { return each.key == key && each.validation.IsValid(true); });
    if (asset == season->assets.end()) return "";
    std::string path = "Seasons/" + season->id + "/" + asset->prefabName;
    // A season may name a screen that the resources lack; the empty path then keeps the standard
    // look.
    return IsAssetPath(path) && resources.Find(path, ".xml") ? path : "";
}

std::string SeasonManager::GetAssetPathForKey(const std::string& key) {
    RememberLoadingArt();
    return PathOf(key);
}

void SeasonManager::RememberLoadingArt() const {
    const std::string path = PathOf("LogoArt");
    // Each lookup of a path comes through here, so the disk is written only when the logo has
    // changed.
    if (path == LocalSaveData::LastKnownLoadingArt.Get()) return;
    LocalSaveData::LastKnownLoadingArt.Set(path);
    LocalSaveData::SaveToDisk();
}

void SeasonManager::DestroySeasonalObjects() {
    // The list is emptied first, so a call that comes back here during Destroy finds nothing to
    // destroy twice.
    for (auto& object : std::exchange(seasonalObjects, {}))
        if (object) object->Destroy();
}

bool SeasonManager::IsPartOfSeasonalObject(const SceneObject& object) const {
    return std::ranges::any_of(seasonalObjects, [&](auto& seasonal) { return seasonal.Get() == &object; })
           || (object.Parent() && IsPartOfSeasonalObject(*object.Parent()));
}

void SeasonManager::ReportSeasonChange() {
    DestroySeasonalObjects();
    OnSeasonChanged.RaiseGuarded("a listener to the season");
}

void SeasonManager::DebugSeason(std::optional<Season> season) {
    debugSeason = std::move(season);
    usingDebug = true;
    // A group drawn under the earlier season must not hold under this one.
    lastWeightedGroup = -1;
    lastweightedGroupEnd = 0;
    RememberLoadingArt();
    ReportSeasonChange();
}
