#pragma once
// Records as JSON files on this device, for tools and small features.  What must not be read or changed by players
// belongs into a data store.
#include "packages/FileManagement/FileSystem.h"
#include "packages/serialisation/Serialisation.h"
#include "packages/services/ServiceManager.h"

namespace DataLoaderUtils {
struct DocumentsFolder : IService {
    explicit DocumentsFolder(std::string path) : path(std::move(path)) {}
    const std::string path;
};
inline const std::string& FindDocumentsPath() { return ServiceManager::Get<DocumentsFolder>()->path; }

template<class T>
[[nodiscard]] FileResult<> SaveItem(const std::string& directory, const std::string& filename, const T& item) {
    return UnencryptedFileSystem(directory).SaveFile(filename, Serialize(item));
}

// Nothing when there is no such file.  Throws DataError, and says so in the log, when it is broken.
template<class T> std::optional<T> TryLoadDataFromDisk(const std::string& path) {
    auto text = UnencryptedFileSystem("").LoadFile(path);
    if (!text && text.error().IsMissing()) return std::nullopt;
    try {
        return text ? Deserialize<T>(*text) : throw DataError(text.error().ToText());
    } catch (...) {
        LogError(std::current_exception(), path);
        throw;
    }
}
}
