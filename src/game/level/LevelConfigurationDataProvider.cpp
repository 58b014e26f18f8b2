#include "LevelConfigurationDataProvider.h"

void LevelOverrideSettingsModel::TryApplyOverrides(const std::string& fileName, RawLevelData& level) const {
    auto found = levelOverrides.find(fileName);
    if (found == levelOverrides.end()) return;
    const RawLevelData& other = found->second;
    if (!other.mode.type.empty() && other.mode.moves > 0) level.mode = other.mode;
    if (other.starValues.size() == 3) level.starValues = other.starValues;
    level.levelSelectionUI = other.levelSelectionUI;
    level.difficulty = other.difficulty;
}

void LevelConfigurationDataProvider::SetOverrides(Ref<ILevelFileOverrides> newOverrides) {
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
    } catch (const DataError& error) { throw DataError(fileName + ": " + error.what()); }
    levelOverrides.TryApplyOverrides(fileName, level.data);
    return level;
}

bool LevelConfigurationDataProvider::Take(std::optional<Level> level) {
    if (level) current = std::move(*level);
    return level.has_value();
}

bool LevelConfigurationDataProvider::SetLevelIndex(int number) {
    ClearPreGameBoosts();
    number = std::min(number, library.GetLevelCount());
    auto* entry = library.GetLevelDescription(number);
    return entry && Take(Load(number, entry->id, entry->filename));
}

bool LevelConfigurationDataProvider::SetLevelID(const std::string& id) {
    if (auto* entry = library.GetLevelDescription(id)) return Take(Load(current.index, id, entry->filename));
    Log(LogLevel::Error, "Could not load level configuration data for level with ID " + id);
    return false;
}

bool LevelConfigurationDataProvider::SetDebugLevelFileName(const std::string& fileName) {
    Level before = IsDebugLevel() ? beforeDebug : current;
    if (!Take(Load(current.index, "", fileName))) return false;
    beforeDebug = std::move(before);
    return true;
}

void LevelConfigurationDataProvider::SetMainProgressionLevelFileName() {
    ClearPreGameBoosts();
    current = std::exchange(beforeDebug, {});
}

LevelSelectionUI LevelConfigurationDataProvider::GetLevelSelectionUIForLevelIndex(int number) const {
    auto* entry = library.GetLevelDescription(number);
    auto level = entry ? Load(number, entry->id, entry->filename) : std::nullopt;
    return level ? level->data.levelSelectionUI : LevelSelectionUI::Default;
}

void LevelConfigurationDataProvider::ClearPreGameBoosts() {
    for (auto* boosts : {&SelectedPreGameBoosts, &AdvertPreGameBoosts, &ActiveInfinitePreGameBoosts}) boosts->clear();
}

void LevelConfigurationDataProvider::OnOverrideDataUpdated() {
    if (!current.id.empty()) Take(Load(current.index, current.id, current.fileName));
}
