/*
 * Looks up levels and tutorials in downloaded packs, which SetPacks replaces as a whole. The order
 * of the packs decides: the first valid one with a non-empty file for the level wins. The result
 * names its pack, and with that name the matching tutorial can be found.
 */
#include "OtaLevelFileOverrideProvider.h"

#include <fstream>

// An empty file is none.
static std::optional<std::string> Read(const std::filesystem::path& pack, const char* folder,
                                       const std::string& levelID) {
    // The id becomes part of a path, so one with a separator counts as having no file. A plain
    // "12" leads to levels/12.json inside the pack.
    bool isPlainName = levelID != ".." && levelID.find_first_of("/\\") == std::string::npos;
    if (pack.empty() || !isPlainName) return {};
    std::ifstream file(pack / folder / (levelID + ".json"), std::ios::binary);
    // A file that cannot be opened yields no characters, and so ends up as none, like an empty
    // one.
    std::string text(std::istreambuf_iterator<char>(file), {});
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

void OtaLevelFileOverrideProvider::SetPacks(std::vector<Pack> newPacks) {
    packs = std::move(newPacks);
    // Raised after the exchange, so listeners that look up a level at once get it from the new
    // packs.
    OnOverrideDataUpdated.Raise();
}

auto OtaLevelFileOverrideProvider::TryLoadLevelFileOverride(const std::string& levelID) -> std::optional<Override> {
    for (const Pack& pack : packs)
        if (!pack.isValid || pack.isValid())
            if (auto text = Read(pack.installedPath, "levels", levelID))
                return Override{std::move(*text), pack.OtaZipContentFileName};
    return {};
}

std::optional<std::string>
OtaLevelFileOverrideProvider::TryLoadTutorialForLevelFileOverride(const std::string& levelID,
                                                                  const std::string& packName) const {
    for (const Pack& pack : packs)
        if (pack.OtaZipContentFileName == packName)
            if (auto text = Read(pack.installedPath, "tutorials", levelID)) return text;
    return {};
}
