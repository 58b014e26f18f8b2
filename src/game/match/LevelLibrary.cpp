/*
 * Reads the ordered level list from JSON and looks levels up by number or id.
 */
#include "LevelLibrary.h"

void LevelLibrary::Load(const std::string& text) {
    // Parsing fills a local list first, so an exception leaves the old levels untouched.
    std::vector<LevelDescription> loaded;
    FromJson(ParseJson(text), loaded, {.anyCase = true});
    levels = std::move(loaded);
}

const LevelDescription* LevelLibrary::GetLevelDescription(int levelNumber) const {
    return levelNumber < 1 || levelNumber > GetLevelCount() ? nullptr : &levels[levelNumber - 1];
}

const LevelDescription* LevelLibrary::GetLevelDescription(const std::string& levelID) const {
    auto found = std::ranges::find(levels, levelID, &LevelDescription::id);
    return found == levels.end() ? nullptr : &*found;
}
