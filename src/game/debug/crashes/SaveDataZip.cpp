#include "SaveDataZip.h"

#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/ZipArchive.h"
#include "packages/gamemanager/AuthData.h"

static bool IsSaveData(const std::string& relativePath) {
    static constexpr const char* downloads[] = {"/DLC/", "/OTA/", "/OtaContent/", "/RecipeData/", "/vungle_cache/"};
    std::string path = "/" + relativePath;
    const bool isLogin = path.contains(AuthData::fullName) || path.contains(NextAuthData::fullName);
    return !isLogin  // nor one of its copies: set aside, staged or half written
           && std::ranges::none_of(downloads, [&](const char* folder) { return path.contains(folder); });
}

// The game goes on saving meanwhile, so a temporary file that was listed may be gone.
static std::map<std::string, std::string> ReadSaveData(const UnencryptedFileSystem& files) {
    auto paths = FileSystem::GetAllFilesRecursively(files.GetBasePath());
    if (!paths && !paths.error().IsMissing()) throw std::runtime_error(paths.error().ToText());
    std::map<std::string, std::string> saves;
    for (const std::string& path : paths.value_or(std::vector<std::string>())) {
        std::string name = files.ConvertToRelativePath(path);
        if (!IsSaveData(name)) continue;
        if (auto contents = files.LoadFile(name))
            saves[name] = std::move(*contents);
        else if (!contents.error().IsMissing())
            throw std::runtime_error(contents.error().ToText());
    }
    return saves;
}

std::string ZipSaveData(const std::string& playerFolder) {
    return MakeZipArchive(ReadSaveData(UnencryptedFileSystem(playerFolder)));
}
