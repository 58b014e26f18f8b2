/*
 * Loads levels and holds the current one. Load picks the text, from an override or the level's
 * file, parses it and applies remote settings; Take replaces the current level only when that
 * worked. A debug level has an empty id, which marks it and keeps file overrides away from it.
 * Meanwhile beforeDebug holds the level to go back to.
 */
#include "LevelConfigurationDataProvider.h"

#include "game/level/overrides/LevelOverrideSettingsModel.h"
#include "game/level/overrides/LocalSegmentationServiceSettingsModel.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"

void LevelConfigurationDataProvider::SetOverrides(Ref<OtaLevelFileOverrideProvider> newOverrides) {
    overrides = newOverrides;
    overrides->OnOverrideDataUpdated.Add(this, &LevelConfigurationDataProvider::OnOverrideDataUpdated);
}

auto LevelConfigurationDataProvider::Load(int index, const std::string& id, const std::string& fileName) const
    -> std::optional<Level> {
    Level level = {index, id, fileName, "", {}};
    std::optional<std::string> text;
    if (overrides && !id.empty())
        if (auto other = overrides->TryLoadLevelFileOverride(id)) {
            text = std::move(other->text);
            level.pack = std::move(other->pack);
        }
    if (!text) text = readText(fileName);
    if (!text || text->empty()) return {};
    try {
        level.data = ParseLevelData(*text);
    } catch (const DataError& error) {
        Log(LogLevel::Error, fileName + ": " + error.what());
        return {};
    }
    // Works on parsed data, so a level gets these changes whichever text it came from.
    ApplyRemoteOverrides(level);
    return level;
}

void LevelConfigurationDataProvider::ApplyRemoteOverrides(Level& level) const {
    // One source applies, not both: the global model while segmentation is off, otherwise the
    // player's own settings, or nothing where there are none.
    if (!remoteSettings.GetDataModelCopy<LocalSegmentationServiceSettingsModel>().enabled)
        remoteSettings.GetDataModelCopy<LevelOverrideSettingsModel>().TryApplyOverrides(level.fileName, level.data);
    else if (playerSettings && playerSettings->levelOverrides)
        playerSettings->levelOverrides->TryApplyOverrides(level.fileName, level.data);
}

bool LevelConfigurationDataProvider::Take(std::optional<Level> level) {
    if (level) current = std::move(*level);
    return level.has_value();
}

bool LevelConfigurationDataProvider::SetLevelIndex(int number) {
    // The boosts go even when the loading below fails.
    ClearPreGameBoosts();
    // With 100 levels, a request for 120 loads level 100.
    number = std::min(number, GetLevelCount());
    auto* entry = library.GetLevelDescription(number);
    return entry && Take(Load(number, entry->id, entry->filename));
}

bool LevelConfigurationDataProvider::SetDebugLevelFileName(const std::string& fileName) {
    // Going from one debug level to another keeps the level before the first. The copy is made
    // before Take overwrites current, and stored only on success.
    Level before = IsDebugLevel() ? beforeDebug : current;
    if (!Take(Load(current.index, "", fileName))) return false;
    beforeDebug = std::move(before);
    return true;
}

void LevelConfigurationDataProvider::SetMainProgressionLevelFileName() {
    ClearPreGameBoosts();
    // Loads it anew, so overrides that arrived in the meantime count.
    Take(Load(beforeDebug.index, beforeDebug.id, beforeDebug.fileName));
}

// Reads and parses the whole level for this one value, without touching the current one.
LevelSelectionUI LevelConfigurationDataProvider::GetLevelSelectionUIForLevelIndex(int number) const {
    auto* entry = library.GetLevelDescription(number);
    auto level = entry ? Load(number, entry->id, entry->filename) : std::nullopt;
    return level ? level->data.levelSelectionUI : LevelSelectionUI::Default;
}

void LevelConfigurationDataProvider::ClearPreGameBoosts() {
    for (auto* boosts : {&SelectedPreGameBoosts, &AdvertPreGameBoosts, &ActiveInfinitePreGameBoosts}) boosts->clear();
    PreGameBoostsContext = ::PreGameBoostsContext::Normal;
}

void LevelConfigurationDataProvider::OnOverrideDataUpdated() {
    // An empty id means a debug level or none at all. The chosen boosts stay, unlike in
    // SetLevelIndex.
    if (!current.id.empty()) Take(Load(current.index, current.id, current.fileName));
}
