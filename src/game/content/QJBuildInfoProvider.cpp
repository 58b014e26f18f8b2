/*
 * Loads and saves build records as JSON files below the data folder.
 */
#include "QJBuildInfoProvider.h"

#include "packages/FileManagement/FileSystem.h"

std::optional<Json> QJBuildInfoProvider::Load(const std::string& resource) const {
    auto text = UnencryptedFileSystem(dataFolder).LoadFile(resource + ".json");
    // Only a missing file counts as no record; any other failure to read it throws, so that the
    // two can't be confused.
    if (!text && !text.error().IsMissing()) throw DataError(text.error().ToText());
    return text ? std::optional(ParseJson(*text)) : std::nullopt;
}

void QJBuildInfoProvider::Save(const std::string& resource, const Json& json) const {
    auto saved = UnencryptedFileSystem(dataFolder).SaveFile(resource + ".json", json.dump());
    if (!saved) throw std::runtime_error(saved.error().ToText());
}
